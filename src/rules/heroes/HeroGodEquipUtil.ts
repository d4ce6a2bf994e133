import { Cache } from '#core/cache/Cache';
import { mechAttrTable } from '#core/tables/t_mech_attr';
import { mechSuitTable } from '#core/tables/t_mech_suit';
import { type SkillRow, skillTable } from '#core/tables/t_skill';
import type { ItemData } from '../items/ItemData';

/** First suit of two with its star, second suit of two with its star, suit of four with its star; 0 for none. */
export type SuitSummary = [two: number, star: number, two2: number, star2: number, four: number, star4: number];

/** Which bonus of a suit: that of two pieces (3) or of four (4). */
export type SuitBonus = [suit: number, star: number, column: number];
type Suited = Pick<ItemData, 'suit' | 'itemLevel'>;

/** Suits among the god equipment of a hero. */
export const HeroGodEquipUtil = {
  getSuit(roleId: number): SuitSummary {
    return HeroGodEquipUtil.getSuit2(Cache.pack.getPackMechCache(roleId)?.getEquips() ?? new Map());
  },
  /** A bonus has the lowest star among the best pieces that complete it. */
  getSuit2(pieces: ReadonlyMap<number, Suited>): SuitSummary {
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
  /** The bonuses that hold. */
  bonusesOf([two, star, other, otherStar, four, fourStar]: SuitSummary): SuitBonus[] {
    const bonuses: SuitBonus[] = two ? [[two, star, 3]] : [];
    if (four) bonuses.push([four, fourStar, 4]);
    else if (other) bonuses.push([other, otherStar, 3]);
    return bonuses;
  },
  /** By their numbers. */
  get suits(): number[] {
    return mechSuitTable
      .where({ star: 1 })
      .map(({ suitType }) => suitType)
      .sort((a, b) => a - b);
  },
  nameOf: (suitType: number): string => mechSuitTable.where({ star: 1, suitType })[0]?.text.slice(0, 3) ?? '',
  getSuitDatas: (roleId: number): SuitBonus[] => HeroGodEquipUtil.bonusesOf(HeroGodEquipUtil.getSuit(roleId)),
  skillOf([suitType, star, column]: SuitBonus): SkillRow | undefined {
    const [row] = mechSuitTable.where({ star, suitType });
    return skillTable.get((column === 3 ? row?.skill2 : row?.skill4) ?? 0);
  },
  /** The most that a refined line of a kind can give. */
  limitOf(star: number, line: number, kind: number): number {
    const [row] = mechAttrTable.where({ star, quality: line });
    return row?.attributes.find(([, of]) => of === kind)?.[2] ?? 0;
  },
};
