import { CacheBase } from '#core/cache/CacheBase';
import type { CopyValhallaRow } from '#core/tables/t_copy_valhalla';
import type { SPlayerValhallaInfos } from '#protocol/misc';
import { CopyConfig } from '#rules/copies/CopyConfig';

/** The hero who guards a floor. */
export const guardianOf = ({ copyMonsterId }: CopyValhallaRow): number =>
  Number.parseInt(CopyConfig.getMonsterCfg(copyMonsterId)?.monsters ?? '', 10) || 0;

/** How far the player is in Valhalla; nothing while its gates are closed. */
export class SpiritGodTempleCache extends CacheBase {
  spiritGodTempleInfo?: SPlayerValhallaInfos;
  /** The floor that is being fought, or was last. */
  current?: CopyValhallaRow;

  /** How often a lost fight can still be repeated today. */
  get reChallengeNum(): number {
    return this.spiritGodTempleInfo?.reChallengeNum ?? 0;
  }
  get floorsCleared(): number {
    return (this.spiritGodTempleInfo?.floor ?? 1) - 1;
  }
}
