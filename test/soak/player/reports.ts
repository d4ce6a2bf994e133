/*
 * Turns the state of the test players into text: a table with one row per day, a summary of the
 * boss fights and a detailed account of one player. headOf and paceOf belong together, as both
 * must give the same columns in the same order. Most figures are read from the players, their
 * sessions and their ledgers, but bossOf sends a request through the player to learn the power of
 * the next boss.
 */
import { checkpointTable } from '#core/tables/t_checkpoint';
import { owned } from '../../../sandbox/game/goods/bag';
import { heroes } from '../../../sandbox/game/people/heroes';
import { paceAt } from '../../../sandbox/game/people/pace';
import { party } from './growth';
import { nameOf } from './Ledger';
import { Habit, type SensiblePlayer } from './SensiblePlayer';

const VISITS = 2;
const thousands = (value: number): string =>
  value < 10_000 ? String(Math.round(value)) : `${Math.round(value / 1000)}k`;
/**
 * An empty list gives NaN, so paceOf needs at least one player who pays nothing and has a party.
 */
const average = (values: readonly number[]): number => values.reduce((sum, each) => sum + each, 0) / values.length;
const bossOf = (player: SensiblePlayer): number => {
  const lineUp = checkpointTable.get(player.checkpoint)?.copyMonsterId ?? 0;
  return player.asks('RPC_Checkpoint_Proxy.async_getCopyMonsterInfo', lineUp)?.[0] ?? 0;
};

/**
 * The checkpoint of each player, then levels, stars and power of those who pay nothing, and the power of the next boss.
 */
export const headOf = (players: readonly SensiblePlayer[]): string =>
  ['day', 'plan', ...players.map(({ habit }) => habit), 'level', 'heroes', 'stars', 'power', 'boss', 'won', 'lost']
    .map((word) => word.padStart(6))
    .join(' ');
export function paceOf(day: number, players: readonly SensiblePlayer[]): string {
  const free = players.filter(({ habit }) => habit === Habit.Free);
  const teams = free.flatMap(({ session }) => party(session));
  // Must match headOf: day, planned checkpoint, one checkpoint per player, then seven averages
  // from level to lost. The nested arrays hold one list of values for each column, and average
  // turns each list into a single number.
  const facts = [
    ...[day, paceAt(day).checkpoint, ...players.map(({ checkpoint }) => checkpoint)],
    ...[free.map(({ level }) => level), teams.map(({ level }) => level), teams.map(({ star }) => star)].map(average),
    average(free.map(({ session }) => heroes.power(session))),
    average(free.map(bossOf)),
    ...[free.map(({ won }) => won), free.map(({ lost }) => lost)].map(average),
  ];
  return facts.map((fact) => thousands(fact).padStart(6)).join(' ');
}

/** How each player fared against the bosses since the first days. */
export const bossesOf = (players: readonly SensiblePlayer[]): string =>
  players
    .map(({ session, habit, bosses: { days, fought, met, lostFirst, walls, longest } }) => {
      // Dividing by at least 1 gives 0 % instead of NaN when nothing was counted; 3 of 8 is shown
      // as 38 %.
      const share = (part: number, whole: number): string => `${Math.round((part * 100) / Math.max(1, whole))} %`;
      return (
        `${session.player.name}, ${habit}: a boss on ${share(fought, days)} of the days, ` +
        `${share(lostFirst, met)} of ${met} lost at the first try, held for more than two nights at ${walls.join(', ') || 'none'}, for ${longest} at most`
      );
    })
    .join('\n');

/** What a player got and spent each day, item by item, what is left and what was lacking. */
export function accountOf(player: SensiblePlayer, days: number): string {
  const { ledger, session, checkpoint, level, won, lost } = player;
  // The chosen pages should cover as many days as are passed in, because side divides by that
  // number: 700 over 7 days is shown as 100.
  const { gave, took } = days > 1 ? ledger.week : ledger.day;
  // Takes the ids from both sides, so that things which were spent but not received get a line
  // too.
  const things = new Set([...gave.values(), ...took.values()].flatMap((amounts) => [...amounts.keys()]));
  const side = (sign: string, pages: typeof gave, id: number): string[] =>
    [...pages]
      .flatMap(([name, amounts]) => (amounts.has(id) ? [{ name, count: amounts.get(id)! / days }] : []))
      .sort((a, b) => b.count - a.count)
      .map(({ name, count }) => `${sign}${thousands(count)} ${name}`);
  const lines = [...things]
    .sort((a, b) => a - b)
    .map(
      (id) =>
        `  ${nameOf(id)}: ${[...side('+', gave, id), ...side('-', took, id)].join(', ')}; left ${thousands(owned(session, id))}`,
    );
  const stars = session.of(heroes).heroes.map(({ star }) => star);
  const crew = [...new Set(stars)]
    .sort((a, b) => b - a)
    .map((star) => `${stars.filter((each) => each === star).length} of ${star} stars`);
  const team = party(session).map(({ star, level }) => `${star}/${level}`);
  // The ledger counts visits, and VISITS turns them into days: 3 visits become 1.5 days.
  const missing = [...ledger.missing].map(([id, visits]) => `${nameOf(id)} (${visits / VISITS} days)`);
  return [
    `${session.player.name}, ${player.habit}: checkpoint ${checkpoint}, level ${level}, won ${won}, lost ${lost}, ` +
      `power ${thousands(heroes.power(session))}, next boss ${thousands(bossOf(player))}`,
    `  party (stars/level): ${team.join(' ')}; all: ${crew.join(', ')}`,
    ...(missing.length ? [`  missing: ${missing.join(', ')}`] : []),
    ...lines,
  ].join('\n');
}
