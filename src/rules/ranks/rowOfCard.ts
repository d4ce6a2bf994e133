/*
 * Turns a person's card into the fields of a ranking row and reads name, level and looks back out
 * of such a row. Both directions must agree on which property holds what, since numbers travel
 * there as text.
 */
import type { SMiniPlayer } from '#protocol/cards';
import type { TToplist } from '#protocol/toplist';
import { DressType } from '#rules/player/DressType';

/** Whoever a ranking's row is about. */
export const faceOf = ({ property1, property2, property3, extend }: TToplist) => ({
  name: property1,
  level: Number(property2),
  dressShows: { [DressType.Avatar]: Number(property3), [DressType.Frame]: Number(extend) },
});
/** What a ranking's row says about a person. */
export function rowOfCard({
  entityId,
  name,
  level,
  dressShows,
}: Pick<SMiniPlayer, 'entityId' | 'name' | 'level' | 'dressShows'>): Partial<TToplist> {
  // The nested id is spread over four flat fields, from which whoseRow builds the identity again.
  const { type, proxy, server, id } = entityId;
  return {
    entityType: type,
    proxyId: proxy,
    serverId: server,
    entityId: id,
    property1: name,
    property2: String(level),
    property3: String(dressShows[DressType.Avatar] ?? 0),
    extend: String(dressShows[DressType.Frame] ?? 0),
  };
}
