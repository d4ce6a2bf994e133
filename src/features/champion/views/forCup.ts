import type { Cup } from '../cups';

/**
 * The class of a screen or row of the server's cup, for another cup. It bears the name that the part has there, by
 * which packages find it.
 */
export function forCup<T extends object, C extends Cup>(
  cup: C,
  cls: new (cup: C) => T,
  name = cls.name.replace('Champion', cup.name),
): new () => T {
  const Base = cls as new (cup: C) => object;
  const Served = class extends Base {
    constructor() {
      super(cup);
    }
  };
  return Object.defineProperty(Served, 'name', { value: name }) as never;
}
