import { expect, test } from 'vitest';
import { copyTable } from '#core/tables/t_copy';
import { CopyType } from '#rules/copies/CopyType';
import { readRewards } from '#rules/items/rewardText';
import { honest, pageCalls } from '../../testCalls';
import { testWorld } from '../../testWorld';
import { families } from '../families';
import { Refusal } from '../family';
import { bag } from '../goods/bag';
import { letters } from '../goods/letters';
import { addActivity } from '../rules/guild/life';
import { DAY, HOUR, MINUTE, weekOf } from '../time/calendar';
import { abandon, isFighting } from './copies';

type Handler = (...args: unknown[]) => unknown;
const handlers = Object.assign({}, ...families.map(({ calls }) => calls)) as Record<string, Handler | undefined>;
/** Places, floors and kinds that there are from the start. */
const NUMBERS = [0, 1, 2, 7];
const BEGINS = /challenge|fight|enter/i;
/** Practice and the campaign, which never ends. */
const ENDLESS = [CopyType.MainLine, CopyType.SkinTrial, CopyType.Training, CopyType.Duel];
/** When days, runs, contests and seasons end, by the day of the week. */
const ENDS = [
  [1, 23.5],
  [1, 24],
  [2, 24],
  [5, 20],
  [6, 23],
  [7, 23],
  [7, 24],
] as const;

/** What an answer has under a name: a challenge names its rival as the list of rivals does. */
function named(answer: unknown, name: string): unknown[] {
  if (!answer || typeof answer !== 'object') return [];
  return Object.entries(answer).flatMap(([key, value]) => (key === name ? [value] : named(value, name)));
}

test('a battle counts for the contest, the run and the day in which it was fought, however long it is watched', async () => {
  const begin = weekOf(Date.now()) + 7 * DAY;
  const { world, conditions, grown } = await testWorld(begin);
  world.live(1);
  const { session } = grown('anna', 80);
  world.act(() => addActivity(session, 700));
  const copies = copyTable.all().filter(({ type }) => !ENDLESS.includes(type));
  const fought = (): number[] => copies.filter(({ id }) => isFighting(session, id)).map(({ id }) => id);
  const undo = new Error();
  /** What a deed leaves the player with, which is then undone. */
  const after = (deed: () => void): Record<number, number> => {
    const { clockAhead, seed } = conditions;
    const sums: Record<number, number> = {};
    try {
      world.act(() => {
        deed();
        const { money, stacks } = session.of(bag);
        const gifts = session.of(letters).letters.flatMap((letter) => readRewards(letter.gifts));
        const owned = [...Object.entries(money), ...stacks.map(({ id, num }) => [id, num])] as [number, number][];
        for (const [id, count] of [...owned, ...gifts.map((gift) => [gift.id, gift.count] as const)])
          sums[id] = (sums[id] ?? 0) + count;
        throw undo;
      });
    } catch (error) {
      if (error !== undo) throw error;
    }
    for (const { id } of copies) abandon(session, id);
    Object.assign(conditions, { clockAhead, seed });
    return sums;
  };
  const goTo = (time: number): void => {
    conditions.clockAhead += time - world.now;
    world.live(1);
    world.wake(session);
  };
  const attempt = (call: string, args: unknown[]): unknown => {
    try {
      return handlers[call]?.(session, ...args);
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      return undefined;
    }
  };
  /** Begins each battle that can begin now. */
  const fightAll = (): void => {
    const answers = new Map<string, unknown[]>();
    for (const { call, args } of pageCalls) {
      const [service = ''] = call.split('.');
      if (!BEGINS.test(call)) {
        if (!args.length && /Info$/.test(call) && !/Champion/.test(call))
          answers.set(service, [...(answers.get(service) ?? []), attempt(call, [])]);
        continue;
      }
      let options = [args.map(({ type }) => honest(type, session.player.id, 1))];
      for (const [i, { name, type }] of args.entries()) {
        const known = [...new Set(named(answers.get(service), name))].slice(0, 4);
        const values = type === 'I4' ? [...NUMBERS, ...known] : known;
        if (values.length) options = options.flatMap((each) => values.map((value) => each.with(i, value)));
      }
      const before = fought().length;
      for (const option of options) if (fought().length === before) attempt(call, option);
    }
  };
  const kinds = new Set<number>();
  const late: string[] = [];
  for (const [day, hour] of ENDS) {
    const end = begin + (day - 1) * DAY + hour * HOUR;
    goTo(end - MINUTE);
    const [early, watched] = [true, false].map((isOver) =>
      after(() => {
        fightAll();
        const battles = fought();
        const finish = (): void => battles.forEach((id) => attempt('RPC_Copy_Proxy.async_finishCopy', [id]));
        for (const id of battles) kinds.add(id);
        if (isOver) finish();
        goTo(end + MINUTE);
        finish();
      }),
    );
    for (const [id, count] of Object.entries(early!)) {
      const lost = count - (watched![Number(id)] ?? 0);
      if (lost > 0) late.push(`day ${day}, ${hour}:00: ${lost} of ${id}`);
    }
  }
  expect(kinds.size).toBeGreaterThan(9);
  expect(late).toEqual([]);
});
