import { DAY, HOUR } from '../../sandbox/game/calendar';
import { heroes } from '../../sandbox/game/heroes';
import { paceAt } from '../../sandbox/game/pace';
import { testWorld } from '../../sandbox/testWorld';
import { SensiblePlayer } from './SensiblePlayer';
import type { Trial } from './trial';

const DAYS = 14;
/** Luck with the first summons carries some far: the one in the middle counts. */
const NAMES = ['安', '本', '辰'];
const VISITS = [8 * HOUR, 20 * HOUR];
/** How far he may be ahead of the plan or behind it: a share, in the first days some checkpoints. */
const OFF = 0.2;
const FEW = 8;

const middle = (values: readonly number[]): number => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]!;

/** Two weeks of players who come twice a day, beside the pace that the tables are made for. */
export const days: Trial = async (lose) => {
  const { world, conditions, join, close } = await testWorld();
  conditions.settled = false;
  const players = NAMES.map((name) => new SensiblePlayer(join(name)));
  const start = world.now;
  console.log('day  checkpoints        planned  level  power    won  lost');
  for (let day = 1; day <= DAYS; day++) {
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
  close();
  return DAYS;
};
