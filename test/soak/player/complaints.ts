import { MoneyId } from '#rules/player/MoneyId';
import { owned } from '../../../sandbox/game/goods/bag';
import { paceAt } from '../../../sandbox/game/people/pace';
import { nameOf } from './Ledger';
import { Habit, type SensiblePlayer } from './SensiblePlayer';

/** By how much a player may be ahead of the plan or behind it: a share, and at least some checkpoints. */
const OFF = 0.15;
const FEW = 8;
/** On these days players are compared with the plan and with each other. Whoever plays few modes may be as far behind as this. */
const PLANNED: Record<number, number> = { 1: 24, 3: 44, 7: 77, 14: 106, 30: 141, 60: 176 };
/** How far ahead of players who pay nothing the others may get: a share, and on the first day what lucky draws bring. */
const AHEAD = 0.25;
const HEAD_START = 15;
const MOST_WINS = 20;
/** On how many days there must be a boss to fight. */
const BOSS_DAYS = 0.8;
/** How many bosses win at first: a fifth on average, but three players may all be lucky, or none of them. */
const LOST_FIRST = [0.05, 0.4] as const;
/** Not even whoever has no luck with his heroes loses to more. */
const LOST_ALONE = 0.45;
/** Fewer bosses tell nothing yet. */
const ENOUGH = 100;
/** Of the bosses that win at first, one in so many may hold a player for more than two nights. */
const WALLS = 5;
/** No boss may hold anybody for longer. */
const MOST_NIGHTS = 10;
/** The greatest share that one feature may bring, besides campaign and tasks. */
const SHARE = 0.2;
const MAIN = ['Checkpoint', 'Mission', 'DailyActivity'];
const JUDGED = [MoneyId.coin, MoneyId.heroExp, MoneyId.diamond];
const HOARD = 30;

/** The complaints about a day: players too far ahead or behind, and too many victories in a row. */
export function ofDay(day: number, players: readonly SensiblePlayer[]): string[] {
  const free = players.filter(({ habit }) => habit === Habit.Free).map(({ checkpoint }) => checkpoint);
  const plan = paceAt(day).checkpoint;
  const middle = free.toSorted((a, b) => a - b)[Math.floor(free.length / 2)] ?? 0;
  return players.flatMap((player) => {
    const { habit, checkpoint, longest } = player;
    const who = `day ${day}: ${player.session.player.name} (${habit})`;
    const complaints: string[] = [];
    const isPaying = habit === Habit.Cards || habit === Habit.Packs;
    const ofFew = PLANNED[day];
    if (ofFew) {
      const least = habit === Habit.Few ? ofFew : plan;
      const off = (wanted: number): number => Math.max(FEW, wanted * OFF);
      if (isPaying && checkpoint - middle > Math.max(HEAD_START, middle * AHEAD))
        complaints.push(`${who} stands at ${checkpoint}, who pays nothing at ${middle}`);
      if (!isPaying && (checkpoint < least - off(least) || checkpoint > plan + off(plan)))
        complaints.push(`${who} stands at ${checkpoint} instead of ${checkpoint < least ? least : plan}`);
    }
    if (longest >= MOST_WINS) complaints.push(`${who} won ${longest} bosses in a row`);
    return complaints;
  });
}

/** The complaints about bosses: evenings without one, those whom everybody or nobody beats, and those who hold somebody for days. */
export function ofBosses(players: readonly SensiblePlayer[]): string[] {
  const free = players.filter(({ habit }) => habit === Habit.Free).map(({ bosses }) => bosses);
  const sum = (of: 'met' | 'lostFirst'): number => free.reduce((total, each) => total + each[of], 0);
  const lost = sum('lostFirst') / sum('met');
  const [least, most] = LOST_FIRST;
  const heldAt = (checkpoint: number): number =>
    players.filter(({ bosses }) => bosses.walls.includes(checkpoint)).length;
  return [
    // one player may lack the right heroes; when most do, the boss is too strong
    ...[...new Set(players.flatMap(({ bosses }) => bosses.walls))]
      .filter((checkpoint) => heldAt(checkpoint) > players.length / 2)
      .map((checkpoint) => `the boss of ${checkpoint} held ${heldAt(checkpoint)} players for more than two nights`),
    // luck with heroes makes it much more for some than for others
    ...(sum('met') > ENOUGH && (lost < least || lost > most)
      ? [`${Math.round(lost * 100)} % of the bosses win at the first try`]
      : []),
    ...players.flatMap(({ session, habit, bosses: { days, fought, met, lostFirst, walls, longest } }) => {
      const who = `${session.player.name} (${habit})`;
      const share = met > ENOUGH ? lostFirst / met : 0;
      return [
        ...(share > LOST_ALONE
          ? [`${Math.round(share * 100)} % of the bosses win at the first try against ${who}`]
          : []),
        ...(fought < days * BOSS_DAYS ? [`${who} had a boss to fight on only ${fought} of ${days} days`] : []),
        ...(walls.length > Math.max(2, lostFirst / WALLS)
          ? [`${walls.length} bosses held ${who} for more than two nights`]
          : []),
        ...(longest > MOST_NIGHTS ? [`one boss held ${who} for ${longest} nights`] : []),
      ];
    }),
  ];
}

/** The complaints about the records of some days: features that bring too much, and items that nobody uses. */
export function ofBooks(days: number, players: readonly SensiblePlayer[]): string[] {
  const free = players.filter(({ habit }) => habit === Habit.Free);
  return JUDGED.flatMap((id) => {
    const gave = new Map<string, number>();
    for (const { ledger } of free)
      for (const [name, amounts] of ledger.week.gave) {
        // what comes back from heroes who grew is no income
        const income = (amounts.get(id) ?? 0) - (ledger.week.took.get(name)?.get(id) ?? 0);
        gave.set(name, (gave.get(name) ?? 0) + Math.max(0, income));
      }
    const sum = [...gave.values()].reduce((total, each) => total + each, 0);
    const complaints = [...gave]
      .filter(([name, count]) => !MAIN.includes(name) && count > sum * SHARE)
      .map(([name, count]) => `${name} brings ${Math.round((count * 100) / sum)} % of ${nameOf(id)}`);
    const left = free.reduce((total, { session }) => total + owned(session, id), 0);
    if (left > (sum / days) * HOARD)
      complaints.push(`${Math.round((left * days) / sum)} days' ${nameOf(id)} lie unused`);
    return complaints;
  });
}
