/** What an entry of a picture list may say. */

import type { AnyLook } from '../figure/character';
import type { Mood as Face } from '../figure/face';
import type { Pose } from '../figure/pose';
import type { V3 } from '../geo/solid';
import type { Ground } from '../maps/grounds';
import type { Painting } from '../maps/Painting';
import type { Scenery } from '../maps/scenery';
import type { Recipe } from '../recipes/Recipe';
import type { Actor, Finish, SceneShot } from '../studio/scene';
import type { Air, MOODS } from './moods';

/** A hero by name, anybody from the cast, a thing or place from `props/`, a function that builds one, or somebody's looks. */
export type Who = string | ((s: Scenery) => void) | AnyLook;

export interface Role extends Omit<Actor, 'url' | 'at' | 'face' | 'bones' | 'hips'> {
  who: Who;
  at?: V3;
  face?: Face;
  /** Without the weapon. */
  bare?: boolean;
  /** Changes against the stance: where hands, hips and head are, as in `figure/pose.ts`. */
  pose?: Partial<Pose>;
}

type Side = 'left' | 'right' | 'top' | 'bottom';
type Spot = [x: number, y: number];
/** As in the studio, but what is left out gets the colours of the mood. */
export interface Touch extends Omit<Finish, 'calm' | 'halo' | 'motes' | 'glints' | 'near'> {
  /** Where captions will stand. */
  calm?: Side | NonNullable<Finish['calm']>;
  halo?: Spot | NonNullable<Finish['halo']>;
  motes?: number | Finish['motes'];
  glints?: Spot[] | Finish['glints'];
}

export interface Lamp {
  at: V3;
  colour?: string;
  /** Metres. */
  reach?: number;
  strength?: number;
}

export interface Photo {
  /** Of the control that shows it. */
  size: [width: number, height: number];
  /** Dots for each of the control's. */
  dots?: number;
  mood: keyof typeof MOODS | Air;
  actors: (Who | Role)[];
  lamps?: Lamp[];
  light?: V3;
  fog?: [near: number, far: number];
  /** A battle ground to stand on. */
  ground?: Ground;
  /** What is painted behind everything. */
  paint?: (p: Painting) => void;
  effects?: SceneShot['effects'];
  camera: SceneShot['camera'];
  finish?: Touch;
  /** Cut out: what isn't there is cut away, and the rest fills the control, or this share of it. */
  cut?: boolean | number;
  quality?: number;
}

/** By address below `assets/`, where `module/` goes without saying. */
export type Pictures = Record<string, Photo | Recipe>;
