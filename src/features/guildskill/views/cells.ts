/*
 * Draws the cells of the guild skill page: career tabs, level icons, attribute lines and cost
 * items. The cells pass their data to `super.setData` before using it. A level icon compares its
 * row with the cached level just while it is being filled, so after a level is learned the list
 * has to be filled again for the grey to go.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { GuildSkillRow } from '#core/tables/t_guild_skill';
import { StringUtil } from '#core/values/StringUtil';
import { TIER } from '#rules/guild/guildSkills';
import { type AttrInfo, isPerAttr } from '#rules/heroes/AttrInfo';
import type { ItemData } from '#rules/items/ItemData';
import type {
  GuildSkillAttrItem as AttrFields,
  GuildSkillItem as CostFields,
  GuildSkillTypeItem as LevelFields,
} from '#ui/fields/GuildSkill';
import { ListRenderer } from '#ui/parts/ListRenderer';

/**
 * Keyed by the career's number, not by the position of its tab; the red dots of the tabs use the
 * same keys.
 */
export const CAREER_NAMES: Record<number, string> = { 1: '近战', 2: '远程', 4: '坦克', 8: '医疗' };
const picture = (name: string): string => URLManager.getImgUrl(`${name}.png`, PackNameEnum.GuildSkill);

export class GuildSkillButton extends ListRenderer<number> {
  override setData(career: number): void {
    super.setData(career);
    this.title = Lang.get(CAREER_NAMES[career]);
  }
}

/** A level of a line, grey until it is learned. */
export class GuildSkillTypeItem extends ListRenderer<GuildSkillRow, LevelFields> {
  override setData(row: GuildSkillRow): void {
    super.setData(row);
    // An empty row is still handed to the base class, but nothing is drawn for it.
    if (!row) return;
    const { career, level } = row;
    // Subtracting 1 first keeps the last level in its own group: with groups of six, level 8 reads
    // 2-2 and level 12 reads 2-6, where a plain remainder would give 0.
    const place = ((level - 1) % TIER) + 1;
    this.view.txt_tier.text = `${Math.ceil(level / TIER)}-${place}`;
    this.view.loader_icon.url = picture(`guildSkill_${career}_${place}`);
    this.grayed = Cache.guildSkill.levelOf(career) < level;
  }
}

/**
 * Attributes of group 2 and up, and those `isPerAttr` accepts, bring their own format; the others
 * are written as ordinary numbers.
 */
const textOf = (info: AttrInfo, value: number): string =>
  info.group >= 2 || isPerAttr(info.type) ? info.textOf(value) : StringUtil.formatNumber(value);

/** An attribute and its value; the arrow is only shown if the next level raises it. */
export class GuildSkillAttrItem extends ListRenderer<AttrInfo, AttrFields> {
  override setData(info: AttrInfo, _index?: number, _length?: number, isComplete?: unknown): void {
    super.setData(info);
    if (!info) return;
    const { c_state, loader_attr, txt_name, txt_value, txt_nextValue } = this.view;
    // `isComplete` picks the second state of the cell, otherwise the first; the next value is
    // filled in either way.
    c_state.selectedIndex = isComplete ? 1 : 0;
    loader_attr.url = picture(`attr_${info.type}`);
    txt_name.text = info.name;
    txt_value.text = textOf(info, info.value);
    txt_nextValue.text = textOf(info, info.nextValue);
  }
}

export class GuildSkillItem extends ListRenderer<ItemData, CostFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    this.view.baseItem.itemData = item;
  }
}
