import { mkdirSync, writeFileSync } from 'node:fs';
import { paceAt } from '../../sandbox/game/people/pace';
import { DAY, HOUR, MINUTE, weekOf } from '../../sandbox/game/time/calendar';
import { testWorld } from '../../sandbox/testWorld';
import { Bosses } from './player/Bosses';
import { ofBooks, ofBosses, ofDay } from './player/complaints';
import { accountOf, bossesOf, headOf, paceOf } from './player/reports';
import { Habit, SensiblePlayer } from './player/SensiblePlayer';
import type { Trial } from './trial';

const DAYS = 14;
/** Income and spending are judged over the last days. */
const WEEK = 7;
const LEARNING = 5;
const VISITS = [8 * HOUR, 20 * HOUR];
const LENGTH = 10 * MINUTE;
/** Luck with the first draws carries some players far, so there are several who pay nothing. */
const PEOPLE: [name: string, habit: Habit][] = [
  ['安', Habit.Free],
  ['本', Habit.Free],
  ['辰', Habit.Free],
  ['月', Habit.Cards],
  ['少', Habit.Few],
  ['包', Habit.Packs],
];
/** The server's events open on the players' first day. */
const NEW_SERVER = 3;
/** A report for each day: what the players got, spent and lacked. */
const reportOf = (seed: number): string => `build/soak/days.${seed}.txt`;

/** Plays two weeks for players who come twice a day, and compares their progress with the planned one. */
export const days: Trial = async (lose, { seed = 1, days = DAYS }) => {
  const { world, conditions, join, close } = await testWorld();
  conditions.settled = false;
  conditions.seed = seed;
  // so that every run has the same days of the week
  conditions.clockAhead = weekOf(world.now) + 7 * DAY - world.now;
  const start = world.now;
  world.live(NEW_SERVER);
  const players = PEOPLE.map(([name, habit]) => new SensiblePlayer(join(name, NEW_SERVER), habit));
  const report: string[] = [];
  console.log(headOf(players));
  for (let day = 1; day <= days; day++) {
    for (const hour of VISITS) {
      conditions.clockAhead += Math.max(0, start + (day - 1) * DAY + hour - world.now);
      for (const player of players) {
        player.visit();
        conditions.clockAhead += LENGTH;
      }
    }
    console.log(paceOf(day, players));
    for (const complaint of ofDay(day, players)) lose(complaint);
    report.push(`Day ${day}, planned ${paceAt(day).checkpoint}`, ...players.map((player) => accountOf(player, 1)), '');
    for (const player of players) player.endDay();
    // until then everybody learns, and meets new bosses all the time
    if (day === LEARNING) for (const player of players) player.bosses = new Bosses();
    if (day === days - WEEK) for (const { ledger } of players) ledger.week.clear();
  }
  console.log(`\nBosses since day ${LEARNING}:\n${bossesOf(players)}`);
  for (const complaint of ofBosses(players)) lose(complaint);
  console.log(`\nA day of the last week, ${players[0]!.habit}:`);
  console.log(accountOf(players[0]!, WEEK));
  for (const complaint of ofBooks(WEEK, players)) lose(complaint);
  mkdirSync('build/soak', { recursive: true });
  writeFileSync(reportOf(seed), report.join('\n'));
  console.log(`\nEach day of everybody: ${reportOf(seed)}`);
  close();
  return days * players.length;
};
