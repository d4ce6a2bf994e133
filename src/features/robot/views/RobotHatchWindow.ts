/*
 * Lists the eggs in the pack, lets the player choose one and sends it to hatch. The choice is kept
 * in chosen, apart from the list, so that a pack update can redraw the list and select the same
 * egg again. Kinds of eggs not held are worked out from the item table and drive the two buttons
 * for getting more. Opening the window starts without a choice.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { ItemRow } from '#core/tables/t_item';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemData } from '#rules/items/ItemData';
import { ItemType } from '#rules/items/ItemType';
import { showSources } from '#rules/items/showSources';
import { eggRow } from '#rules/robots/robotRules';
import type { RobotHatchWindow as Fields } from '#ui/fields/Robot';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { ofNeeded } from './cells';

/**
 * Spread as the arguments of getItemsByType, both for the pack and for the item table, so held and
 * existing kinds are compared over the same set.
 */
const EGGS = [ItemType.Machine, 1] as const;
/** Eggs of this quality aren't sold in the shop. */
const PRECIOUS = 5;
/** Eggs from one to the next, and in a line. */
const STEP = { x: 135, y: 164, columns: 4 };

/** Chooses the next egg to hatch. */
export class RobotHatchWindow extends BaseWindow<Fields> {
  private chosen?: ItemData;

  constructor() {
    super(PackNameEnum.Robot, 'RobotHatchWindow');
  }
  override initOptUI(): void {
    const { list_eggsHeld, btn_speedUp, btn_add, btn_buyEgg } = this.view;
    // Stores the choice and redraws just the texts; the list stays as it is.
    list_eggsHeld.on('clickItem', this, () => {
      this.chosen = list_eggsHeld.selectedData as ItemData;
      this.showChosen();
    });
    btn_speedUp.onClick(this, this.hatch);
    btn_add.onClick(this, () => {
      // Read at the press, not when the window opens, so eggs gained since then are no longer
      // offered. With every kind held there is no entry and nothing opens.
      const [missing] = this.missing;
      if (missing) showSources(missing.id);
    });
    btn_buyEgg.onClick(this, () => {
      const [missing] = this.missing;
      if (missing)
        ViewManager.showView(ModuleType.Shop, PanelType.ShopBuyWindow, { itemData: new ItemData(missing.id) });
    });
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.refresh);
  }
  override updateAll(): void {
    // Has to come before refresh, which would otherwise select the egg chosen at the last opening.
    this.chosen = undefined;
    this.refresh();
  }

  private get eggs(): ItemData[] {
    return Cache.pack.itemPack.getItemsByType(...EGGS);
  }
  /** Kinds of eggs that the player doesn't have. */
  private get missing(): ItemRow[] {
    // Compared by item id, so one piece is enough for a kind to count as held.
    const held = this.eggs.map(({ id }) => id);
    return ItemConfig.getItemsByType(...EGGS).filter(({ id }) => !held.includes(id));
  }
  private refresh(): void {
    const { list_eggsHeld: list, btn_add, btn_buyEgg } = this.view;
    const { eggs, missing } = this;
    list.data = eggs;
    // Matched by uid, since the new data may put the egg at another place. Without a choice no egg
    // matches and the index is -1.
    list.setSelectedIndex(eggs.findIndex(({ uid }) => uid === this.chosen?.uid));
    btn_add.visible = missing.length > 0;
    // The add button takes the cell after the last egg. With 5 eggs that is column 1, row 1, so
    // 135 to the right and 164 down; with 4 it starts a new line at column 0, row 1.
    const [column, row] = [eggs.length % STEP.columns, Math.floor(eggs.length / STEP.columns)];
    btn_add.setXY(list.x + column * STEP.x, list.y + row * STEP.y);
    btn_buyEgg.enabled = missing.some(({ color }) => color < PRECIOUS);
    this.showChosen();
  }
  private showChosen(): void {
    const { chosen, view } = this;
    // Counts the choice as 0 or 1 of the 1 needed.
    view.txt_selected.text = Lang.get('已选择：') + ofNeeded(Number(!!chosen), 1);
    const row = chosen && eggRow(chosen.id);
    const points = row && Lang.get('孵化点：') + HtmlUtil.color(row.points, Color.Color_15);
    view.txt_selectedEggPoints.text = row ? `${points}<br/>${row.text}` : '';
  }
  private hatch(): void {
    if (!this.chosen) {
      notices.roll(Lang.get('未选择孵化蛋！'));
      return;
    }
    // The window closes at once, without waiting for an answer.
    GameProxy.robot.reqHatchEgg(this.chosen.uid);
    this.close();
  }
}
