/*
 * Draws two small views of the run: a tooltip set near the right edge of the stage, and a window
 * with the progress of one mission that asks for the run's state again once it is hidden.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { missionTable } from '#core/tables/t_mission';
import { root } from '#engine/interface/GRoot';
import { GameProxy } from '#net/GameProxy';
import { readConditions } from '#rules/missions/conditions';
import { MissionUtil } from '#rules/missions/MissionUtil';
import type { ThunderResultWindow as ResultFields } from '#ui/fields/Thunder';
import { BaseWindow } from '#ui/views/BaseWindow';
import { BaseToolTipView } from '#widgets/tooltips/BaseToolTipView';

const CROSSINGS = 40040;

/** Explains the map. */
export class ThunderInfoView extends BaseToolTipView {
  constructor() {
    super(PackNameEnum.Thunder, 'ThunderInfoView');
  }
  override onShow(data?: unknown): void {
    super.onShow(data);
    // Leaves 20 units free on the right: a stage 1080 wide and a view 600 wide give x = 460.
    this.setXY(root.width - this.width - 20, 850);
  }
}

/** Shown after all three floors were passed. */
export class ThunderResultWindow extends BaseWindow<ResultFields> {
  constructor() {
    super(PackNameEnum.Thunder, 'ThunderResultWindow');
  }
  override initOptUI(): void {
    this.closeAnywhere();
  }
  override updateAll(): void {
    const row = missionTable.get(CROSSINGS);
    // The first condition alone gives the target. Without one the text ends after the slash, as in
    // "3/".
    const wanted = readConditions(row?.conditions)[0]?.target ?? '';
    this.view.txt_num.text = `${MissionUtil.getCurCompleteCount(CROSSINGS)}/${wanted}`;
    this.view.txt_desc.text = row?.text ?? '';
    this.ui3dEffect.addEffect3d('UI_gxtg', this.view.scene);
  }
  override onHide(): void {
    GameProxy.thunder.getThunderInfo();
    super.onHide();
  }
}
