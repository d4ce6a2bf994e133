/*
 * Keeps the bar with the player's picture, level, experience, combat power, VIP level and money in
 * step with the client's own data. Each event it listens to is tied to the refresh of one part or
 * of the whole bar, and the refreshes read the current values afresh instead of taking them from
 * the event. Only UpdateNvbMoneyType brings a value: the currency for the first money slot. That
 * choice is kept, and it steers the icon, the amount and what the add button opens.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { dressShowTable } from '#core/tables/t_dress_show';
import { StringUtil } from '#core/values/StringUtil';
import { NetEventName } from '#net/NetEventName';
import { ItemData } from '#rules/items/ItemData';
import { DressType } from '#rules/player/DressType';
import { MoneyId } from '#rules/player/MoneyId';
import { ownLook } from '#rules/player/ownLook';
import { PlayerConfig } from '#rules/player/PlayerConfig';
import { dressUrl } from '#rules/player/PlayerZoneCache';
import type { NavbarTopPanel as Fields } from '#ui/fields/Navbar';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipManager } from '#widgets/reddots/RedTipManager';

/** The player's face, name and currencies, above nearly every screen. */
export class NavbarTopPanel extends BaseComponent<Fields> {
  /**
   * The currency shown in loder_money1 and txt_diamond. The coins in txt_coin don't depend on it.
   */
  private curMoneyId: number = MoneyId.diamond;

  override initOptUI(): void {
    const { btn_addDiamond, btn_addGold, loader_headBox } = this.view;
    const heard: [number, () => void][] = [
      [NetEventName.PlayerDataUpdate, this.updateAll],
      [NetEventName.MoneyInited, this.updateMoney],
      [NetEventName.MoneyUpdate, this.updateMoney],
      [NetEventName.PlayerLevelUpdate, this.updateLevel],
      [NetEventName.PlayerExpUpdate, this.updateExp],
      [NetEventName.PlayerDressShowUpdate, this.updateHead],
      [NetEventName.PlayerVipUpdate, this.updateVip],
      [NetEventName.PlayerCombatUpdate, this.updateCombat],
      [LocalEventName.PlayerHerosUpdated, this.updateHead],
      [LocalEventName.PlayerRenameSuccess, this.updateAll],
      [LocalEventName.PlayerZoneChangeDressShowSuccess, this.updateHead],
    ];
    // The table holds bare method references, so the panel goes along as the caller; without it
    // the methods would lose this.view.
    for (const [event, refresh] of heard) Dispatcher.on(event, this, refresh);
    Dispatcher.on(LocalEventName.UpdateNvbMoneyType, this, this.updateMoneyId);
    btn_addDiamond.onClick(this, this.addMoney);
    btn_addGold.onClick(this, () => {
      if (ModuleUtil.isModuleOpen(ModuleType.MidasTouch)) ViewManager.showView(ModuleType.MidasTouch);
    });
    loader_headBox.on('click', this, () => ViewManager.showView(ModuleType.PlayerZone));
    RedTipManager.instance.regComp(RedTip.PlayerAvatar, this, 60, 0);
    RedTipManager.instance.regComp(RedTip.MidasTouch, btn_addGold, 20, -3, 0.6, 0.6);
  }

  /**
   * The refreshes don't depend on each other, so their order is free. Experience has no call here
   * because updateLevel brings it along. The name keeps its former text until playerInfo is there.
   */
  updateAll(): void {
    this.updateHead();
    this.updateLevel();
    this.updateCombat();
    this.updateVip();
    this.updateMoney();
    if (Cache.role.playerInfo) this.view.txt_name.text = Cache.role.playerInfo.name;
  }
  /** Modules that use another currency show it while they are open. */
  updateMoneyId(id: number = MoneyId.diamond): void {
    // The id stays until the next call, so a module that set its own currency needs a call without
    // an id to bring the diamonds back. Only undefined gives the default; null would be stored as
    // it is.
    this.curMoneyId = id;
    this.updateMoney();
  }

  private updateHead(): void {
    const look = ownLook();
    // A dress type that the look lacks is looked up as 0, and an id without a row gives an empty
    // url instead of an error.
    const urlOf = (type: DressType): string => {
      const dress = dressShowTable.get(look[type] ?? 0);
      return dress ? dressUrl(dress) : '';
    };
    this.view.loader_avatar.url = urlOf(DressType.Avatar);
    this.view.loader_headBox.url = urlOf(DressType.Frame);
  }
  private updateLevel(): void {
    this.view.txt_level.text = `Lv${Cache.role.level}`;
    // The maximum of the bar is taken from the level, so a new level makes the old bar wrong even
    // if the experience is the same.
    this.updateExp();
  }
  private updateExp(): void {
    const { playerInfo, level } = Cache.role;
    if (!playerInfo) return;
    const bar = this.view.bar_exp;
    bar.titleType = 'none';
    // A level without a config row takes the player's own experience as the maximum, which shows a
    // full bar: 500 of 500. With a row that asks for 2000, the same 500 fill a quarter.
    bar.max = PlayerConfig.getLevelInfo(level)?.exp ?? playerInfo.exp;
    bar.value = playerInfo.exp;
  }
  private updateCombat(): void {
    // Combat power can have a fraction, which is cut off: 1234.9 is shown as 1234.
    if (Cache.role.playerInfo) this.view.txt_fight.text = String(Math.floor(Cache.role.playerInfo.combat));
  }
  private updateVip(): void {
    this.view.txt_vip.text = `VIP${Cache.role.vipLevel}`;
  }
  private updateMoney(): void {
    const { money } = Cache.role;
    const { loder_money1, txt_diamond, txt_coin } = this.view;
    const amount = money.getMoney(this.curMoneyId);
    // The icon is found through an item with the same id, so a currency shown here needs an id
    // that ItemData knows.
    loder_money1.url = URLManager.getIconUrl(new ItemData(this.curMoneyId).icon);
    // Diamonds are written with all their digits; any other currency in this slot goes through
    // formatNumber, as the coins do.
    txt_diamond.text = this.curMoneyId === MoneyId.diamond ? String(amount) : StringUtil.formatNumber(amount);
    txt_coin.text = StringUtil.formatNumber(money.coin);
  }
  private addMoney(): void {
    // Hero experience leads to the window for getting that item. Every other currency in the slot,
    // diamonds included, leads to the recharge screen.
    if (this.curMoneyId === MoneyId.heroExp)
      ViewManager.showView(ModuleType.Common, PanelType.ItemGetWindow, { itemId: this.curMoneyId });
    else ViewManager.showView(ModuleType.Recharge);
  }
}
