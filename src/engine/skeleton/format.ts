import type { EaseName } from '../stage/Ease';

/**
 * A 2D figure that moves: `<name>.json` with its sheet of parts beside it.
 *
 * - Places count in design units from the figure's origin, the ground between its feet: x to the right, y down.
 *   Angles are degrees, clockwise. Times are milliseconds.
 * - A bone stands in the space of its parent and carries its children along. Parents come first.
 * - A slot draws one part, hung on a bone; the first slot lies at the back. Another part may take its place while an
 *   animation plays: an open hand, closed eyes.
 * - A part is a picture of the sheet. A rigid one moves with its slot's bone. One with a `skin` bends: each of its
 *   corners follows the bones that it names.
 * - An animation says how bones differ from their rest. Turns and moves are added to it, scales multiplied.
 *
 * The smallest figure, a ball that hops:
 *
 *     {
 *       "width": 60, "height": 60, "sheet": "ball.png", "scale": 2,
 *       "parts": { "ball": { "frame": [0, 0, 120, 120], "y": -30 } },
 *       "bones": [{ "name": "body" }],
 *       "slots": [{ "name": "ball", "bone": "body", "part": "ball" }],
 *       "animations": {
 *         "hop": { "duration": 600, "bones": { "body": { "y": [[0, 0, "quadOut"], [300, -80, "quadIn"], [600, 0]] } } }
 *       }
 *     }
 */
export interface SkeletonFile {
  /** Size of the figure at rest; it stands above its origin, in the middle. */
  width: number;
  height: number;
  /** Picture file with all parts, beside this one. */
  sheet: string;
  /** Pixels of the sheet for each design unit; 1 if absent. */
  scale?: number;
  parts: Record<string, PartData>;
  bones: BoneData[];
  slots: SlotData[];
  /** The first one is what the figure does unless told otherwise. */
  animations: Record<string, AnimationData>;
}

/** Where a bone stands at rest, in its parent's space. */
export interface BoneData {
  name: string;
  parent?: string;
  x?: number;
  y?: number;
  rotation?: number;
  scaleX?: number;
  scaleY?: number;
}

export interface SlotData {
  name: string;
  bone: string;
  /** What it draws at rest; nothing if absent. */
  part?: string;
  alpha?: number;
  /** Lightens what lies beneath, for glows and flames. */
  glows?: boolean;
}

export interface PartData {
  /** Place on the sheet, in its pixels. */
  frame: [x: number, y: number, width: number, height: number];
  /** Middle of the picture in the space of the slot's bone, and its turn. */
  x?: number;
  y?: number;
  rotation?: number;
  skin?: SkinData;
}

/** A picture cut into triangles whose corners follow bones. */
export interface SkinData {
  /** Places of the corners on the picture, from 0 to 1: u, v, u, v ... */
  uvs: number[];
  /** Three corners for each triangle. */
  triangles: number[];
  /** For each corner the bones that pull it: the corner's place in that bone's space, and a share; shares sum to 1. */
  corners: [bone: string, x: number, y: number, share: number][][];
}

export interface AnimationData {
  duration: number;
  bones?: Record<string, Partial<Record<BoneChannel, Key[]>>>;
  slots?: Record<string, { alpha?: Key[]; part?: [time: number, part: string | null][] }>;
  /** Moments that the game wants to know of, such as the blow of an attack. */
  events?: [time: number, name: string][];
}

export type BoneChannel = 'x' | 'y' | 'rotation' | 'scaleX' | 'scaleY';

/** A value at a time, and how it moves on to the next one; evenly if absent. */
export type Key = [time: number, value: number, ease?: EaseName];
