/*
 * Shows the conversion of hero experience into liquid and lets the player start it, take
 * experience back or collect the result. The first window draws what Cache.stele holds and redraws
 * itself when the server reports a change. The second counts in units of liquid and multiplies by
 * the exchange rate, so the server is sent experience, not units.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { steleSacredSquadTable } from '#core/tables/t_stele_sacred_squad';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { LIQUID } from '#rules/heroes/stele';
import { ItemData } from '#rules/items/ItemData';
import { MoneyId } from '#rules/player/MoneyId';
import type { SteleMagicWindow as Fields, SteleMagicPutWindow as PutFields } from '#ui/fields/Stele';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';

/** Seconds before the button can be pressed. */
const THINK = 3;

/** Converts hero experience into magic liquid, even while the player is offline. */
export class SteleMagicWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Stele, 'SteleMagicWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('magic_bg.jpg');
    view.progressBar.titleType = 'none';
    view.costItem1.isShowCost = false;
    view.btn_desc.onClick(this, () => openHelp(ModuleType.Stele, PanelType.SteleMagicWindow));
    view.btn_put.onClick(this, () => ViewManager.showView(ModuleType.Stele, PanelType.SteleMagicPutWindow));
    view.btn_back.onClick(this, this.takeBack);
    view.btn_get.onClick(this, () => {
      // A missing record and an amount of 0 both lead to the notice, so no request is sent for
      // nothing.
      if (Cache.stele.aichemyInfo?.curLiquidNum) GameProxy.stele.getMagicLiquid(() => this.showLiquid());
      else notices.roll(Lang.get('没有可收获的道具'));
    });
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.SteleAichemyInfoUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    const { view } = this;
    const { magicInfo, aichemyInfo } = Cache.stele;
    // Both records are needed; until they are there the view keeps what it shows.
    if (!magicInfo || !aichemyInfo) return;
    const { remainEXP, finishTime, nextLiquidTime } = aichemyInfo;
    view.txt_level.text = Lang.get('{0}级', magicInfo.level);
    view.txt_extract.text = Lang.get('1={0}秒', magicInfo.effic);
    view.txt_convert.text = `${magicInfo.exch}=1`;
    view.txt_remainExp.text = String(remainEXP);
    this.showLiquid();
    view.costItem1.setData(new ItemData(MoneyId.heroExp, 0));
    view.btn_put.visible = !remainEXP;
    view.btn_back.visible = remainEXP > 0;
    // Stopped before the early return below: once no experience remains, nothing would end the old
    // countdowns.
    view.timerText.stop();
    view.timer_next.stop();
    view.progressBar.value = 0;
    if (!remainEXP) return;
    // Seconds until the next liquid, and 0 if that time has already passed. The bar measures from
    // this redraw, not from the start of the unit: with 12 seconds left it runs from 0 to 12, and
    // when the interval is down to 5 it stands at 7.
    const left = Math.max(0, nextLiquidTime - ClockManager.inst.nowMillisecond) / Milliseconds.second;
    view.progressBar.max = left;
    view.timerText.start(finishTime, '', '', true);
    view.timer_next.handler = () => {
      view.progressBar.value = left - ClockManager.inst.getIntervalTimer(nextLiquidTime);
    };
    view.timer_next.start(nextLiquidTime, '', '', true);
  }
  /**
   * Also called alone after collecting, when nothing but the amount needs redrawing. Without a
   * record it shows 0.
   */
  private showLiquid(): void {
    const { curLiquidNum = 0 } = Cache.stele.aichemyInfo ?? {};
    this.view.baseItem.itemData = new ItemData(LIQUID, curLiquidNum);
    this.view.baseItem.updateNum(String(curLiquidNum));
  }
  private takeBack(): void {
    const alertStr = Lang.get('当前剩余经验{0}，未完成提炼，是否取回？', Cache.stele.aichemyInfo?.remainEXP);
    // The request goes out only from the callback of the question.
    ask({ alertStr, lefttime: THINK }, () => GameProxy.stele.getBackEXP());
  }
}

/** Chooses how much experience to convert. */
export class SteleMagicPutWindow extends BaseWindow<PutFields> {
  constructor() {
    super(PackNameEnum.Stele, 'SteleMagicPutWindow');
  }
  override initOptUI(): void {
    this.view.numberInput.setChangeFun(this, this.showAmount);
    this.view.btn_put.onClick(this, this.put);
  }
  /**
   * Units that can be put in now: the smaller of the level's limit and what the experience pays
   * for. With 1250 experience at 100 each and a limit of 10, it is min(10, 12) = 10. A level
   * without a row gives 0.
   */
  private get most(): number {
    const { level = 1, exch = 1 } = Cache.stele.magicInfo ?? {};
    const paid = Math.floor(Cache.role.money.getMoney(MoneyId.heroExp) / exch);
    return Math.min(steleSacredSquadTable.get(level)?.maxPut ?? 0, paid);
  }
  private get amount(): ItemData {
    // The experience for the entered units: 10 units at 100 each make 1000.
    return new ItemData(MoneyId.heroExp, this.view.numberInput.value * (Cache.stele.magicInfo?.exch ?? 1));
  }
  override updateAll(): void {
    const { numberInput, txt_tip } = this.view;
    // Stays at 1 even if nothing can be put in, so the window still shows the price of one unit;
    // put checks the real limit again.
    numberInput.max = Math.max(1, this.most);
    numberInput.value = numberInput.max;
    // Called directly, so that both items are drawn on opening without relying on the input's
    // change callback.
    this.showAmount();
    txt_tip.text = Lang.get('本次提炼上限：{0}个', this.most);
  }
  private showAmount(): void {
    const { baseItem, costItem, numberInput } = this.view;
    costItem.setData(this.amount);
    baseItem.itemData = new ItemData(LIQUID, numberInput.value);
    // one unit has its number, too
    baseItem.updateNum(String(numberInput.value));
  }
  private put(): void {
    const { amount } = this;
    // Asks for the limit, not for the input, which is at least 1 after updateAll. With a limit of
    // 0 the notice names the experience, and the event carries the amount for the entered units.
    if (this.most) {
      GameProxy.stele.inputEXP(amount.id, amount.itemAmount);
      this.close();
      return;
    }
    notices.roll(Lang.get('你的{0}不足', amount.name));
    Dispatcher.raise(LocalEventName.CommonItemGet, amount);
  }
}
