import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ModuleType } from '#core/screens/ModuleType';
import type { CopyRow } from '#core/tables/t_copy';
import type { SGuildCopyInfo } from '#protocol/guild';
import type { TPlayerCopyData } from '#protocol/playerrows';
import type { SRanks } from '#protocol/pvp';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { type Attempt, attemptsSold } from '#rules/guild/bossAttempts';
import { isGuildBossReckoned, serverMoment } from '#rules/hours';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** The bosses of the player's guild, and the attempts left today. */
export class GuildCopyCache extends CacheBase {
  guildCopyInfo?: SGuildCopyInfo;
  hurtInfo?: SRanks;
  /** The window of rankings was opened with all of them, not with that by damage alone. */
  isShowTab = false;

  get copy(): CopyRow {
    return CopyConfig.getCfgByCopyType(CopyType.GuildBoss)!;
  }
  private get data(): TPlayerCopyData {
    return Cache.copy.getPlayerCopyDataByGroup(this.copy.group);
  }
  /** On Sunday from 23:00 on rewards are paid, and bosses can't be fought. */
  get isSettling(): boolean {
    return isGuildBossReckoned(serverMoment());
  }

  getTotalBuyNum(): number {
    return attemptsSold().length;
  }
  get leftToBuy(): number {
    return Math.max(0, this.getTotalBuyNum() - this.data.payNum);
  }
  /** The price of the attempt that is the first, second or later one bought today; undefined if it isn't sold. */
  getCostDiamondNum(ordinal: number): Attempt | undefined {
    return attemptsSold()[ordinal - 1];
  }
  get price(): Attempt | undefined {
    return this.getCostDiamondNum(this.data.payNum + 1);
  }
  get enterCount(): number {
    return this.copy.freeEntries + this.data.payNum - this.data.enterNum;
  }
  /** The damage that a sweep of this boss deals; 0 when it can't be swept. */
  isCanSweep(id: number): number {
    const { extra } = this.data;
    if (!extra || !((this.guildCopyInfo?.bossInfo[id]?.blood ?? 0) > 0)) return 0;
    const { extendLong = {} } = JSON.parse(extra) as { extendLong?: Record<number, number> };
    return Math.max(0, extendLong[id] ?? 0);
  }
  readonly isRed = (): number => {
    if (!ModuleUtil.isModuleOpen(ModuleType.GuildCopy, null, false) || this.isSettling) return 0;
    return this.enterCount > 0 ? 1 : 0;
  };
}
