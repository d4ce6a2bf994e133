import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { ConfigMgr } from '#core/config/ConfigMgr';
import { missionTable } from '#core/tables/t_mission';
import { rechargeRewardTable } from '#core/tables/t_recharge_reward';
import { readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { PayType } from '#rules/recharge/PayType';
import { honest, pageCalls } from '../../testCalls';
import { handlers, testWorld } from '../../testWorld';
import { bag } from '../goods/bag';
import { letters } from '../goods/letters';
import { allianceparty } from '../rules/allianceparty';
import { LAPSE } from '../rules/mission';
import { growTo } from '../stages';
import { DAY, MINUTE, weekOf } from './calendar';

const NEW_SERVER = 3;
/** On these days the player does whatever can be done. */
const PLAYED = [1, 9];
/** The answer to a wrong price for something that is sold. */
const CHANGED = 1604;
/** Calls that hand out something. */
const TAKES = /Reward|Gift|Box|take|commit|complete|Liquid|sign|Target/;
/** Beside daily tasks these lapse: a gift of the day that nobody has to earn, and gifts for the first to come. */
const LAPSES = /Assistant_Proxy|getUpLevelGiftReward/;
const isLasting = ([call, [id]]: Taking): boolean =>
  !LAPSES.test(call) && !(call.endsWith('_commit') && LAPSE.includes(missionTable.get(Number(id))?.type ?? 0));

const rules = (readdirSync('sandbox/game', { recursive: true }) as string[])
  .filter((file) => /(?<!\.test)\.ts$/.test(file))
  .map((file) => readFileSync(`sandbox/game/${file}`, 'utf8'));
const isId = (value: unknown): value is number => Number.isInteger(value) && Number(value) > 0 && Number(value) < 1e6;
/** The numbers that a call may take: small ones, and the ids in the tables that its rules read. */
function numbersOf(call: string): number[] {
  const text = rules.find((each) => each.includes(`'${call}'`))!;
  const tables = [...text.matchAll(/#core\/tables\/(t_\w+)/g)].map(([, name]) => name!);
  const ids = tables.flatMap((table) => {
    const rows = ConfigMgr.getAllConfig(table) as unknown as unknown[][];
    const columns = Object.keys(rows[0] ?? []).map((column) => [...new Set(rows.map((row) => row[Number(column)]))]);
    return rows.length < 600
      ? columns
          .filter(({ length }) => length > 0.9 * rows.length)
          .flat()
          .filter(isId)
      : [];
  });
  return [...new Set([...Array(13).keys(), ...ids])];
}
type Taking = [call: string, args: unknown[]];
/** Every way in which something could be taken. */
function takings(): Taking[] {
  return pageCalls
    .filter(({ call }) => TAKES.test(call) && handlers[call] && !/RPC_(Mail|Recharge|Test)_/.test(call))
    .flatMap(({ call, args }): Taking[] => {
      const usual = args.map(({ name, type }) => (/^active_?id$/i.test(name) ? 0 : honest(type, 0, 1)));
      const at = args.flatMap(({ name, type }, i) => (type.includes('I4') && !/^active_?id$/i.test(name) ? [i] : []));
      const last = at.at(-1);
      if (last === undefined) return [[call, usual]];
      const put = (n: number): unknown => (args[last]!.type === 'I4' ? n : [n]);
      const firsts = at.length > 1 ? [...Array(4).keys()].map((n) => usual.with(at[0]!, n)) : [usual];
      return firsts.flatMap((each) => numbersOf(call).map((n): Taking => [call, each.with(last, put(n))]));
    })
    .filter(isLasting);
}

type Goods = Record<string, number>;
type Change = [id: string, count: number];
const changes = (before: Goods, after: Goods): Change[] =>
  [...new Set([...Object.keys(before), ...Object.keys(after)])]
    .map((id): Change => [id, (after[id] ?? 0) - (before[id] ?? 0)])
    .filter(([, count]) => count);

test('what was earned or paid for waits until it is taken, or comes by itself', async () => {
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
  const owned = (): Goods => {
    const sums: Goods = { ...session.of(bag).money, redPackets: session.of(allianceparty).earned.length };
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
  /** What a call would bring now, if it costs nothing. */
  const waitsFor = ([call, args]: Taking): Change[] => {
    const before = owned();
    const brought = anna.whatIf(() => (anna.tries(call, ...args) ? changes(before, owned()) : []));
    return brought.every(([, count]) => count > 0) ? brought : [];
  };
  const payAll = (): void => {
    const prices = [...new Set(rechargeRewardTable.all().map(({ price }) => price))];
    const products = new Set([
      ...Array(40).keys(),
      ...rechargeRewardTable.all().flatMap((row) => [...(row as unknown as unknown[])].filter(isId)),
    ]);
    for (const type of Object.values(PayType).filter((each) => typeof each === 'number'))
      for (const product of products)
        if (anna.refusal('RPC_Recharge_Proxy.async_prepareRecharge', type, -1, 0, product) === CHANGED)
          prices.find((price) => !anna.buy(type, price, 0, product));
  };
  const play = (): void => {
    payAll();
    for (const { id } of missionTable.all()) anna.refusal('RPC_Mission_Proxy.async_request', id);
    for (const deed of Object.values(Deed).filter((each) => typeof each === 'number'))
      for (let num = 0; num < 7; num++) world.act(() => session.report(deed, num, 500));
  };
  const all = takings();
  const found = new Set<string>();
  const lost: string[] = [];
  let waiting: [Taking, Change[]][] = [];
  for (let day = 1; day <= 15; day++)
    for (const time of [-MINUTE, MINUTE]) {
      const before = goods();
      anna.wait(begin + day * DAY + time - world.now);
      const came = Object.fromEntries(changes(before, goods()));
      const still: typeof waiting = [];
      for (const each of waiting) {
        const [taking, due] = each;
        if (waitsFor(taking).length) still.push(each);
        else if (due.every(([id, count]) => (came[id] ?? 0) >= count))
          for (const [id, count] of due) came[id]! -= count;
        else lost.push(`day ${day}${time < 0 ? '' : ', midnight'}: ${taking.join(' ')} ${due.join(' ')}`);
      }
      waiting = still;
      if (time > 0 || !PLAYED.includes(day)) continue;
      play();
      // points and places in a row bring more to those who take some of it at once
      for (const [i, [[call, args]]] of waiting.entries()) if (i % 2) anna.tries(call, ...args);
      waiting = all
        .map((taking): (typeof waiting)[number] => [taking, waitsFor(taking)])
        .filter(([, due]) => due.length);
      for (const [[call]] of waiting) found.add(call);
    }
  expect(found.size).toBeGreaterThan(15);
  expect(lost).toEqual([]);
});
