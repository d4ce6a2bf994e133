/*
 * Runs a page of the cube lottery: drawing, replacing the prizes, the luck bar and the cube
 * itself. Requests go out through GameProxy.treasure and their answers come back as events. A draw
 * from the page's buttons first lets the light run in the reward list, whose finishing event opens
 * the window with the winnings; a draw repeated from that window skips the light. The flag
 * isPlayAnim in the cache is shared with the list and the module and keeps clicks and animations
 * from overlapping. The second page differs only in its type and model.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import { MathUitl } from '#core/values/MathUitl';
import type { GObject } from '#engine/interface/GObject';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { Animator } from '#engine/world/animation/Animator';
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SDrawReward, SItems, SLotteryInfo } from '#protocol/lottery';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { ShopCode, ShopConfig } from '#rules/shops/ShopConfig';
import {
  type DrawButton,
  GAIN,
  getCostBtnData,
  getMiddleData,
  LOTS,
  POINTS,
  Seeking,
  vipFor,
} from '#rules/treasures/lottery';
import type { Effect3DBase } from '#scene/effects/Effect3DBase';
import type { TreasuresSeekView as Fields } from '#ui/fields/TreasuresSeeking';
import { countDown } from '#ui/parts/countDown';
import { ViewManager } from '#ui/ViewManager';
import { Alert, AlertType } from '#ui/views/Alert';
import { ask } from '#ui/views/ask';
import { BaseTabView } from '#ui/views/BaseTabView';
import { shareAt } from '#widgets/bars/shareAt';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { canPay } from '../canPay';
import type { GridAnimation } from './TreasureRewardList';

const BAR = 435;
/** Milliseconds for which the first page slides in. */
export const SLIDE = 600;
/** Where the cube and its prizes stand, and where they come from. */
const PLACE = 37;
const OUTSIDE = 727;
const POINT_SHOPS = 2;
/** For so long the window with the prizes is away before it shows those of another draw. */
const REOPEN = 100;
/** After new prizes the time until the next free ones comes back when the cube has turned. */
const TURN = 2500;
/** Milliseconds until the prizes show what is left: the light has stopped by then, or all have disappeared. */
const AFTER_DRAW = 3800;
/**
 * Counted from the arrival of the new prizes. The old ones need about 7 x 20 = 140 ms to vanish
 * and the first slot returns after about 2640 ms, so the contents change unseen if the answer
 * takes less than about 1.1 seconds.
 */
const AFTER_CHANGE = 1500;
const CLIP = 'Take 001';
const SIZE = 1.25;

type CostButton = Fields['fc_left_btn'] | Fields['fc_right_btn'];

/** Prizes around a turning cube: the player draws one or ten, or replaces them all. */
export class TreasuresSeekLuck extends BaseTabView<Fields> {
  protected readonly type: Seeking = Seeking.Luck;
  protected readonly modelName: string = 'mofang_L';
  private luckyVal = 0;
  /**
   * The last known box of this page. While it is undefined, the page counts nothing as left and
   * offers no free refresh.
   */
  private pool?: SItems;
  /** A draw of this page's buttons awaits its answer. */
  private isClickDrawBtn = false;
  /** What it has won, until that was shown. */
  private rewardData: readonly SDrawReward[] = [];
  private isMoFangLoaded = false;
  private animator?: Animator;

  override initOptUI(): void {
    const { view } = this;
    this.loadBg('treasuresSeekingBg.png', 'bgImg');
    const cube = this.ui3dEffect.addEffect3d(this.modelName, view.cnt) as Effect3DBase | null;
    if (cube) cube.loadedCB = () => this.onModelSucc(cube);
    // The configuration yields the ten draws at 0 and the single draw at 1, so the left button
    // takes the second entry. The entry is looked up at each click, not kept.
    view.fc_left_btn.onClick(this, () => this.draw(this.buttons[1]));
    view.fc_right_btn.onClick(this, () => this.draw(this.buttons[0]));
    view.fc_middle_btn.onClick(this, this.onClickMiddle);
    view.lockBtn.onClick(this, this.luckImgClick);
    view.shopBtn.onClick(this, this.goToShop);
    view.detailBtn.onClick(this, () =>
      ViewManager.showView(ModuleType.TreasuresSeeking, PanelType.TresuresSeekRewardListWindow),
    );
    // whoever has left meanwhile still sees what he has won
    Dispatcher.on(NetEventName.DrawSuc, this, this.drawSucceed);
  }
  override dispose(): void {
    // This listener was added by hand in initOptUI and outlives hiding, so it has to be removed by
    // hand; otherwise a disposed page would still react to draws.
    Dispatcher.off(NetEventName.DrawSuc, this);
    super.dispose();
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.GetAwardItemsSuc, this, this.getAwardItemSuc);
    this.addAutoNetEvent(NetEventName.LotterItem, this, this.updataLotterItem);
    this.addAutoNetEvent(NetEventName.UpdataFree, this, this.showButtons);
    this.addAutoNetEvent(NetEventName.TargetAwards, this, this.showLuck);
    this.addAutoNetEvent(NetEventName.IntergralInfo, this, this.showLuck);
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.showButtons);
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showButtons);
    this.addAutoNetEvent(NetEventName.PlayerVipUpdate, this, this.showButtons);
    this.addAutoLocalEvent(LocalEventName.TreasureAnimFinish, this, this.drawAnimFinished);
    this.addAutoLocalEvent(LocalEventName.PlayMoFangAnim, this, this.playMoFangAnim);
  }
  override updateAll(): void {
    // The answer arrives later through getAwardItemSuc; until then the steps below show what the
    // cache already holds.
    GameProxy.treasure.getAwardItems();
    this.view.timeGroup.visible = true;
    this.updataLotterItem();
    this.showLuck();
    this.doAnim('Common');
    this.animator?.play(CLIP, 0, 1);
    // The window with the chances takes no argument and finds its box through this value.
    Cache.treasureSeek.curType = this.type;
    this.playTransAnim();
  }
  override onHide(): void {
    // This also ends a running light, whose finishing event then never comes. Winnings still
    // waiting for it are therefore shown by the deferred call below.
    this.view.rewardList.stopAnim();
    // after the next screen has opened, which closes the windows of this one
    if (this.rewardData.length) timer.callLater(this, this.drawAnimFinished);
    super.onHide();
  }
  /** When the screen opens, the cube slides in from the right; then the prizes appear. */
  private playTransAnim(): void {
    const { viewGroup, rewardList, c_trans } = this.view;
    const { treasureSeek } = Cache;
    // The module sets the flag when the screen opens. The first page to read it clears it, so a
    // later change of tabs doesn't slide.
    const isFirst = treasureSeek.isNeedEnterAnim;
    treasureSeek.isNeedEnterAnim = false;
    const place = (isComing: boolean): void => {
      viewGroup.x = isComing ? OUTSIDE : PLACE;
      rewardList.visible = !isComing;
      c_trans.selectedPage = isComing ? 'yes' : 'no';
    };
    // A slide left over from an earlier opening would otherwise go on moving the group and run its
    // final callback.
    Tween.clearAll(viewGroup);
    place(isFirst);
    if (isFirst)
      Tween.to<GObject>(viewGroup, { x: PLACE }, SLIDE, 'linear', () => {
        place(false);
        this.doAnim('Rebuild');
      });
    else if (this.isMoFangLoaded) this.doAnim('Rebuild');
  }
  /** Starts an animation of the prizes, unless one is running; tells whether it now blocks the others. */
  private doAnim(name: GridAnimation, index?: number): boolean {
    // The result is false when another animation was already running, and also when the new one
    // takes no lock: 'Common', or 'StartTrea' with a slot that doesn't exist.
    const { treasureSeek } = Cache;
    if (treasureSeek.isPlayAnim) return false;
    this.view.rewardList.doAnim(name, index);
    return treasureSeek.isPlayAnim;
  }

  // ---- the cube

  private onModelSucc(cube: Effect3DBase): void {
    const model = cube.getChildAt(0)!;
    model.transform.localScale = new Vector3(SIZE, SIZE, SIZE);
    cube.transform.localRotationEuler = new Vector3(-5, 0, -1.6);
    // The animator sits on a nested node whose name equals the model's. If a node on the way is
    // absent, animator stays undefined and the cube just doesn't turn.
    const turning = model.getChildByName('z')?.getChildByName(this.modelName)?.getChildByName(this.modelName);
    this.animator = turning?.getComponent(Animator);
    this.animator?.play(CLIP, 0, 1);
    this.isMoFangLoaded = true;
    // Without a slide, playTransAnim leaves out 'Rebuild' while the cube is still loading; the
    // second page makes up for it here.
    if (this.isShow && this.type === Seeking.High) this.doAnim('Rebuild');
  }
  private playMoFangAnim(): void {
    const { timeGroup } = this.view;
    // Set before the check for an animator, so that the time hidden by refresh comes back even
    // when there is no cube to turn.
    timer.once(TURN, timeGroup, () => {
      timeGroup.visible = true;
    });
    if (!this.animator) return;
    // its lights start again, too
    this.ui3dEffect.hideEffect3d(this.modelName);
    this.ui3dEffect.showEffect3d(this.modelName);
    this.animator.speed = 1;
    this.animator.play(CLIP, 0, 0);
  }

  private get buttons(): DrawButton[] {
    return getCostBtnData(Cache.treasureSeek.getCfgByType(this.type));
  }
  private get isBusy(): boolean {
    return this.isClickDrawBtn || Cache.treasureSeek.isPlayAnim;
  }
  private get theRestTimes(): number {
    return Math.max(0, this.pool?.remainItemNum ?? 0);
  }
  private get freeAt(): number {
    return this.pool?.freshTime ?? 0;
  }
  private get canFreeRefresh(): boolean {
    // A time of 0 means that no free refresh is known; without the first test it would count as
    // long past.
    return !!this.freeAt && this.freeAt <= ClockManager.inst.nowMillisecond;
  }

  // ---- drawing

  private canDraw({ times, id, count }: DrawButton): boolean {
    // Only a draw of several needs a VIP level. An infinite level means that no player can reach
    // it, so the click ends without a notice. The level and the box are checked before the
    // payment, so canPay is asked only when nothing else stands in the way.
    const vip = times > 1 ? vipFor(Cache.treasureSeek.getCfgByType(this.type)) : 0;
    if (vip === Number.POSITIVE_INFINITY) return false;
    if (Cache.role.vipLevel < vip) notices.roll(`Vip${vip}${Lang.get('方可开启此功能')}`);
    else if (!this.theRestTimes) notices.roll('奖池物品不足,请刷新!');
    else return canPay(id, count);
    return false;
  }
  private draw(button?: DrawButton): void {
    if (!button || this.isBusy || !this.canDraw(button)) return;
    // Both values stay in the cache after the draw: the window repeats the draw with them, and
    // drawSucceed compares the type to find the page concerned.
    Cache.treasureSeek.curDrawType = this.type;
    Cache.treasureSeek.curDrawConsume = [button.id, button.count];
    // The flag blocks further clicks and also tells drawSucceed that the draw came from this page,
    // so it must still be set when DrawSuc arrives.
    this.isClickDrawBtn = true;
    // also when it is refused, or the line is lost
    whenAnswered(
      () => GameProxy.treasure.draw(this.type, button.times),
      () => {
        this.isClickDrawBtn = false;
      },
    );
  }
  private drawSucceed(rewards: readonly SDrawReward[]): void {
    // Both pages may be listening, even while hidden; only the one whose type was drawn goes on.
    if (this.type !== Cache.treasureSeek.curDrawType || !rewards.length) return;
    if (this.isClickDrawBtn) {
      this.rewardData = rewards;
      // Positions count from 1 and slots from 0, so pos 3 stops the light at slot 2. With ten
      // draws the light stops at the first prize only. If no light runs, the winnings are shown at
      // once.
      const spins = this.isShow && this.doAnim('StartTrea', rewards[0]!.pos - 1);
      if (!spins) this.drawAnimFinished();
      return;
    }
    // The draw was repeated from the window, so no light runs: the window closes and comes back
    // 100 ms later with the new prizes.
    ViewManager.hideView(ModuleType.TreasuresSeeking, PanelType.TresuresSeekRewardWindow);
    timer.once(REOPEN, this, this.showRewards, [rewards]);
  }
  private drawAnimFinished(): void {
    if (this.rewardData.length) this.showRewards(this.rewardData);
    // Emptied after showing, so that the finishing event and the deferred call of onHide can't
    // open the window twice for one draw.
    this.rewardData = [];
  }
  private showRewards(rewards: readonly SDrawReward[]): void {
    const items = this.getRewardData(rewards);
    ViewManager.showView(ModuleType.TreasuresSeeking, PanelType.TresuresSeekRewardWindow, items);
  }
  private getRewardData(rewards: readonly SDrawReward[]): ItemData[] {
    // The points must stay the last and only extra entry, because the window subtracts one from
    // the length to get the number of draws.
    return [...rewards.map(({ id, num }) => new ItemData(id, num)), new ItemData(POINTS, GAIN * rewards.length)];
  }

  // ---- other prizes

  private onClickMiddle(): void {
    if (this.isBusy) return;
    // A box that still holds LOTS or more prizes is full, and even a free refresh is turned down.
    if (this.theRestTimes >= LOTS) {
      notices.roll(Lang.get('奖池还是满的，不用刷新'));
      return;
    }
    const cost = getMiddleData(Cache.treasureSeek.getCfgByType(this.type));
    if (this.canFreeRefresh) this.refresh();
    else if (cost && canPay(cost.id, cost.count)) {
      const green = (count: number): string => `<font color='${Color.Green}'>${count}</font>`;
      const price = `<img src='${new ItemData(cost.id).getIconRes()}'/>${green(cost.count)}`;
      const once = `${Lang.get('进行')}${green(1)}${Lang.get('次')}${Lang.get('刷新')}`;
      // The answer may come much later, which is why refresh checks isBusy once more.
      ask(`${Lang.get('是否消耗')}${price}${once}`, () => this.refresh());
    }
  }
  private refresh(): void {
    if (this.isBusy) return;
    GameProxy.treasure.refreshAwards(this.type);
    // The animation starts without waiting for the answer. It takes the lock at once, so a second
    // click finds the page busy.
    this.doAnim('Refresh');
    this.view.timeGroup.visible = false;
  }
  private updataLotterItem(): void {
    const pool = Cache.treasureSeek.lotterItem[this.type];
    // Without a box in the cache the previous one stays in use, and the buttons are still brought
    // up to date.
    if (!pool) {
      notices.roll(Lang.get('没有获取到抽奖物品信息!'));
      this.showButtons();
      return;
    }
    this.pool = pool;
    // After a draw the prizes must not reveal the result early. The light needs about 2820 ms for
    // its 60 steps, up to 7 x 20 ms more to reach the slot and 500 ms of rest, about 3460 ms in
    // all, which fits into 3800.
    timer.once(this.isClickDrawBtn ? AFTER_DRAW : AFTER_CHANGE, this, this.showPrizes);
    this.showButtons();
  }
  private showPrizes(): void {
    if (this.pool) this.view.rewardList.setRewardData(this.pool.itemGroup);
  }
  private getAwardItemSuc(lotteries: Record<number, SLotteryInfo>): void {
    const lottery = lotteries[this.type];
    if (!lottery) return;
    this.luckyVal = lottery.luckyVal;
    this.pool = lottery.items;
    this.showPrizes();
    this.showButtons();
  }

  // ---- luck

  private showLuck(): void {
    const { view, type } = this;
    const { treasureSeek } = Cache;
    const luck = treasureSeek.luckOf(type);
    this.luckyVal = luck;
    const targets = treasureSeek.targetsOf(type);
    const marks = targets.map((target) => target.luck);
    const next = targets[treasureSeek.nextOf(type)];
    // The last target sets the scale: a luck of 120 with marks 100, 200 and 400 reads 120/400.
    view.luckNum.text = `${luck}/${marks.at(-1) ?? 0}`;
    view.prograssImg.width = BAR * shareAt(marks, luck);
    // Four points are drawn whatever the number of targets; one without a mark is compared with 0.
    for (const [i, point] of [view.point1, view.point2, view.point3, view.point4].entries())
      point.url = URLManager.getPkgResUrl(
        PackNameEnum.TreasuresSeeking,
        luck >= (marks[i] ?? 0) ? 'proPoint' : 'proPointBg',
      );
    view.showLuckTxt.text = String(next?.luck ?? '');
    view.lockBtn.rewardIcon.url = next ? new ItemData(next.id).getIconRes() : '';
    RedTipUtil.setCompRedTip(view.lockBtn, treasureSeek.haveGetTargrtRed(type));
  }
  private luckImgClick(): void {
    const { treasureSeek } = Cache;
    // This is an index into the targets, and the same index is sent to claim the reward. Past the
    // end there is no target, and the click does nothing.
    const place = treasureSeek.nextOf(this.type);
    const target = treasureSeek.targetsOf(this.type)[place];
    if (!target) return;
    if (this.luckyVal >= target.luck) {
      GameProxy.treasure.getTaetReward(this.type, place);
      return;
    }
    const item = new ItemData(target.id, target.count);
    Alert.show(
      { alertStr: `当前目标奖励:${item.name}`, itemDatas: [item] },
      { btnTypes: [AlertType.YES], isPopup: true },
    );
  }

  // ---- buttons

  private showButtons(): void {
    const { view, canFreeRefresh } = this;
    const row = Cache.treasureSeek.getCfgByType(this.type);
    view.leftNum.text = Lang.get('剩余{0}件', this.theRestTimes);
    const [ten, one] = this.buttons;
    this.showCost(view.fc_left_btn, one);
    // The ten draws look unaffordable below the VIP level, even if the player has enough of the
    // item.
    this.showCost(view.fc_right_btn, ten, Cache.role.vipLevel >= vipFor(row));
    if (one) {
      view.expImg.url = new ItemData(one.id).getIconRes();
      view.expNumTxt.text = MathUitl.formatNum(ItemUtil.getItemCount(one.id));
    }
    const { fc_middle_btn: middle, timeText } = view;
    const cost = getMiddleData(row);
    middle.c_state.selectedPage = canFreeRefresh ? 'free' : 'cost';
    middle.btn_free.title = middle.btn_Diamond.title = Lang.get(canFreeRefresh ? '免费刷新' : '刷新');
    middle.icon = new ItemData(cost?.id ?? 0).getIconRes();
    middle.needCount.text = String(cost?.count ?? '');
    const isPaid = canFreeRefresh || (!!cost && ItemUtil.getItemCount(cost.id) >= cost.count);
    middle.c_color.selectedPage = isPaid ? 'affordable' : 'not';
    // With no time known, no countdown is started and the text stays as it was.
    if (this.freeAt)
      countDown(timeText, this.freeAt, (left) => {
        timeText.text = DateUtil.formatTime(left, true, false);
      });
  }
  private showCost(view: CostButton, button?: DrawButton, isAllowed = true): void {
    view.visible = !!button;
    if (!button) return;
    const { id, count, times } = button;
    view.c_state.selectedPage = 'cost';
    view.btn_free.title = view.btn_Diamond.title = `${Lang.get('构建')}${times}${Lang.get('次')}`;
    view.icon = new ItemData(id).getIconRes();
    view.needCount.text = String(count);
    view.c_color.selectedPage = isAllowed && ItemUtil.getItemCount(id) >= count ? 'affordable' : 'not';
  }
  private goToShop(): void {
    if (this.isBusy) return;
    // The shop screen gets a place in the list, not a code; findIndex yields -1 if the code isn't
    // in it.
    const index = ShopConfig.getShopCfgByType2(POINT_SHOPS).findIndex(({ code }) => code === ShopCode.TreasureSeeking);
    ViewManager.showView(ModuleType.ShopMarket, PanelType.IntegrationShopPanel, { index });
  }
}

/** The same with better prizes and a higher price. */
export class TreasuresSeekHight extends TreasuresSeekLuck {
  /**
   * Subclass fields are set after the base constructor has finished, so code that runs during
   * construction must not read the type or the model name.
   */
  protected override readonly type = Seeking.High;
  protected override readonly modelName = 'mofang_H';
}
