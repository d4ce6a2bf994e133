/*
 * Answers a page's request for a ranking with its first hundred players. The order is worked out
 * anew from the players of the asking one's server at each call, so nothing is stored here; other
 * modules take part by adding a function to `measures`.
 */
import { SToplist, TToplist } from '#protocol/toplist';
import { type Family, Refusal } from './family';
import { heroes } from './heroes';
import type { Session } from './Session';

/** What each ranking compares; the families add theirs. */
export const measures: Record<number, (session: Session) => number> = { 1: (session) => heroes.power(session) };

/**
 * An unknown type is refused, and players with a value of 0 don't appear. Equal values keep the
 * order of `everyone`, as sorting is stable.
 */
export function ranked(session: Session, type: number): { player: Session; value: number }[] {
  const measure = measures[type];
  if (!measure) throw new Refusal(31);
  return session.world
    .everyone(session.player.server)
    .map((player) => ({ player, value: measure(player) }))
    .filter(({ value }) => value > 0)
    .sort((a, b) => b.value - a.value);
}
const listOf = (session: Session, toplistType: number): SToplist =>
  Object.assign(new SToplist(), {
    toplistType,
    records: ranked(session, toplistType)
      .slice(0, 100)
      .map(({ player, value }, i) =>
        Object.assign(new TToplist(), {
          rank: i + 1,
          value,
          entityId: player.player.id,
          property1: player.player.name,
        }),
      ),
  });
export const toplists: Family<object> = {
  name: 'toplists',
  start: () => ({}),
  calls: { 'RPC_Toplist_Proxy.async_getToplist': (session, type) => [listOf(session, type)] },
};
