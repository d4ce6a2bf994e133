/*
 * Shows one hero of another player, either from data the caller already has or after asking the
 * server by entity and role id. updateAll empties the window first, and both ways end in showHero,
 * which fills it and sets displayed. The buttons and the equipment tooltip work from displayed, so
 * they do nothing until a hero is really shown. A counter of openings keeps a late answer from
 * replacing a hero who was opened after it.
 */
import { Framework } from '#core/device/Framework';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { heroTable } from '#core/tables/t_hero';
import { skillTable } from '#core/tables/t_skill';
import { GameProxy } from '#net/GameProxy';
import type { Identity } from '#net/Identity';
import { requestFail } from '#net/requestFail';
import { SRoleShowInfo } from '#protocol/player';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { SkillConfig, SkillInfo } from '#rules/heroes/SkillConfig';
import { ItemData } from '#rules/items/ItemData';
import { RUNE } from '#rules/items/ItemType';
import { ItemUtil, ToolTipTypeEnum } from '#rules/items/ItemUtil';
import type { PlayerHeroWindow as Fields } from '#ui/fields/PlayerOther';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { HeroGodEquipItem } from '#widgets/cells/godCells';
import type { EquipItem } from '#widgets/cells/listCells';
import { ToolTipManager } from '#widgets/tooltips/ToolTipManager';

const SLOTS = [1, 2, 3, 4];
const RUNE_SLOTS = [5, 6];
/**
 * Only the first ones that parseByAttrDict returns are listed.
 */
const SHOWN_ATTRIBUTES = 4;

/** Whether a hero has learned a skill, or a higher level of it. */
export function isLearnSkill(id: number, learned: readonly number[]): boolean {
  const series = skillTable.get(id)?.series;
  return learned.includes(id) || (!!series && learned.some((each) => skillTable.get(each)?.series === series));
}

/** A hero of another player, without any buttons to change it. */
export class PlayerHeroWindow extends BaseWindow<Fields> {
  private displayed?: SRoleShowInfo;
  private asked = 0;

  constructor() {
    super(PackNameEnum.PlayerOther, 'PlayerHeroWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    view.loader_qualityFrame.url = URLManager.getTipColorUrl('color_3');
    view.btn_comment.onClick(this, () => {
      if (this.displayed) ViewManager.showView(ModuleType.Hero, PanelType.HeroCommentWindow, this.displayed.info);
    });
    view.btn_attr.onClick(this, () => {
      if (this.displayed)
        ViewManager.showView(ModuleType.Hero, PanelType.HeroAttrWindow, { role: this.displayed.info });
    });
    view.list_godEquipment.on('clickItem', this, this.showMech);
  }
  override updateAll(given: SRoleShowInfo | { entityId: Identity; roleId: number }): void {
    this.displayed = undefined;
    // Ready data raises the counter too, so an answer still under way is dropped as well: if hero
    // A is asked for in turn 1 and B is opened in turn 2, the answer for A finds 1 against 2.
    const turn = ++this.asked;
    this.clear();
    if (given instanceof SRoleShowInfo) this.showHero(given);
    else {
      const told = (info: SRoleShowInfo): void => {
        if (turn === this.asked) this.showHero(info);
      };
      // heroes of whom a chat or a replay tells may have left
      const failed = (code: number): void => {
        // The error is reported even for an outdated request, but only the current one may close
        // the window.
        requestFail(code);
        if (turn === this.asked) this.close();
      };
      GameProxy.player.getPlayerRoleInfo(given.entityId, given.roleId, told, failed);
    }
  }
  /** Shows nothing of the hero seen before. */
  private clear(): void {
    const { view } = this;
    view.heroWidget.setData(null);
    view.txt_heroName.text = view.txt_combat.text = '';
    view.bar_stage.visible = view.txt_talent.visible = false;
    const { list_firstFourAttributes, list_skills, list_talents, list_equipment, list_godEquipment, list_runes } = view;
    const lists = [list_firstFourAttributes, list_skills, list_talents, list_equipment, list_godEquipment, list_runes];
    for (const list of lists) list.data = null;
  }

  private showHero(shown: SRoleShowInfo): void {
    const { view } = this;
    const { info, skills, talents, equipItems, mechItems } = shown;
    const hero = heroTable.get(info.heroId);
    if (!hero) {
      // displayed is still undefined here, so the window stays empty and its buttons idle.
      Framework.logError(`updateByRoleShowInfo showInfo.info.heroId不存在:${info.heroId}`);
      return;
    }
    this.displayed = shown;
    view.txt_heroName.text = hero.name;
    view.heroWidget.setData(info);
    view.txt_combat.text = String(Math.floor(info.combat));
    view.bar_stage.visible = true;
    view.bar_stage.max = HeroConfig.getMaxStage(hero.id);
    view.bar_stage.value = info.stage;
    // The attributes arrive as JSON text; without any, an empty record stands in, so that
    // JSON.parse isn't called on nothing.
    const attributes = info.totalAttrs ? (JSON.parse(info.totalAttrs) as Record<string, number>) : {};
    view.list_firstFourAttributes.data = AttrUtil.parseByAttrDict(attributes).slice(0, SHOWN_ATTRIBUTES);
    view.list_talents.data = SkillConfig.getSkillInfosByIds(talents);
    view.txt_talent.visible = !talents.length;
    view.list_skills.data = SkillConfig.getSkillInfos(hero.skills).map(({ skillId, index }) => {
      // The hero's own list says which skills there are; the learned id of the same series takes
      // the place of the listed one. If 101 is listed and 103 learned, 103 is shown as learned; if
      // nothing matches, 101 is shown as not learned.
      const learned = skills.find((id) => isLearnSkill(skillId, [id]));
      return Object.assign(new SkillInfo(learned ?? skillId, !!learned), { index });
    });
    const worn = equipItems.map((item) => new ItemData(item));
    const runes = worn.filter(ItemUtil.isRune);
    // equipItems holds several kinds together. Runes get their own list, and the other kind left
    // out here isn't shown from equipItems at all: the list_godEquipment cells are filled from
    // mechItems.
    const pieces = worn.filter((item) => !ItemUtil.isRune(item) && !ItemUtil.isMoNengEquip(item));
    const mech = mechItems.map((item) => new ItemData(item));
    // Empty slots become null rather than being skipped, so that cell and slot stay in step: a
    // single piece of subtype 3 gives null, null, piece, null. Runes are placed by the pos in
    // their extra info instead.
    const inSlot = (items: ItemData[]) => (slot: number) => items.find(({ subtype }) => subtype === slot) ?? null;
    const inPlace = RUNE_SLOTS.map((pos) => runes.find((rune) => rune.getItemExtInfo().pos === pos) ?? null);
    view.list_equipment.data = SLOTS.map(inSlot(pieces));
    view.list_godEquipment.data = SLOTS.map(inSlot(mech));
    view.list_runes.data = inPlace;
    // An empty cell has no item to tell its slot, so it is told directly. This must come after
    // data is set, because it reaches for the list's children by index.
    SLOTS.forEach((slot, i) => {
      if (!inSlot(mech)(slot)) (view.list_godEquipment.children[i] as HeroGodEquipItem).type = slot;
    });
    inPlace.forEach((rune, i) => {
      if (!rune) (view.list_runes.children[i] as EquipItem).cType = RUNE;
    });
  }
  private showMech(): void {
    const item = this.view.list_godEquipment.selectedData as ItemData | null;
    // Empty slots carry null as their data, so a tap on one ends here.
    if (!item || !this.displayed) return;
    const extData = [this.displayed.info, item.subtype, true, true];
    ToolTipManager.show({ type: ToolTipTypeEnum.GodEquip, data: item, extData });
  }
}
