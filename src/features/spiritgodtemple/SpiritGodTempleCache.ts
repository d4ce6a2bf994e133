import { CacheBase } from '#core/cache/CacheBase';
import { type CopyValhallaRow, copyValhallaTable } from '#core/tables/t_copy_valhalla';
import type { SPlayerValhallaInfos } from '#protocol/misc';
import { CopyConfig } from '#rules/copies/CopyConfig';

/** The hero shown as the guardian of a floor. */
export const guardianOf = ({ copyMonsterId }: CopyValhallaRow): number =>
  Number.parseInt(CopyConfig.getMonsterCfg(copyMonsterId)?.monsters ?? '', 10) || 0;

/** The player's progress in Valhalla; empty while it is closed. */
export class SpiritGodTempleCache extends CacheBase {
  spiritGodTempleInfo?: SPlayerValhallaInfos;
  /** The floor that is being fought, or was fought last. */
  current?: CopyValhallaRow;

  /** How often a lost fight can still be repeated today. */
  get reChallengeNum(): number {
    return this.spiritGodTempleInfo?.reChallengeNum ?? 0;
  }
  get floorsCleared(): number {
    return (this.spiritGodTempleInfo?.floor || 1) - 1;
  }
  /** Nothing is left to fight, so no further attempt is for sale. */
  get isConquered(): boolean {
    return this.floorsCleared >= copyValhallaTable.all().length;
  }
  /** How many fights the red dots call to. */
  get fightsLeft(): number {
    return this.isConquered ? 0 : (this.spiritGodTempleInfo?.challengeNum ?? 0);
  }
}
