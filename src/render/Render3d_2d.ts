import { Rectangle } from 'pixi.js';
import type { Vector3 } from 'three/src/math/Vector3.js';
import { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { stage } from '#engine/stage/Stage';
import { PerspectiveFilter } from './PerspectiveFilter';
import { PicturePlane } from './PicturePlane';

/** A part of the interface drawn as a flat picture that is turned in space. Its buttons go on working. */
export class Render3d_2d extends GComponent {
  /** Distance at which the picture has its own size. */
  znear = 500;
  private plane: PicturePlane | null = null;
  private filter!: PerspectiveFilter;

  /** The picture turns about the stage's top left; lines run together at the offset. */
  setValue(position: Vector3, rotation: Vector3, scale: Vector3, offset: { x: number; y: number }): void {
    if (!this.plane) {
      this.plane = new PicturePlane();
      this.filter = new PerspectiveFilter();
      this.display.filters = [this.filter];
      stage.on('resize', this, this.onStageResize);
    }
    this.plane.place(position, rotation, scale, offset, this.znear);
    this.onStageResize();
  }

  /** Presses are taken back to where they would be on the flat picture. */
  override hit(x: number, y: number): GObject | null {
    if (!this.plane || !this.parent) return super.hit(x, y);
    const seen = this.parent.localToGlobal(x, y);
    const flat = this.plane.find(seen.x, seen.y);
    const inParent = this.parent.globalToLocal(flat.x, flat.y);
    return super.hit(inParent.x, inParent.y);
  }

  override dispose(): void {
    stage.off('resize', this, this.onStageResize);
    super.dispose();
  }

  private onStageResize(): void {
    stage.view.updateLocalTransform();
    const page = stage.view.localTransform;
    this.filter.show(this.plane!.toPicture, page);
    // the filter has to see the whole stage, whatever part of it the content covers now
    const corner = this.display.toLocal({ x: 0, y: 0 }, stage.view);
    this.display.filterArea = new Rectangle(corner.x, corner.y, stage.width, stage.height);
  }
}
