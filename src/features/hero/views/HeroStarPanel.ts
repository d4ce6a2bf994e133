/*
 * Raises a hero's star by consuming other heroes, items in their place and a cost. The panel turns
 * the needs of the present star into slots; a click on one opens the select window, which writes
 * its choice to Cache.hero and raises HeroStarSelectedRole, whereupon the panel draws its slots
 * again. The choice lives in two maps of the cache, keyed by the place of the slot, so it outlasts
 * the select window and has to be forgotten when the hero or its star changes. Once each slot is
 * exactly full, clickUpStar sorts the chosen ids by the kind of need and sends them. The last
 * window compares the hero before and after.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { SkillConfig, SkillInfo } from '#rules/heroes/SkillConfig';
import type { HeroSelectInfo } from '#rules/heroes/starNeeds';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  HeroStarPanel as Fields,
  HeroStarItem as ItemFields,
  HeroStarSelectWindow as SelectFields,
  HeroStarSucceedWindow as SucceedFields,
} from '#ui/fields/Hero';
import { redDots } from '#ui/hooks/redDots';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { AttrItem } from '#widgets/cells/attrRows';
import { HeroPicker } from '#widgets/cells/HeroPicker';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

declare module '#core/events/Dispatcher' {
  interface Events {
    /** So many heroes and props are chosen for a slot now. */
    [LocalEventName.HeroStarSelectedRole]: [chosen: { itemIndex: number; num: number }];
  }
}

/** Where a slot wears its red dot. */
const DOT = { x: 78, y: -14 };
interface Slot extends HeroSelectInfo {
  /**
   * The index of the need in the hero's list. It is the key of both maps of the choice, so it has
   * to stay the same while a choice is open.
   */
  place: number;
  role: TPlayerRole;
}

/** Up to this star heroes are plain material. */
const LOW_STAR = 4;
const LOCKED = '锁定英雄不会被升星、融合、分解、置换和回退';
/**
 * Counts heroes and items together, as either can fill a slot: two heroes and one item make 3. A
 * place without an entry counts as 0.
 */
const chosenFor = (place: number): number =>
  (Cache.hero.starSelectedRoles.get(place)?.size ?? 0) + (Cache.hero.starSelectedItems.get(place)?.length ?? 0);
/** The heroes that are already chosen for other slots. */
const usedBeside = (slot: Slot, by: ReadonlyMap<number, Iterable<number>>): number[] =>
  [...by].flatMap(([place, ids]) => (place === slot.place ? [] : [...ids]));
/**
 * Items that are used in other slots are held back, but not those of this slot, so its own choice
 * can be shown and changed.
 */
const propsFor = (slot: Slot): ItemData[] => Cache.hero.standIns(slot, usedBeside(slot, Cache.hero.starSelectedItems));

/** How many heroes and items could fill a slot, besides those chosen for another. */
function freeFor(slot: Slot): number {
  const { role, heroId, phyle, star, num } = slot;
  // Just the other slots are excluded; heroes chosen for this very slot still count as available.
  const others = usedBeside(slot, Cache.hero.starSelectedRoles);
  const heroes = Cache.player.getHeroCountByCondition(role.roleId, heroId, phyle, star, true, num, [], others);
  return heroes + propsFor(slot).length;
}
/** Whether enough are there for all these slots together: whoever fits one would do for the later ones of his star, too. */
const areFillable = (slots: readonly Slot[]): boolean =>
  slots.every((slot, i) => {
    // Takes this slot and the earlier ones of the same star. If they need 1 and 2 heroes, the
    // first is tested for 1 and the second for 3, so one hero isn't counted for both.
    const rivals = slots.slice(0, i + 1).filter(({ star }) => star === slot.star);
    const num = rivals.reduce((sum, each) => sum + each.num, 0);
    return freeFor({ ...slot, num }) >= num;
  });

/** A slot for the heroes that are consumed. */
export class HeroStarItem extends ListRenderer<Slot, ItemFields> {
  override setData(slot: Slot): void {
    super.setData(slot);
    const { view } = this;
    const face = view.heroItem;
    // A need without a certain hero has heroId 0, and the face is then given null; star and icon
    // are set below.
    face.setData(slot.heroId || null);
    face.star = slot.star;
    face.isShowLevel = false;
    // Falls back to a general name with the star when no certain hero is asked for.
    view.txt_heroName.text = HeroConfig.getById(slot.heroId)?.name ?? Lang.get('{0}星英雄', slot.star);
    view.loader_requirementIcon.url = slot.phyle ? HeroUtil.getPhyleIconUrl(slot.phyle, true) : '';
    if (!slot.heroId) face.view.loader_icon.url = URLManager.getPkgResUrl(PackNameEnum.Hero, 'icon_none');
    const chosen = chosenFor(slot.place);
    view.txt_num.text = `${chosen}/${slot.num}`;
    // The dot shows that the slot can be filled but isn't yet. What is chosen here is still part
    // of freeFor, so the result is compared with the whole need and not with the rest.
    RedTipUtil.setCompRedTip(this, chosen < slot.num && freeFor(slot) >= slot.num, DOT);
  }
}

/** Raises a hero by one star, consuming other heroes. */
export class HeroStarPanel extends BaseTabView<Fields> {
  private role!: TPlayerRole;

  override initOptUI(): void {
    const { view } = this;
    for (const stars of [view.currentStarList, view.nextStarList]) stars.isShowBg = true;
    view.list_hero.on('clickItem', this, () => this.choose(view.list_hero.selectedData as Slot));
    view.btn_upStar.onClick(this, this.clickUpStar);
    view.btn_goto.onClick(this, () => {
      const hero = HeroConfig.getById(this.role.heroId);
      ViewManager.showView(ModuleType.HeroPalaceModuleView, PanelType.HeroFsionPanel, { hero });
    });
    redDots.attach(RedTip.HeroStarBtn, view.btn_upStar);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroStarSuccess, this, () => {
      AudioManager.playUISound('hero_up_star');
      // The star of the new record differs from the stored one, so updateAll also drops the choice
      // that was just consumed.
      this.updateAll({ role: Cache.player.getRole(this.role.roleId) ?? this.role });
    });
    this.addAutoLocalEvent(LocalEventName.HeroStarSelectedRole, this, this.showSlots);
    this.addAutoNetEvent(NetEventName.FormationUpdate, this, this.showSlots);
    this.addAutoLocalEvent(LocalEventName.PlayerHerosUpdated, this, this.showSlots);
  }
  /**
   * Built anew from the role at each reading. Without a row for the next star there is nothing to
   * consume, and the list is empty.
   */
  private get slots(): Slot[] {
    const { role } = this;
    if (!HeroConfig.getStarInfo(role.heroId, role.star + 1)) return [];
    return HeroConfig.getStarConsumeHeros(role.heroId, role.star).map((need, place) => ({ ...need, place, role }));
  }

  private showSlots(): void {
    // Comes before the list is filled, because each row counts the choice as it stands in the
    // cache.
    Cache.hero.reviewStarChoice();
    this.view.list_hero.data = this.slots;
  }

  override updateAll({ role }: { role: TPlayerRole }): void {
    // On the first call there is no role yet; the empty object gives undefined for each field,
    // which counts as a change.
    const { roleId, heroId, star } = this.role ?? {};
    // A redraw of the same hero at the same star keeps the choice. The heroId is compared too,
    // since a record can become another hero under the same roleId.
    if (roleId !== role.roleId || heroId !== role.heroId || star !== role.star) Cache.hero.forgetStarChoice();
    this.role = role;
    const { view } = this;
    // For a hero of 5 stars these are the rows of 5 and 6. At the highest star next is undefined,
    // and the lines below fall back to the present values.
    const [now, next] = [role.star, role.star + 1].map((star) => HeroConfig.getStarInfo(role.heroId, star));
    view.c_max.selectedIndex = next ? 0 : 1;
    view.currentStarList.star = role.star;
    view.nextStarList.star = next ? role.star + 1 : role.star;
    const limit = HeroConfig.getLevelLimit(role.star);
    view.txt_level.text = String(limit);
    view.txt_levelNext.text = String((next && HeroConfig.getLevelLimit(role.star + 1)) || limit);
    // Gives the gain in percent: from 1250 to 1400 is 150 / 100 = 1.5. At the highest star nothing
    // is subtracted, so the whole present growth is shown, 14 for 1400.
    const grown = (column: 'attackGrowth' | 'lifeGrowth'): number =>
      ((next?.[column] ?? now?.[column] ?? 0) - (next ? (now?.[column] ?? 0) : 0)) / 100;
    const [attack, life] = [grown('attackGrowth'), grown('lifeGrowth')];
    view.txt_attr.text = attack && life ? Lang.get('攻/血成长提升{0}%/{1}%', attack, life) : '';
    // The price of a raise stands in the row of the star that the hero has now, not in that of the
    // next one.
    const costs = RewardUtil.parseConsumeToItemDatas(now?.cost);
    this.showSlots();
    // with several there is no room for what the player has
    view.list_cost.extData = costs.length === 1;
    view.list_cost.data = costs;
    // The skills that the next star raises. The controller below gets 1 for exactly one skill,
    // otherwise 2 if there is a cost and 0 if there is none.
    const raised = HeroConfig.getSkillUpStars(role.heroId).get(role.star + 1) ?? [];
    const skill = SkillConfig.getSkillById(raised[0] ?? 0);
    view.c_skill.selectedIndex = raised.length === 1 ? 1 : costs.length ? 2 : 0;
    view.group_skillLevel.visible = raised.length > 1;
    // Without a skill the fields below keep their old content.
    if (!skill) return;
    const { series, level } = skill;
    // The skill found is the raised one, so its level less 1 is what the hero has now: a skill of
    // level 3 is shown as 2 to 3.
    view.skillItem_1.skillInfo = new SkillInfo(SkillConfig.getSkillByLevel(series, level - 1) ?? 0);
    view.skillItem_2.skillInfo = new SkillInfo(skill);
    view.txt_skillLevel.text = Lang.get('{0}级', level - 1);
    view.txt_skillLevelNext.text = Lang.get('{0}级', level);
  }

  private choose(slot: Slot): void {
    ViewManager.showView(ModuleType.Hero, PanelType.HeroStarSelectWindow, { slot });
  }
  /**
   * Checks in turn the highest star, a hero lent by the stele, the slots and the cost, and stops
   * at the first that fails. The request goes out when none does.
   */
  private clickUpStar(): void {
    const { role, slots } = this;
    const row = HeroConfig.getStarInfo(role.heroId, role.star);
    if (!HeroConfig.getStarInfo(role.heroId, role.star + 1)) {
      notices.roll(Lang.get('已达到最高星级'));
      return;
    }
    if (Cache.stele.isCreateRole(role.roleId)) {
      notices.roll(Lang.get('限时英雄无法升星'));
      return;
    }
    const chosen = Cache.hero.starSelectedRoles;
    // A slot is open unless the number chosen equals the need exactly.
    const open = slots.filter(({ place, num }) => chosenFor(place) !== num);
    if (open.length) {
      // the button is lit as soon as there are enough
      if (areFillable(open)) this.choose(open[0]!);
      else notices.roll(Lang.get('英雄数量不足'));
      return;
    }
    // Tested last, when the heroes are complete.
    if (!RewardUtil.isEnoughConsume(row?.cost, false, true)) return;
    const idsOf = (fits: (slot: Slot) => boolean): number[] =>
      slots.filter(fits).flatMap(({ place }) => [...(chosen.get(place) ?? [])]);
    const propsOf = (fits: (slot: Slot) => boolean): Record<number, number> => {
      // A uid stands in the choice once for each piece used, and the request wants totals: 7, 7, 9
      // become { 7: 2, 9: 1 }.
      const counts: Record<number, number> = {};
      for (const { place } of slots.filter(fits))
        for (const uid of Cache.hero.starSelectedItems.get(place) ?? []) counts[uid] = (counts[uid] ?? 0) + 1;
      return counts;
    };
    // Each slot falls into one of three groups of heroes: a certain hero, any of a phyle, or any
    // of the star. The heroId is tested first, so a slot with both counts as a certain hero. Items
    // are split by phyle alone.
    GameProxy.player.starRole(
      role.roleId,
      idsOf(({ heroId }) => heroId !== 0),
      idsOf(({ heroId, phyle }) => !heroId && phyle !== 0),
      idsOf(({ heroId, phyle }) => !heroId && !phyle),
      propsOf(({ phyle }) => phyle !== 0),
      propsOf(({ phyle }) => !phyle),
    );
  }
}

/** Chooses the heroes to consume, or items in their place. */
export class HeroStarSelectWindow extends BaseWindow<SelectFields> {
  private slot!: Slot;
  /**
   * Made anew for each slot. The buttons read it at the click and so reach the present one.
   */
  private picker!: HeroPicker;

  constructor() {
    super(PackNameEnum.Hero, 'HeroStarSelectWindow');
  }
  override initOptUI(): void {
    this.view.btn_oneKey.onClick(this, () => this.picker.fill());
    this.view.btn_ok.onClick(this, this.clickOk);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.FormationUpdate, this, () => this.picker.mark());
  }
  /** Heroes chosen for another slot are left out; those in use come last. */
  private get heroes(): TPlayerRole[] {
    const { player, hero } = Cache;
    const { role, heroId, phyle, star } = this.slot;
    // Filled by the call below with the ids of the heroes that fit.
    const fitting: number[] = [];
    const others = usedBeside(this.slot, hero.starSelectedRoles);
    player.getHeroCountByCondition(role.roleId, heroId, phyle, star, false, -1, fitting, others);
    return fitting
      .map((id) => player.getRole(id)!)
      .sort((a, b) => player.compareFunByLock(a, b) || a.heroId - b.heroId);
  }
  override updateAll({ slot }: { slot: Slot }): void {
    this.slot = slot;
    const { list_role, txt_num, c_pos } = this.view;
    c_pos.selectedIndex = slot.star <= LOW_STAR ? 1 : 0;
    const props = propsFor(slot);
    this.picker = new HeroPicker(list_role, {
      // Passed as a function, so the picker can ask for the list again after a hero has been
      // locked or taken out of a formation.
      heroes: () => this.heroes,
      props,
      most: slot.num,
      full: Lang.get('已达到最大数量'),
      refuses: (role) => (Cache.player.isLocked(role) ? LOCKED : undefined),
      // A locked hero just brings the notice; for others the callback is handed on to the
      // formation check.
      free: ({ roleId, isLock }, again) =>
        isLock ? notices.roll(Lang.get(LOCKED)) : Cache.formation.checkAndRecallInArrange(roleId, again),
      more: () => {
        this.close();
        HeroUtil.showHeroGet();
      },
      changed: () => {
        // Reads this.picker, which is assigned once the constructor has returned, so the count
        // can't be written before that.
        txt_num.text = `${this.picker.count}/${slot.num}`;
      },
    });
    const { starSelectedRoles, starSelectedItems } = Cache.hero;
    // A copy, because isChosen takes entries out of it and the cache has to keep its own list.
    const left = [...(starSelectedItems.get(slot.place) ?? [])];
    // Each match uses up one entry. If uid 7 was chosen twice and three such items are offered,
    // the first two are picked and the third stays free.
    const isChosen = ({ uid }: ItemData): boolean => left.includes(uid) && !!left.splice(left.indexOf(uid), 1);
    // Goes through the heroes that fit now, so one that was chosen before but no longer qualifies
    // drops out.
    const roles = this.heroes.filter(({ roleId }) => starSelectedRoles.get(slot.place)?.has(roleId));
    this.picker.pick(roles, props.filter(isChosen));
  }
  /**
   * The choice reaches the cache here and not while picking, so closing the window without this
   * button leaves the former choice in place.
   */
  private clickOk(): void {
    const { place } = this.slot;
    const { picked, pickedProps, count } = this.picker;
    Cache.hero.starSelectedRoles.set(place, new Set(picked.map(({ roleId }) => roleId)));
    Cache.hero.starSelectedItems.set(
      place,
      pickedProps.map(({ uid }) => uid),
    );
    this.close();
    // Raised after both maps are written, because the panel counts from them when it hears this.
    Dispatcher.raise(LocalEventName.HeroStarSelectedRole, { itemIndex: place, num: count });
  }
}

export class HeroStarSucceedItem extends AttrItem {}

/** The hero's attributes before and after the new star. */
export class HeroStarSucceedWindow extends BaseWindow<SucceedFields> {
  constructor() {
    super(PackNameEnum.Hero, 'HeroStarSucceedWindow');
  }
  override initOptUI(): void {
    this.loadBg('succeedBg.png', 'loader_bg', PackNameEnum.Common);
  }
  override updateAll({
    before,
    attributes,
  }: {
    /**
     * The record and the attributes have to be taken before the raise, since the present state is
     * read from the cache below.
     */
    before: TPlayerRole;
    attributes: ReturnType<typeof Cache.hero.attributesOf>;
  }): void {
    const now = Cache.player.getRole(before.roleId);
    if (!now) return;
    this.view.currItem.setData(before);
    this.view.nextItem.setData(now);
    // The hero already has the new star, so the skills are looked up at its present star and not
    // at the next; 0 stands for no raised skill.
    const [raised = 0] = HeroConfig.getSkillUpStars(now.heroId).get(now.star) ?? [];
    const skill = SkillConfig.getSkillById(raised);
    this.view.c_show.selectedIndex = skill ? 1 : 0;
    if (skill) {
      const { series, level } = skill;
      this.view.nextSkillItem.skillInfo = new SkillInfo(skill);
      this.view.currSkillItem.skillInfo = new SkillInfo(SkillConfig.getSkillByLevel(series, level - 1) ?? 0);
    }
    // Turns each new value into the old one and its gain: 500 before and 560 now give value 500
    // and addValue 60. The gain has to be worked out before value is overwritten. An attribute
    // that the hero didn't have before starts from 0.
    this.view.attrList.data = Cache.hero.attributesOf(now).map((info) => {
      const old = attributes.find(({ type }) => type === info.type)?.value ?? 0;
      info.addValue = info.value - old;
      info.value = old;
      return info;
    });
  }
}
