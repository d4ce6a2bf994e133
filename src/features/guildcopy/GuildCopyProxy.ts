/*
 * Sends the requests about the guild's bosses to the server. Most methods just hand the answer to
 * the caller's callback; the boss info is also put into the cache, and a sweep is announced as an
 * event.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import type { Refused } from '#net/calls';
import { NetEventName } from '#net/NetEventName';
import type { SGuildCopyInfo } from '#protocol/guild';
import { NetProxy } from '#protocol/NetProxy';
import type { SGuildRankInfo } from '#protocol/pvp';

/**
 * Gives the sweep event its argument type, so that raising it and listening to it are checked by
 * the compiler.
 */
declare module '#core/events/Dispatcher' {
  interface Events {
    [NetEventName.SweepGuildCopy]: [isKilled: boolean];
  }
}

export class GuildCopyProxy {
  getGuildCopyInfo(told: () => void): void {
    const take = (info: SGuildCopyInfo): void => {
      // Both fields are filled before told runs, so the callback can already read the bosses and
      // the ranking from the cache.
      Object.assign(Cache.guildCopy, { guildCopyInfo: info, hurtInfo: info.ranks });
      told();
    };
    NetProxy.guild.async_getGuildCopyInfo(this, take, null);
  }
  challengeGuildCopy(id: number): void {
    NetProxy.guild.async_challengeGuildCopy(this, null, null, id);
  }
  sweepGuildCopy(id: number): void {
    NetProxy.guild.async_sweepGuildCopy(
      this,
      (isKilled) => Dispatcher.raise(NetEventName.SweepGuildCopy, isKilled),
      null,
      id,
    );
  }
  guildCopyCall(called: () => void, failed: Refused): void {
    NetProxy.guild.async_guildCopyCall(this, called, failed);
  }
  getGuildCopyKillRank(told: (rows: SGuildRankInfo[]) => void): void {
    NetProxy.guild.async_getGuildCopyKillRank(this, told, null);
  }
  buyGuildCopyNum(bought?: () => void): void {
    NetProxy.guild.async_buyGuildCopyNum(this, bought ?? null, null);
  }
  /** Asks whether another member fights the boss now. */
  getGuildCopyStatus(id: number, told: (isTaken: boolean) => void): void {
    NetProxy.guild.async_getGuildCopyStatus(this, told, null, id);
  }
}
