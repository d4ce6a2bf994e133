import type { Vector3 } from 'three/src/math/Vector3.js';
import { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { stage } from '#engine/stage/Stage';
import { PerspectiveFilter } from './PerspectiveFilter';
import { PicturePlane } from './PicturePlane';

/** Draws a part of the interface as a picture that is turned in space. Its buttons still work. */
export class Render3d_2d extends GComponent {
  readonly plane = new PicturePlane();
  private filter?: PerspectiveFilter;

  /** The picture turns about the stage's top left; the offset is the vanishing point. */
  setValue(position: Vector3, rotation: Vector3, scale: Vector3, offset: { x: number; y: number }): void {
    if (!this.filter) {
      this.filter = new PerspectiveFilter();
      this.display.filters = [this.filter];
      stage.on('resize', this, this.onStageResize);
    }
    this.plane.setValue(position, rotation, scale, offset);
    this.onStageResize();
  }

  /** Converts presses to places on the flat picture. */
  override hit(x: number, y: number): GObject | null {
    if (!this.filter || !this.parent) return super.hit(x, y);
    const seen = this.parent.localToGlobal(x, y);
    const flat = this.plane.find(seen.x, seen.y);
    if (!flat) return null;
    const inParent = this.parent.globalToLocal(flat.x, flat.y);
    return super.hit(inParent.x, inParent.y);
  }

  override dispose(): void {
    stage.off('resize', this, this.onStageResize);
    super.dispose();
    this.filter?.destroy();
  }

  private onStageResize(): void {
    this.plane.onResize(stage.width, stage.height);
    stage.view.updateLocalTransform();
    this.filter!.show(this.plane._PVM, stage.view.localTransform, stage);
  }
}
