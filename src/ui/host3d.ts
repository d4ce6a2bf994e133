import type { GObject } from '#engine/interface/GObject';

/** 3D models and effects over the objects of one component. The game scene brings the real one. */
export interface UI3DHost {
  addModel3d(url: string, parent: GObject, scale?: number, offsetX?: number, offsetY?: number): unknown;
  clearModel3d(): void;
  addEffect3d(
    name: string,
    parent: GObject,
    time?: number,
    offsetX?: number,
    offsetY?: number,
    repeat?: boolean,
  ): unknown;
  removeEffect3d(name: string, parent?: GObject): void;
  /** Puts the effects where their anchors are now. */
  refresh(): void;
  dispose(): void;
}

const nothing: UI3DHost = {
  addModel3d: () => null,
  clearModel3d() {},
  addEffect3d: () => null,
  removeEffect3d() {},
  refresh() {},
  dispose() {},
};

export const host3d = { create: (_owner: GObject): UI3DHost => nothing };
