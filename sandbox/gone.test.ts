import { expect, test } from 'vitest';
import { families } from './game/families';
import { Refusal } from './game/family';
import { giveHero, heroes } from './game/people/heroes';
import { friend } from './game/rules/friend';
import { leave } from './game/rules/hero/equip';
import { DAY, HOUR, weekOf } from './game/time/calendar';
import { honest, pageCalls, parts } from './testCalls';
import { type Caller, handlers, testWorld } from './testWorld';

/** What a call could take a hero for: its number alone, in a list, or on a place of a line-up. */
function asHero(type: string, roleId: number): unknown {
  const [outer, inner, value] = parts(type);
  if (outer === 'I4') return roleId;
  if (inner === 'I4') return [roleId];
  if (outer !== 'Map' || (!value.endsWith('I4>') && value !== 'I4')) return undefined;
  return value === 'I4' ? { [roleId]: 1 } : { 0: { [roleId]: 1 } };
}
/** What a page complains of that signs in and asks for everything. */
function complaintsOf({ session }: Caller): string[] {
  const data = families.flatMap((family) =>
    (family.data ?? []).map(([command, record]) => [`data ${command}`, record] as const),
  );
  const calls = pageCalls.filter(({ args }) => !args.length).map(({ call }) => [call, handlers[call]] as const);
  return [...data, ...calls].flatMap(([what, ask]) => {
    try {
      session.world.act(() => ask?.(session));
      return [];
    } catch (error) {
      return error instanceof Refusal ? `${what} is refused: ${error.code}` : `${what}: ${(error as Error).stack}`;
    }
  });
}

test('wherever heroes were put, everything goes on when they are gone', async () => {
  // on a Saturday afternoon most features are open
  const { world, grown } = await testWorld(weekOf(Date.now()) + 12 * DAY + 14 * HOUR);
  const [anna, ben] = [grown('anna', 80), grown('ben', 80)];
  const { session } = anna;
  for (const each of [anna, ben]) each.come();
  // friends borrow heroes from each other
  world.act(() => ben.session.of(friend).friends.push(session.player.id));
  const usual = anna.whatIf(() => [anna, ben].map(complaintsOf));
  const own = () => session.of(heroes).heroes;
  /** All that is kept for the player besides the heroes themselves. */
  const kept = (): string => JSON.stringify({ ...session.player.families, heroes: session.of(heroes).arranges });
  const put = new Set<number>();
  for (const { call, args } of pageCalls) {
    const fair = args.map(({ type }) => honest(type, ben.session.player.id, 1));
    for (const [i, { type }] of args.entries()) {
      if (asHero(type, 0) === undefined) continue;
      const { roleId } = world.act(() => giveHero(session, own()[0]!.heroId));
      const before = kept();
      anna.tries(call, ...fair.with(i, asHero(type, roleId)));
      if (kept() !== before) put.add(roleId);
    }
  }
  world.act(() => {
    const gone = own().filter((hero) => put.has(hero.roleId) && !world.heldBy(session, hero));
    leave(
      session,
      gone.map(({ roleId }) => roleId),
    );
    expect(gone.length).toBeGreaterThan(9);
  });
  expect([anna, ben].map(complaintsOf)).toEqual(usual);
});
