/*
 * Draws a band behind a moving owner, as a strip of triangles that is rebuilt for each camera.
 * Once a device frame the owner's position may join a list of points, oldest first, and points
 * past their time leave it. _prepareRender then turns each point into two vertices, one on either
 * side of the path, and _render draws what was written last, so it counts on a _prepareRender that
 * returned true.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { BufferState } from '#engine/world/drawing/BufferState';
import { device } from '#engine/world/drawing/Device';
import { GeometryElement } from '#engine/world/drawing/GeometryElement';
import { BufferUsage } from '#engine/world/drawing/GraphicsBuffer';
import { IndexBuffer3D } from '#engine/world/drawing/IndexBuffer3D';
import { VertexBuffer3D } from '#engine/world/drawing/VertexBuffer3D';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import type { RenderContext } from '#engine/world/scene/RenderContext';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';

/** A longer way within a frame is a jump to another place: it leaves no trail. */
const JUMP = 50;
const MOST_POINTS = 64;
const FLOATS = 5;
const TRAIL = new VertexDeclaration([
  [VertexMesh.MESH_POSITION0, 3],
  [VertexMesh.MESH_TEXTURECOORDINATE0, 2],
]);
/**
 * These three vectors are shared by all trails and are overwritten on each use, so nothing may
 * keep a reference to them.
 */
const along = new Vector3();
const side = new Vector3();
const here = new Vector3();

interface Point {
  place: Vector3;
  born: number;
}

/** The band that something leaves behind on its way. */
export class TrailFilter extends GeometryElement {
  /** Seconds until a piece is gone. */
  time = 0.5;
  /** Metres between two pieces. */
  minVertexDistance = 0.1;
  widthMultiplier = 0.3;
  readonly _points: Point[] = [];
  /** Seconds since the trail began. */
  private now = 0;
  private frame = -1;
  _lastPosition = new Vector3();
  private readonly values = new Float32Array(MOST_POINTS * 2 * FLOATS);
  /**
   * The bytes are a view of the same memory as values, so numbers written there need no
   * conversion.
   */
  private readonly buffer = new VertexBuffer3D(TRAIL, new Uint8Array(this.values.buffer), BufferUsage.Dynamic);
  private readonly state = new BufferState(this.buffer, new IndexBuffer3D(stripIndices()));

  constructor(private readonly owner: Sprite3D) {
    super();
  }

  clear(): void {
    this._points.length = 0;
  }

  /** Once a frame: removes pieces that are too old, and adds new ones. */
  _update(seconds: number): void {
    this.now += seconds;
    here.copy(this.owner.transform.position);
    // Measured from the position of the last update, not from the last point. No point is added on
    // a jump; the next update starts the new band.
    const hasJumped = here.distanceTo(this._lastPosition) > JUMP;
    this._lastPosition.copy(here);
    if (hasJumped) {
      this.clear();
      return;
    }
    const { _points: points, now } = this;
    while (points.length && now - points[0]!.born > this.time) points.shift();
    const last = points.at(-1);
    // Without a last point this test is skipped, so an owner at rest still gets a fresh point once
    // the old ones have run out.
    if (last && last.place.distanceTo(here) < this.minVertexDistance) return;
    // The vertex array and the indices have room for 64 points, so the oldest goes even if it is
    // still young.
    if (points.length === MOST_POINTS) points.shift();
    // The clone is needed because here is overwritten by the next update.
    points.push({ place: here.clone(), born: now });
  }

  /** The band turns its broad side to the camera, and grows thinner with age. */
  override _prepareRender({ scene, cameraPosition }: RenderContext): boolean {
    // several cameras may draw the same frame
    if (this.frame !== device.frame) this._update(scene.timer.delta / 1000);
    this.frame = device.frame;
    const { _points: points, values } = this;
    if (points.length < 2) return false;
    points.forEach(({ place, born }, i) => {
      const age = (this.now - born) / this.time;
      // The direction runs from the point before to the point after; at both ends the point itself
      // takes the missing place.
      const next = points[Math.min(i + 1, points.length - 1)]!.place;
      const before = points[Math.max(i - 1, 0)]!.place;
      along.copy(next).sub(before);
      side.copy(cameraPosition).sub(place).cross(along).normalize();
      // Half the width goes to each side: with the usual values, a point 0.25 seconds old has age
      // 0.5 and reaches 0.3 * 0.5 / 2 = 0.075 to each side.
      side.multiplyScalar((this.widthMultiplier * (1 - age)) / 2);
      values.set([place.x + side.x, place.y + side.y, place.z + side.z, age, 0], i * 2 * FLOATS);
      values.set([place.x - side.x, place.y - side.y, place.z - side.z, age, 1], (i * 2 + 1) * FLOATS);
    });
    this.buffer.upload(points.length * 2 * TRAIL.vertexStride);
    return true;
  }

  override _render(): void {
    this.state.bind();
    // Three points make two pieces and thus 12 indices; shorter trails use just the beginning of
    // the index buffer.
    device.gl.drawElements(device.gl.TRIANGLES, (this._points.length - 1) * 6, device.gl.UNSIGNED_SHORT, 0);
  }

  override destroy(): void {
    super.destroy();
    this.state.destroy();
  }
}

/**
 * Point i owns vertices 2i and 2i + 1, so each piece shifts the pattern by 2: the second is 2, 3,
 * 4, 4, 3, 5. The last index is 62 * 2 + 3 = 127, the last of 128 vertices.
 */
function stripIndices(): Uint16Array<ArrayBuffer> {
  const piece = [0, 1, 2, 2, 1, 3];
  return Uint16Array.from({ length: (MOST_POINTS - 1) * 6 }, (_, i) => piece[i % 6]! + Math.floor(i / 6) * 2);
}
