/*
 * Runs the fusion tab: a list of heroes that can gain a star, the recipe of the selected one and
 * the button that sends the request. Selecting a fusion stores its row, puts suitable role ids
 * into Cache.hero.starPalaceSelectRoles, draws the recipe and asks the server for the resulting
 * attributes. That cached array holds one set of ids per slot, and the HeroPalaceStarSelectedRole
 * event makes the slots redraw from it. fuse accepts only slots that are filled exactly, and
 * HeroStarSuccess rebuilds the list and selects its first entry.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { HeroRow } from '#core/tables/t_hero';
import type { HeroStarRow } from '#core/tables/t_hero_star';
import type { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { Tween } from '#engine/stage/Tween';
import { GameProxy } from '#net/GameProxy';
import type { AttrInfo } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  HeroFsionPanel as Fields,
  FsionHeroItem as NeedFields,
  StarHeroItem as RowFields,
  FsionHeroSmallItem as SlotFields,
} from '#ui/fields/HeroPalace';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { HeroPalaceUtil } from '../HeroPalaceUtil';
import type { FusionSlot } from '../heropalace';

/**
 * 0 stands for all races: the filter in rebuild lets every hero through for it.
 */
const RACES = [0, 1, 2, 3, 4, 5];
/**
 * The page shows at most this many attributes, while HeroDescShowView receives the full set.
 */
const SHOWN = 4;

/**
 * A slot without a set counts as 0. That is the normal state of the second and later groups,
 * because preselect writes only the entries 0 and 1.
 */
const chosenFor = (slot: number): number => Cache.hero.starPalaceSelectRoles[slot]?.size ?? 0;

/** Shows which heroes a fusion needs, and how many of them are chosen. */
export class FsionHeroItem extends ListRenderer<FusionSlot, NeedFields> {
  override setData(slot: FusionSlot): void {
    super.setData(slot);
    const { heroItem, txt_heroNameStar, txt_chosenRequired } = this.view;
    const { heroId, phyle, star, num, itemIndex } = slot;
    // A heroId of 0 marks a group that isn't tied to one hero. The cell then gets null and a
    // placeholder icon, and the name below falls back to a text with the star number.
    heroItem.setData(heroId || null);
    if (!heroId) heroItem.view.loader_icon.url = URLManager.getPkgResUrl(PackNameEnum.Hero, 'icon_none');
    heroItem.star = star;
    heroItem.phyle = phyle;
    heroItem.isShowLevel = false;
    txt_heroNameStar.text = HeroConfig.getById(heroId)?.name ?? Lang.get('{0}星英雄', star);
    txt_chosenRequired.text = `${chosenFor(itemIndex)}/${num}`;
  }
}

/** A fusion, and how many of its heroes the player has. */
interface Fusion {
  row: HeroStarRow;
  race: number;
  needed: number;
  owned: number;
}
const isReady = ({ needed, owned }: Fusion): boolean => owned >= needed;

/** A hero that can be made, with its star. */
export class StarHeroItem extends ListRenderer<Fusion, RowFields> {
  override setData(fusion: Fusion): void {
    super.setData(fusion);
    const { heroItem, bar_heroesNeededSupplied: bar } = this.view;
    const { row, needed, owned } = fusion;
    heroItem.setData(row.heroId);
    // The row holds the star before the fusion, so a row with star 5 is shown as the 6-star hero
    // it produces.
    heroItem.star = row.star + 1;
    heroItem.isShowLevel = false;
    bar.max = needed;
    // Capped so that 7 owned of 4 needed reads as a full bar; isReady compares the uncapped
    // numbers.
    bar.value = Math.min(needed, owned);
    RedTipUtil.setCompRedTip(heroItem, Number(isReady(fusion)));
  }
  get hero(): HeroRow | undefined {
    return HeroConfig.getById(this.getData()?.row.heroId ?? 0);
  }
}

/** A group of heroes to consume. */
export class FsionHeroSmallItem extends ListRenderer<FusionSlot, SlotFields> {
  override setData(slot: FusionSlot): void {
    super.setData(slot);
    const { requirement } = this.view;
    // Leaves the click to the list's own item, whose clickItem event opens the selection window.
    requirement.touchable = false;
    requirement.setData(slot);
    // the first group was filled as far as possible
    requirement.heroItem.setGrayedIcon(slot.itemIndex === 1 && chosenFor(1) < slot.num);
  }
}

export class AttrDataItem extends ListRenderer<AttrInfo> {
  override setData(info: AttrInfo): void {
    super.setData(info);
    // A cell can be given no info, and reading its type would then throw.
    if (!info) return;
    this.icon = URLManager.getCommonRes(`attr_${info.type}`);
    this.title = info.attrValue;
  }
}

/** Fuses several heroes into one with a higher star. */
export class HeroFsionPanel extends BaseTabView<Fields> {
  private row?: HeroStarRow;
  /**
   * Belongs to the current row. It is undefined from a selection until the server answers, and
   * btn_attr does nothing in the meantime.
   */
  private gains?: { attributes: Record<number, number>; combat: number };

  override initOptUI(): void {
    const { view } = this;
    this.loadBg('heroFsion_bg.jpg', 'heroFsionBg', PackNameEnum.HeroPalace);
    // Has to be set before updateAll chooses a race, since that choice is what runs rebuild and
    // fills the list.
    view.phyleIconList.setChangeHandler(this, this.rebuild);
    view.can_fsion_list.animateType = ListAnimation.ScaleIn;
    view.can_fsion_list.on('clickItem', this, () => this.select((view.can_fsion_list.selectedData as Fusion).row));
    view.hero_recipe_first.onClick(this, () => this.choose(this.slots[0]));
    view.hero_recipe_list.on('clickItem', this, () => this.choose(view.hero_recipe_list.selectedData as FusionSlot));
    view.btn_fsion.onClick(this, this.fuse);
    view.btn_attr.onClick(this, () => {
      const { row, gains } = this;
      if (row && gains)
        ViewManager.showView(ModuleType.HeroPalaceModuleView, PanelType.HeroDescShowView, { row, ...gains });
    });
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroPalaceStarSelectedRole, this, this.showSlots);
    this.addAutoLocalEvent(LocalEventName.HeroStarSuccess, this, this.rebuild);
  }
  override updateAll(data?: { hero?: HeroRow }): void {
    const { phyleIconList, can_fsion_list: list } = this.view;
    // choosing a race also fills the list
    phyleIconList.selectedIndex = 0;
    list.doAnimateShow();
    const fusions = (list.data ?? []) as Fusion[];
    // The index refers to the order that rebuild has just sorted. Without a requested hero no row
    // matches, the result is -1, and the first fusion stays selected.
    const asked = fusions.findIndex(({ row }) => row.heroId === data?.hero?.id);
    if (asked < 0) return;
    list.setSelectedIndex(asked);
    list.scrollToView(asked);
    this.select(fusions[asked]!.row);
  }

  /** Fills the list; what can be made now comes first. */
  private rebuild(): void {
    const { phyleIconList, can_fsion_list: list } = this.view;
    // Computed for all races and not just the shown one, because each race icon below gets its own
    // red dot.
    const all = HeroPalaceUtil.getStarHeroListByPhyle().map((row) => ({
      row,
      race: HeroConfig.getById(row.heroId)!.phyle,
      needed: HeroPalaceUtil.getTotalHeroNum(row.heroId, row.star),
      owned: HeroPalaceUtil.getCurrHeroNum(row.heroId, row.star),
    }));
    const of = (phyle: number): Fusion[] => all.filter(({ race }) => !phyle || race === phyle);
    // Ready fusions come first, then lower stars, then lower race numbers: a ready one with star 6
    // stands before an unready one with star 4. The filter made a new array, so sorting leaves the
    // order of all alone.
    const fusions = of(phyleIconList.selectedValue).sort(
      (a, b) => Number(isReady(b)) - Number(isReady(a)) || a.row.star - b.row.star || a.race - b.race,
    );
    list.setVirtualData(fusions);
    list.scrollToView(0);
    for (const phyle of RACES) phyleIconList.setCompRedTip(phyle, Number(of(phyle).some(isReady)));
    const [first] = fusions;
    if (!first) return;
    list.setSelectedIndex(0);
    this.select(first.row);
  }
  private get slots(): FusionSlot[] {
    const { row } = this;
    if (!row) return [];
    const { heroId, star } = row;
    const phyle = HeroConfig.getById(heroId)!.phyle;
    // The hero to raise is put in front as a need of one, so the groups to consume are numbered
    // from 1. A recipe with two groups gives the slots 0, 1 and 2.
    const needs = [{ heroId, phyle, star, num: 1 }, ...HeroConfig.getStarConsumeHeros(heroId, star)];
    return needs.map((need, itemIndex) => ({ ...need, itemIndex }));
  }
  private select(row: HeroStarRow): void {
    this.row = row;
    // Cleared at once, or btn_attr could open the new row with the attributes of the previous hero
    // until the answer comes.
    this.gains = undefined;
    const { view } = this;
    const { heroId, star } = row;
    const hero = HeroConfig.getById(heroId)!;
    view.hero_level_tx.text = Lang.get('等级：{0}', HeroConfig.getLevelLimit(star + 1));
    this.loadBg(`phyle_${hero.phyle}.png`, 'herophly_bg', PackNameEnum.HeroPalace);
    view.hero_name_tx.text = hero.name;
    view.heroModel.heroId = heroId;
    view.heroModel.alpha = 0;
    // Stops a fade that is still running, so that quick selections don't leave two tweens working
    // on the same alpha.
    Tween.clearAll(view.heroModel);
    Tween.to<GObject>(view.heroModel, { alpha: 1 }, 500);
    view.phyleItem.setData(hero.phyle);
    view.starList.star = star;
    const cost = RewardUtil.parseConsumeToItemDatas(row.cost);
    view.txt_cost.text = cost.map((item) => RewardUtil.getHtmlImgTag(item)).join(' ');
    // Must come before showSlots, whose cells read their counts from the sets chosen here.
    this.preselect();
    this.showSlots();
    GameProxy.player.getHeroAttr(heroId, star + 1, (attributes, combat) => {
      // An answer can arrive after another fusion was selected; it is then dropped, so it can't
      // overwrite the attributes of the current one.
      if (row !== this.row) return;
      this.gains = { attributes, combat };
      view.attrList.data = AttrUtil.parseByAttrDict(attributes).slice(0, SHOWN);
    });
  }
  /** Chooses the hero to raise and the first group automatically. */
  private preselect(): void {
    const { heroId, star } = this.row!;
    const main = HeroPalaceUtil.getMainRole(heroId, star);
    const [, first] = this.slots;
    const free = first ? Cache.player.getRolesByHeroIdAndStar(first.phyle, first.heroId, first.star) : [];
    // The first group may ask for the same hero and star as the main role, who must not be both
    // raised and consumed. With four candidates including him and a num of 2, the first two of the
    // other three are taken. Without a first group the list is empty and stays so.
    const others = free.filter((role) => role !== main).slice(0, first?.num);
    // The whole array is replaced, which also discards choices for later groups of the former
    // fusion.
    Cache.hero.starPalaceSelectRoles = [
      new Set(main ? [main.roleId] : []),
      new Set(others.map(({ roleId }) => roleId)),
    ];
  }
  private showSlots(): void {
    const { hero_recipe_first, hero_recipe_list: list, btn_fsion } = this.view;
    const [main, ...others] = this.slots;
    if (!main) return;
    hero_recipe_first.setData(main);
    list.data = others;
    const canFuse = HeroPalaceUtil.isFusionRedItem(this.row!);
    RedTipUtil.setCompRedTip(btn_fsion, canFuse);
    // The list starts with slot 1, so i > 0 means slot 2 and up: the groups that weren't filled
    // automatically get the dot.
    list.children.forEach((cell, i) => RedTipUtil.setCompRedTip(cell as GComponent, canFuse && i > 0));
  }
  private choose(slot?: FusionSlot): void {
    if (slot) ViewManager.showView(ModuleType.HeroPalaceModuleView, PanelType.HeroPalaceStarSelectWindow, slot);
  }

  private fuse(): void {
    const { slots } = this;
    const chosen = Cache.hero.starPalaceSelectRoles;
    // Takes the first id of the set for slot 0; an empty or absent set gives 0.
    const [roleId = 0] = chosen[0] ?? [];
    // The counts must match exactly, so a surplus is refused like a shortage. Past this check each
    // group that needs heroes has a set, which idsOf relies on.
    if (!Cache.player.getRole(roleId) || slots.some(({ itemIndex, num }) => chosenFor(itemIndex) !== num)) {
      notices.roll(Lang.get('材料不足'));
      return;
    }
    // Slot 0 is skipped because its hero is sent separately as roleId. The other groups are split
    // into three lists: a fixed hero, any hero of one race, and any hero at all. A group with
    // heroId 0 and phyle 3 goes into the second.
    const idsOf = (fits: (slot: FusionSlot) => boolean): number[] =>
      slots.slice(1).flatMap((slot) => (fits(slot) ? [...chosen[slot.itemIndex]!] : []));
    GameProxy.player.starRole(
      roleId,
      idsOf(({ heroId }) => heroId > 0),
      idsOf(({ heroId, phyle }) => !heroId && phyle > 0),
      idsOf(({ heroId, phyle }) => !heroId && !phyle),
      {},
      {},
    );
  }
  override onHide(): void {
    // Stopped before the model is destroyed, so the fade doesn't go on changing it.
    Tween.clearAll(this.view.heroModel);
    this.view.heroModel.destroy();
    super.onHide();
  }
}
