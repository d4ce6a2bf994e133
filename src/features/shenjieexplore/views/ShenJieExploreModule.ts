/*
 * Draws the current layer from the cached state and turns taps on guards, fields and items into
 * windows or requests. Each update from the server first announces what was gained and then
 * redraws everything, with the last drawn state in `info` as the basis for both the notices and
 * the uncovering of new fields. The chosen hero is kept in `roleId` and passed to the challenge
 * window. Battles behind the screen are followed through local events. While the greeting runs,
 * the claim effects of the target button are held back until `endEntry`.
 */
import { Fights } from '#battle/Fights';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { copyShenjieExploreAttributeTable } from '#core/tables/t_copy_shenjie_explore_attribute';
import { DateUtil } from '#core/time/DateUtil';
import type { GObject } from '#engine/interface/GObject';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SGridEventAndStatus, SShenJieExploreInfo } from '#protocol/shenjie';
import { CopyType } from '#rules/copies/CopyType';
import {
  BUFFED,
  FIELDS,
  GATE,
  GUARDS,
  ITEMS,
  isBeaten,
  mostUses,
  outerGuards,
  QuizState,
  ShenJieEvent,
  ShenJieItem,
} from '#rules/copies/shenjie';
import { EFightAttribute, percentText } from '#rules/heroes/AttrInfo';
import type { Main } from '#ui/fields/ShenJieExplore';
import { countDown } from '#ui/parts/countDown';
import type { GButton } from '#ui/parts/GButton';
import { type DataOf, ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseModule } from '#ui/views/BaseModule';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import type { Duel } from '../shenjieexplore';
import type { ShenJieExploreBossItem, ShenJieExploreHeroItem } from './fighterItems';
import { textsOf } from './fightWindows';

const ENTRY = { effect: 'UI_mjmx', time: 3000 };
const [GATE_SHINE, TARGET_SHINE] = ['UI_hd', 'UI_czjmxz_01'];
const UNCOVERS = 400;
/** What has no picture was found at once. */
const PICTURES: Partial<Record<number, string>> = {
  [ShenJieEvent.Nothing]: '',
  [ShenJieEvent.Supplies]: '',
  [ShenJieEvent.Buff]: '',
  [ShenJieEvent.Potion]: '',
  [ShenJieEvent.Quiz]: 'answer',
  [ShenJieEvent.Talk]: 'npc',
  [ShenJieEvent.Finger]: 'finger',
  [ShenJieEvent.Merchant]: 'mystery',
  [ShenJieEvent.Chest]: 'box',
};
const WINDOWS = {
  [ShenJieEvent.Talk]: PanelType.ShenJieExploreNpcWindow,
  [ShenJieEvent.Finger]: PanelType.ShenJieExploreFingerWindow,
  [ShenJieEvent.Chest]: PanelType.ShenJieExploreBoxWindow,
} as const;

/**
 * Ties the data to the panel, so a window can't be opened with the data of another one.
 */
const open = <P extends PanelType>(panel: P, data?: DataOf<ModuleType.ShenJieExplore, P>): void =>
  ViewManager.showView(ModuleType.ShenJieExplore, panel, data);

/** A layer with its guards and events, and the heroes of the run. */
export class ShenJieExploreModule extends BaseModule<Main> {
  /** The state that was drawn last, to compare the next one with it and show the gains. */
  private info?: SShenJieExploreInfo;
  /** The hero who fights next. */
  private roleId = 0;

  constructor() {
    super(ModuleType.ShenJieExplore, PackNameEnum.ShenJieExplore);
  }
  /**
   * The cast to one known name gives the computed name a type: cell 3 reads `btn_box3` but is
   * typed like `btn_box1`.
   */
  private fieldAt(cell: number): Main['btn_box1'] {
    return this.view[`btn_box${cell}` as 'btn_box1'];
  }
  private guardAt(cell: number): ShenJieExploreBossItem {
    return this.view[`btn_boss${cell}` as 'btn_boss7'];
  }
  /**
   * In the order of `ITEMS`, since `updateBaseInfo` pairs the two by index.
   */
  private get items(): GButton[] {
    const { btn_life, btn_soul, btn_call } = this.view;
    return [btn_life, btn_soul, btn_call];
  }

  override initOptUI(): void {
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.Common);
    this.loadBg('shenjieBg.jpg', 'shenjieBg');
    this.loadBg('shenjieGridBg.png', 'shenjieGridBg');
    const { view } = this;
    for (const cell of GUARDS) this.guardAt(cell).on('click', this, () => this.onBoss(cell));
    for (const cell of FIELDS) this.fieldAt(cell).onClick(this, () => this.onBox(cell));
    // A fallen hero can't be chosen: the `||` stops before the selection.
    view.heroList.on(
      'clickItem',
      this,
      (row: ShenJieExploreHeroItem) => row.isFallen || this.onSelectedHeroItem(row.roleId),
    );
    view.btn_life.onClick(this, () => this.drink(ShenJieItem.Life));
    view.btn_soul.onClick(this, () => this.drink(ShenJieItem.Soul));
    view.btn_call.onClick(this, this.callMerchant);
    view.btn_boss.onClick(this, () => open(PanelType.ShenJieExploreRewardWindow));
    view.btn_attr.onClick(this, () => open(PanelType.ShenJieExploreAttrWindow));
    view.btn_shop.onClick(this, () => open(PanelType.ShenJieExploreShopWindow));
    // The window opens only when the ranking has arrived, as it is the data it opens with.
    view.btn_rank.onClick(this, () =>
      GameProxy.shenJieExplore.getShenJieExploreRank((ranking) => open(PanelType.ShenJieExploreRankWindow, ranking)),
    );
    view.btn_enter.onClick(this, this.enterNext);
  }
  override addListenerOnShow(): void {
    // Here `showFight` is called too, so a battle that has begun by now gets its mark without a
    // full redraw.
    this.addAutoLocalEvent(LocalEventName.ShenJieExploreSelectedHeroItem, this, (roleId: number) => {
      this.onSelectedHeroItem(roleId);
      this.showFight();
    });
    this.addAutoLocalEvent(LocalEventName.CopyComplete, this, this.showFight);
    // The order matters: `updateBaseInfo` replaces `info`, and after that there would be no
    // difference left to announce.
    this.addAutoNetEvent(NetEventName.ShenJieExploreBaseInfoUpdate, this, () => {
      this.updateObtainItem();
      this.updateBaseInfo();
    });
    this.addAutoNetEvent(NetEventName.ShenJieExploreRewardInfoUpdate, this, this.updateBossNum);
  }
  /** After a fight the greeting is left out. */
  override updateAll(data?: unknown): void {
    const { view } = this;
    const isBack = !!(data as { isBack?: boolean } | null)?.isBack;
    // Set before `updateBaseInfo`, because `updateBossNum` reads this page to decide whether the
    // target button may shine yet.
    view.c_effect.selectedPage = isBack ? 'normal' : 'entering';
    if (!isBack) {
      this.ui3dEffect.addEffect3d(ENTRY.effect, view.btn_black, ENTRY.time);
      timer.once(ENTRY.time, this, this.endEntry);
    }
    this.updateBaseInfo();
    const tick = (left: number): void => void (view.txt_time.text = DateUtil.formatTime(left));
    // When the run's time is up, its windows are closed before the screen is left.
    countDown(view.txt_time, Cache.shenjieExplore.endsAt, tick, () => {
      // they belong to the run that has ended
      ViewManager.closeWindows(ModuleType.ShenJieExplore);
      this.goBack();
    });
  }
  override onHide(): void {
    // The guards move by tweens that `updateBaseInfo` starts, so they are stopped when nobody sees
    // them.
    for (const cell of GUARDS) this.guardAt(cell).clearTween();
    super.onHide();
  }
  protected override goBack(): void {
    super.goBack();
    ViewManager.showView(ModuleType.Home, PanelType.HomeExploreEntranceModule);
  }

  private endEntry(): void {
    this.view.c_effect.selectedPage = 'normal';
    this.ui3dEffect.removeEffect3d(ENTRY.effect);
    // Catches up on the red dot and the shine that were skipped during the greeting.
    this.updateBossNum();
  }

  // ---- what is there

  private updateBaseInfo(): void {
    const { shenjieExplore } = Cache;
    const info = shenjieExplore.shenjieInfo;
    if (!info) return;
    // Stays undefined on the first drawing and on a new layer, so fields that are simply there
    // don't pop up one by one. The comparison needs the cache to hold a new object after an
    // update: with the same one, before and after would be equal.
    const before = this.info?.currentLayer === info.currentLayer ? this.info.positionEvents : undefined;
    this.info = info;
    const { view } = this;
    view.heroList.data = shenjieExplore.team;
    view.txt_layer.text = String(info.currentLayer);
    this.items.forEach((button, i) => {
      button.title = String(info.itemNums[ITEMS[i]!] ?? 0);
    });
    this.updateBossNum();
    for (const cell of FIELDS) {
      const event = info.positionEvents[cell];
      this.showField(cell, event);
      // Cell 3 without an event before and with one now is uncovered; a cell that already had one
      // is just redrawn.
      if (before && event && !before[cell]) this.uncover(this.fieldAt(cell));
    }
    for (const cell of GUARDS) {
      const guard = this.guardAt(cell);
      // A beaten guard is drawn from undefined, which leaves their place without data.
      guard.setData(isBeaten(info, cell) ? undefined : shenjieExplore.getBossDataByPos(cell));
      guard.tweenBoss();
    }
    this.showFight();
    // The way down opens when there is a next layer and every guard, the one at the gate included,
    // is beaten.
    const isFree = shenjieExplore.hasNextLayer && GUARDS.every((cell) => isBeaten(info, cell));
    view.c_show.selectedPage = isFree ? 'shown' : 'hidden';
    // Taken off first, so that repeated updates don't stack the effect and it goes away on a new
    // layer.
    this.ui3dEffect.removeEffect3d(GATE_SHINE);
    if (isFree) this.ui3dEffect.addEffect3d(GATE_SHINE, view.btn_enter, undefined, 0, 20);
    // Comes after the hero list has been filled, because it marks the rows.
    this.selectedHeroItem(info);
  }
  /** Whoever fights behind the screen sees only here that it goes on. */
  private showFight(): void {
    // Without a battle `duel` is undefined, no cell equals its `pos`, and all marks go out.
    const duel = Fights.ins.current(CopyType.ShenJie)?.params as Duel | undefined;
    for (const cell of GUARDS) this.guardAt(cell).isFought = cell === duel?.pos;
  }
  private showField(cell: number, event?: SGridEventAndStatus): void {
    const field = this.fieldAt(cell);
    // A used event disappears, except a merchant, who stays until everything is bought. Visiting
    // them already uses the event.
    const isLeft =
      !event?.used || (event.event === ShenJieEvent.Merchant && !Cache.shenjieExplore.isBuyAllMysteryItem(cell));
    // `??` keeps the empty string of the kinds without a picture, which hides the field. A kind
    // that isn't listed gets the grey box.
    const picture = isLeft && (PICTURES[event?.event ?? 0] ?? 'grayBox');
    field.visible = !!picture;
    if (picture) field.loader_event.url = URLManager.getImgUrl(`img_${picture}.png`, PackNameEnum.ShenJieExplore);
  }
  /** What lay beneath a rock comes up when a guard has fallen. */
  private uncover(field: GObject): void {
    // The pivot in the middle makes the field grow from its centre and not from a corner, and the
    // scale 0 is where the tween starts.
    field.setPivot(0.5, 0.5);
    field.setScale(0, 0);
    Tween.to(field, { scaleX: 1, scaleY: 1 }, UNCOVERS, 'backOut');
  }
  private updateBossNum(): void {
    const { shenjieExplore } = Cache;
    const { btn_boss, c_effect } = this.view;
    // The numbers on the button are always brought up to date, but the dot and the shine wait for
    // the end of the greeting.
    const canClaim = shenjieExplore.isRedReward();
    btn_boss.title = `${shenjieExplore.getKillBossCount()}/${shenjieExplore.getCurrRewardTarget()}`;
    this.ui3dEffect.removeEffect3d(TARGET_SHINE);
    // the greeting is seen first
    if (c_effect.selectedPage === 'entering') return;
    RedTipUtil.setCompRedTip(btn_boss, canClaim);
    if (canClaim) this.ui3dEffect.addEffect3d(TARGET_SHINE, btn_boss, undefined, 5, -20);
  }
  private updateObtainItem(): void {
    const { info } = this;
    const next = Cache.shenjieExplore.shenjieInfo;
    if (!info || !next) return;
    // A missing entry counts as 0, so going from nothing to 1 is a gain just like going from 1 to
    // 2. A used item, from 2 to 1, is none.
    const isMore = (now: Record<number, number>, before: Record<number, number>, id: number): boolean =>
      (now[id] ?? 0) > (before[id] ?? 0);
    for (const id of Object.keys(next.buffs).map(Number)) {
      const row = copyShenjieExploreAttributeTable.get(id);
      // The first attribute with a value above 0 names the buff. A buff without one, or without a
      // row in the table, isn't announced.
      const [column, code] = BUFFED.find(([each]) => (row?.[each] ?? 0) > 0) ?? [];
      if (!column || !isMore(next.buffs, info.buffs, id)) continue;
      const name = Lang.get(EFightAttribute[code!]);
      notices.roll(`${Lang.get('获取BUFF:')}${name}+${percentText(row![column])}`);
    }
    for (const item of ITEMS)
      if (isMore(next.itemNums, info.itemNums, item)) notices.roll(Lang.get('获得祝福【{0}】', textsOf(item).name));
  }

  // ---- who fights

  private onSelectedHeroItem(roleId: number): void {
    this.roleId = roleId;
    // Exactly the row with this id is marked. With 0 for nobody, the old mark is just taken away.
    for (const row of this.view.heroList.children as ShenJieExploreHeroItem[]) row.isChosen = row.roleId === roleId;
  }
  /** Chooses the hero who fought last, if they are still alive. */
  private selectedHeroItem({ lastFightRoleId }: SShenJieExploreInfo): void {
    const standing = Cache.shenjieExplore.team.filter(({ value }) => value > 0);
    // If hero 5 fought last and has fallen while 6 and 8 stand, 6 is chosen. With nobody standing
    // the result is 0.
    const next = standing.find(({ roleId }) => roleId === lastFightRoleId) ?? standing[0];
    this.onSelectedHeroItem(next?.roleId ?? 0);
  }

  // ---- where the player goes

  private onBoss(cell: number): void {
    // The fallen team is reported first, then the guard at the gate, who can't be challenged while
    // outer guards stand.
    const { info } = this;
    if (Cache.shenjieExplore.isAllDie) notices.roll(Lang.get('英雄已全部阵亡，本轮冒险已结束'));
    else if (cell === GATE && info && outerGuards(info).length) notices.roll(Lang.get('击败附近守卫后可探索该区域'));
    else open(PanelType.ShenJieExploreChallengeWindow, { pos: cell, roleId: this.roleId });
  }
  private onBox(pos: number): void {
    const event = this.info?.positionEvents[pos];
    if (!event) {
      notices.roll(Lang.get('击杀附近守卫可探索该区域'));
      return;
    }
    const kind = event.event as ShenJieEvent;
    if (kind === ShenJieEvent.Quiz) {
      // Looks at the first question only: while it is open the quiz starts with the brains window,
      // otherwise it goes on with the answers.
      const isNew = Object.values(event.content)[0] === QuizState.Open;
      open(isNew ? PanelType.ShenJieExploreBrainsWindow : PanelType.ShenJieExploreAnswerWindow, pos);
    } else if (kind === ShenJieEvent.Merchant) this.visitMerchant(pos, event);
    else if (kind in WINDOWS) open(WINDOWS[kind as keyof typeof WINDOWS], pos);
  }
  private visitMerchant(pos: number, { used, content }: SGridEventAndStatus): void {
    // The first visit is reported to the server and the window waits for the answer; after that
    // the event counts as used and the window opens at once. The key of the first content entry
    // serves as the id.
    const enter = (): void => open(PanelType.ShenJieExploreCallWindow, { pos });
    if (used) enter();
    else GameProxy.shenJieExplore.useOpenedGridEvent(pos, Number(Object.keys(content)[0]), 0, enter);
  }
  private enterNext(): void {
    ask(Lang.get('进入下一层后，将无法返回该层，是否进入？'), () => GameProxy.shenJieExplore.enterNextLayer());
  }

  // ---- what the player carries

  private isUsedUp(item: ShenJieItem): boolean {
    // An item that was never used has no entry and counts as 0. With a limit of 3, the third use
    // is the last. The notice is given here, so callers only have to stop.
    if ((this.info?.itemUseTimes[item] ?? 0) < mostUses(item)) return false;
    notices.roll(Lang.get('{0}已达到本轮最大使用上限', textsOf(item).name));
    return true;
  }
  private drink(potion: ShenJieItem.Life | ShenJieItem.Soul): void {
    // Only the life potion needs a living hero; the other one is aimed at a guard.
    if (potion === ShenJieItem.Life && Cache.shenjieExplore.isAllDie)
      notices.roll(Lang.get('英雄已全部阵亡，没有可使用的英雄'));
    else if (!this.isUsedUp(potion)) open(PanelType.ShenJieExplorePotionWindow, potion);
  }
  private callMerchant(): void {
    // The limit is checked before the stock, so a player who has used up the calls hears that and
    // not that none are left.
    if (this.isUsedUp(ShenJieItem.Summons)) return;
    if (!this.info?.itemNums[ShenJieItem.Summons]) {
      notices.roll(Lang.get('召唤次数不足，无法召唤商人'));
      return;
    }
    // The answer brings the id of the goods, and the window opens by it because this merchant
    // stands on no cell.
    GameProxy.shenJieExplore.useSummonMerchant((id) => {
      open(PanelType.ShenJieExploreCallWindow, { id });
      notices.roll(Lang.get('【召唤商人使用成功】，该商品可在冒险商店中查看'));
    });
  }
}
