/*
 * Lets the player choose a hero, shows what the pool offers and sends draws that are free or paid
 * with tickets or diamonds. updateAll paints the whole page, while the narrower events repaint
 * only the state or only the costs. The page keeps no state of its own: it reads the caches
 * whenever it paints. A draw changes nothing here either; the counters move when the server's
 * update arrives and showState runs.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { magicSummonPoolItemTable } from '#core/tables/t_magic_summon_pool_item';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { Draw, timesOf } from '#rules/summon/draws';
import { FestivalUtil, heroOfEntry, magicCost, magicDiamondDraws } from '#rules/summon/magic';
import type { FestivalEvocationWindow as Fields } from '#ui/fields/Festival';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { REST } from '#ui/parts/secondTap';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseTabView } from '#ui/views/BaseTabView';
import { openHelp } from '#ui/views/help';
import { showRunLeft } from '#widgets/cells/timers';

/** A pool may name more of its rewards than the page has places. */
const SHOWN = 7;

/** The festival's lottery: the player chooses a hero and draws until that hero comes. */
export class FestivalEvocationWindow extends BaseTabView<Fields> {
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('evocation_bg.jpg');
    const choose = (): void => ViewManager.showView(ModuleType.NewServerRank, PanelType.FestivalChooseWindow);
    view.btn_choose.onClick(this, choose);
    view.heroItem.on('click', this, choose);
    view.btn_add.onClick(this, () => Dispatcher.raise(LocalEventName.CommonItemGet, FestivalUtil.getCost()));
    view.btn_help.onClick(this, () => openHelp(ModuleType.Festival));
    // taps that hurry through what has come don't pay for more
    for (const button of [view.btn_once, view.btn_ten]) button.pause = REST;
    // Free or paid is decided at the tap, since an update may have changed it after the page was
    // built.
    view.btn_once.onClick(this, () => this.draw(Cache.festival.magicSummon?.free ? Draw.Free : Draw.Once));
    view.btn_ten.onClick(this, () => this.draw(Draw.Ten));
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.FestivalMagicSummonUpdate, this, this.showState);
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, this.updateAll);
    // Items and money also change outside the festival, and with them the count of tickets and the
    // prices shown.
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.showCosts);
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showCosts);
  }
  override updateAll(): void {
    const { view } = this;
    const { summonInfo, summonPool } = Cache.festival;
    const run = Cache.activeTemplate.getActivityInfo(summonInfo?.activeId ?? 0);
    showRunLeft(view.timerText, run, undefined, DateUtil.formatTime3);
    // Fields count from 1 and the list from 0, hence i + 1 below. Without the cut an eighth reward
    // would look for baseItem_8, which the page doesn't have.
    for (const [i, id] of (summonPool?.showcaseList ?? []).slice(0, SHOWN).entries()) {
      const [item] = RewardUtil.parseConsumeToItemDatas(magicSummonPoolItemTable.get(id)?.reward);
      // An entry without a reward empties its place instead of leaving the item shown before.
      this.getGObject<Fields['baseItem_1']>(`baseItem_${i + 1}`, false)!.itemData = item ?? null;
    }
    this.showState();
  }

  /**
   * The part that changes with each draw; the showcase and the timer are left alone.
   */
  private showState(): void {
    this.showCosts();
    this.showWish();
    // With 30 diamond draws used of 100 this reads 30/100; before the first update it starts from
    // 0.
    const used = `${Cache.festival.magicSummon?.todayUse ?? 0}/${magicDiamondDraws()}`;
    this.view.txt_num.text = Lang.get('钻石次数：') + used;
  }
  private showCosts(): void {
    const { view } = this;
    view.c_cost.selectedPage = Cache.festival.magicSummon?.free ? 'free' : 'paid';
    // The two prices can differ in the item as well as in the number, so each button gets its own
    // icon.
    const [once, ten] = [magicCost(Draw.Once), magicCost(Draw.Ten)];
    view.icon_cost_one.url = new ItemData(once.itemId).getIconRes();
    view.txt_cost_1.text = String(once.num);
    view.icon_cost_ten.url = new ItemData(ten.itemId).getIconRes();
    view.txt_cost_2.text = String(ten.num);
    const ticket = FestivalUtil.getCost();
    view.icon_money.url = ticket.getIconRes();
    // This is the number of tickets owned, whatever the next draw costs.
    view.txt_money.text = String(ItemUtil.getItemCount(ticket.id));
  }
  private showWish(): void {
    const { view } = this;
    // UPHero is an entry of the pool, not the id of a hero, so heroOfEntry has to translate it.
    // Before the first update both values count as 0.
    const { UPHero: wish = 0, protect = 0 } = Cache.festival.magicSummon ?? {};
    const hero = heroOfEntry(wish);
    view.c_has.selectedPage = hero ? 'wishHero' : 'noWish';
    view.heroItem.setData(hero ?? null, 0, 1, { isShowAdd: true });
    view.hero_icon.url = hero ? HeroUtil.getPictureUrl(hero.id) : '';
    // With a guarantee of 60 and protect at 45, rest is 15 and the text counts down. Once protect
    // reaches 60, rest is 0 and the text promises the hero for the next draw.
    const rest = (magicSummonPoolItemTable.get(wish)?.guarantee ?? 0) - protect;
    view.txt_count.text = !hero
      ? Lang.get('必定获得选定心仪英雄')
      : rest > 0
        ? Lang.get('剩余{0}次必出心愿英雄', HtmlUtil.color(rest, Color.Color_12))
        : Lang.get('下次必出心愿英雄');
  }

  /**
   * Checks in a fixed order: the chosen hero, the kind of price, the day's limit, the diamonds,
   * and last the player's consent. A failed check ends in a notice and sends nothing.
   */
  private draw(draw: Draw): void {
    if (!Cache.festival.magicSummon?.UPHero) {
      notices.roll(Lang.get('请先选择心愿英雄'));
      return;
    }
    const price = draw === Draw.Free ? undefined : magicCost(draw);
    const start = (): void => GameProxy.festival.async_summon(draw);
    // A free draw has no price, and undefined differs from the diamond's id, so it starts at once,
    // just like a draw for tickets. Only diamonds are subject to the limit and the question.
    if (price?.itemId !== MoneyId.diamond) {
      start();
      return;
    }
    // nobody is sent to buy diamonds for a draw that the day doesn't allow any more
    const left = magicDiamondDraws() - Cache.festival.magicSummon.todayUse;
    // With a limit of 100 and 95 used, 5 are left: a single draw goes on to the diamond check, but
    // ten draws stop at the next branch because 5 is less than 10.
    if (left <= 0) notices.roll(Lang.get('当天钻石召唤次数已满'));
    else if (left < timesOf(draw)) notices.roll(Lang.get('召唤次数不足10次'));
    else if (!MoneyUtil.checkDiamondEnough(price.num)) notices.roll(Lang.get('钻石不足请充值'));
    else ask(Lang.get('是否花费{0}钻石抽取奖励？', price.num), start);
  }
}
