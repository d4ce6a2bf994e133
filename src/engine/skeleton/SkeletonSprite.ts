import { GObject } from '../interface/GObject';
import { GreyTwins } from '../stage/GreyTwins';
import { timer } from '../stage/Timer';
import type { Skeleton } from './Skeleton';
import { SkeletonTemplate } from './SkeletonTemplate';

/** Milliseconds for which a figure that left the stage keeps its textures. */
const PATIENCE = 1000;
/** Somebody without wings or a long weapon. Nobody who shares a screen with them may look like a child. */
const USUAL = { width: 430, height: 720, head: 490 };
/** Wings and long weapons make figures so wide, and may stand out of their place by this factor. Hats and hair may not. */
const [SPREAD, ROOM] = [470, 1.2];

/**
 * A moving 2D figure among the interface. It plays its first animation over and over, as large as its object allows,
 * and stands on the lower edge. Heads are about equally high, whatever wings and weapons need. Figures off the stage
 * have no textures: theirs are loaded again when they come back.
 */
export class SkeletonSprite extends GObject {
  override touchable = false;
  private readonly st = new SkeletonTemplate();
  private sp?: Skeleton;
  private _url = '';

  constructor() {
    super();
    this.st.on('complete', this, this.parseComplete);
    this.st.on('error', this, this.onError);
  }

  get url(): string {
    return this._url;
  }
  /** The same address again does nothing. */
  set url(url: string) {
    if (url === this._url) return;
    this.clearTextures();
    this._url = url;
    this.onReloadRes();
  }

  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    if (entered) this.onReloadRes();
    else this.checkClean();
  }
  override dispose(): void {
    if (this.isDisposed) return;
    this.clearTextures();
    this.st.destroy();
    super.dispose();
    timer.clearAll(this);
  }

  protected override showGrey(grey: boolean): void {
    const { sp, st } = this;
    if (sp && st.texture) sp.texture = grey ? GreyTwins.of(st.texture) : st.texture;
  }
  protected override onResize(): void {
    const { sp, width, height } = this;
    if (!sp) return;
    const scaleFor = (size: { width: number; height: number }): number =>
      Math.min(width / size.width, height / size.height);
    const whole = scaleFor(sp.file);
    const isSpread = sp.file.width > SPREAD && sp.headHeight;
    const equal = isSpread ? (scaleFor(USUAL) * USUAL.head) / sp.headHeight : 0;
    sp.scale.set(Math.max(whole, Math.min(equal, whole * ROOM)));
    sp.position.set(width / 2, height);
  }

  private parseComplete(): void {
    this.sp?.destroy();
    this.sp = this.display.addChild(this.st.buildArmature()).play(0, true);
    this.showGrey(this.isGrey);
    this.onResize();
    if (!this.onStage) this.checkClean();
    this.event('loaded');
  }
  private onError(): void {
    console.error('加载骨骼动画出差', this._url);
  }

  private onReloadRes(): void {
    if (this._url) void this.st.loadAni(this._url);
  }
  private checkClean(): void {
    timer.once(PATIENCE, this, this.onClean);
  }
  private onClean(): void {
    if (!this.onStage) this.clearTextures();
  }
  /** The figure goes with its textures: without them there is nothing to see. */
  private clearTextures(): void {
    this.sp?.destroy();
    this.sp = undefined;
    this.st.clearTextures();
  }
}
