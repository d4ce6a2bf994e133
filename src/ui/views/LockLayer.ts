import { GGraph } from '#engine/interface/GGraph';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { GComponent } from '#ui/parts/GComponent';

const EFFECT = 'UI_dianji_01';

/** The topmost layer that takes input. Shows a small effect wherever the player presses. */
export class LockLayer extends GComponent {
  private readonly anchor = this.addChild(new GGraph());

  constructor() {
    super();
    this.anchor.touchable = false;
    this.anchor.setSize(1, 1);
    stage.on('up', this, this.onRelease);
    timer.callLater(this, this.prepare);
  }
  /** Plays the effect once out of sight, so that the first press shows it without delay. */
  private prepare(): void {
    this.anchor.setXY(-10_000, -10_000);
    this.play();
  }

  private onRelease(event: PointerEvent2D): void {
    const { x, y } = this.globalToLocal(event.stageX, event.stageY);
    this.anchor.setXY(x, y);
    this.play();
  }
  private play(): void {
    this.ui3dEffect.addEffect3d(EFFECT, this.anchor);
  }
}
