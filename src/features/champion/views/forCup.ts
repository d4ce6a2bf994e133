import type { Cup } from '../cups';

/**
 * The class of a screen or row of the server's cup, for another cup. It bears the name that the part has there, by
 * which packages find it.
 */
export function forCup<T extends object>(
  cup: Cup,
  cls: new (cup: Cup) => T,
  name = cls.name.replace('Champion', cup.name),
): new () => T {
  const Base = cls as new (cup: Cup) => object;
  const Served = class extends Base {
    constructor() {
      super(cup);
    }
  };
  return Object.defineProperty(Served, 'name', { value: name }) as never;
}
