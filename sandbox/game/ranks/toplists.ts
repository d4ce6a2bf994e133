import type { LetterName } from '#core/tables/t_letter';
import { record } from '#net/records';
import { SToplist, TToplist } from '#protocol/toplist';
import { rowOfCard } from '#rules/ranks/rowOfCard';
import { LAST_PLACE, Toplist } from '#rules/ranks/Toplist';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import { type Family, Refusal } from '../family';
import { send } from '../goods/letters';
import { heroes } from '../people/heroes';
import { isNeighbour } from '../people/neighbours';
import { miniOf } from '../people/people';
import type { Session } from '../Session';
import type { World } from '../World';

type Row = Partial<TToplist>;
const lists = new Map<number, (world: World, server: number) => Row[]>();
/** How many rows the page gets, if not the usual number. */
const lengths = new Map<number, number>();

/** A ranking whose rows are worked out when somebody asks. Rows may name their place, when some places are free. */
export function rankRows(type: number, rows: (world: World, server: number) => Row[], shown = LAST_PLACE): void {
  lists.set(type, rows);
  lengths.set(type, shown);
}
/** A ranking of a server's players by `value`, then `value2`; whoever has none isn't in it. */
export function rankPlayers(type: number, of: (session: Session) => Row): void {
  rankRows(type, (world, server) => world.everyone(server).map((each) => ({ ...cardOf(each), ...of(each) })));
}
export const isRanked = (type: number): boolean => lists.has(type);
const cardOf = (session: Session): Row => rowOfCard(miniOf(session));
export function ranked(world: World, server: number, toplistType: number): TToplist[] {
  const rows = lists.get(toplistType);
  if (!rows) throw new Refusal('RowMissing');
  return rows(world, server)
    .map((row) => record(TToplist, { toplistType, ...row }))
    .filter(({ value }) => value > 0)
    .sort((a, b) => b.value - a.value || b.value2 - a.value2)
    .map((row, i) => Object.assign(row, { rank: row.rank || i + 1 }));
}
/** Sends everybody in a ranking what `t_toplist_reward` has for the rank. The letter's words end with it. */
export function payRanks(
  world: World,
  server: number,
  list: number,
  letter: LetterName,
  rewards = list,
  ...words: string[]
): void {
  for (const { entityId, rank } of ranked(world, server, list)) {
    const band = ToplistConfig.getRankRewardCfg(rank, rewards);
    const winner = band && world.players.get(entityId) && world.session(entityId);
    // in rankings across servers each pays its own players
    if (winner && winner.player.server === server && !isNeighbour(winner))
      send(winner, letter, band.rewards, ...words, rank);
  }
}

rankPlayers(Toplist.Combat, (session) => ({ value: heroes.power(session) }));
/** What the page of all rankings shows the best of. */
const SUMMARY = [Toplist.Combat, Toplist.Guild, Toplist.Campaign, Toplist.TrialTower];

export const toplists: Family<object> = {
  name: 'toplists',
  start: () => ({}),
  calls: {
    'RPC_Toplist_Proxy.async_getToplist': ({ world, player }, toplistType) => [
      record(SToplist, {
        toplistType,
        records: ranked(world, player.server, toplistType).slice(0, lengths.get(toplistType)),
      }),
    ],
    'RPC_Toplist_Proxy.async_enterToplist': ({ world, player }) => {
      const known = SUMMARY.filter((type) => lists.has(type));
      const best = (toplistType: number): SToplist =>
        record(SToplist, { toplistType, records: ranked(world, player.server, toplistType).slice(0, 1) });
      return [Object.fromEntries(known.map((type) => [type, best(type)]))];
    },
  },
};
