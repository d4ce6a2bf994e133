/*
 * Lets the player shorten the hatching of the egg in the core, and greets the robot that comes
 * out. The speed-up window keeps a chosen item and a checkbox for paying, and both decide in
 * showChosen what price is shown and in hurry what is sent. Replies are not awaited: network
 * events bring the new state into Cache.robot, and the window then refreshes or, without an egg,
 * closes. The second window takes the id of the hatched robot and ignores presses for a moment.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { ItemRow } from '#core/tables/t_item';
import type { MachineCoreRow } from '#core/tables/t_machine_core';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemData } from '#rules/items/ItemData';
import { ItemType, PropKind } from '#rules/items/ItemType';
import { ItemUtil } from '#rules/items/ItemUtil';
import { Growth, getFactoryCfg, speedUpPrice } from '#rules/robots/robotRules';
import type {
  RobotCoreFastTipWindow as Fields,
  RobotCoreSucceedWindow as HatchedFields,
  RobotCoreFastTipItem as ItemFields,
} from '#ui/fields/Robot';
import { countDown } from '#ui/parts/countDown';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { REST } from '#ui/parts/secondTap';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';

/**
 * The const assertion keeps this a tuple of fixed length, so that it can be spread into the
 * parameters of getItemsByType.
 */
const SPEED_UPS = [ItemType.Prop, PropKind.Hurry] as const;

export class RobotCoreFastTipItem extends ListRenderer<ItemRow, ItemFields> {
  /**
   * The held count is read from the pack on drawing and is not part of the row, so the list has to
   * be redrawn when the pack changes.
   */
  override setData(row: ItemRow): void {
    super.setData(row);
    this.view.loader_itemIcon.url = new ItemData(row.id).getIconRes();
    this.view.txt_held.text = String(ItemUtil.getItemCount(row.id));
  }
}

/** Speeds up the egg in the core. */
export class RobotCoreFastTipWindow extends BaseWindow<Fields> {
  private chosen?: ItemRow;

  constructor() {
    super(PackNameEnum.Robot, 'RobotCoreFastTipWindow');
    this.modalAlpha = 0.8;
  }
  override initOptUI(): void {
    const { list_speedUpItems: list, cb_useMoney, clickBg } = this.view;
    list.on('clickItem', this, () => {
      this.chosen = list.selectedData as ItemRow;
      this.showChosen();
    });
    // Ticking the box can turn the price on or off without a new choice of item, so it runs the
    // same update.
    cb_useMoney.onClick(this, this.showChosen);
    clickBg.onClick(this, this.hurry);
  }
  override addListenerOnShow(): void {
    // the egg may hatch while the window is open
    const news = (): void => (Cache.robot.coreInfo?.eggId ? this.refresh() : this.close());
    // These events lead to refresh and not to updateAll, which needs a row and would drop the
    // chosen item and untick the box after each speed-up.
    this.addAutoNetEvent(NetEventName.RobotCoreInfoUpdate, this, news);
    this.addAutoNetEvent(NetEventName.RobotFactoryInfoUpdate, this, news);
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, news);
  }
  override updateAll(row: MachineCoreRow): void {
    const { view } = this;
    this.chosen = undefined;
    view.cb_useMoney.selected = false;
    view.txt_eggName.text = ItemConfig.getCfg(Cache.robot.coreInfo?.eggId ?? 0)?.name ?? '';
    // This is the figure to start with; the countdown in refresh replaces it as long as time is
    // left.
    view.txt_hatchPointsLeft.text = String(row.points);
    view.list_speedUpItems.data = ItemConfig.getItemsByType(...SPEED_UPS);
    this.refresh();
  }
  private refresh(): void {
    const { view } = this;
    const { coreInfo, factoryInfo } = Cache.robot;
    view.list_speedUpItems.redraw();
    // The pace is the time that one point takes. Without a matching row it falls back to 1, so the
    // division below still gives a number.
    const pace = getFactoryCfg(Growth.Production, factoryInfo?.produceLevel ?? 0)?.value ?? 1;
    // Remaining time is turned back into points, rounded down: with 100 left and a pace of 30 the
    // text shows 3. At 0 the text is left as it is.
    countDown(view.txt_hatchPointsLeft, coreInfo?.dt ?? 0, (left) => {
      if (left) view.txt_hatchPointsLeft.text = String(Math.floor(left / pace));
    });
    this.showChosen();
  }
  /** Whether diamonds are used: only when no speed-up items are left. */
  private get buys(): boolean {
    return !!this.chosen && this.view.cb_useMoney.selected && !ItemUtil.getItemCount(this.chosen.id);
  }
  private showChosen(): void {
    const { chosen, view } = this;
    view.txt_chosenItemEffect.text = chosen ? Lang.get('效果：减少孵化点{0}', chosen.effect) : '';
    view.price.visible = this.buys;
    // whoever goes on tapping when his items are used up doesn't pay
    view.clickBg.pause = this.buys ? REST : 0;
    // With nothing chosen the old title may stay, since buys is false then and the price is
    // hidden.
    if (chosen) view.price.title = String(speedUpPrice(chosen.effect));
  }
  /**
   * Sends one speed-up, or tells why it can't. A finished egg is checked first, and a missing dt
   * counts as finished because 0 lies before the present time. Having none of the item stops the
   * request only while the box is unticked; the request carries the state of the box along.
   */
  private hurry(): void {
    const { chosen } = this;
    // its robot is on the way
    if ((Cache.robot.coreInfo?.dt ?? 0) <= ClockManager.inst.nowMillisecond) {
      notices.roll(Lang.get('当前蛋已孵化完成！'));
      this.close();
      return;
    }
    if (!chosen) notices.roll(Lang.get('请选择加速道具'));
    else if (!this.view.cb_useMoney.selected && !ItemUtil.getItemCount(chosen.id)) notices.roll(Lang.get('道具不足！'));
    else GameProxy.robot.reqSpeedUpHatchEgg(chosen.id, this.view.cb_useMoney.selected);
  }
}

/** Milliseconds for which the window of a new robot takes no presses. */
const GREETING = 700;

/** Shows the robot that has hatched. */
export class RobotCoreSucceedWindow extends BaseWindow<HatchedFields> {
  constructor() {
    super(PackNameEnum.Robot, 'RobotCoreSucceedWindow');
    // its own button closes it, too, and leads to the robot
    this.isShowCloseObj = false;
    this.modalAlpha = 0.8;
  }
  override initOptUI(): void {
    this.loadBg('succeedBg.png', 'loader_bg', PackNameEnum.Common);
    this.view.btn_bag.onClick(this, () => {
      this.close();
      ViewManager.showView(ModuleType.Pack, PanelType.PackMachine);
    });
  }
  override updateAll({ id }: { id: number }): void {
    // the last press that should hurry the egg would close it unseen
    this.touchable = false;
    // Presses are accepted again after 700 ms; without this call the window would stay dead to
    // touch.
    timer.once(GREETING, this, () => {
      this.touchable = true;
    });
    // Only the id is known here, so name, picture and description come from an ItemData built from
    // it, not from an entry in the pack.
    const robot = new ItemData(id);
    this.view.robot.setData(robot);
    this.view.robot.equip = false;
    this.view.txt_desc.text = robot.desc;
  }
}
