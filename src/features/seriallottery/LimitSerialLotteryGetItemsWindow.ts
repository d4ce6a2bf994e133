/*
 * Shows a list of gained heroes over a banner, with a light effect and a reward sound. Pictures,
 * effect and closing are set up in initOptUI, while updateAll fills the list from the data the
 * window is opened with.
 */
import { AudioManager } from '#core/device/AudioManager';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { timer } from '#engine/stage/Timer';
import type { TPlayerRole } from '#protocol/playerrows';
import type { LimitSerialLotteryGetItemsWindow as Fields } from '#ui/fields/LimitActivitie';
import { BaseWindow } from '#ui/views/BaseWindow';

/** The heroes that were gained with a draw. */
export class LimitSerialLotteryGetItemsWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.LimitActivitie, 'LimitSerialLotteryGetItemsWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    view.loader_bg.url = URLManager.getImgUrl('skill_bg.png', PackNameEnum.Common);
    view.loader_banner.url = URLManager.getImgUrl('serialLotteryGetItembanner.png', PackNameEnum.LimitActivitie);
    // the light breaks out when the window is there
    timer.once(100, this, () => this.ui3dEffect.addEffect3d('UI_hdwp_01', view.scene));
    this.closeAnywhere();
  }
  override updateAll(heroes?: readonly TPlayerRole[] | null): void {
    // Without heroes the list keeps what it has and the reward sound stays silent.
    if (!heroes) return;
    this.view.list_item.data = heroes;
    AudioManager.playUISound('get_reward');
  }
}
