/*
 * Lets a hero learn, raise and forget talents, and lists those there are. A talent is a table row
 * found by series and level; skillOf turns a row into a skill, and rowOf finds the row for a skill
 * or for a level above it. Windows take a slot, keep it for their buttons and send its index with
 * the request. The fit of a talent to the hero's career decides which are listed and in what
 * order. The lists hand a Reader to their rows as extData, which controls the labels.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { type HeroTalentRow, heroTalentTable } from '#core/tables/t_hero_talent';
import { Color } from '#core/values/Color';
import { MathUtil } from '#core/values/MathUtil';
import { GameProxy } from '#net/GameProxy';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { SkillConfig, SkillInfo } from '#rules/heroes/SkillConfig';
import { fitOf } from '#rules/heroes/talents';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  HeroTalentUpCostItem as CostFields,
  HeroTalentItem as ItemFields,
  HeroTalentMaxWindow as MaxFields,
  HeroTalentPreviewWindow as PreviewFields,
  HeroTalentUpSkillItem as SkillFields,
  HeroTalentStudyWindow as StudyFields,
  HeroTalentUpWindow as UpFields,
} from '#ui/fields/Hero';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';

/**
 * A position on a hero where a talent can sit; the index goes to the server as it is.
 */
export interface TalentSlot {
  role: TPlayerRole;
  index: number;
}
export interface TalentInSlot extends TalentSlot {
  skillInfo: SkillInfo;
}
/**
 * The fit from which a talent is labelled as recommended.
 */
const BEST = 2;
const careerOf = ({ heroId }: TPlayerRole): number => HeroConfig.getById(heroId)?.career ?? 0;
/**
 * Falls back to skill id 0 when the series has no such level, which is why tSkill is read with ?.
 * by the callers here.
 */
const skillOf = ({ series, level }: HeroTalentRow): SkillInfo =>
  new SkillInfo(SkillConfig.getSkillByLevel(series, level) ?? 0);
/**
 * With by = 1 a skill of level 3 leads to the row of level 4, and past the highest level the
 * result is undefined. The skill must have its tSkill.
 */
const rowOf = ({ tSkill }: SkillInfo, by = 0): HeroTalentRow | undefined =>
  heroTalentTable.where({ series: tSkill!.series, level: tSkill!.level + by })[0];

/** For whom talents are listed. */
interface Reader {
  career: number;
  /** Who is to learn one of them. */
  roleId?: number;
}
/** A talent; in the list for a hero it is marked when he can learn it or it is recommended. */
export class HeroTalentItem extends ListRenderer<HeroTalentRow, ItemFields> {
  override setData(row: HeroTalentRow, _index?: number, _length?: number, reader?: Reader): void {
    super.setData(row);
    const { skillItem, txt_name, c_label } = this.view;
    const skill = skillOf(row);
    skillItem.skillInfo = skill;
    // When choosing for a hero the icon does not react itself, so it does not take the tap meant
    // for the row.
    skillItem.touchable = !reader?.roleId;
    txt_name.text = skill.tSkill?.name ?? '';
    // Without a Reader, as in the preview, the label is left untouched.
    if (!reader) return;
    const { career, roleId } = reader;
    const isBest = fitOf(row, career) === BEST;
    // Stays false without a roleId, so the list in the window for the highest level can show a
    // recommendation but not an affordable mark.
    const isFree = !!roleId && !Cache.skill.isLearnedSkillSeries(roleId, row.series);
    const canLearn = isFree && RewardUtil.isEnoughConsume(row.cost);
    // Affordable comes first: a talent that is both affordable and recommended shows the former.
    c_label.selectedPage = canLearn ? 'affordable' : isBest ? 'recommended' : 'noLabel';
  }
}
export class HeroTalentUpSkillItem extends ListRenderer<SkillInfo, SkillFields> {
  override setData(info: SkillInfo): void {
    super.setData(info);
    this.view.skillItem.skillInfo = info;
    this.view.txt_name.text = info.tSkill?.name ?? '';
    this.view.txt_desc.text = info.tSkill?.desc ?? '';
  }
}
export class HeroTalentUpCostItem extends ListRenderer<ItemData, CostFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    const { baseItem, txt_name, txt_num } = this.view;
    const owned = ItemUtil.getItemCount(item.id);
    baseItem.itemData = item;
    // The amount is blanked on the cell, since txt_num shows what is owned against what is needed.
    baseItem.updateNum('');
    txt_name.text = item.name;
    txt_name.color = Color.getItemColor(item.color) ?? Color.White;
    txt_num.text = `${MathUtil.formatNum(owned)}/${MathUtil.formatNum(item.itemAmount)}`;
    // Having exactly the needed amount is enough.
    txt_num.color = owned >= item.itemAmount ? Color.Color_2 : Color.Red;
  }
}

/** Chooses a talent for an empty slot: affordable ones first, then the best fitting. */
export class HeroTalentStudyWindow extends BaseWindow<StudyFields> {
  private slot!: TalentSlot;

  constructor() {
    super(PackNameEnum.Hero, 'HeroTalentStudyWindow');
  }
  override initOptUI(): void {
    const { list_talent, btn_study, btn_get } = this.view;
    list_talent.on('clickItem', this, this.clickItem);
    btn_study.onClick(this, this.clickStudy);
    btn_get.onClick(this, () => {
      this.close();
      ViewManager.showView(ModuleType.ShopMarket, PanelType.SkillShopPanel);
    });
  }
  /**
   * Null while nothing is selected; both click handlers return in that case.
   */
  private get chosen(): HeroTalentRow | null {
    return this.view.list_talent.selectedData as HeroTalentRow | null;
  }
  override updateAll(slot: TalentSlot): void {
    this.slot = slot;
    this.role = slot.role;
    const list = this.view.list_talent;
    const career = careerOf(slot.role);
    // An affordable talent gets 10 and so stands above one that merely fits. An affordable one
    // with fit 1 gets 10, an unaffordable one with fit 2 gets 2 and comes after it.
    const placeOf = (row: HeroTalentRow): number => (RewardUtil.isEnoughConsume(row.cost) ? 10 : fitOf(row, career));
    list.extData = { career, roleId: slot.role.roleId } satisfies Reader;
    // Places are worked out once per row, so the sorting does not repeat the check of the
    // materials for each comparison. Talents with a fit of 0 are left out.
    const places = new Map(
      heroTalentTable
        .where({ level: 1 })
        .filter((row) => fitOf(row, career) > 0)
        .map((row) => [row, placeOf(row)]),
    );
    // Equal places keep the order of the table, as the sort is stable.
    list.setVirtualData([...places.keys()].sort((a, b) => places.get(b)! - places.get(a)!));
    list.selectedIndex = 0;
  }
  private clickItem(): void {
    const { view, chosen: row } = this;
    if (!row) return;
    const skill = skillOf(row).tSkill;
    // Page 0 is for a talent that can be paid for, page 1 for one that cannot.
    view.c_get.selectedIndex = RewardUtil.isEnoughConsume(row.cost) ? 0 : 1;
    view.txt_name.text = skill?.name ?? '';
    view.txt_desc.text = skill?.desc ?? '';
    view.item.setData(row);
    view.item.view.c_name.selectedIndex = 1;
    view.list_cost.data = RewardUtil.parseConsumeToItemDatas(row.cost);
  }
  /**
   * Checks the cost and then whether the hero knows the series already, as the list also contains
   * learned talents.
   */
  private clickStudy(): void {
    const { chosen: row, slot } = this;
    if (!row) return;
    if (!RewardUtil.isEnoughConsume(row.cost)) notices.roll(Lang.get('资源不足'));
    else if (Cache.skill.isLearnedSkillSeries(slot.role.roleId, row.series)) notices.roll(Lang.get('该技能已领悟'));
    else {
      // Learning uses the same request as raising, here with the index of the empty slot and no
      // callback.
      GameProxy.player.upgradeTalent(slot.role.roleId, row.series, slot.index);
      this.close();
    }
  }
}

/** Whoever leaves again keeps the talents with which he came, and says so before anything is collected for him. */
export function keepsTalents({ roleId }: TPlayerRole): boolean {
  // True tells the caller to stop; the notice has been shown by then, so callers simply return.
  const isGuest = Cache.stele.isCreateRole(roleId);
  if (isGuest) notices.roll(Lang.get('限时英雄无法更改天赋'));
  return isGuest;
}

/** Asks before a talent is forgotten. */
function clickForget({ role, index, skillInfo }: TalentInSlot, close: () => void): void {
  if (keepsTalents(role)) return;
  const row = rowOf(skillInfo);
  if (!row) return;
  // Takes the first item of each text, and an empty string if there is none.
  const [cost, refund] = [row.forgetCost, row.refund].map((text) => {
    const [item] = RewardUtil.parseConsumeToItemDatas(text);
    return item ? RewardUtil.getHtmlImgTag(item) : '';
  });
  ask(Lang.get('遗忘技能需要消耗{0}<br>(同时返还{1})', cost, refund), () => {
    // Checked after the player has agreed; if the price cannot be paid, the request is not sent
    // and the window stays open.
    if (!RewardUtil.isEnoughConsume(row.forgetCost, true, true)) return;
    GameProxy.player.forgetTalent(role.roleId, index);
    close();
  });
}

/**
 * Compares a talent with its next level and shows the price of the step.
 */
export class HeroTalentUpWindow extends BaseWindow<UpFields> {
  private slot!: TalentInSlot;

  constructor() {
    super(PackNameEnum.Hero, 'HeroTalentUpWindow');
  }
  override initOptUI(): void {
    this.view.btn_foget.onClick(this, () => clickForget(this.slot, () => this.close()));
    this.view.btn_up.onClick(this, this.clickUp);
  }
  override updateAll(slot: TalentInSlot): void {
    this.slot = slot;
    this.role = slot.role;
    const { view } = this;
    const next = rowOf(slot.skillInfo, 1);
    view.item_curent.setData(slot.skillInfo);
    if (next) view.item_next.setData(skillOf(next));
    view.list_cost.data = RewardUtil.parseConsumeToItemDatas(next?.cost);
  }
  private clickUp(): void {
    const { role, index, skillInfo } = this.slot;
    if (keepsTalents(role)) return;
    // The price stands in the row of the level to be reached: going from 2 to 3 reads the cost of
    // level 3.
    if (!RewardUtil.isEnoughConsume(rowOf(skillInfo, 1)?.cost)) {
      notices.roll(Lang.get('材料不足'));
      return;
    }
    // Runs when the server has answered, by which time the window is closed; it therefore touches
    // nothing of the view.
    const done = (): void => notices.roll(Lang.get('技能升级成功'));
    GameProxy.player.upgradeTalent(role.roleId, skillInfo.tSkill!.series, index, done);
    this.close();
  }
}

/** A talent of the highest level, with the others for the same career. */
export class HeroTalentMaxWindow extends BaseWindow<MaxFields> {
  private slot!: TalentInSlot;

  constructor() {
    super(PackNameEnum.Hero, 'HeroTalentMaxWindow');
  }
  override initOptUI(): void {
    this.view.btn_foget.onClick(this, () => clickForget(this.slot, () => this.close()));
  }
  override updateAll(slot: TalentInSlot): void {
    this.slot = slot;
    this.role = slot.role;
    const career = careerOf(slot.role);
    this.view.item_skill.setData(slot.skillInfo);
    this.view.list_careerTalents.extData = { career } satisfies Reader;
    // Same level as the talent shown, best fit first. The sort works on the filtered array, not on
    // the table.
    this.view.list_careerTalents.data = heroTalentTable
      .where({ level: slot.skillInfo.tSkill!.level })
      .filter((row) => fitOf(row, career) > 0)
      .sort((a, b) => fitOf(b, career) - fitOf(a, career));
  }
}

/** All talents with all their levels. */
export class HeroTalentPreviewWindow extends BaseWindow<PreviewFields> {
  constructor() {
    super(PackNameEnum.Hero, 'HeroTalentPreviewWindow');
  }
  override initOptUI(): void {
    const { list_tab, list_talent } = this.view;
    list_tab.data = ['一级', '二级', '三级', '四级', '五级'].map((text) => ({ text: Lang.get(text) }));
    list_tab.on('clickItem', this, () => {
      // Tabs count from 0 and levels from 1, so the third tab lists level 3.
      list_talent.setVirtualData(heroTalentTable.where({ level: list_tab.selectedIndex + 1 }));
      list_talent.scrollToView(0);
    });
  }
  override updateAll(): void {
    this.view.list_tab.selectedIndex = 0;
  }
}
