/*
 * Rates refined lines of god equipment with a single number and adds up what a hero's whole god
 * equipment gives. Stored strengths first become attributes through `lineInfo`; `mechPower` weighs
 * such attributes, while `mechTotals` merges them with suit bonuses by type. Both turn shares into
 * amounts through `baseOf`, so their results depend on the player's average star at the time of
 * the call.
 */
import { Cache } from '#core/cache/Cache';
import { readNumbers } from '#core/config/lists';
import { mechTemplateTable } from '#core/tables/t_mech_template';
import type { ItemData } from '../items/ItemData';
import { AttrInfo, isPercent, SHARE } from './AttrInfo';
import { HeroGodEquipUtil } from './HeroGodEquipUtil';
import { FULL, type Kind, type MechExtra } from './mechPieces';

const ATTACK_SPEED = 3;
const DEFENSIVE = [6, 8, 10, 11, 15, 16, 17];
const OFFENSIVE = [7, 18, 19];
/**
 * Without a template row for the average star every base is 0, and shares, attack and defence are
 * then worth nothing.
 */
const baseOf = (code: number): number => {
  const rows = mechTemplateTable.get(Cache.player.getAverageStar())?.attributes ?? [];
  return rows.find(([, of]) => of === code)?.[2] ?? 0;
};

/** What a refined line gives: plain amounts as they are, shares as fractions. */
export function lineInfo(star: number, line: number, { first, second }: Kind, strength: number): AttrInfo {
  // A limit of 800 at strength 5000 gives 800 * 5000 / 10000 = 400; strengths above `FULL` count
  // as `FULL`.
  const value = (HeroGodEquipUtil.limitOf(star, line, second) * Math.min(FULL, strength)) / FULL;
  return new AttrInfo(first, second, first < SHARE && !isPercent(second) ? value : value / 10_000);
}
export function lineText({ group, type, value }: AttrInfo): string {
  return group < SHARE && !isPercent(type) ? value.toFixed(1) : `${(value * 100).toFixed(1)}%`;
}
export const refinedLines = (piece: ItemData): AttrInfo[] =>
  Object.entries((piece.getItemExtInfo() as MechExtra).stageAttr ?? {}).map(([line, { f, s }]) =>
    lineInfo(piece.itemLevel, Number(line), f, s),
  );

/** What refined lines are worth to the player's best heroes. */
export function mechPower(infos: readonly AttrInfo[]): number {
  const attack = baseOf(1) * 2;
  const defence = baseOf(0) * 0.4 + baseOf(2) * 3;
  const worth = ({ group, type, value }: AttrInfo): number => {
    const amount = group === SHARE ? value * baseOf(type) : value;
    if (type === 0) return amount * 0.2;
    if (type <= 2) return amount * 3.6;
    if (type === ATTACK_SPEED) return amount * 6;
    if (type === 4) return attack * (-0.01 + 0.01 * (1.5 + amount));
    if (type === 5) return attack * (-amount + 0.01 + (amount + 0.01) * 1.5);
    if (DEFENSIVE.includes(type)) return defence * amount;
    return OFFENSIVE.includes(type) ? attack * amount : 0;
  };
  // Rounded once, after adding: lines worth 0.6 and 0.7 give 1, not 0.
  return Math.floor(infos.reduce((sum, info) => sum + worth(info), 0));
}

/** All that the god equipment of a hero adds, by attribute: amounts for the first four, fractions for the others. */
export function mechTotals(roleId: number): AttrInfo[] {
  const totals = new Map<number, number>();
  const add = ({ group, type, value }: AttrInfo): void => {
    // Shares of the first four types become amounts here, so that they can be added to plain ones:
    // 0.05 of a base of 2000 adds 100.
    const amount = group >= SHARE && type <= ATTACK_SPEED ? value * baseOf(type) : value;
    totals.set(type, (totals.get(type) ?? 0) + amount);
  };
  for (const piece of Cache.pack.getPackMechCache(roleId)?.getEquips().values() ?? [])
    for (const info of refinedLines(piece)) add(info);
  for (const bonus of HeroGodEquipUtil.getSuitDatas(roleId)) {
    // Suit bonuses come in ten-thousandths, 500 being 0.05; those of types above 3 are left out.
    const [, type, value] = readNumbers(HeroGodEquipUtil.skillOf(bonus)?.suitBonus);
    if (type !== undefined && type <= ATTACK_SPEED) add(new AttrInfo(SHARE, type, value! / 10_000));
  }
  return [...totals].sort(([a], [b]) => a - b).map(([type, value]) => new AttrInfo(0, type, value));
}
