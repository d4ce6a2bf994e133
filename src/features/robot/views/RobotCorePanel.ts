/*
 * Shows the egg in the core with its remaining points and time, and opens the windows for
 * choosing, hurrying and upgrading. Everything is drawn by refresh, which runs on opening and on
 * news about core or factory, since the factory's production level sets the pace. It restarts the
 * countdown each time, and when that runs out the panel asks the server to break the egg.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { eggRow, Growth, getFactoryCfg } from '#rules/robots/robotRules';
import type { RobotCorePanel as Fields } from '#ui/fields/Robot';
import { countDown, stopCount } from '#ui/parts/countDown';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';

/** The core, in which eggs hatch one after another, even while the player is offline. */
export class RobotCorePanel extends BaseTabView<Fields> {
  override initOptUI(): void {
    const { view } = this;
    const opens = (panel: PanelType) => (): void => ViewManager.showView(ModuleType.Robot, panel);
    for (const part of [view.btn_add, view.btn_sign]) part.onClick(this, opens(PanelType.RobotHatchWindow));
    for (const part of [view.btn_speedUp, view.btn_egg]) part.onClick(this, this.hurry);
    view.btn_up.onClick(this, opens(PanelType.RobotCoreUpTipWindow));
    view.btn_tujian.onClick(this, opens(PanelType.RobotTuJianWindow));
    view.txt_life.on('click', this, opens(PanelType.RobotCoreRatioTipWindow));
    this.loadBg('coreBg.jpg', 'loader_bg', PackNameEnum.Robot);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.RobotCoreInfoUpdate, this, this.refresh);
    // The arrow drops the event's arguments; passed on directly, the first would be taken for
    // isBroken.
    this.addAutoNetEvent(NetEventName.RobotFactoryInfoUpdate, this, () => this.refresh());
  }
  override updateAll(): void {
    this.refresh();
  }
  private hurry(): void {
    // Without core info the id falls back to 0; if no row is found, the press does nothing.
    const row = eggRow(Cache.robot.coreInfo?.eggId ?? 0);
    if (row) ViewManager.showView(ModuleType.Robot, PanelType.RobotCoreFastTipWindow, row);
  }

  /** `isBroken`: the hatched robot has been asked for already. */
  private refresh(isBroken = false): void {
    const { view } = this;
    const { coreInfo, factoryInfo } = Cache.robot;
    // Comes before the early returns below, so that a countdown from an earlier refresh doesn't go
    // on when the data or the egg is gone.
    stopCount(view.txt_productionLeftTime);
    if (!coreInfo || !factoryInfo) return;
    view.txt_productionLevel.text = Lang.get('当前等级：LV.{0}', factoryInfo.produceLevel);
    // Seconds per point at the current level. Stopping on a lacking or zero pace also keeps the
    // divisions below valid.
    const pace = getFactoryCfg(Growth.Production, factoryInfo.produceLevel)?.value;
    if (!pace) return;
    view.txt_life.text = Lang.get('1点/{0}秒', pace);
    const row = eggRow(coreInfo.eggId);
    view.c_active.selectedPage = row ? 'eggHatches' : 'emptyCore';
    if (!row) return;
    view.txt_num.text = String(row.points);
    view.bar_hatchPointsStill.max = row.points;
    // the bar moves by whole points
    let shown = Number.POSITIVE_INFINITY;
    // Starting from infinity makes the first tick set the bar. With a pace of 10 and 95 seconds
    // left it shows 9.5 points, and it stays there until 85 seconds are left, then shows 8.5. The
    // time text changes at every tick.
    const tick = (left: number): void => {
      if (shown - left >= pace) shown = left;
      view.bar_hatchPointsStill.value = shown / pace;
      view.txt_productionLeftTime.text = Lang.get('生产总时间:') + DateUtil.formatTime(left);
    };
    // With isBroken set, the end of the countdown sends no second request for the same robot.
    countDown(view.txt_productionLeftTime, coreInfo.dt, tick, () => {
      if (!isBroken) GameProxy.robot.reqBreakHatchEgg();
    });
  }
}
