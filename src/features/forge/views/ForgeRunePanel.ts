/*
 * Lets the player fill five cells with runes, shows the rate, coin cost and output for them, and
 * sends them off to be compounded. The choice itself lives in Cache.forge, which the picker window
 * shares; the cells mirror it. Two ways lead into fillCells: the RuneItemSelectFinish event, and
 * the button that has the pack propose runes. smelt then reads the runes back from the cells, not
 * from the cache, so fillCells must have run before anything can be sent. Hiding the tab clears
 * the shared choice.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ItemData } from '#rules/items/ItemData';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { RuneUtil } from '#rules/items/RuneUtil';
import { LEAST_RUNES, MOST_RUNES, SMELTING_CHANCE } from '#rules/items/smelting';
import { MoneyId } from '#rules/player/MoneyId';
import type { ForgeRuneCell as CellFields, ForgeRunePanelUI as Fields } from '#ui/fields/Forge';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseTabView } from '#ui/views/BaseTabView';
import { helpOf } from '#ui/views/help';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { ForgeConfig } from '../ForgeConfig';

const EFFECT = 'UI_hctx_01';
/** The bar that shows the progress to the gift leaves room at its end. */
const GIFT = { width: 84, most: 0.9 };

export class ForgeRuneCell extends ListRenderer<ItemData | undefined, CellFields> {
  override initOptUI(): void {
    this.view.baseItem.enableToolTip = false;
    this.on('click', this, () => ViewManager.showView(ModuleType.Forge, PanelType.ForgeRuneSelect));
  }
  override setData(rune?: ItemData): void {
    super.setData(rune);
    this.view.baseItem.itemData = rune;
    this.view.isPutInCtrl.selectedPage = rune ? 'yes' : 'no';
  }
}

/** Melts two to five runes of one colour, with a chance of a better one. */
export class ForgeRunePanel extends BaseTabView<Fields> {
  /**
   * How many runes the one-key button asks the pack for. It is independent of how many lie in the
   * cells.
   */
  private count = MOST_RUNES;
  private get cells(): ForgeRuneCell[] {
    const { cell0, cell1, cell2, cell3, cell4 } = this.view;
    return [cell0, cell1, cell2, cell3, cell4];
  }

  override initOptUI(): void {
    const { view } = this;
    this.loadBg('rune_bg.jpg');
    view.costItem.visible = false;
    view.costItem.titleColor = Color.Color_12;
    view.btn_minus.onClick(this, () => this.step(-1));
    view.btn_add.onClick(this, () => this.step(1));
    view.oneKeyPutInBtn.onClick(this, this.putIn);
    view.forgeBtn.onClick(this, this.smelt);
    view.giftBtn.onClick(this, () => ViewManager.showView(ModuleType.Forge, PanelType.ForgeRuneGetGift));
    view.lookupSkillBtn.onClick(this, () => ViewManager.showView(ModuleType.Rune, PanelType.RuneLookupSkill));
  }
  override checkDescBtn(): void {
    this.helpCfg = helpOf(ModuleType.Rune, PanelType.ForgeRune);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.RuneItemSelectFinish, this, () => this.fillCells(Cache.forge.chosenRunes));
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showGift);
  }
  override updateAll(): void {
    this.step(0);
    this.fillCells(Cache.forge.chosenRunes);
    this.showGift();
  }
  override onHide(): void {
    Cache.forge.clearRunes();
    this.count = MOST_RUNES;
    super.onHide();
  }

  /**
   * Clamps the wanted number and redraws it, so updateAll can call step(0) just to show the
   * current value. From 5, a step of 1 stays at 5 with page 2, and a step of -1 gives 4 with page
   * 1; at the least number the page is 0.
   */
  private step(by: number): void {
    this.count = Math.min(MOST_RUNES, Math.max(LEAST_RUNES, this.count + by));
    this.view.txt_num.text = String(this.count);
    this.view.c_touch.selectedIndex = this.count === LEAST_RUNES ? 0 : this.count === MOST_RUNES ? 2 : 1;
  }
  private fillCells(chosen: readonly ItemData[]): void {
    const { view } = this;
    // The copy keeps the loop below apart from the cache's own list, which runeSelectAddItem may
    // change, and drops whatever exceeds the cells.
    const runes = chosen.slice(0, MOST_RUNES);
    this.cells.forEach((cell, i) => cell.setData(runes[i]));
    for (const rune of runes) Cache.forge.runeSelectAddItem(rune);
    view.baseItem.visible = runes.length > 0;
    view.c_success.selectedIndex = runes.length >= LEAST_RUNES ? 1 : 0;
    view.txt_rate.text = `${Lang.get('成功率：')}${SMELTING_CHANCE[runes.length] ?? 0}%`;
    // The first rune's recipe stands for the whole set: three runes at 100 coins each show a cost
    // of 300. No rune means no recipe.
    const recipe = runes[0] && ForgeConfig.getByInputItem(runes[0].id);
    if (!recipe) return;
    view.costItem.visible = true;
    view.costItem.setData(new ItemData(MoneyId.coin, recipe.coins * runes.length), 0, 0, false);
    view.baseItem.itemData = new ItemData(recipe.output);
  }
  private showGift(): void {
    const { giftBtn } = this.view;
    const points = Cache.role.money.getMoney(MoneyId.smelting);
    giftBtn.title = String(points);
    // The bar stops growing at the goal: half the points give 84 * 0.5 * 0.9 = 37.8, and the goal
    // or more gives 75.6.
    giftBtn.getChild('n4')!.width = GIFT.width * Math.min(1, points / ConstConfig.getValue('RongLianRune')) * GIFT.most;
    RedTipUtil.setCompRedTip(giftBtn, Cache.forge.checkForgeRuneRed());
  }
  private putIn(): void {
    const [runes, color] = Cache.pack.itemPack.getRuneForge(this.count);
    // Fewer runes than wanted are accepted as long as they reach the least number: with 5 wanted
    // and 3 returned, 3 cells are filled.
    if (runes.length < LEAST_RUNES) {
      notices.roll(Lang.get('同类型的方体数量不足'));
      return;
    }
    // runes chosen earlier may be of another colour
    Cache.forge.clearRunes();
    // The picker compares further runes with this colour, so it must match the runes put in here.
    Cache.forge.setCurRuneSelectColor(color);
    this.fillCells(runes);
  }
  private smelt(): void {
    const runes = this.cells.flatMap((cell) => cell.getData() ?? []);
    const recipe = runes[0] && ForgeConfig.getByInputItem(runes[0].id);
    // Colour is checked before number, so a single rune above the limit gets the highest-rank
    // notice rather than the one about too few.
    if (runes.some(({ color }) => color > ConstConfig.getValue2('RongLianRune')))
      notices.roll(Lang.get('已达到最高阶'));
    else if (runes.length < LEAST_RUNES) notices.roll(Lang.get('合成至少需要2个同类方体'));
    else if (MoneyUtil.checkEnough(MoneyId.coin, (recipe?.coins ?? 0) * runes.length)) {
      // their pictures don't tell them from others
      const isDear = runes.some(RuneUtil.isDear);
      // The uids come from the runes read at the press, so the same set goes out even if the
      // question is answered later.
      const send = (): void => this.send(runes.map(({ uid }) => uid));
      if (isDear) ask(Lang.get('放入的方体带有高级技能，熔炼成功后会消失，是否继续？'), send);
      else send();
    }
  }
  private send(uids: number[]): void {
    GameProxy.rune.compoundRune(uids, () => {
      const { baseItem } = this.view;
      this.ui3dEffect.removeEffect3d(EFFECT, baseItem);
      this.ui3dEffect.addEffect3d(EFFECT, baseItem, 1500, 0, 50);
      AudioManager.playUISound('forge_rune');
    });
  }
}
