import { Graphics } from 'pixi.js';
import type { PackNameEnum } from '#core/screens/PackNameEnum';
import { MathUtil } from '#core/values/MathUtil';
import type { GTextField } from '#engine/interface/GTextField';
import { Tween } from '#engine/stage/Tween';
import type { UIProgressBar as Fields } from '#ui/fields/Common';
import { BaseComponent } from '#ui/parts/BaseComponent';
import type { GLoader } from '#ui/parts/GLoader';
import { type UIMovieClip, UIMovieManager } from '#ui/parts/UIMovieClip';

export enum UIProgressBarType {
  /** The fill is stretched to the value. */
  Normal,
  /** The fill keeps its size, and a mask shows as much of it as the value. */
  Mask,
}
export enum BarLabelType {
  None,
  Only_Current,
  Current_Total,
  Percent,
  /** These two also tell what lies beyond the total. */
  Current_Over_Total,
  Only_Current_Over,
}

/** A bar whose pictures are set by its user. */
export class UIProgressBar extends BaseComponent<Fields> {
  labelType = BarLabelType.None;
  /** Chosen before the first value is set. */
  barType = UIProgressBarType.Normal;
  private isShort = false;
  private words: [before: string, after: string] = ['', ''];
  /** The requested value, which may be above the total. */
  private asked = -1;
  private most = 1;
  private fullWidth = 0;
  private filled = 0;
  /** The value that the fill shows. */
  private drawn = -1;
  private tween?: Tween;
  private mask?: Graphics;
  private movie?: UIMovieClip;
  private completed?: () => void;
  private updated?: () => void;
  /** Whose functions both are. */
  private caller?: unknown;

  private get ground(): GLoader {
    return this.getChild<GLoader>('icon')!;
  }
  get progressTxt(): GTextField {
    return this.getChild<GTextField>('title')!;
  }
  get total(): number {
    return this.most;
  }
  get current(): number {
    const isOver = this.labelType >= BarLabelType.Current_Over_Total;
    return isOver ? this.asked : this.drawn;
  }
  /** Of the part that is filled now. */
  get barWidth(): number {
    return this.filled;
  }
  get bgWidth(): number {
    return this.ground.width;
  }
  setBgAlpha(alpha: number): void {
    this.ground.alpha = alpha;
  }
  setBarAlpha(alpha: number): void {
    this.view.loader_bar.alpha = alpha;
  }
  /** Moves the label down from the middle. */
  setProgressOffsetY(distance: number): void {
    this.progressTxt.y = (this.height - this.progressTxt.height) / 2 + distance;
  }
  /** Writes 10万 in place of 100000. */
  set formatValue(isShort: boolean) {
    this.isShort = isShort;
    this.refreshLabel();
  }

  /** Counts once, until the bar is reset. */
  setStyle(
    fill: string,
    background: string,
    width: number,
    height: number,
    offsetX = 0,
    offsetY = 0,
    barType = UIProgressBarType.Normal,
    customSize = false,
  ): void {
    if (this.fullWidth) return;
    const [wide, high] = customSize ? [width, height] : [this.width, this.height];
    const { ground } = this;
    const { loader_bar } = this.view;
    this.fullWidth = wide - 2 * offsetX;
    this.barType = barType;
    ground.setSize(wide, high);
    ground.url = background;
    loader_bar.setXY(offsetX, offsetY);
    loader_bar.setSize(this.fullWidth, high - 2 * offsetY);
    loader_bar.url = fill;
    this.progressTxt.text = '';
  }
  resetProgress(): void {
    this.tween?.stop();
    Object.assign(this, { asked: -1, drawn: -1, most: 1, fullWidth: 0 });
  }

  /** Without `backMotion` only growth is animated. */
  setValue(current: number, total: number, motion = false, backMotion = false, duration = 400): void {
    const asked = Math.max(0, current);
    const most = total > 0 ? total : 1;
    if (asked === this.asked && most === this.most) return;
    this.tween?.stop();
    this.asked = asked;
    this.most = most;
    const width = (Math.min(asked, most) / most) * this.fullWidth;
    if (!motion || (width <= this.filled && !backMotion)) {
      this.fillTo(width);
      if (motion) this.completed?.call(this.caller);
      return;
    }
    const way = { width: this.filled };
    this.tween = Tween.to(way, { width }, duration, 'linear', () => this.completed?.call(this.caller));
    this.tween.onUpdate = () => this.fillTo(way.width);
  }
  setComplete(completed?: () => void, caller?: unknown): void {
    this.completed = completed;
    if (caller || !completed) this.caller = caller;
  }
  setUpdate(updated?: () => void, caller?: unknown): void {
    this.updated = updated;
    if (caller || !this.completed) this.caller = caller;
  }
  clearCall(): void {
    this.completed = this.updated = this.caller = undefined;
  }
  setWord(before: string, after = ''): void {
    this.words = [before, after];
    this.refreshLabel();
  }

  /** Shows a picture at the end of the fill. */
  showEffect(url: string, height: number, pivotX = 0.85): void {
    const { loader_effect } = this.view;
    loader_effect.visible = true;
    loader_effect.setPivot(pivotX, 0, true);
    loader_effect.y = (this.height - height) / 2;
    loader_effect.url = url;
    this.fillTo(this.filled);
  }
  /** Plays a clip inside the fill. */
  setBarMc(pkg: PackNameEnum, x = 0, y = 0): void {
    this.movie ??= UIMovieManager.get(pkg);
    this.movie.setXY(x, y);
    this.addChildAt(this.movie, this.getChildIndex(this.view.loader_bar) + 1);
  }

  private fillTo(width: number): void {
    const { loader_bar, loader_effect } = this.view;
    this.filled = width;
    this.drawn = (width / this.fullWidth) * this.most;
    if (this.barType === UIProgressBarType.Normal) loader_bar.width = width;
    else {
      this.mask ??= loader_bar.display.addChild(new Graphics());
      this.mask.clear().rect(0, 0, width, loader_bar.height).fill(0);
      loader_bar.display.mask = this.mask;
      loader_bar.visible = width > 0;
    }
    loader_effect.x = loader_bar.x + width;
    this.refreshLabel();
  }
  private refreshLabel(): void {
    if (this.labelType === BarLabelType.None) return;
    this.progressTxt.text = this.words.join(this.describe());
    this.updated?.call(this.caller);
  }
  private describe(): string {
    const write = (value: number): string => (this.isShort ? MathUtil.formatNum(value) : String(value));
    const current = write(Math.round(this.current));
    switch (this.labelType) {
      case BarLabelType.Percent:
        // rounding errors could raise the percentage by one
        return `${Math.min(100, Math.ceil(Number(((this.current / this.most) * 100).toFixed(6))))}%`;
      case BarLabelType.Current_Total:
      case BarLabelType.Current_Over_Total:
        return `${current}/${write(Math.floor(this.most))}`;
      default:
        return current;
    }
  }
  override dispose(): void {
    this.tween?.stop();
    super.dispose();
  }
}
