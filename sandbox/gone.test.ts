import { expect, test } from 'vitest';
import { families } from './game/families';
import { Refusal } from './game/family';
import { giveHero, heroes } from './game/people/heroes';
import { leave } from './game/rules/hero/equip';
import { DAY, HOUR, weekOf } from './game/time/calendar';
import { honest, pageCalls, parts } from './testCalls';
import { testWorld } from './testWorld';

type Handler = (...args: unknown[]) => unknown;
const handlers = Object.assign({}, ...families.map(({ calls }) => calls)) as Record<string, Handler | undefined>;
const questions = pageCalls.filter(({ args }) => !args.length);

/** What a call could take a hero for: its number alone or in a list. */
function asHero(type: string, roleId: number): unknown {
  const [outer, inner] = parts(type);
  if (outer === 'I4') return roleId;
  return outer === 'Arr' && inner === 'I4' ? [roleId] : undefined;
}

test('wherever a hero was put, everything goes on when that hero is gone', async () => {
  // on a Saturday afternoon most features are open
  const { world, grown } = await testWorld(weekOf(Date.now()) + 12 * DAY + 14 * HOUR);
  const [{ session }, friend] = [grown('anna', 80), grown('ben', 80)];
  world.live(1);
  for (const each of [session, friend.session]) world.wake(each);
  const undo = new Error();
  const complaintOf = (deed: () => unknown): string => {
    try {
      deed();
      return '';
    } catch (error) {
      return error instanceof Refusal ? `refused: ${(error as { code?: number }).code}` : (error as Error).stack!;
    }
  };
  const nowhere = (): void => {};
  /** All that is kept for the player besides the heroes themselves. */
  const kept = (): string => JSON.stringify({ ...session.player.families, heroes: session.of(heroes).arranges });
  /** What a page complains of that signs in and asks for everything when a hero who was put somewhere is gone. */
  const without = (put: (roleId: number) => unknown): string[] => {
    const complaints: string[] = [];
    try {
      world.act(() => {
        const { roleId } = giveHero(session, session.of(heroes).heroes[0]!.heroId);
        const isThere = (): boolean => session.of(heroes).heroes.some((each) => each.roleId === roleId);
        const before = kept();
        if (complaintOf(() => put(roleId)) || !isThere() || (put !== nowhere && kept() === before)) throw undo;
        leave(session, [roleId]);
        for (const [command, record] of families.flatMap(({ data }) => data ?? []))
          complaints.push(`data ${command}: ${complaintOf(() => record(session))}`);
        for (const { call } of questions) complaints.push(`${call}: ${complaintOf(() => handlers[call]?.(session))}`);
        throw undo;
      });
    } catch (error) {
      if (error !== undo) throw error;
    }
    return complaints;
  };
  const usual = new Set(without(nowhere));
  const faults: string[] = [];
  for (const { call, args } of pageCalls) {
    const fair = args.map(({ type }) => honest(type, friend.session.player.id, 1));
    for (const [i, { type, name }] of args.entries()) {
      if (asHero(type, 0) === undefined) continue;
      const complaints = without((roleId) => handlers[call]?.(session, ...fair.with(i, asHero(type, roleId))));
      for (const each of complaints) if (!usual.has(each)) faults.push(`after ${call} with ${name}, ${each}`);
    }
  }
  expect(faults).toEqual([]);
});
