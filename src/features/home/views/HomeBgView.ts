import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { HomeBgView as Fields } from '#ui/fields/Home';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';

const REACH = 100;

/**
 * Asks for the device's orientation: some browsers need the player's permission, and allow asking only during a press.
 */
function askForTilt(): void {
  const asking = globalThis.DeviceOrientationEvent as { requestPermission?(): Promise<string> } | undefined;
  if (asking?.requestPermission)
    addEventListener('click', () => void asking.requestPermission!().catch(() => {}), { once: true });
}

/** The background of the home screen: two pictures, of which the front one moves when the device is tilted. */
export class HomeBgView extends BaseModule<Fields> {
  private originX = 0;
  private originY = 0;

  constructor() {
    super(null, PackNameEnum.Home, 'HomeBgView', LayerManager.Game_Mask);
  }
  override initOptUI(): void {
    this.loadBg('bg1.jpg', 'loader_bg1');
    this.loadBg('bg.png');
    this.originX = this.view.loader_bg.x;
    this.originY = this.view.loader_bg.y;
    askForTilt();
  }
  override onShow(data?: unknown): void {
    super.onShow(data);
    addEventListener('deviceorientation', this.lean);
  }
  override onHide(): void {
    removeEventListener('deviceorientation', this.lean);
    super.onHide();
  }
  private readonly lean = ({ beta, gamma }: DeviceOrientationEvent): void => {
    if (beta === null || gamma === null) return;
    this.view.loader_bg.setXY(this.originX + (gamma / 90) * REACH, this.originY + (beta / 180) * REACH);
  };
}
