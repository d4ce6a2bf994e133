import { EntityUtils } from '#core/values/EntityUtils';
import type { Identity } from '#net/Identity';
import { record } from '#net/records';
import { TToplist } from '#protocol/toplist';
import { ownCard } from '../player/ownCard';
import { rowOfCard } from './rowOfCard';

/** The person of a row; an empty identity without one. */
export const whoseRow = ({ entityType, proxyId, serverId, entityId } = new TToplist()): Identity =>
  EntityUtils.createEntityId2(entityId, entityType, serverId, proxyId);
export const isOwnRow = (row: TToplist): boolean => EntityUtils.isMySelf(whoseRow(row));

/** The player's row in a ranking. If there is none, one with the player's card and the values in `unranked`. */
export const ownRow = (records: readonly TToplist[], unranked: Partial<TToplist> = {}): TToplist =>
  records.find(isOwnRow) ?? record(TToplist, { ...rowOfCard(ownCard()), ...unranked });
