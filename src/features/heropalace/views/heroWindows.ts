/*
 * Shows heroes around a star-up without changing them. The preview of a fused hero lives on the
 * data its opener passes in, and keeps the hero id and attributes for its buttons. The comparison
 * and the attribute window look up the player's own hero in the cache instead, and must cope with
 * finding nothing there.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { HeroStarRow } from '#core/tables/t_hero_star';
import { record } from '#net/records';
import type { SFightAttribute } from '#protocol/cards';
import { TPlayerRole } from '#protocol/playerrows';
import { BASICS } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { SkillConfig } from '#rules/heroes/SkillConfig';
import type { HeroAttrWindow as AttrFields } from '#ui/fields/Hero';
import type { HeroDescShowView as Fields, HeroStarUpWindow as StarFields } from '#ui/fields/HeroPalace';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';

/**
 * The preview lists no more attributes than this; the help button passes on all of them.
 */
const SHOWN = 4;

/** A fused hero at the highest level, with its attributes and skills. */
export class HeroDescShowView extends BaseWindow<Fields> {
  /**
   * The buttons are bound once, in initOptUI, while updateAll may bring another hero; the handlers
   * therefore read these fields at the click.
   */
  private heroId = 0;
  private attributes: Record<number, number> = {};

  constructor() {
    super(PackNameEnum.HeroPalace, 'HeroDescShowView');
  }
  override initOptUI(): void {
    this.loadBg('tooltip/color_3.png', 'loader_color', PackNameEnum.Common);
    this.view.btn_comment.onClick(this, () =>
      ViewManager.showView(ModuleType.Hero, PanelType.HeroCommentWindow, HeroConfig.getById(this.heroId)!),
    );
    this.view.btn_help.onClick(this, () => {
      // The attribute window expects a role, so one is put together from the hero id and the
      // attributes as JSON text. No other field is given a value here.
      const role = record(TPlayerRole, { heroId: this.heroId, totalAttrs: JSON.stringify(this.attributes) });
      ViewManager.showView(ModuleType.Hero, PanelType.HeroAttrWindow, { role });
    });
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroAdditionItem, this, () => this.close());
  }
  override updateAll(data: { row: HeroStarRow; attributes: Record<number, number>; combat: number }): void {
    const { view } = this;
    const hero = HeroConfig.getById(data.row.heroId)!;
    this.heroId = hero.id;
    this.attributes = data.attributes;
    view.heroItem.setData(hero);
    // The row carries the star before the fusion: a row with star 5 shows a hero with 6.
    view.heroItem.star = data.row.star + 1;
    view.heroItem.isShowLevel = false;
    view.txt_name.text = hero.name;
    const skills = SkillConfig.getSkillInfos(hero.skills);
    // Marked before the list receives them, so every skill of the preview counts as open.
    for (const skill of skills) skill.isOpen = true;
    view.list_skill.data = skills;
    view.txt_fight.text = String(data.combat);
    // Maximum and value are the same number, which shows the hero with all its stages reached.
    const stages = HeroConfig.getMaxStage(hero.id);
    view.stageList.max = stages;
    view.stageList.value = stages;
    view.list_attr.data = AttrUtil.parseByAttrDict(data.attributes).slice(0, SHOWN);
  }
}

/**
 * Adds nothing to ListRenderer; it only gives the row a class of its own.
 */
export class HeroStarUpAttrItem extends ListRenderer {}

/** A hero before and after the new star. */
export class HeroStarUpWindow extends BaseWindow<StarFields> {
  constructor() {
    super(PackNameEnum.HeroPalace, 'HeroStarUpWindow');
  }
  override initOptUI(): void {
    this.loadBg('succeedBg.png', 'loader_bg', PackNameEnum.Common);
  }
  /**
   * Expects the cache to hold the new star already. For a role now at 6 the first item shows a
   * copy with 5, the second the role itself. An unknown id leaves both items as they were.
   */
  override updateAll(roleId: number): void {
    const role = Cache.player.getRole(roleId);
    if (!role) return;
    const { heroId, star, level, skinId } = role;
    // Level and skin are copied too, so the two items differ in the star and not in these.
    this.view.heroItem.setData(record(TPlayerRole, { heroId, star: star - 1, level, skinId }));
    this.view.heroItem2.setData(role);
  }
}

/** All attributes of one of the player's heroes. */
export class HeroStarAttrWindow extends BaseWindow<AttrFields> {
  constructor() {
    super(PackNameEnum.Hero, 'HeroAttrWindow');
  }
  override updateAll({ role }: { role: TPlayerRole }): void {
    this.role = role;
    // May be missing for a hero; both lists are then emptied, so no figures of an earlier hero
    // remain.
    const fight = Cache.role.roleCombatDataDict.get(role.roleId)?.fightAttr as SFightAttribute | undefined;
    const { list_attrBase, list_attrSpec } = this.view;
    list_attrBase.data = fight ? AttrUtil.fightAttrToAttrInfos(fight, BASICS) : [];
    // Leaves out the basic types, which the other list already shows.
    list_attrSpec.data = fight ? AttrUtil.fightAttrToAttrInfos(fight).filter(({ type }) => !BASICS.includes(type)) : [];
    this.view.c_part.selectedPage = 'other';
  }
  /**
   * Undoes the page change of updateAll, so the view isn't left on 'other' after hiding.
   */
  override onHide(): void {
    super.onHide();
    this.view.c_part.selectedPage = 'first';
  }
}
