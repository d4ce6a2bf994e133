import type { SMiniPlayer } from '#protocol/cards';
import type { TToplist } from '#protocol/toplist';

const [AVATAR, FRAME] = [1, 2];

/** What a ranking's row says about a person. */
export function rowOfCard({
  entityId,
  name,
  level,
  dressShows,
}: Pick<SMiniPlayer, 'entityId' | 'name' | 'level' | 'dressShows'>): Partial<TToplist> {
  const { type, proxy, server, id } = entityId;
  return {
    ...{ entityType: type, proxyId: proxy, serverId: server, entityId: id },
    property1: name,
    property2: String(level),
    property3: String(dressShows[AVATAR] ?? 0),
    extend: String(dressShows[FRAME] ?? 0),
  };
}
