/*
 * Plays a new player through fifteen days and checks that nothing he could have taken for free
 * vanishes unseen. The arguments for calls that hand something out are found by reading the rules'
 * own sources and the tables these import, and every combination becomes a candidate. On certain
 * evenings the player does all he can, and the candidates that then bring something for nothing
 * are remembered. Around each midnight they are tried again: one that is gone must have come by
 * itself, into the bag or in a letter, or it is listed as lost. Trials run inside `whatIf`, so
 * that looking changes nothing.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { ConfigMgr } from '#core/config/ConfigMgr';
import { type ActiveTemplateRow, activeTemplateTable } from '#core/tables/t_active_template';
import { missionTable } from '#core/tables/t_mission';
import { rechargeRewardTable } from '#core/tables/t_recharge_reward';
import { summonPoolTable } from '#core/tables/t_summon_pool';
import { ActivityType } from '#rules/activities/ActivityType';
import { readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { PayType } from '#rules/recharge/PayType';
import { Draw } from '#rules/summon/draws';
import { Seeking } from '#rules/treasures/lottery';
import { honest, pageCalls } from '../../testCalls';
import { handlers, testWorld } from '../../testWorld';
import { bag, give } from '../goods/bag';
import { letters } from '../goods/letters';
import { heroes } from '../people/heroes';
import { allianceparty } from '../rules/allianceparty';
import { LAPSE } from '../rules/mission';
import { runOf } from '../rules/shenjieexplore/layer';
import { growTo } from '../stages';
import { DAY, MINUTE, weekOf } from './calendar';

const NEW_SERVER = 3;
/** On the evenings of these days the player does whatever can be done; on Thursdays most is open so late. */
const PLAYED = [1, 4, 11];
/** On one of them he takes half of it at once: tasks have brought their points then, and boxes wait. */
const HALF = 4;
/** The answer to a wrong price for something that is sold. */
const CHANGED = 1604;
/** Calls that hand out something. */
const TAKES = /Reward|Gift|Box|take|commit|complete|Liquid|sign|Target/;
/** What draws cost. */
const TICKETS = [301001, 301002, 317001].map((id) => ({ id, count: 5000 }));
/** What is sold only in certain activities. */
const SOLD_IN: Record<number, number[]> = {
  [PayType.GrowthFund]: [19901],
  [PayType.GrowUpGift]: [20001, 20401, 20501],
};
/** Beside daily tasks and their chests these lapse: a gift of the day that nobody has to earn, and gifts for the first to come. */
const LAPSES = /Assistant_Proxy|DailyActivity_Proxy|getUpLevelGiftReward/;
/**
 * The id of a commit may stand in a list of its own, as `choicesOf` makes it for list types;
 * `Number([7])` is 7 too, so both forms find their mission.
 */
const isLasting = ([call, [id]]: Taking): boolean =>
  !LAPSES.test(call) && !(call.endsWith('_commit') && LAPSE.includes(missionTable.get(Number(id))?.type ?? 0));

/**
 * Read once when the test loads, by paths relative to the working directory, so the test has to
 * run from the root of the project.
 */
const rules = (readdirSync('sandbox/game', { recursive: true }) as string[])
  .filter((file) => /(?<!\.test)\.ts$/.test(file))
  .map((file) => readFileSync(`sandbox/game/${file}`, 'utf8'));
/**
 * Keeps texts, fractions, zero and numbers from ten million upwards, such as times in
 * milliseconds, out of the candidates.
 */
const isId = (value: unknown): value is number => Number.isInteger(value) && Number(value) > 0 && Number(value) < 1e7;
/** What each argument of a call may be. */
function choicesOf({ call, args }: (typeof pageCalls)[number]): unknown[][] {
  // The file that names the call in single quotes is taken for its rules. A handler registered in
  // another spelling would leave this undefined, and the matching below would throw.
  const text = rules.find((each) => each.includes(`'${call}'`))!;
  const tablesIn = (each: string): string[] => each.match(/(?<=#core\/tables\/)t_\w+/g) ?? [];
  // Turns an import such as `#rules/missions/Deed` into `src/rules/missions/Deed.ts`.
  const shared = [...text.matchAll(/'#(rules\/[^']+)'/g)].map(([, name]) => `src/${name}.ts`);
  const own = tablesIn(text);
  // Tables that the file imports itself are enough; only if there are none are those of its shared
  // rules read, one import deep.
  const tables = own.length
    ? own
    : shared.filter((file) => existsSync(file)).flatMap((file) => tablesIn(readFileSync(file, 'utf8')));
  // One entry for each column of each table, with its distinct ids. An empty table has no first
  // row and so gives no columns.
  const columns = [...new Set(tables)].flatMap((table) => {
    const rows = ConfigMgr.getAllConfig(table) as unknown as unknown[][];
    const valuesOf = (column: string): unknown[] => rows.map((row) => row[Number(column)]);
    return Object.keys(rows[0] ?? []).map((column) => ({ rows, values: [...new Set(valuesOf(column))].filter(isId) }));
  });
  // small numbers, and those in the tables that the call's rules read: ids of rows, and what many have in common
  const [ids, kinds] = [[...Array(13).keys()], [...Array(4).keys()]];
  // A column nearly without repetition holds ids of rows: of 100 rows, at least 91 must differ.
  // One with fewer than 10 different values holds kinds. A table of five rows can add to both, and
  // tables of 600 rows or more add no ids, which keeps the number of combinations down.
  for (const { rows, values } of columns) {
    if (rows.length < 600 && values.length > 0.9 * rows.length) ids.push(...values);
    if (values.length < 10) kinds.push(...values);
  }
  const isNamed = ({ activeId, type }: ActiveTemplateRow): boolean =>
    kinds.includes(activeId) || text.includes(`ActivityType.${ActivityType[type]}`);
  // Only a handler written with `activeId` right after the session is tried with real activities.
  // The spelling in the source matters here: for others an activity argument is just 0.
  const activities = text.includes(`'${call}': (session, activeId`) ? activeTemplateTable.all().filter(isNamed) : [];
  const last = args.findLast(({ type }) => type.includes('I4'));
  // The last number, or list of numbers, gets the many ids; numbers before it get only the few
  // kinds, since all choices are multiplied with each other. Anything else gets one honest value.
  return args.map((arg) => {
    if (/^active_?id$/i.test(arg.name)) return [0, ...activities.map(({ activeId }) => activeId)];
    if (arg === last) return [...new Set(ids)].map((id) => (arg.type === 'I4' ? id : [id]));
    return arg.type === 'I4' ? [...new Set(kinds)] : [honest(arg.type, 0, 1)];
  });
}
type Taking = [call: string, args: unknown[]];
/** Every way in which something could be taken without a choice: who doesn't choose gets any of it. */
const takings = (): Taking[] =>
  pageCalls
    .filter(({ call }) => TAKES.test(call) && handlers[call] && !/RPC_(Mail|Recharge|Test)_|choose/.test(call))
    .flatMap((each) => {
      // Builds every combination, argument by argument: the ways [1] and [2] with the choices 5
      // and 6 become [1, 5], [1, 6], [2, 5] and [2, 6]. Beginning with one empty way gives a call
      // without arguments exactly one try.
      const combine = (ways: unknown[][], choices: unknown[]): unknown[][] =>
        ways.flatMap((way) => choices.map((choice) => [...way, choice]));
      return choicesOf(each)
        .reduce(combine, [[]])
        .map((args): Taking => [each.call, args]);
    })
    .filter(isLasting);

type Goods = Record<string, number>;
type Change = [id: string, count: number];
/**
 * What went from 5 to 3 gives -2, and an id that is missing on one side counts as 0 there.
 * Unchanged ids are left out, so an empty list means that nothing happened.
 */
const changes = (before: Goods, after: Goods): Change[] =>
  [...new Set([...Object.keys(before), ...Object.keys(after)])]
    .map((id): Change => [id, (after[id] ?? 0) - (before[id] ?? 0)])
    .filter(([, count]) => count);

test('what was earned or paid for waits until it is taken, or comes by itself', async () => {
  // Begins on the Monday of next week, so that day 1 ends on a Monday evening and days 4 and 11 on
  // Thursdays, as `PLAYED` needs.
  const begin = weekOf(Date.now()) + 7 * DAY;
  const { world, join } = await testWorld(begin + MINUTE);
  world.live(NEW_SERVER);
  const anna = join('anna', NEW_SERVER);
  const { session } = anna;
  world.act(() => {
    growTo(session, 60);
    Object.assign(session.touch(), { created: world.now });
  });
  anna.come();
  const tries = ([call, args]: Taking): boolean => anna.tries(call, ...args);
  // Several stacks may share an id and are added up. Letters are left out on purpose: this
  // measures what a call puts into the player's hands.
  const owned = (): Goods => {
    const sums: Goods = { ...session.of(bag).money };
    sums.redPackets = session.of(allianceparty).earned.length;
    sums.heroes = session.of(heroes).heroes.length;
    for (const { id, num } of session.of(bag).stacks) sums[id] = (sums[id] ?? 0) + num;
    return sums;
  };
  /** All that the player has, also what lies in letters. */
  const goods = (): Goods => {
    const sums = owned();
    for (const { gifts } of session.of(letters).letters)
      for (const { id, count } of readRewards(gifts)) sums[id] = (sums[id] ?? 0) + count;
    return sums;
  };
  /** What calls bring one after the other: points of one may open what another takes. */
  const gainsOf = (takings: readonly Taking[]): [Taking, Change[]][] =>
    anna.whatIf(() =>
      takings.flatMap((taking): [Taking, Change[]][] => {
        // Measured anew before each taking, as the ones before it have already changed the bag.
        const before = owned();
        return tries(taking) ? [[taking, changes(before, owned())]] : [];
      }),
    );
  /** What waits to be taken for nothing. */
  const waitsFor = (takings: readonly Taking[]): [Taking, Change[]][] => {
    // A single negative change makes it a purchase, which may lapse; a taking that changes nothing
    // isn't waiting either.
    const isFree = ([, due]: [Taking, Change[]]): boolean => due.length > 0 && due.every(([, count]) => count > 0);
    // Everything is tried twice in a row, because a later taking may open an earlier one. What
    // works both times is listed twice, each with its own gain.
    const open = anna.whatIf(() => [...takings, ...takings].filter(tries));
    const free = gainsOf(open).filter(isFree);
    // Measured once more among the free ones alone, since their gains may have depended on
    // purchases that are now left out.
    return gainsOf(free.map(([taking]) => taking)).filter(isFree);
  };
  const payAll = (): void => {
    const prices = [...new Set(rechargeRewardTable.all().map(({ price }) => price))];
    const products = new Set([
      ...Array(40).keys(),
      ...rechargeRewardTable.all().flatMap((row) => [...(row as unknown as unknown[])].filter(isId)),
    ]);
    // A numeric enum also lists its names as values, hence the filter. Asking with the price -1
    // first shows whether a product exists at all: only then is the answer `CHANGED`, and only
    // then are the real prices tried until one is accepted.
    for (const type of Object.values(PayType).filter((each) => typeof each === 'number'))
      for (const product of products)
        for (const activity of [0, ...(SOLD_IN[type] ?? [])])
          if (anna.refusal('RPC_Recharge_Proxy.async_prepareRecharge', type, -1, activity, product) === CHANGED)
            prices.find((price) => !anna.buy(type, price, activity, product));
  };
  const play = (): void => {
    payAll();
    for (const { id } of missionTable.all()) anna.refusal('RPC_Mission_Proxy.async_request', id);
    world.act(() => {
      for (const deed of Object.values(Deed).filter((each) => typeof each === 'number'))
        for (let num = 0; num < 7; num++) session.report(deed, num, 500);
      give(session, TICKETS);
      for (let i = 0; i < 20; i++) {
        for (const { id } of summonPoolTable.all()) anna.tries('RPC_Summon_Proxy.async_lottery', id, Draw.Ten);
        for (const type of [Seeking.Luck, Seeking.High]) anna.tries('RPC_Lottery_Proxy.async_draw', type, 10);
      }
    });
    // Without a rival the defaults leave `rival` undefined, and the fight is skipped.
    const [, [rival] = []] = anna.call('RPC_CrossArena_Proxy.async_getCrossArenaInfo');
    if (rival) anna.tries('RPC_CrossArena_Proxy.async_challenge', rival.entityId, true);
    anna.tries('RPC_GuildRealm_Proxy.async_challengeGuildRealmCopy');
    // fighting for these layers takes long
    world.act(() => (runOf(session).currentLayer += 20));
    // sees all battles to their end
    anna.leave();
    anna.come();
  };
  const all = takings();
  // Names of the calls for which something really waited. Without the check on their number at the
  // end, the test would also pass if the search for arguments found nothing.
  const found = new Set<string>();
  const lost: string[] = [];
  let waiting: [Taking, Change[]][] = [];
  // Two stops for each day, a minute before its end and a minute after, so that a loss shows on
  // which side of midnight it happened.
  for (let day = 1; day <= 15; day++)
    for (const time of [-MINUTE, MINUTE]) {
      const before = goods();
      anna.wait(begin + day * DAY + time - world.now);
      // Includes letters, since that is how unclaimed things may arrive.
      const came = Object.fromEntries(changes(before, goods()));
      const there = new Set(waitsFor(waiting.map(([taking]) => taking)).map(([taking]) => taking));
      // What has come is used up by the taking it makes good: if 5 came and two vanished takings
      // were due 5 each, the first is covered and the second is lost.
      for (const [taking, due] of waiting.filter(([each]) => !there.has(each)))
        if (due.every(([id, count]) => (came[id] ?? 0) >= count)) for (const [id, count] of due) came[id]! -= count;
        else lost.push(`day ${day}${time < 0 ? '' : ', midnight'}: ${taking.join(' ')} ${due.join(' ')}`);
      waiting = waiting.filter(([taking]) => there.has(taking));
      // Playing happens only before midnight; the stop after it just compares.
      if (time > 0 || !PLAYED.includes(day)) continue;
      play();
      const open = waitsFor(all).map(([taking]) => taking);
      // The trials of `waitsFor` were undone, so every second taking is now really taken, and what
      // still waits has to be measured again below.
      if (day === HALF) for (const [i, taking] of open.entries()) if (i % 2) tries(taking);
      waiting = waitsFor(open);
      for (const [[call]] of waiting) found.add(call);
    }
  expect(found.size).toBeGreaterThan(25);
  expect(lost).toEqual([]);
});
