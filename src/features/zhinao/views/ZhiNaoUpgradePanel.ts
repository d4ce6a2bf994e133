/*
 * Shows one race's brain level, its progress and the price of a step, and sends the upgrade
 * request. Each redraw reads the cache, so the panel keeps nothing but the race. A step may add
 * experience without completing a level; the press therefore remembers the old level, and only a
 * higher one in the cache afterwards sets off the tip, the event for the module's effects and the
 * success window.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PanelType } from '#core/screens/PanelType';
import { Color } from '#core/values/Color';
import { root } from '#engine/interface/GRoot';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { getZhiNaoCfg } from '#rules/heroes/brains';
import { PhyleName } from '#rules/heroes/names';
import { readRewards } from '#rules/items/rewardText';
import type { ZhiNaoUpgradePanel as Fields } from '#ui/fields/ZhiNao';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { Tip } from '#widgets/Tip';
import { canPay } from './canPay';

/** Gains rise this far above the middle, clear of the window that tells of the new level. */
const ABOVE = 350;

/** Uses materials to raise a brain's level, step by step. */
export class ZhiNaoUpgradePanel extends BaseTabView<Fields> {
  private race = 1;

  override initOptUI(): void {
    this.view.attrList.extData = { show: true };
    this.view.btn_up.onClick(this, this.rise);
  }
  override addListenerOnShow(): void {
    // The price and the dot on the button depend on items and money as well as on the brain, so a
    // change in any of them redraws the panel.
    for (const event of [NetEventName.ZhiNaoInfoUpdate, NetEventName.PackItemsUpdate, NetEventName.MoneyUpdate])
      this.addAutoNetEvent(event, this, this.refresh);
  }
  override updateAll(data?: { type?: number } | null): void {
    // The race is stored first, since refresh and the button both work from it; a call without
    // data keeps the last one.
    this.race = data?.type ?? this.race;
    this.refresh();
  }
  private refresh(): void {
    const { view, race } = this;
    const brain = Cache.zhinao.getZhiNaoInfoByType(race);
    const next = getZhiNaoCfg(race, brain.level + 1);
    const attributes = Cache.zhinao.getUpTotalAttr(race);
    view.txt_lv.text = `${Lang.get('智脑等级：')}Lv.${brain.level}`;
    view.attrList.data = attributes;
    view.c_attr.selectedPage = attributes.length ? 'attributes' : 'noAttributes';
    view.c_max.selectedPage = next ? 'nextLevel' : 'topLevel';
    // The bar measures experience against the need of the next level: 40 of 100 when exp is 40 and
    // need is 100. At the top it takes the need of the present level, or 1 if there is no such
    // row, and is shown full.
    view.bar.max = next?.need ?? getZhiNaoCfg(race, brain.level)?.need ?? 1;
    view.bar.value = next ? brain.exp : view.bar.max;
    view.moneyList.data = readRewards(Cache.zhinao.costOf(race)).map(({ id, count }) => ({ id, needCount: count }));
    view.btn_up.title = Lang.get(next ? '升 级' : '已满级');
    view.btn_up.enabled = !!next;
    RedTipUtil.setCompRedTip(view.btn_up, Cache.zhinao.isRedUpgradeByPhyle(race));
  }

  private rise(): void {
    const { race } = this;
    // Read before the request as the mark to compare with, because the cache may have moved on
    // when the answer arrives.
    const { level } = Cache.zhinao.getZhiNaoInfoByType(race);
    if (!canPay(Cache.zhinao.costOf(race))) return;
    if (!getZhiNaoCfg(race, level + 1)) {
      notices.roll(Lang.get('已满级！'));
      return;
    }
    GameProxy.zhinao.reqUpgrage(race, () => {
      // A step that only added experience ends here without a message; the bar is redrawn by the
      // update event.
      if (Cache.zhinao.getZhiNaoInfoByType(race).level > level) this.risen(race, level);
    });
  }
  private risen(race: number, level: number): void {
    // Rising from level 4 reads rows 4 and 5. A level without a row counts as having no
    // attributes, so the gains can still be worked out.
    const [before, now] = [level, level + 1].map((each) => getZhiNaoCfg(race, each)?.attributes ?? []);
    const attrList = AttrUtil.parseByAttributesWithNext(before!, now!);
    const gains = attrList.map(({ name, addValue }) => `${name}+${addValue}    `);
    Tip.roll(gains.join(''), Color.LightGreen, root.height / 2 + ABOVE);
    // The module listens for this and plays the effects on its scene, which this panel does not
    // reach itself.
    Dispatcher.event(LocalEventName.ZhiNaoUpSucceed);
    ViewManager.showView(null, PanelType.UpgradeSucceedWindow, {
      name: Lang.get(PhyleName[race]) + Lang.get('智脑'),
      attrList,
      currLv: level,
      nextLv: level + 1,
    });
  }
}
