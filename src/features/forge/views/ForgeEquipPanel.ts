/*
 * Lets the player pick an equipment slot, a recipe and a number, and forges either that or all the
 * slot allows. Control runs downwards: choosing a slot fills the recipe list and selects its first
 * row, choosing a recipe sets the pieces and the number, and the number sets the cost. The slot
 * and output fields remember the choice, so updates can repeat the last step. One recipe is sent
 * directly to the shop proxy; a plan for the whole slot goes to the confirm window first.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Color } from '#core/values/Color';
import { MathUtil } from '#core/values/MathUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { BagKey } from '#rules/items/BagKey';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { ForgeEquipPanel as Fields, ForgeEquipItem as ItemFields } from '#ui/fields/Forge';
import { redDots } from '#ui/hooks/redDots';
import type { GComponent } from '#ui/parts/GComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { PackSubscriber } from '#widgets/subscribers';
import { ForgeConfig } from '../ForgeConfig';

/**
 * The place in this list is the tab's index, used both to attach the dots and to find the chosen
 * slot.
 */
const SLOTS = [
  { text: '武器', subtype: 1, dot: RedTip.ForgeEquipWuqi },
  { text: '装甲', subtype: 3, dot: RedTip.ForgeEquipKaijia },
  { text: '头盔', subtype: 2, dot: RedTip.ForgeEquipToukui },
  { text: '靴子', subtype: 4, dot: RedTip.ForgeEquipXiezi },
];

/** A piece of equipment that can be forged, and how often. */
export class ForgeEquipItem extends ListRenderer<ItemData, ItemFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    const { baseItem } = this.view;
    baseItem.enableToolTip = false;
    baseItem.itemData = item;
    const count = Cache.forge.getForgeCount(item.id);
    // An empty text hides the number for what the bag can't make. The red dot is stricter, as it
    // also asks for the coins.
    baseItem.updateNum(count ? String(count) : '');
    RedTipUtil.setCompRedTip(this, Cache.forge.isCanForgeEquip(item));
  }
}

/** Forges several pieces of equipment into a better one. */
export class ForgeEquipPanel extends BaseTabView<Fields> {
  private slot = SLOTS[0]!;
  private output?: ItemData;

  override initOptUI(): void {
    const { view } = this;
    this.loadBg('equip_bg.jpg');
    view.list_type.data = SLOTS.map(({ text }) => ({ text: Lang.get(text) }));
    SLOTS.forEach(({ dot }, i) => {
      redDots.attach(dot, view.list_type.getChildAt(i) as GComponent | null);
    });
    view.list_type.on('clickItem', this, () => this.chooseSlot(view.list_type.selectedIndex));
    view.list_equip.on('clickItem', this, () => this.showRecipe(view.list_equip.selectedData as ItemData));
    view.numberInput.showMaxButton = false;
    view.numberInput.addStep = 1;
    view.numberInput.setChangeFun(this, this.showCoins);
    view.btn_one.onClick(this, this.forgeOne);
    view.btn_onekey.onClick(this, this.forgeAll);
    view.btn_record.onClick(this, () => ViewManager.showView(ModuleType.Forge, PanelType.ForgeRecordWindow));
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.ShopCompoundSuccess, this, this.showAgain);
    // other gains of the march would put the chosen number back
    PackSubscriber.subscribe(BagKey.items, ItemUtil, ItemUtil.isCommonEquip, null, this, this.showAgain);
    // A change in money must not touch the chosen number, so only the list, the cost and its
    // colour are brought up to date.
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, () => {
      this.view.list_equip.redraw();
      this.showCoins();
    });
  }
  override onHide(): void {
    // This subscription isn't one of the automatic listeners, so it is removed by hand, with the
    // same bag, filter, caller and method it was made with. Otherwise a hidden panel would go on
    // reacting.
    PackSubscriber.unsubscribe(BagKey.items, ItemUtil, ItemUtil.isCommonEquip, this, this.showAgain);
    super.onHide();
  }
  /**
   * Laying out the recipe again also resets the number to the highest possible, which is why it
   * hangs on equipment changes and not on every gain.
   */
  private showAgain(): void {
    this.view.list_equip.redraw();
    this.showRecipe(this.output);
  }
  override updateAll(): void {
    // Raises EnterForge, on which the forge's red dot is checked again and goes out until the next
    // login.
    Cache.forge.isEnterForgeAfterLogin = true;
    // Selecting the first tab is what fills the panel, by way of chooseSlot and showRecipe.
    this.view.list_type.selectedIndex = 0;
  }

  private chooseSlot(place: number): void {
    const { list_equip: list } = this.view;
    this.slot = SLOTS[place] ?? this.slot;
    list.setVirtualData(Cache.forge.getRecipes(this.slot.subtype));
    list.scrollToView(0);
    list.selectedIndex = 0;
  }
  private showRecipe(output?: ItemData): void {
    const row = output && ForgeConfig.getById(output.id);
    // Updates can arrive before a recipe was chosen; then the panel stays as it is.
    if (!row) return;
    const { view } = this;
    this.output = output;
    const { id, count } = ForgeConfig.inputOf(row);
    const input = new ItemData(id, 1);
    // There are only these two layouts. All three cells get the input item, and the page decides
    // how many are seen.
    view.c_pieces.selectedPage = count < 3 ? 'two' : 'three';
    view.baseItem_target.itemData = output;
    for (const cell of [view.baseItem_1, view.baseItem_2, view.baseItem_3]) cell.itemData = input;
    for (const name of [view.itemName1, view.itemName2, view.itemName3]) name.text = input.name;
    view.baseItem_4.itemData = new ItemData(MoneyId.coin, 1);
    // The maximum has to be set before the value, which counts only what the coins pay for. With
    // seven pieces at three each and 1560 coins at 460, the maximum is 2, the coins give 3, and
    // the field shows 2.
    view.numberInput.max = Cache.forge.getForgeCount(output.id);
    // A recipe without a price divides by 1, which leaves the limit to the pieces.
    view.numberInput.value = Math.floor(Cache.role.money.getMoney(MoneyId.coin) / (row.coins || 1));
    this.showCoins();
  }
  private get cost(): number {
    // Without a chosen output the cost is 0, which counts as payable.
    return (ForgeConfig.getById(this.output?.id ?? 0)?.coins ?? 0) * this.view.numberInput.value;
  }
  private get isPayable(): boolean {
    return Cache.role.money.getMoney(MoneyId.coin) >= this.cost;
  }
  private showCoins(): void {
    this.view.txt_coin.text = MathUtil.formatNum(this.cost);
    this.view.txt_coin.color = this.isPayable ? Color.White : Color.Red;
  }
  private forgeOne(): void {
    const row = ForgeConfig.getById(this.output?.id ?? 0);
    const count = this.view.numberInput.value;
    if (!row) return;
    // Missing pieces are named before missing coins, so a player who lacks both reads about the
    // pieces.
    if (!count) notices.roll(Lang.get('合成材料不足'));
    else if (!this.isPayable) notices.roll(Lang.get('金币不足'));
    else GameProxy.shopProxy.compound({ [row.key]: count });
  }
  /** The lesson passes over what can't be forged now. */
  override guideTarget(): null | undefined {
    return this.view.numberInput.value && this.isPayable ? undefined : null;
  }
  private forgeAll(): void {
    // The plan covers the whole slot, not just the recipe on display, and may use pieces it makes
    // itself on the way.
    const plan = Cache.forge.getForgeEquipCalcInfo(this.slot.subtype);
    // recipes that the coins don't pay for are in the plan, too, for no pieces
    const why = Object.keys(plan.ids).length ? '金币不足' : '暂时没有任何可以合成的装备';
    if (!plan.consumeCoin) notices.roll(Lang.get(why));
    else ViewManager.showView(ModuleType.Forge, PanelType.ForgeConfirmWindow, plan);
  }
}
