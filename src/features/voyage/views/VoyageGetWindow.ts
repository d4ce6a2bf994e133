/*
 * Lets the player fill the slots of one voyage with heroes, by hand in a second window or
 * automatically, and checks them before departure. Both ways end in `fill`, which replaces the
 * whole choice. A valid choice isn't sent from here: an event carries the voyage's place and the
 * role ids to the voyage module, which sends the request after its animation.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { Seconds } from '#core/time/units';
import { StringUtil } from '#core/values/StringUtil';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { ENERGY, energyPrice, HALF_TIME, lackOf } from '#rules/copies/voyages';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { PhyleName } from '#rules/heroes/names';
import { ItemUtil } from '#rules/items/ItemUtil';
import { showSources } from '#rules/items/showSources';
import type { VoyageGetWindow as Fields, VoyageGetNeedItem as NeedFields } from '#ui/fields/Voyage';
import { guide } from '#ui/hooks/guide';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { VoyageTaskInfo } from '../VoyageTaskInfo';

/** A condition that one of the heroes must meet: a star level, or a race. */
type Need = { star: number } | { race: number };

export class VoyageGetNeedItem extends ListRenderer<Need, NeedFields> {
  override setData(need: Need): void {
    super.setData(need);
    const { loader_raceIconStar, txt_requirement } = this.view;
    // The key that is present tells the two kinds of need apart, so a need must not carry both.
    if ('star' in need) {
      loader_raceIconStar.url = URLManager.getPkgResUrl(PackNameEnum.Voyage, 'color_5');
      txt_requirement.text = StringUtil.color(Lang.get('需要一名<c17>{0}</c17>星英雄', need.star));
    } else {
      loader_raceIconStar.url = URLManager.getCommonRes(`phyle_s_${need.race}`);
      txt_requirement.text = StringUtil.color(Lang.get('需要一名<c17>{0}</c17>英雄', Lang.get(PhyleName[need.race]!)));
    }
  }
}

/** Chooses the heroes for a voyage. */
export class VoyageGetWindow extends BaseWindow<Fields> {
  private info!: VoyageTaskInfo;
  /** The heroes for each race that the voyage asks for. */
  private heroes: (TPlayerRole | null)[] = [];

  constructor() {
    super(PackNameEnum.Voyage, 'VoyageGetWindow');
  }
  /**
   * Empty slots are left out, so this can be shorter than `heroes`.
   */
  private get chosen(): TPlayerRole[] {
    return this.heroes.filter((role) => role !== null);
  }
  override initOptUI(): void {
    this.loadBg('get_banner.jpg', 'loader_getBanner');
    const { list_heroSlots, btn_oneKeyFill, btn_takeTask } = this.view;
    list_heroSlots.on('clickItem', this, this.choose);
    btn_oneKeyFill.onClick(this, this.clickOnekey);
    btn_takeTask.onClick(this, this.clickGet);
  }
  override addListenerOnShow(): void {
    // a new day has other voyages
    this.addAutoNetEvent(NetEventName.VoyageInfoUpdate, this, () => this.info.index < 0 && this.close());
  }
  override updateAll(info: VoyageTaskInfo): void {
    this.info = info;
    const { name, duration, star, phylesList } = info.cfg;
    this.title = name;
    const { recharge } = Cache;
    // in the first days of a month the privilege can outlast the mark of its pack
    const isHalved =
      HALF_TIME in (recharge.sRechargePrivilegeShopInfo?.buyState ?? {}) || recharge.getPrivilege(HALF_TIME);
    // A duration of three times Seconds.hour shows 3, or 1.5 when halved.
    const hours = duration / Seconds.hour / (isHalved ? 2 : 1);
    this.view.txt_duration.text = `${hours}${Lang.get('小时')}`;
    // a slot for any race may stay empty
    const races: Need[] = phylesList.filter(Boolean).map((race) => ({ race }));
    // With races [1, 0, 3] the list shows the star level, race 1 and race 3, though there are
    // three slots for heroes.
    this.view.list_requirements.data = [{ star }, ...races];
    // Clears the heroes who were chosen for the voyage shown before.
    this.fill([]);
  }
  /**
   * Slots are filled by position, not by race: two roles for three slots give [a, b, null], and
   * roles beyond the last slot are dropped.
   */
  private fill(roles: readonly TPlayerRole[]): void {
    this.heroes = this.info.cfg.phylesList.map((_race, i) => roles[i] ?? null);
    this.view.list_heroSlots.data = this.heroes;
  }
  /**
   * The count includes empty slots, and the present choice goes along so that it can be changed
   * rather than made anew.
   */
  private choose(): void {
    ViewManager.showView(ModuleType.Voyage, PanelType.VoyageHeroSelectWindow, {
      count: this.heroes.length,
      excludeRoleIds: Cache.voyage.getGetedRoles(),
      isIncludeBattle: true,
      selectedRoles: this.chosen,
      handler: (roles) => this.fill(roles),
    });
  }

  /** Chooses heroes automatically, the weakest first. */
  private clickOnekey(): void {
    // One hero is picked for each distinct race, and 0 comes first: [3, 0, 3] becomes [0, 3]. The
    // second try below turns that into [3, 0].
    const races = [...new Set(this.info.cfg.phylesList)].sort((a, b) => a - b);
    const { star } = this.info;
    let picked = this.pick(races);
    // the slot for any race may have taken the only hero of another one: then it is filled last
    if (typeof picked === 'number') picked = this.pick(races.toSorted((a, b) => Number(!a) - Number(!b)));
    // A number means that a race found nobody, with 0 for any race. Only the last branch touches
    // the slots, so after a notice the earlier choice remains.
    if (typeof picked === 'number')
      notices.roll(picked ? Lang.get('没有{0}英雄', Lang.get(PhyleName[picked]!)) : Lang.get('没有上阵的英雄'));
    else if (!picked.length) notices.roll(Lang.get('没有可上阵的英雄'));
    else if (picked.every((role) => role.star < star)) notices.roll(Lang.get('没有{0}星英雄', star));
    else this.fill(picked);
  }
  /** A free hero for each race, 0 for any; or the race for which there is none. */
  private pick(races: readonly number[]): TPlayerRole[] | number {
    const { star } = this.info;
    const away = Cache.voyage.getGetedRoles();
    // `filter` makes a new array, so sorting it doesn't disturb the order in the cache.
    const free = Cache.player.roles
      .filter(({ roleId }) => !away.has(roleId))
      .sort((a, b) => a.level - b.level || a.star - b.star);
    const picked: TPlayerRole[] = [];
    for (const race of races) {
      // A hero can't be picked twice, and race 0 lets any free hero through.
      const fitting = free.filter(
        (role) => !picked.includes(role) && (!race || HeroConfig.getById(role.heroId)?.phyle === race),
      );
      const isStarMet = picked.some((role) => role.star >= star);
      // Until someone meets the star level, the weakest hero who does is preferred; after that the
      // weakest fitting one will do. For 5 stars, a level 30 hero with 5 stars goes before a level
      // 10 hero with 4, who can then take the next slot.
      const next = (isStarMet ? undefined : fitting.find((role) => role.star >= star)) ?? fitting[0];
      // This can be 0, so callers must test the type and not whether the result is truthy.
      if (!next) return race;
      picked.push(next);
    }
    return picked;
  }

  /**
   * Rolls a notice about the condition that `lackOf` reports.
   */
  private isCanGet(): boolean {
    const lack = lackOf(this.info.cfg, this.chosen);
    if (!lack) return true;
    if ('star' in lack) notices.roll(Lang.get('需要一个{0}星英雄', lack.star));
    else notices.roll(Lang.get('需要一个{0}英雄', Lang.get(PhyleName[lack.race]!)));
    return false;
  }
  private clickGet(): void {
    if (!this.isCanGet()) {
      // While a guide runs, the window closes even though nobody is sent; otherwise it stays open
      // for another choice.
      if (guide.isRunning()) this.close();
      return;
    }
    // Without enough energy the player sees where to get it, and the window keeps the chosen
    // heroes.
    if (!ItemUtil.isEnough(ENERGY, energyPrice())) {
      showSources(ENERGY);
      return;
    }
    const roleIds = this.chosen.map(({ roleId }) => roleId);
    // The place is read at this moment, because it shifts when other voyages leave the offer.
    Dispatcher.raise(LocalEventName.VoyageComleteTask, this.info.index, roleIds);
    this.close();
  }
}
