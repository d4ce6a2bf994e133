import { Tween } from '../stage/Tween';
import { GComponent } from './GComponent';
import { UIObjectFactory } from './UIObjectFactory';

export type TitleType = 'percent' | 'ratio' | 'value' | 'max' | 'none';

/** Stretches its child "bar" by the share that is reached. */
export class GProgressBar extends GComponent {
  titleType: TitleType = 'ratio';
  private current = 0;
  /** Where it is on the way to its value. */
  private shown = 0;
  private most = 100;
  private fullWidth = 0;
  private tween?: Tween;

  /** Its panel shows it full, but that may not be true. */
  override constructFromXML(description: unknown): void {
    super.constructFromXML(description);
    const bar = this.getChild('bar');
    if (bar) bar.visible = UIObjectFactory.showsSamples;
  }
  get value(): number {
    return this.current;
  }
  set value(value: number) {
    // a movement still under way would bring the old value back
    this.tween?.stop();
    this.current = value;
    this.update(value);
  }
  get max(): number {
    return this.most;
  }
  set max(value: number) {
    this.most = value;
    this.update(this.shown);
  }

  tweenValue(value: number, duration: number, done?: () => void): Tween {
    this.tween?.stop();
    const way = { value: this.shown };
    this.current = value;
    this.tween = Tween.to(way, { value }, duration, 'linear', done);
    this.tween.onUpdate = () => this.update(way.value);
    return this.tween;
  }

  /** Runs for every step on the way to a new value. */
  update(value: number): void {
    this.shown = value;
    const share = this.most ? Math.min(1, Math.max(0, value / this.most)) : 0;
    const bar = this.getChild('bar');
    if (bar) {
      this.fullWidth ||= bar.width;
      bar.width = this.fullWidth * share;
      bar.visible = share > 0;
    }
    if (this.titleType !== 'none') this.title = this.titleOf(value, share);
  }

  override dispose(): void {
    this.tween?.stop();
    super.dispose();
  }

  protected override onResize(grownX: number, grownY: number): void {
    super.onResize(grownX, grownY);
    if (this.fullWidth) this.fullWidth += grownX;
  }

  protected titleOf(value: number, share: number): string {
    switch (this.titleType) {
      case 'percent':
        return `${Math.round(share * 100)}%`;
      case 'value':
        return `${Math.round(value)}`;
      case 'max':
        return `${Math.round(this.most)}`;
      default:
        // without a goal there is nothing to tell
        return this.most ? `${Math.round(value)}/${Math.round(this.most)}` : '';
    }
  }
}
