import { record } from '#net/records';
import type { SPlayerRankInfo } from '#protocol/pvp';
import { TToplist } from '#protocol/toplist';

/** The arena tells its ranking in records of its own. */
export function rowOfArena({ rank, extra, miniPlayer }: SPlayerRankInfo): TToplist {
  const { entityId, name, level, dressShows } = miniPlayer;
  return record(TToplist, {
    rank,
    value: extra,
    entityType: entityId.type,
    proxyId: entityId.proxy,
    serverId: entityId.server,
    entityId: entityId.id,
    property1: name,
    property2: String(level),
    property3: String(dressShows[1] ?? 0),
    extend: String(dressShows[2] ?? 0),
  });
}
