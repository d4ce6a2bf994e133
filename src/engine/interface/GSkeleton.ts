/*
 * Wraps a skeleton figure as an interface object, passing size, greyness and disposal on to it.
 */
import type { Texture } from 'pixi.js';
import type { Skeleton } from '../skeleton/Skeleton';
import { GreyTwins } from '../stage/GreyTwins';
import { GObject } from './GObject';

/** A moving 2D figure among the interface: it fills its object and stands on the lower edge. */
export class GSkeleton extends GObject {
  override touchable = false;
  private readonly sheet: Texture;

  constructor(readonly figure: Skeleton) {
    super();
    // Kept so that the colours can come back after the figure was grey.
    this.sheet = figure.texture;
    this.display.addChild(figure);
    this.setSize(figure.file.width, figure.file.height);
  }

  override dispose(): void {
    // Asked before `super.dispose()`, which destroys the display; a second call then leaves the
    // figure alone.
    if (!this.isDisposed) this.figure.destroy();
    super.dispose();
  }

  protected override showGrey(grey: boolean): void {
    this.figure.texture = grey ? GreyTwins.of(this.sheet) : this.sheet;
  }
  protected override onResize(): void {
    const { figure, width, height } = this;
    figure.scale.set(width / figure.file.width, height / figure.file.height);
    // At 100 by 150 the figure's origin lies at (50, 150).
    figure.position.set(width / 2, height);
  }
}
