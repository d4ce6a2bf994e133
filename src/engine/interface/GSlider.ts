/*
 * Turns presses and drags into a value between 0 and the maximum. Dragging goes through the
 * `value` setter, which clamps and then places grip and bar, so both follow code and pointer
 * alike.
 */
import { type PointerEvent2D, stage } from '../stage/Stage';
import { GComponent } from './GComponent';

/** A child "grip" on a line, and a child "bar" up to it. */
export class GSlider extends GComponent {
  override opaque = true;
  private current = 0;
  private most = 100;

  constructor() {
    super();
    this.on('down', this, this.onDown);
  }

  get value(): number {
    return this.current;
  }
  set value(value: number) {
    this.current = Math.min(this.most, Math.max(0, value));
    this.show();
  }
  get max(): number {
    return this.most;
  }
  set max(value: number) {
    this.most = value;
    // Assigned again so that a lower maximum also pulls the value down.
    this.value = this.current;
  }

  protected override onResize(grownX: number, grownY: number): void {
    super.onResize(grownX, grownY);
    this.show();
  }

  private onDown(event: PointerEvent2D): void {
    this.drag(event);
    // Listens on the stage, so the drag goes on when the pointer leaves the slider.
    stage.on('move', this, this.drag);
    stage.once('up', this, () => stage.off('move', this, this.drag));
  }
  private drag(event: PointerEvent2D): void {
    const grip = this.getChild('grip')!;
    const x = this.globalToLocal(event.stageX, event.stageY).x - grip.width / 2;
    // With a width of 220, a grip of 20 and a maximum of 100, a press at 110 gives 50.
    this.value = (x / (this.width - grip.width)) * this.most;
    this.event('changed');
  }
  private show(): void {
    const grip = this.getChild('grip');
    if (!grip) return;
    grip.x = (this.width - grip.width) * (this.most ? this.current / this.most : 0);
    const bar = this.getChild('bar');
    if (bar) bar.width = grip.x + grip.width / 2;
  }
}
