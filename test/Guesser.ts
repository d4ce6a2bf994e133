/*
 * Makes calls to the test world with guessed arguments and learns from the replies. Numbers from
 * the families' data and from each answer are kept by field name, and later guesses draw on them.
 * All chance comes from one seeded sequence, so an added, dropped or moved roll changes every
 * guess after it.
 */
import { Identity, Identity12 } from '#net/Identity';
import { families } from '../sandbox/game/families';
import { Refusal } from '../sandbox/game/family';
import { bag } from '../sandbox/game/goods/bag';
import { heroes } from '../sandbox/game/people/heroes';
import { honest, type pageCalls, parts } from '../sandbox/testCalls';
import { type Caller, handlers } from '../sandbox/testWorld';

type Call = (typeof pageCalls)[number];

const TRIES = 40;
const REMEMBERED = 60;

/** Finds out what calls can be made with. The same seed brings the same luck. */
export class Guesser {
  /** Numbers that the player has received, by the names of their fields: most calls use them again. */
  private readonly heard = new Map<string, Set<number>>();

  constructor(
    private readonly player: Caller,
    /** Another player. */
    public other: number,
    private seed = 1,
  ) {
    const { session } = player;
    for (const { data = [] } of families)
      for (const [, record] of data) session.world.act(() => this.hear(record(session)));
  }
  hear(value: unknown): void {
    if (!value || typeof value !== 'object') return;
    for (const [name, part] of Object.entries(value)) {
      if (typeof part !== 'number') {
        this.hear(part);
        continue;
      }
      const known = this.heard.get(name.toLowerCase()) ?? new Set();
      this.heard.set(name.toLowerCase(), known.add(part));
      // A set keeps the order of insertion, so the number first heard longest ago goes: the 61st
      // pushes out the first. Hearing a number again doesn't renew it.
      if (known.size > REMEMBERED) known.delete([...known][0]!);
    }
  }

  private roll(): number {
    // The seed must be a positive whole number below the modulus; 0 would stay 0 for ever. The
    // result stays below 1, which keeps the index in `pick` within the list.
    this.seed = (this.seed * 16807) % 2147483647;
    return this.seed / 2147483647;
  }
  private pick<T>(from: readonly T[]): T {
    return from[Math.floor(this.roll() * from.length)]!;
  }
  private guess(name: string, type: string): unknown {
    const [outer, inner, value] = parts(type);
    const { session } = this.player;
    // Rolls even for types that need no `uid`, and the bag must hold at least one stack.
    const { uid } = this.pick(session.of(bag).stacks);
    if (outer === 'Arr') return [this.guess(name, inner)];
    if (outer === 'Map') return { [this.pick([1, 2, 3, uid])]: this.guess(name, value) };
    if (outer === 'B') return this.roll() < 0.5;
    if (outer === 'Id') return new Identity(1, 1, 1, this.other);
    if (outer === 'Id12') return new Identity12(1, 1, 1, this.other, 1);
    if (outer !== 'I2' && outer !== 'I4') return honest(type, this.other, uid);
    if (/role/i.test(name)) return this.pick(session.of(heroes).heroes).roleId;
    // A parameter `heroIds` becomes `heroid` and also finds numbers heard as `targetHeroId`.
    const field = name.toLowerCase().replace(/s$/, '');
    const known = [...this.heard].flatMap(([key, numbers]) => (key.endsWith(field) ? [...numbers] : []));
    return known.length && this.roll() < 0.5 ? this.pick(known) : Math.floor(this.roll() * 12);
  }

  /** Makes a call and returns how; nothing when all guesses are refused, and for calls of the login. */
  make({ call, args }: Call): string | undefined {
    if (!handlers[call]) return undefined;
    // Without arguments a second try would be the same call, so one is enough.
    for (let left = args.length ? TRIES : 1; left; left--) {
      const values = args.map(({ name, type }) => this.guess(name, type));
      const said = `${call}(${JSON.stringify(values).slice(1, -1)})`;
      try {
        this.hear(this.player.call(call as never, ...(values as never)));
        return said;
      } catch (error) {
        if (!(error instanceof Refusal)) throw new Error(said, { cause: error });
      }
    }
    return undefined;
  }
}
