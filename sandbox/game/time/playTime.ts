import { Seconds } from '#core/time/units';
import { record } from '#net/records';
import { CMD_ADDICTION_UPDATE, SAddictionUpdate } from '#protocol/player';
import type { Player } from '../../players';
import type { Session } from '../Session';
import { dayOf } from './calendar';

/** Seconds that somebody has played today, as last counted. */
export const playedToday = ({ seen, onlineToday }: Player, now: number): number =>
  dayOf(seen) === dayOf(now) ? onlineToday : 0;

/**
 * Adds the time since the last call to the player's play time, and tells minors when another hour is full. Adults would
 * read that they earn less, which the law spares them.
 */
export function countTime(session: Session): void {
  const { now } = session;
  const player = session.touch();
  const before = playedToday(player, now);
  const passed = Math.floor((now - player.seen) / 1000);
  player.onlineToday = before + Math.min(passed, Math.floor((now - dayOf(now)) / 1000));
  player.onlineTotal = (player.onlineTotal ?? 0) + passed;
  // fractions of a second count next time
  player.seen += passed * 1000;
  const { onlineToday, isMinor } = player;
  if (!isMinor || Math.floor(onlineToday / Seconds.hour) === Math.floor(before / Seconds.hour)) return;
  session.push(CMD_ADDICTION_UPDATE, record(SAddictionUpdate, { totalSec: onlineToday }));
}
/** Starts counting when a page opens. */
export function startTime(session: Session): void {
  const player = session.touch();
  player.onlineToday = playedToday(player, session.now);
  player.seen = session.now;
}
