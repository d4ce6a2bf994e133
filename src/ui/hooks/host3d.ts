import type { Vector3 } from 'three/src/math/Vector3.js';
import type { GObject } from '#engine/interface/GObject';
import type { Timer } from '#engine/stage/Timer';
import type { ListRenderer } from '#ui/parts/ListRenderer';

/** How much larger than usual an effect is. */
export interface EffectSize {
  wide: number;
  high: number;
}

/** Shows 3D models and effects over the parts of a component. The 3D library's script sets the real one. */
export interface UI3DHost {
  readonly model3d?: unknown;
  addModel3d(
    url: string,
    parent: GObject,
    scale?: number,
    offsetX?: number,
    offsetY?: number,
    isNeedRotate?: boolean,
    cameraRotation?: Vector3,
  ): unknown;
  resetModelPos(parent: GObject, offsetX?: number, offsetY?: number): void;
  clearModel3d(): void;
  /** `clock` measures its time; without one it is the page's. */
  addEffect3d(
    name: string,
    parent: GObject,
    time?: number,
    offsetX?: number,
    offsetY?: number,
    repeat?: boolean,
    clock?: Timer,
  ): unknown;
  /** On something in a row of a list. */
  addEffect3d2(
    name: string,
    parent: GObject,
    item: ListRenderer,
    time?: number,
    offsetX?: number,
    offsetY?: number,
    scale?: number | EffectSize,
  ): unknown;
  /** `place` is the anchor or the row; without one the first of that name is meant. */
  removeEffect3d(name: string, place?: GObject): void;
  hideEffect3d(name?: string, place?: GObject): void;
  showEffect3d(name?: string, place?: GObject): void;
  resetEffect3dParent(name: string, parent: GObject, offsetX?: number, offsetY?: number): void;
  clearAllEffect(): void;
  /** Moves the effects to their anchors. */
  resetEffectPos(): void;
  dispose(): void;
}

const nothing: UI3DHost = {
  addModel3d: () => null,
  resetModelPos() {},
  clearModel3d() {},
  addEffect3d: () => null,
  addEffect3d2: () => null,
  removeEffect3d() {},
  hideEffect3d() {},
  showEffect3d() {},
  resetEffect3dParent() {},
  clearAllEffect() {},
  resetEffectPos() {},
  dispose() {},
};

export const host3d = {
  /** The first screens have their effects whatever the operator wants for the game: then `isSeen` is true. */
  create: (_owner: GObject, _isSeen?: boolean): UI3DHost => nothing,
};
