/*
 * Sends the guild war requests and hands the answers to callbacks. The status with the pairs, and
 * the player's own guild, are also kept in Cache.guildWar; the other answers go to the caller
 * alone. The optional callbacks run after the cache is written, so they may read it.
 */
import { Cache } from '#core/cache/Cache';
import {
  RPC_GuildBattle_Proxy,
  type SGuildBattleBattleInfo,
  type SGuildBattleInfo,
  type SGuildBattleLog,
  type SGuildBattleTreasure,
} from '#protocol/guildbattle';
import type { SPlayerRankInfo } from '#protocol/pvp';

export class GuildWarProxy {
  getVsList(told?: (pairs: SGuildBattleBattleInfo[]) => void): void {
    const done = (pairs: SGuildBattleBattleInfo[], status: typeof Cache.guildWar.battleStatus): void => {
      Cache.guildWar.battleStatus = status;
      Cache.guildWar.vsInfos = pairs;
      told?.(pairs);
    };
    RPC_GuildBattle_Proxy.async_getBattleList(this, done, null);
  }
  getBattleInfo(isMy: boolean, told?: (info: SGuildBattleInfo) => void): void {
    const done = (info: SGuildBattleInfo): void => {
      // The other guild's answer must not land here, or it would replace the player's own guild in
      // the cache.
      if (isMy) Cache.guildWar.battleInfo = info;
      told?.(info);
    };
    RPC_GuildBattle_Proxy.async_getInfo(this, done, null, Number(isMy));
  }
  getBattleLog(told: (log: SGuildBattleLog[]) => void): void {
    RPC_GuildBattle_Proxy.async_getLog(this, told, null);
  }
  getRank(told: (rows: SPlayerRankInfo[]) => void): void {
    RPC_GuildBattle_Proxy.async_getRank(this, told, null);
  }
  getTreasureInfo(told: (kind: number, count: number, opened: Record<number, SGuildBattleTreasure>) => void): void {
    RPC_GuildBattle_Proxy.async_getTreasureInfo(this, told, null);
  }
  getTreasureReward(index: number, opened: () => void): void {
    RPC_GuildBattle_Proxy.async_getTreasureReward(this, opened, null, index);
  }
  /**
   * No callback: the outcome comes later as a completion message, which the controller handles.
   */
  challenge(index: number, star: number): void {
    RPC_GuildBattle_Proxy.async_challenge(this, null, null, index, star);
  }
}
