import { Cache } from '#core/cache/Cache';
import type { ItemData } from '../items/ItemData';

/** First suit of two with its star, second suit of two with its star, suit of four with its star; 0 for none. */
export type SuitSummary = [two: number, star: number, two2: number, star2: number, four: number, star4: number];

/** Suits among the god equipment of a hero. */
export const HeroGodEquipUtil = {
  getSuit(roleId: number): SuitSummary {
    return HeroGodEquipUtil.getSuit2(Cache.pack.getPackMechCache(roleId)?.getEquips() ?? new Map());
  },
  /** Each bonus holds at the lowest star among the best pieces that make it up. */
  getSuit2(pieces: ReadonlyMap<number, ItemData>): SuitSummary {
    const starsBySuit = new Map<number, number[]>();
    for (const { suit, itemLevel } of pieces.values())
      starsBySuit.set(suit, [...(starsBySuit.get(suit) ?? []), itemLevel]);
    const suits = [...starsBySuit]
      .filter(([, stars]) => stars.length >= 2)
      .sort(([a], [b]) => a - b)
      .map(([suit, stars]) => ({ suit, stars: stars.sort((a, b) => b - a) }));
    const [first, second] = suits;
    const four = suits.find(({ stars }) => stars.length >= 4);
    return [
      ...([first?.suit ?? 0, first?.stars[1] ?? 0] as const),
      ...([second?.suit ?? 0, second?.stars[1] ?? 0] as const),
      ...([four?.suit ?? 0, four?.stars[3] ?? 0] as const),
    ];
  },
};
