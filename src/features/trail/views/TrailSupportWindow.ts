/*
 * Lets the player borrow a friend's hero or lend one of their own. The selected page decides what
 * load asks the server for, and the answers come back as events that showFriends and showOwn draw.
 * The rows send the requests to lend, hire or cancel; their success events show a notice and load
 * the page again, so the lists follow the server and aren't changed locally.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import type { SEndlessFriendHero, SEndlessHero } from '#protocol/endless';
import { TPlayerRole } from '#protocol/playerrows';
import { isCanEmploy } from '#rules/copies/trail';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { CareerName } from '#rules/heroes/names';
import type {
  TrailSupportWindow as Fields,
  TrailSupportFriendItem as FriendFields,
  TrailSupportMyItem as MyFields,
} from '#ui/fields/Trail';
import { redDots } from '#ui/hooks/redDots';
import { countDown, stopCount } from '#ui/parts/countDown';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { RedTip } from '#widgets/reddots/RedTip';

/** Shows face, name, career and power; used by both kinds of rows. */
function showHero(
  view: Omit<MyFields, 'c_select' | 'c_support'> | FriendFields,
  hero: SEndlessHero | SEndlessFriendHero | TPlayerRole,
  skinId = 0,
): void {
  const { roleId, heroId, level, star, combat } = hero;
  const row = HeroConfig.getById(heroId);
  // The three kinds of hero are brought into one TPlayerRole for heroItem. Friends' heroes are
  // passed without a skin and get 0.
  view.heroItem.setData(record(TPlayerRole, { roleId, heroId, level, star, combat, skinId }));
  view.txt_heroName.text = row?.name ?? '';
  view.txt_careerName.text = Lang.get(CareerName[row?.career ?? 0] ?? '');
  view.loader_careerIcon.url = row ? HeroUtil.getCareerIconUrl(row.career) : '';
  view.txt_fight.text = String(combat);
}

/** One of the player's heroes that can be lent to friends; also used for the lent one above the list. */
export class TrailSupportMyItem extends ListRenderer<TPlayerRole | SEndlessHero, MyFields> {
  override initOptUI(): void {
    const { btn_can, btn_not, heroItem } = this.view;
    // The hero is read at the press, not when the row is wired, because setData can give the same
    // row another hero.
    btn_can.onClick(this, () => GameProxy.trail.support(this.getData()!.roleId));
    btn_not.onClick(this, () => notices.roll(Lang.get('每日0点重置')));
    heroItem.on('click', this, () => {
      const { roleId } = this.getData()!;
      // The current item can stand empty with roleId 0; then there is no hero to view.
      if (roleId && Cache.role.entityId) Dispatcher.raise(LocalEventName.CommonViewHero, Cache.role.entityId, roleId);
    });
  }
  override setData(hero: TPlayerRole | SEndlessHero, _index?: number, _length?: number, isSet?: unknown): void {
    super.setData(hero);
    const { c_select, c_support, txt_leftTime } = this.view;
    // The type tells the two uses apart: list rows hold TPlayerRole, the item above the list holds
    // SEndlessHero. A plain object in the list would be drawn as the current item, so its entries
    // must be real TPlayerRole instances.
    const isRow = hero instanceof TPlayerRole;
    c_support.selectedPage = isRow ? 'row' : hero.heroId ? 'current' : 'none';
    c_select.selectedPage = isRow && isSet ? 'set' : 'open';
    showHero(this.view, hero, Cache.player.skinOf(hero.heroId));
    // This stands before the early return, so a countdown begun for an earlier hero can't go on in
    // a row that no longer needs one.
    stopCount(txt_leftTime);
    if (!isRow || !isSet) return;
    const { inst } = ClockManager;
    // The end is now plus what remains of today. At 22:00 two hours remain, so the count ends at
    // midnight and the row turns to open without asking the server.
    countDown(
      txt_leftTime,
      inst.nowMillisecond + inst.todayRemainMillisecond,
      (left) => {
        txt_leftTime.text = `${Lang.get('剩余刷新时间：')}${DateUtil.formatTime(left)}`;
      },
      () => {
        c_select.selectedPage = 'open';
      },
    );
  }
}

/** A friend's hero that can be borrowed. */
export class TrailSupportFriendItem extends ListRenderer<SEndlessFriendHero, FriendFields> {
  override initOptUI(): void {
    const { btn_ok, btn_no, heroItem } = this.view;
    btn_ok.onClick(this, () => {
      const { entityId } = this.getData()!;
      if (this.isHired) GameProxy.trail.unEmploy(entityId);
      else GameProxy.trail.employ(entityId);
    });
    btn_no.onClick(this, () => notices.roll(Lang.get('战力超出范围')));
    heroItem.on('click', this, () => {
      const { entityId, roleId } = this.getData()!;
      Dispatcher.raise(LocalEventName.CommonViewHero, entityId, roleId);
    });
  }
  /**
   * Compares the signs of the two ids rather than the id objects. It reads getData, so setData has
   * to store the hero through super before asking.
   */
  private get isHired(): boolean {
    return Cache.trail.employFriendHero?.entityId.sign === this.getData()?.entityId.sign;
  }
  override setData(hero: SEndlessFriendHero, _index?: number, _length?: number, strongest?: unknown): void {
    super.setData(hero);
    showHero(this.view, hero);
    this.view.txt_friendName.text = hero.name;
    const isFree = isCanEmploy(hero.combat, Number(strongest));
    // Hired is tested first, so the hired hero keeps its own page even when its power is out of
    // range.
    this.view.c_select.selectedPage = this.isHired ? 'hired' : isFree ? 'free' : 'tooStrong';
  }
}

/** Friends lend each other one hero a day. */
export class TrailSupportWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Trail, 'TrailSupportWindow');
  }
  override initOptUI(): void {
    const { c_type, btn_mySupport, item_selected, list_firend_role, list_my_role } = this.view;
    // there is nothing to press until the server has told who is lent
    item_selected.visible = false;
    c_type.on('changed', this, this.load);
    list_firend_role.animateType = ListAnimation.ScaleIn;
    list_my_role.animateType = ListAnimation.ScaleIn;
    redDots.attach(RedTip.TrailSupportTab, btn_mySupport);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.TrailGetFriendSupportSuccess, this, this.showFriends);
    this.addAutoLocalEvent(LocalEventName.TrailGetMySupportSuccess, this, this.showOwn);
    // Makes the handler for a successful change: it tells the player and then loads the page that
    // is open.
    const told = (text: string) => (): void => {
      notices.roll(Lang.get(text));
      this.load();
    };
    this.addAutoLocalEvent(LocalEventName.TrailSupportSuccess, this, told('设置助战成功'));
    this.addAutoLocalEvent(LocalEventName.TrailEmployFriendSuccess, this, told('雇佣成功'));
    this.addAutoLocalEvent(LocalEventName.TrailUnEmployFriendSuccess, this, told('取消雇佣成功'));
  }
  override updateAll(): void {
    this.view.c_type.selectedPage = 'friends';
    // Loads explicitly, so the list is asked for again even if friends was the selected page
    // already.
    this.load();
  }
  private load(): void {
    if (this.view.c_type.selectedPage === 'friends') GameProxy.trail.getFriendSupport();
    else GameProxy.trail.getMySupport();
  }
  private showFriends(heroes: SEndlessFriendHero[]): void {
    const { list_firend_role, c_blank } = this.view;
    const strongest = Cache.player.getMaxFightRole()?.combat ?? 0;
    const order = (hero: SEndlessFriendHero): number => Number(isCanEmploy(hero.combat, strongest));
    // The strongest power is handed to the rows through extData, where setData compares it. It is
    // set before the data so that it is there when the rows are drawn.
    list_firend_role.extData = strongest;
    // Heroes that can be hired come first, and within both groups the stronger stand higher. If
    // 900 and 500 are allowed and 3000 is not, the order is 900, 500, 3000. toSorted leaves the
    // event's own array untouched.
    list_firend_role.data = heroes.toSorted((a, b) => order(b) - order(a) || b.combat - a.combat);
    c_blank.selectedPage = heroes.length ? 'heroes' : 'empty';
    list_firend_role.doAnimateShow();
  }
  private showOwn(hero: SEndlessHero): void {
    const { item_selected, list_my_role } = this.view;
    item_selected.visible = true;
    item_selected.setData(hero);
    // A heroId of 0 means that nobody is lent yet. Otherwise the rows get true and show the time
    // until the reset instead of the button.
    list_my_role.extData = hero.heroId > 0;
    // The lent hero already stands above the list and is left out of it.
    const others = Cache.player.roles.filter(({ roleId }) => roleId !== hero.roleId);
    list_my_role.setVirtualData(others.toSorted((a, b) => b.combat - a.combat));
    list_my_role.doAnimateShow();
  }
}
