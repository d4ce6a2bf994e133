import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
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
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SDrawReward } from '#protocol/lottery';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { showSources } from '#rules/items/showSources';
import { ShopCode, ShopConfig } from '#rules/shops/ShopConfig';
import { type DrawButton, getCostBtnData, getMiddleData, Seeking, vipFor } from '#rules/treasures/lottery';
import type { TreasuresSeekView as Fields } from '#ui/fields/TreasuresSeeking';
import { countDown } from '#ui/parts/countDown';
import { ViewManager } from '#ui/ViewManager';
import { Alert, AlertType } from '#ui/views/Alert';
import { ask } from '#ui/views/ask';
import { BaseTabView } from '#ui/views/BaseTabView';
import { shareAt } from '#widgets/bars/shareAt';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

const BAR = 435;
/** Milliseconds for which the first page slides in. */
export const SLIDE = 600;
const POINT_SHOPS = 2;
/** For so long the window with the prizes is away before it shows those of another draw. */
const REOPEN = 100;
/** After new prizes the time until the next free ones comes back when the cube has turned. */
const TURN = 2500;

type CostButton = Fields['fc_left_btn'] | Fields['fc_right_btn'];

/** Prizes around a turning cube: the player draws one or ten, or replaces them all. */
export class TreasuresSeekLuck extends BaseTabView<Fields> {
  protected readonly type: Seeking = Seeking.Luck;
  protected readonly modelName: string = 'mofang_L';
  /** Whether a request is under way. */
  private isAsking = false;

  override initOptUI(): void {
    const { view } = this;
    this.loadBg('treasuresSeekingBg.png', 'bgImg');
    this.ui3dEffect.addEffect3d(this.modelName, view.cnt);
    view.fc_left_btn.onClick(this, () => this.draw(this.buttons[1]));
    view.fc_right_btn.onClick(this, () => this.draw(this.buttons[0]));
    view.fc_middle_btn.onClick(this, this.askRefresh);
    view.lockBtn.onClick(this, this.openChest);
    view.shopBtn.onClick(this, this.goToShop);
    view.detailBtn.onClick(this, () =>
      ViewManager.showView(ModuleType.TreasuresSeeking, PanelType.TresuresSeekRewardListWindow, { type: this.type }),
    );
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
  }
  override updateAll(): void {
    GameProxy.treasure.getAwardItems();
    this.view.timeGroup.visible = true;
    this.showPool();
    this.showLuck();
    this.comeIn();
  }
  override onHide(): void {
    Tween.clearAll(this.view);
    this.view.rewardList.settle();
    super.onHide();
  }
  /** When the screen opens, the page slides in from the right; then the prizes appear. */
  private comeIn(): void {
    const { view } = this;
    if (!Cache.treasureSeek.isNeedEnterAnim) {
      view.rewardList.rebuild();
      return;
    }
    Cache.treasureSeek.isNeedEnterAnim = false;
    view.rewardList.visible = false;
    view.c_trans.selectedPage = 'yes';
    view.x = this.width;
    Tween.to<GObject>(view, { x: 0 }, SLIDE, 'linear', () => {
      view.c_trans.selectedPage = 'no';
      view.rewardList.visible = true;
      view.rewardList.rebuild();
    });
  }

  private get buttons(): DrawButton[] {
    return getCostBtnData(Cache.treasureSeek.getCfgByType(this.type));
  }
  private get isBusy(): boolean {
    return this.isAsking || Cache.treasureSeek.isPlayAnim;
  }
  private get left(): number {
    return Cache.treasureSeek.lotterItem[this.type]?.remainItemNum ?? 0;
  }
  private get freeAt(): number {
    return Cache.treasureSeek.lotterItem[this.type]?.freshTime ?? 0;
  }
  private get isFree(): boolean {
    return !!this.freeAt && this.freeAt <= ClockManager.inst.nowMillisecond;
  }
  /** Sends a request and blocks others until it was answered or refused, or the connection was lost. */
  private ask(run: () => void): void {
    this.isAsking = true;
    whenAnswered(run, () => {
      this.isAsking = false;
    });
  }

  // ---- drawing

  private canDraw({ times, id, count }: DrawButton): boolean {
    const vip = times > 1 ? vipFor(Cache.treasureSeek.getCfgByType(this.type)) : 0;
    if (vip === Number.POSITIVE_INFINITY) return false;
    if (Cache.role.vipLevel < vip) notices.roll(`Vip${vip}${Lang.get('方可开启此功能')}`);
    else if (!this.left) notices.roll(Lang.get('奖池物品不足,请刷新!'));
    else return this.canPay(id, count);
    return false;
  }
  /** Whether the player has enough of an item. If not, tells him, and where it comes from. */
  private canPay(id: number, count: number): boolean {
    if (ItemUtil.isEnough(id, count)) return true;
    showSources(id);
    notices.roll(`${Lang.get('您的')}${new ItemData(id).name}${Lang.get('道具不足')}`);
    return false;
  }
  private draw(button?: DrawButton): void {
    if (!button || this.isBusy || !this.canDraw(button)) return;
    this.ask(() =>
      GameProxy.treasure.draw(this.type, button.times, (rewards) => {
        const show = (): void => this.showWon(button, rewards);
        if (this.isShow && rewards[0]) this.view.rewardList.spin(rewards[0].pos - 1, show);
        else show();
      }),
    );
  }
  private showWon(button: DrawButton, rewards: readonly SDrawReward[]): void {
    if (this.isShow) this.showPool();
    const close = (): void => ViewManager.hideView(ModuleType.TreasuresSeeking, PanelType.TresuresSeekRewardWindow);
    const again = (): void => {
      if (this.isAsking) return;
      if (!ItemUtil.isEnough(button.id, button.count)) close();
      if (!this.canPay(button.id, button.count)) return;
      this.ask(() =>
        GameProxy.treasure.draw(this.type, button.times, (more) => {
          close();
          timer.once(REOPEN, again, () => this.showWon(button, more));
        }),
      );
    };
    ViewManager.showView(ModuleType.TreasuresSeeking, PanelType.TresuresSeekRewardWindow, { rewards, again });
  }

  // ---- other prizes

  private askRefresh(): void {
    if (this.isBusy) return;
    const cost = getMiddleData(Cache.treasureSeek.getCfgByType(this.type));
    if (this.isFree) this.refresh();
    else if (cost && this.canPay(cost.id, cost.count)) {
      const green = (count: number): string => `<font color='${Color.Green}'>${count}</font>`;
      const price = `<img src='${new ItemData(cost.id).getIconRes()}'/>${green(cost.count)}`;
      const once = `${Lang.get('进行')}${green(1)}${Lang.get('次')}${Lang.get('刷新')}`;
      ask(`${Lang.get('是否消耗')}${price}${once}`, () => this.refresh());
    }
  }
  private refresh(): void {
    if (this.isBusy) return;
    this.ask(() =>
      GameProxy.treasure.refreshAwards(this.type, () => {
        if (!this.isShow) return;
        const { timeGroup, rewardList } = this.view;
        timeGroup.visible = false;
        rewardList.refresh(() => {
          timer.once(TURN, timeGroup, () => {
            timeGroup.visible = true;
          });
          this.showPool();
          this.ui3dEffect.hideEffect3d(this.modelName);
          this.ui3dEffect.showEffect3d(this.modelName);
        });
      }),
    );
  }
  private getAwardItemSuc(): void {
    this.updataLotterItem();
    this.showLuck();
  }
  private updataLotterItem(): void {
    if (!this.isBusy) this.showPool();
  }
  private showPool(): void {
    const pool = Cache.treasureSeek.lotterItem[this.type];
    if (pool) this.view.rewardList.setRewardData(pool.itemGroup);
    else notices.roll(Lang.get('没有获取到抽奖物品信息!'));
    this.view.leftNum.text = Lang.get('剩余{0}件', this.left);
    this.showButtons();
  }

  // ---- luck

  private showLuck(): void {
    const { view, type } = this;
    const { treasureSeek } = Cache;
    const luck = treasureSeek.luckOf(type);
    const targets = treasureSeek.targetsOf(type);
    const marks = targets.map((target) => target.luck);
    const next = targets[treasureSeek.nextOf(type)];
    view.luckNum.text = `${luck}/${marks.at(-1) ?? 0}`;
    view.prograssImg.width = BAR * shareAt(marks, luck);
    for (const [i, point] of [view.point1, view.point2, view.point3, view.point4].entries())
      point.url = URLManager.getPkgResUrl(
        PackNameEnum.TreasuresSeeking,
        luck >= (marks[i] ?? 0) ? 'proPoint' : 'proPointBg',
      );
    view.showLuckTxt.text = String(next?.luck ?? '');
    view.lockBtn.rewardIcon.url = next ? new ItemData(next.id).getIconRes() : '';
    RedTipUtil.setCompRedTip(view.lockBtn, treasureSeek.haveGetTargrtRed(type));
  }
  private openChest(): void {
    const { treasureSeek } = Cache;
    const place = treasureSeek.nextOf(this.type);
    const target = treasureSeek.targetsOf(this.type)[place];
    if (treasureSeek.haveGetTargrtRed(this.type)) GameProxy.treasure.getTaetReward(this.type, place);
    else if (target) {
      const item = new ItemData(target.id, target.count);
      Alert.show(
        { alertStr: `${Lang.get('当前目标奖励:')}${item.name}`, itemDatas: [item] },
        { btnTypes: [AlertType.YES], isPopup: true },
      );
    }
  }

  // ---- buttons

  private showButtons(): void {
    const { view } = this;
    const row = Cache.treasureSeek.getCfgByType(this.type);
    const [ten, one] = this.buttons;
    this.showCost(view.fc_left_btn, one);
    this.showCost(view.fc_right_btn, ten, Cache.role.vipLevel >= vipFor(row));
    if (one) {
      view.expImg.url = new ItemData(one.id).getIconRes();
      view.expNumTxt.text = MathUitl.formatNum(ItemUtil.getItemCount(one.id));
    }
    const { fc_middle_btn: middle, timeText } = view;
    const cost = getMiddleData(row);
    middle.c_state.selectedPage = this.isFree ? 'free' : 'cost';
    middle.btn_free.title = Lang.get('免费刷新');
    middle.btn_Diamond.title = Lang.get('刷新');
    middle.icon = new ItemData(cost?.id ?? 0).getIconRes();
    middle.needCount.text = String(cost?.count ?? '');
    const isPaid = this.isFree || (!!cost && ItemUtil.getItemCount(cost.id) >= cost.count);
    middle.c_color.selectedPage = isPaid ? 'affordable' : 'not';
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
    view.btn_Diamond.title = `${Lang.get('构建')}${times}${Lang.get('次')}`;
    view.icon = new ItemData(id).getIconRes();
    view.needCount.text = String(count);
    view.c_color.selectedPage = isAllowed && ItemUtil.getItemCount(id) >= count ? 'affordable' : 'not';
  }
  private goToShop(): void {
    if (this.isBusy) return;
    const index = ShopConfig.getShopCfgByType2(POINT_SHOPS).findIndex(({ code }) => code === ShopCode.TreasureSeeking);
    ViewManager.showView(ModuleType.ShopMarket, PanelType.IntegrationShopPanel, { index });
  }
}

/** The same with better prizes and a higher price. */
export class TreasuresSeekHight extends TreasuresSeekLuck {
  protected override readonly type = Seeking.High;
  protected override readonly modelName = 'mofang_H';
}
