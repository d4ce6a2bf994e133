import { Lang } from '#core/config/Lang';
import { buffTable } from '#core/tables/t_buff';
import { heroTable } from '#core/tables/t_hero';
import { itemEquipTable } from '#core/tables/t_item_equip';
import { moNengEquipStarTable } from '#core/tables/t_mo_neng_equip_star';
import { moNengEquipUpgradeTable } from '#core/tables/t_mo_neng_equip_upgrade';
import { MONENG } from '#rules/heroes/mayWear';
import { ItemType } from '#rules/items/ItemType';
import { ItemData } from '../items/ItemData';
import { readRewards } from '../items/rewardText';
import { AttrUtil } from './AttrUtil';

let generic: ItemData | undefined;
let unlocks: Map<number, string> | undefined;

/** How MoNeng weapons grow. */
export const HeroMoNengUtil = {
  /** The weapon that fits any hero, and can replace others when a star is raised. */
  get tongYongEquip(): ItemData | undefined {
    const row = generic
      ? undefined
      : itemEquipTable.where({ type: ItemType.Equipment, subtype: MONENG.slot }).find((each) => !each.effect);
    if (row) generic = new ItemData(row.id);
    return generic;
  },
  /** Neither the name of a weapon nor its picture says who can use it. */
  ownerText(weapon: ItemData): string {
    const owner = heroTable.get(weapon.effect)?.name;
    return owner ? Lang.get('{0}的专属武器', owner) : Lang.get('通用武器，多数英雄可用');
  },
  /** Effects by the weapon levels that unlock them, the lowest first. */
  get moNengEquipLock(): ReadonlyMap<number, string> {
    unlocks ??= new Map(
      moNengEquipUpgradeTable
        .all()
        .filter((row) => row.unlock)
        .map((row) => [row.unlockLevel, row.unlock] as const)
        .sort(([a], [b]) => a - b),
    );
    return unlocks;
  },
  analysisMoNengLock(effect: string): string {
    if (!effect.includes('_')) return buffTable.get(Number(effect))?.name ?? '';
    const [info] = AttrUtil.getAttrInfos(effect);
    return info ? `${info.name}: ${info.attrValue}` : '';
  },
  /** The next unlock above a level, or the last one. */
  getmoNengEquipLock(level: number): number {
    const levels = [...HeroMoNengUtil.moNengEquipLock.keys()];
    return levels.find((each) => each > level) ?? levels.at(-1) ?? 0;
  },

  /** What a piece gives; for weapons that grow their level says it. */
  attributesOf(item: ItemData): ItemData['attributes'] {
    if (item.subtype !== MONENG.slot) return item.attributes;
    return moNengEquipUpgradeTable.where({ level: HeroMoNengUtil.levelOf(item) })[0]?.attributes ?? [];
  },
  /** How good a piece is compared to others. */
  worthOf: (item: ItemData): number => AttrUtil.getFight(HeroMoNengUtil.attributesOf(item)),
  levelOf: (weapon: ItemData): number => weapon.getItemExtInfo().level || 1,
  starOf: (weapon: ItemData): number => weapon.getItemExtInfo().star ?? 0,
  /** A star is due before the weapon can level on. */
  isStarDue(weapon: ItemData): boolean {
    const next = moNengEquipStarTable.where({ star: HeroMoNengUtil.starOf(weapon) + 1 })[0];
    return !!next && next.needLevel <= HeroMoNengUtil.levelOf(weapon);
  },
  /** What the next level costs; nothing at the last one. */
  getLevelCost(weapon: ItemData): ItemData | undefined {
    const level = HeroMoNengUtil.levelOf(weapon);
    const [row] = moNengEquipUpgradeTable.where({ level: level + 1 }).length
      ? moNengEquipUpgradeTable.where({ level })
      : [];
    const [cost] = readRewards(row?.cost);
    return cost && new ItemData(cost.id, cost.count);
  },
  /** Any one of these pays for a star. */
  getStarMaterials(weapon: ItemData): ItemData[] {
    const { tongYongEquip } = HeroMoNengUtil;
    const own = new ItemData(weapon.id);
    return tongYongEquip && weapon.effect && !weapon.effectEx ? [own, tongYongEquip] : [own];
  },
};
