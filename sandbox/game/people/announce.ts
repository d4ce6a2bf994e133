import { record } from '#net/records';
import { CMD_BROADCAST_CONTENT, SBroadcastContent } from '#protocol/notice';
import type { Session } from '../Session';
import { identityOf } from './player';

/**
 * Tells the whole server what a player has done, in the words of a row of `t_system_broadcast`. The first word is the
 * player.
 */
export function announce(session: Session, broadcastId: number, ...words: (string | number)[]): void {
  announceTo(session.world.everyone(session.player.server), session, broadcastId, ...words);
}
/** The same for some players only. */
export function announceTo(
  hearers: readonly Session[],
  session: Session,
  broadcastId: number,
  ...words: (string | number)[]
): void {
  const params = [`${session.player.name},${identityOf(session).sign}`, ...words.map(String)];
  const told = record(SBroadcastContent, { broadcastId, params, proxyId: 1 });
  for (const each of hearers) each.push(CMD_BROADCAST_CONTENT, told);
}
