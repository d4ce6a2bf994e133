/*
 * Runs offerNewest against real guild and party caches holding one open packet, once below the
 * day's limit and once at it, and counts the queries sent.
 */
import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { record } from '#net/records';
import { SGuild, SGuildRedBagSimple } from '#protocol/guild';
import { GuildCache } from '#rules/guild/GuildCache';
import { PacketStatus } from '#rules/guild/PacketStatus';
import { AlliancePartyCache, AlliancePartyProxy } from './allianceparty';

test('after the last packet of the day no other one opens by itself', () => {
  Object.assign(Cache, { guild: new GuildCache(), allianceParty: new AlliancePartyCache() });
  Cache.guild.setMyGuildInfo(record(SGuild, { guildId: 1 }));
  const { allianceParty } = Cache;
  allianceParty.guildRedBag = [record(SGuildRedBagSimple, { id: 7, status: PacketStatus.Open })];
  const proxy = new AlliancePartyProxy();
  // The spy replaces the real query, so no request leaves the test and the callback that would
  // open a window doesn't run.
  const ask = vi.spyOn(proxy, 'queryRedBag').mockReturnValue();
  proxy.offerNewest();
  allianceParty.todayGetCount = allianceParty.oneDayCanGetCount;
  proxy.offerNewest();
  expect(ask).toHaveBeenCalledTimes(1);
});
