/*
 * Sends every call of the page false values, one argument at a time, and then arguments read from
 * meaningless bytes. Each call first runs with honest values, and what it brings then is the
 * measure for the lies. All runs are undone afterwards, so they can't influence each other. An
 * error other than a refusal, an answer that can't be written, or a gain beyond the honest one is
 * collected as a fault, and all faults are shown together at the end.
 */
import { expect, test } from 'vitest';
import { ByteBuffer } from '#net/ByteBuffer';
import { Identity, Identity12 } from '#net/Identity';
import { serverMethods } from '#protocol/servercalls';
import { families } from './game/families';
import { Refusal } from './game/family';
import { bag } from './game/goods/bag';
import { heroes } from './game/people/heroes';
import type { Session } from './game/Session';
import { DAY, HOUR, weekOf } from './game/time/calendar';
import { honest, pageCalls, parts } from './testCalls';
import { handlers, testWorld } from './testWorld';

const MOST = 2 ** 31 - 1;
const NUMBERS: Record<string, number[]> = {
  I2: [-1, 0, 2 ** 15 - 1],
  I4: [-1, 0, MOST, -MOST - 1],
  I8: [-1, 0, 2 ** 62],
  U8: [0, 2 ** 63],
};
/**
 * Texts that could trip a handler: a key that plain objects treat specially, markup with a mark
 * that turns the writing direction and half of a surrogate pair, and one of 50,000 characters.
 */
const TEXTS = ['', '__proto__', '<b>{a=b}</b>\u202E\uD800', '长'.repeat(50_000)];
const NOBODY = [0, -1, MOST];
const MANY = 3000;
/** How much more a call with false values may bring than an honest one: battles vary. */
const LUCK = 1.5;
/** Calls whose gains are due anyway, whatever the page sends. */
const FAIR = [
  'RPC_Checkpoint_Proxy.async_challangeCheckpoint',
  'RPC_CopyTower_Proxy.async_challengeTowerCopy',
  'RPC_ElementPalace_Proxy.async_challengePalaceCopy',
  'RPC_Assistant_Proxy.async_completeMission',
  'RPC_Vip_Proxy.async_buyVipGift',
];

/** False values that a page could send for a type. The protocol lets only the right kinds of values through. */
function lies(type: string, usual: unknown): unknown[] {
  const [outer, inner, value] = parts(type);
  if (outer === 'Arr') {
    const [one] = usual as unknown[];
    // The honest list must hold at least one entry, which is then left out, doubled, repeated 3000
    // times, or followed by a false one.
    return [[], [one, one], Array(MANY).fill(one), ...lies(inner, one).map((lie) => [one, lie])];
  }
  if (outer === 'Map') {
    const one = Object.values(usual as object)[0];
    return [{}, { '-1': one, 0: one, [MOST]: one }, ...lies(value, one).map((lie) => ({ 1: lie, 2: lie }))];
  }
  if (outer === 'S') return TEXTS;
  if (outer === 'B') return [false];
  if (outer === 'Id') return NOBODY.map((id) => new Identity(1, 1, 1, id));
  if (outer === 'Id12') return NOBODY.map((id) => new Identity12(1, 1, 1, id, id));
  return NUMBERS[outer] ?? [];
}

/**
 * Only a long text counts, also inside a list; a list of many short values doesn't.
 */
const isLong = (arg: unknown): boolean => (Array.isArray(arg) ? arg.some(isLong) : String(arg).length > MANY);
const wealthOf = (session: Session): Record<string, number> => ({
  ...session.of(bag).money,
  items: session.of(bag).stacks.reduce((sum, { num }) => sum + num, 0),
  heroes: session.of(heroes).heroes.length,
});

test('no call falls over what a page may send, and no lie makes anybody richer', async () => {
  // on a Saturday afternoon most features are open
  const place = await testWorld(weekOf(Date.now()) + 12 * DAY + 14 * HOUR);
  const { world } = place;
  const [anna, rival] = [place.grown('anna', 80), place.grown('ben', 80)];
  const { session } = anna;
  world.live(1);
  // Both players are prepared, since honest calls name the rival too.
  for (const each of [session, rival.session]) {
    world.wake(each);
    // signing in first gives everything that is due, so that it isn't counted as a gain
    for (const family of families) world.act(() => family.data?.forEach(([, record]) => record(each)));
    // the season's coins for bets come once
    for (const cup of ['Champion', 'WeekChampion', 'PeakChampion'] as const)
      world.act(() =>
        families.find(({ calls }) => calls && `RPC_${cup}_Proxy.async_getGuessInfo` in calls)!.calls![
          `RPC_${cup}_Proxy.async_getGuessInfo`
        ]!(each),
      );
  }
  // A stack that anna really owns, so that honest calls about goods have something to work on.
  const uid = session.of(bag).stacks[0]!.uid;
  const faults: string[] = [];
  const methods = new Map([...serverMethods.values()].map((method) => [method.name as string, method]));
  /** What a call brings, which is then undone. */
  const gains = (name: string, args: unknown[], said: string): Record<string, number> => {
    const handler = handlers[name];
    // Lives outside the trial, so it outlasts the undoing. A call that is refused leaves it empty
    // and thus counts as no gain.
    const gained: Record<string, number> = {};
    try {
      anna.whatIf(() => {
        const before = wealthOf(session);
        // The player is measured as text only when a long argument was sent. If 50,000 characters
        // were kept, that would show as 48 kilobytes, which no honest call allows for.
        const size = args.some(isLong) && JSON.stringify(session.player).length;
        const results = handler?.(session, ...args);
        // the answer must be writable for the page
        if (handler) methods.get(name)!.write(ByteBuffer.Pool.pop(), (results ?? []) as never);
        for (const [id, count] of Object.entries(wealthOf(session))) gained[id] = count - (before[id] ?? 0);
        if (size) gained.kilobytes = Math.floor((JSON.stringify(session.player).length - size) / 1024);
      });
    } catch (error) {
      // A refusal is a proper answer to a lie; everything else that is thrown is a fault.
      if (!(error instanceof Refusal)) faults.push(`${name} ${said}: ${(error as Error).stack}`);
    }
    return gained;
  };
  const tries = (name: string, args: unknown[], said: string, fair: Record<string, number>): void => {
    // With an honest gain of 10 up to 15 are allowed, and where the honest call costs something or
    // brings nothing, nothing may be gained. The negated comparison also catches NaN, which a
    // plain "greater than" would let pass.
    for (const [id, count] of Object.entries(gains(name, args, said)))
      if (!FAIR.includes(name) && !(count <= Math.max(0, (fair[id] ?? 0) * LUCK)))
        faults.push(`${name} ${said} brings ${count} of ${id}`);
  };

  for (const { call, args } of pageCalls) {
    const usual = args.map(({ type }) => honest(type, rival.session.player.id, uid));
    // Also shows whether the honest call itself fails, as `gains` notes that too.
    const fair = gains(call, usual, 'as it should be');
    for (const [i, arg] of args.entries())
      for (const lie of lies(arg.type, usual[i]))
        tries(call, usual.with(i, lie), `${arg.name}=${JSON.stringify(lie).slice(0, 60)}`, fair);
    // the bytes of another call, or none
    for (const byte of args.length ? [0x00, 0x01, 0x7f, 0xff] : []) {
      // Stays undefined when the reader runs past the 64 bytes, which is a fitting end for such a
      // message; then there is nothing to call.
      let read: unknown[] | undefined;
      try {
        read = methods.get(call)?.read(ByteBuffer.Pool.pop(new Uint8Array(64).fill(byte)));
      } catch (error) {
        if (!(error instanceof RangeError)) throw error;
      }
      if (read) tries(call, read, `of bytes ${byte}`, fair);
    }
  }
  // Closed before the check, so that faults don't leave the world open.
  place.close();
  expect(faults).toEqual([]);
});
