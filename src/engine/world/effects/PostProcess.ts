import { type Area, device } from '#engine/world/drawing/Device';
import { RenderTexture } from '#engine/world/drawing/RenderTexture';
import type { PostProcessEffect } from './PostProcessEffect';

/** Effects that work on the finished picture of a camera before it is shown. */
export class PostProcess {
  private readonly effects: PostProcessEffect[] = [];
  /** One picture before each effect. */
  private readonly pictures: RenderTexture[] = [];

  get isActive(): boolean {
    return this.effects.length > 0;
  }

  addEffect(effect: PostProcessEffect): void {
    this.effects.push(effect);
  }

  /** What the camera draws into, as large as its place on the screen. */
  _begin(viewport: Area): RenderTexture {
    const width = Math.max(1, Math.round(viewport.width));
    const height = Math.max(1, Math.round(viewport.height));
    const [first] = this.pictures;
    if (first?.width !== width || first.height !== height) this.dropPictures();
    this.effects.forEach((_, i) => {
      // only the scene's own picture needs smooth edges
      this.pictures[i] ??= new RenderTexture(width, height, i === 0);
    });
    return this.pictures[0]!;
  }

  _finish(viewport: Area, target: RenderTexture | null): void {
    this.effects.forEach((effect, i) => {
      const picture = this.pictures[i]!;
      const next = i === this.effects.length - 1 ? target : this.pictures[i + 1]!;
      effect.prepare(picture);
      if (next) device.openTarget(next.target, false);
      else device.begin(false);
      device.enter(next ? { x: 0, y: 0, width: next.width, height: next.height } : device.areaOf(viewport));
      effect.show(picture);
      if (next) device.closeTarget();
      else device.end();
    });
  }

  destroy(): void {
    this.dropPictures();
    for (const effect of this.effects) effect.destroy();
    this.effects.length = 0;
  }

  private dropPictures(): void {
    for (const picture of this.pictures) picture.destroy();
    this.pictures.length = 0;
  }
}
