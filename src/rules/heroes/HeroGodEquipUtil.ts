import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { readNumbers } from '#core/config/lists';
import { mechSuitTable } from '#core/tables/t_mech_suit';
import { type SkillRow, skillTable } from '#core/tables/t_skill';
import { BagKey } from '../items/BagKey';
import type { ItemData } from '../items/ItemData';
import { ItemUtil } from '../items/ItemUtil';
import { ATTACK_SPEED, AttrInfo, SHARE } from './AttrInfo';
import { AttrUtil } from './AttrUtil';
import { GOD_STAR } from './mayWear';
import { FULL, refinedLines } from './mechPieces';

/** First suit of two with its star, second suit of two with its star, suit of four with its star; 0 for none. */
export type SuitSummary = [two: number, star: number, two2: number, star2: number, four: number, star4: number];

/** Which bonus of a suit: that of two pieces (3) or of four (4). */
export type SuitBonus = [suit: number, star: number, column: number];
type Suited = Pick<ItemData, 'suit' | 'itemLevel'>;

/** God equipment: its suits, where the pieces are, and the plans that use them. */
export const HeroGodEquipUtil = {
  getSuit(roleId: number): SuitSummary {
    return HeroGodEquipUtil.getSuit2(HeroGodEquipUtil.wornBy(roleId));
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

  // ---- pieces and who wears them

  wornBy: (roleId: number): ReadonlyMap<number, ItemData> =>
    Cache.pack.getPackMechCache(roleId)?.getEquips() ?? new Map(),
  /** Pieces for a slot: free ones first, then those that heroes wear. 0 stands for every suit or star. */
  getSuitList(suit: number, star: number, slot: number, isWithWorn = false): ItemData[] {
    const free = Cache.pack.itemPack.getItemsByFun((item) => ItemUtil.isGodEquip(item) && item.subtype === slot);
    const wearers = isWithWorn ? Cache.player.roles.filter((role) => role.star >= GOD_STAR) : [];
    return [...free, ...wearers.flatMap(({ roleId }) => HeroGodEquipUtil.wornBy(roleId).get(slot) ?? [])].filter(
      (piece) => (!suit || piece.suit === suit) && (!star || piece.itemLevel === star),
    );
  },
  /** The hero who wears a piece; 0 for a free one. */
  wearerOf(uid: number): number {
    const wears = (roleId: number): boolean =>
      [...HeroGodEquipUtil.wornBy(roleId).values()].some((piece) => piece.uid === uid);
    return Cache.player.roles.find(({ roleId }) => wears(roleId))?.roleId ?? 0;
  },
  /** The bag in which a piece lies. */
  getRoleId(uid: number): number {
    const wearer = HeroGodEquipUtil.wearerOf(uid);
    return wearer ? BagKey.heroGodEquip + wearer : BagKey.items;
  },
  /** The pieces with these numbers and the bags in which they are, by slot; missing ones are left out. */
  getSlotList(uids: readonly number[]): Map<number, [piece: ItemData, bag: number]> {
    const slots = new Map<number, [ItemData, number]>();
    for (const uid of uids) {
      const bag = HeroGodEquipUtil.getRoleId(uid);
      const piece = Cache.pack.getPack(bag)?.getItemByUid(uid);
      if (piece) slots.set(piece.subtype, [piece, bag]);
    }
    return slots;
  },

  // ---- plans

  planName: (plan: number): string => Cache.hero.roleMech?.planName[plan] || Lang.get('方案') + plan,
  /** The first plan that uses a piece; an empty name and 0 for none. */
  checkSlotName(uid: number): [name: string, plan: number] {
    const [plan] = Object.entries(Cache.hero.roleMech?.plan ?? {}).find(([, uids]) => uids.includes(uid)) ?? [];
    return plan ? [HeroGodEquipUtil.planName(Number(plan)), Number(plan)] : ['', 0];
  },

  /** All that a hero's pieces add, by attribute: amounts for the first four, fractions for the others. */
  getAll(roleId: number): Map<number, number> {
    const totals = new Map<number, number>();
    const add = ({ group, type, value }: AttrInfo): void => {
      const amount = group >= SHARE && type <= ATTACK_SPEED ? value * AttrUtil.baseOf(type) : value;
      totals.set(type, (totals.get(type) ?? 0) + amount);
    };
    for (const piece of HeroGodEquipUtil.wornBy(roleId).values()) refinedLines(piece).forEach(add);
    for (const bonus of HeroGodEquipUtil.getSuitDatas(roleId)) {
      const [, type, value] = readNumbers(HeroGodEquipUtil.skillOf(bonus)?.suitBonus);
      if (type !== undefined && type <= ATTACK_SPEED) add(new AttrInfo(SHARE, type, value! / FULL));
    }
    return totals;
  },
};
