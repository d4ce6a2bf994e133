import { Lang } from '#core/config/Lang';
import { skillTable } from '#core/tables/t_skill';
import type { ZhanJianRelationRow } from '#core/tables/t_zhan_jian_relation';
import type { ZhanJianSkillRow } from '#core/tables/t_zhan_jian_skill';
import type { SZhanJianInfo } from '#protocol/warship';
import { ItemType } from '#rules/items/ItemType';
import type { AttrInfo } from '../heroes/AttrInfo';
import { AttrUtil } from '../heroes/AttrUtil';
import { ItemConfig } from '../items/ItemConfig';
import { FIRST_SKIN, ZhanJianConfig } from './ZhanJianConfig';

const WHOLE = 10_000;
/** Type and subtype of the item that remoulds ships. */
const PILL = [ItemType.Prop, 16] as const;

/** One entry an attribute, by their codes. */
function sum(infos: readonly AttrInfo[]): AttrInfo[] {
  const sums = new Map<number, AttrInfo>();
  for (const info of infos) {
    const known = sums.get(info.type);
    if (known) known.value += info.value;
    else sums.set(info.type, info);
  }
  return [...sums.values()].sort((a, b) => a.type - b.type);
}
const raised = (value: number, share: number): number => Math.floor((value * (WHOLE + share)) / WHOLE);

/** What ships are worth, from the record that the server keeps of them. */
export class ZhanJianUtil {
  static get pill() {
    return ItemConfig.getItemsByType(...PILL)[0];
  }
  /** Attributes of the level, plus the progress towards the next one. */
  static getUpgradeAttr({ levelMap, blessPer }: SZhanJianInfo, type: number): AttrInfo[] | undefined {
    const level = levelMap[type] ?? 0;
    const row = ZhanJianConfig.getUpgradeCfg(type, level);
    if (!row) return undefined;
    const next = ZhanJianConfig.getUpgradeCfg(type, level + 1);
    const infos = AttrUtil.parseByAttributesWithNext(row.attributes, next?.attributes ?? []);
    for (const { first, second } of (next && blessPer[type]?.pairs) || [])
      for (const info of infos) {
        const add = Math.floor(((first / row.bless) * info.addValue * second) / 100);
        info.value += add;
        info.addValue -= add;
      }
    return infos;
  }
  static getRemouldAttr({ danMap }: SZhanJianInfo, type: number): AttrInfo[] {
    const infos = AttrUtil.parseByAttributes(ZhanJianUtil.pill?.attributes);
    for (const info of infos) info.value *= danMap[type] ?? 0;
    return infos;
  }
  static getRelationAttr({ relation }: SZhanJianInfo, type: number): AttrInfo[] {
    const active = ZhanJianConfig.getRelationCfgs().filter(
      (row) => relation.includes(row.id) && row.membersList.includes(type),
    );
    return sum(active.flatMap(({ attributes }) => AttrUtil.parseByAttributes(attributes)));
  }
  /** Level with star, pills and relations: now, and after the next level. */
  static getTotalAttr(info: SZhanJianInfo, type: number): AttrInfo[] {
    const own = ZhanJianUtil.getUpgradeAttr(info, type) ?? [];
    const share = ZhanJianConfig.getStarCfg(type, info.starMap[type] ?? 0)?.attributeBonus ?? 0;
    for (const each of own) {
      const next = raised(each.nextValue, share);
      each.value = raised(each.value, share);
      each.addValue = next - each.value;
    }
    return sum([...own, ...ZhanJianUtil.getRemouldAttr(info, type), ...ZhanJianUtil.getRelationAttr(info, type)]);
  }

  /** Whether one more item of a skin, beside those in the bag, would still activate it or add a star. */
  static canUseSkinItem({ fashionStarMap }: SZhanJianInfo, skin: number, owned: number): boolean {
    const star = fashionStarMap[skin] ?? 0;
    const last = ZhanJianConfig.getFashionByType(skin).at(-1)?.star ?? 0;
    return star + owned < last && (star > 0 || skin !== FIRST_SKIN);
  }

  /** What all ships together add to every hero. Ships and skins raise that by a share. */
  static getFleetAttr(info: SZhanJianInfo): AttrInfo[] {
    const { unlockMap, fashionStarMap } = info;
    const ships = Object.keys(unlockMap)
      .map(Number)
      .filter((type) => unlockMap[type]);
    const total = sum(ships.flatMap((type) => ZhanJianUtil.getTotalAttr(info, type)));
    if (!total.length) return total;
    const stars = [
      ...ships.map((type) => [type, 1]),
      ...Object.entries(fashionStarMap).map(([k, n]) => [Number(k), n]),
    ];
    const looks = sum(
      stars.flatMap(([type = 0, star = 0]) =>
        AttrUtil.parseByAttributes(ZhanJianConfig.getFashionCfg(type, star)?.attributes),
      ),
    );
    for (const each of total) each.value = raised(each.value, looks.find(({ type }) => type === each.type)?.value ?? 0);
    return total;
  }
  /** A ship's skill, and the damage of each salvo. */
  static getSalvo(info: SZhanJianInfo, type: number): { skillId: number; damage: number } | undefined {
    const skill = ZhanJianConfig.getSkillCfg(type, info.skillMap[type] ?? 0);
    const refined = ZhanJianConfig.getJingLianCfg(type, info.jingLianLevelMap[type] ?? 0)?.skillDamage ?? 0;
    const share = ZhanJianConfig.getStarCfg(type, info.starMap[type] ?? 0)?.damageBonus ?? 0;
    return skill && { skillId: skill.skillId, damage: raised(skill.damage + refined, share) };
  }
  /** What a salvo does at a level of the skill, with what the ship's refining adds. */
  static getSkillText({ skillId, damage, type }: ZhanJianSkillRow, refined = 0): string {
    const added = ZhanJianConfig.getJingLianCfg(type, refined)?.skillDamage ?? 0;
    return Lang.get(skillTable.get(skillId)?.desc ?? '', damage + added, added);
  }
  /** Relations that can be activated: all ships are there and have the stars. */
  static canRelate({ unlockMap, starMap }: SZhanJianInfo, { membersList, star }: ZhanJianRelationRow): boolean {
    return membersList.every((type) => unlockMap[type] && (starMap[type] ?? 0) >= star);
  }
}
