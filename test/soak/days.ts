import { owned } from '../../sandbox/game/bag';
import { DAY, HOUR } from '../../sandbox/game/calendar';
import { heroes } from '../../sandbox/game/heroes';
import { paceAt } from '../../sandbox/game/pace';
import { testWorld } from '../../sandbox/testWorld';
import { COUNTED, SensiblePlayer } from './SensiblePlayer';
import type { Trial } from './trial';

const DAYS = 14;
/** Luck with the first summons carries some far: the one in the middle counts. */
const NAMES = ['安', '本', '辰'];
const VISITS = [8 * HOUR, 20 * HOUR];
/** How far he may be ahead of the plan or behind it: a share, in the first days some checkpoints. */
const OFF = 0.2;
const FEW = 8;

/** The last days, of which the books are shown. */
const WEEK = 7;

/** What each service gave and took a day, in the average of all players, and what is left. */
function showBooks(players: readonly SensiblePlayer[]): void {
  const row = (name: string, values: readonly number[]): void =>
    console.log(name.padEnd(18), ...values.map((value) => String(Math.round(value)).padStart(10)));
  const sum = (of: (player: SensiblePlayer) => readonly number[] | undefined, by: number): number[] =>
    COUNTED.map((_, i) => players.reduce((all, player) => all + (of(player)?.[i] ?? 0), 0) / players.length / by);
  console.log('a day                diamonds      coins experience      alloy');
  const names = new Set(players.flatMap(({ books }) => [...books.keys()]));
  for (const [sign, side] of [
    ['+', 'gave'],
    ['-', 'took'],
  ] as const)
    for (const name of names) {
      const values = sum(({ books }) => books.get(name)?.[side], WEEK);
      if (values.some((value) => value >= 1)) row(`${sign} ${name}`, values);
    }
  row(
    'left',
    sum(({ session }) => COUNTED.map((id) => owned(session, id)), 1),
  );
}

const middle = (values: readonly number[]): number => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]!;

/** Two weeks of players who come twice a day, beside the pace that the tables are made for. */
export const days: Trial = async (lose) => {
  const { world, conditions, join, close } = await testWorld();
  conditions.settled = false;
  const players = NAMES.map((name) => new SensiblePlayer(join(name)));
  const start = world.now;
  console.log('day  checkpoints        planned  level  power    won  lost');
  for (let day = 1; day <= DAYS; day++) {
    if (day === DAYS - WEEK + 1) for (const { books } of players) books.clear();
    for (const hour of VISITS) {
      conditions.clockAhead += Math.max(0, start + (day - 1) * DAY + hour - world.now);
      world.live(1);
      for (const player of players) {
        world.wake(player.session);
        player.visit();
      }
    }
    const plan = paceAt(day).checkpoint;
    const reached = players.map(({ checkpoint }) => checkpoint);
    const facts = [
      plan,
      middle(players.map(({ session }) => session.player.level)),
      middle(players.map(({ session }) => heroes.power(session))),
      middle(players.map(({ won }) => won)),
      middle(players.map(({ lost }) => lost)),
    ];
    console.log(
      String(day).padEnd(4),
      reached.join(' ').padEnd(18),
      facts.map((each) => String(Math.round(each)).padEnd(7)).join(' '),
    );
    for (const player of players) Object.assign(player, { won: 0, lost: 0 });
    const at = middle(reached);
    if (Math.abs(at - plan) > Math.max(FEW, plan * OFF)) lose(`day ${day}: checkpoint ${at} instead of ${plan}`);
  }
  showBooks(players);
  close();
  return DAYS;
};
