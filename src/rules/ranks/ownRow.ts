import { Cache } from '#core/cache/Cache';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { TToplist } from '#protocol/toplist';
import { DressType } from '#rules/player/DressType';
import { ownLook } from '../player/ownLook';

/** The person of a row; an empty identity without one. */
export const whoseRow = ({ entityType, proxyId, serverId, entityId } = new TToplist()): Identity =>
  new Identity(entityType, proxyId, serverId, entityId);
export const isOwnRow = (row: TToplist): boolean => whoseRow(row).sign === Cache.role.entityId?.sign;

/** The player's row in a ranking. If there is none, one with the player's name and the values in `unranked`. */
export function ownRow(records: readonly TToplist[], unranked: Partial<TToplist> = {}): TToplist {
  const { level, playerInfo } = Cache.role;
  const look = ownLook();
  const card = {
    property1: playerInfo?.name ?? '',
    property2: String(level),
    property3: String(look[DressType.Avatar]),
    extend: String(look[DressType.Frame]),
  };
  return records.find(isOwnRow) ?? record(TToplist, { ...card, ...unranked });
}
