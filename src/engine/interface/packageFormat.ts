import type { TextStyle } from '../stage/textLayout';
import type { Growth } from './GObject';
import type { TransitionStep } from './Transition';

/** What the panel compiler writes into a package file. Short keys: every screen has hundreds of them. */
export type Properties = Record<string, unknown>;
type ControllerPages = [name: string, pages: string[]];

export interface ChildDescription {
  /** Kind of object, and its name. */
  k: string;
  n?: string;
  /** Place and size. */
  b: [x: number, y: number, width: number, height: number];
  /** Growth with the parent. */
  r?: Growth;
  /** Address of the component it is made of, or of a list's items. */
  u?: string;
  /** Properties set once it is built. */
  p?: Properties;
  /** Pages on which it shows, and what differs on which page. */
  on?: [controller: string, pages: number[]][];
  st?: [controller: string, pages: Record<number, Properties>][];
  /** Children and controllers of its own. */
  kids?: ChildDescription[];
  c?: ControllerPages[];
  /** The page for which a button stands. */
  page?: [controller: string, page: number];
  flow?: [
    column: boolean,
    gap: number,
    align: number,
    fits: boolean,
    before?: number,
    after?: number,
    grounds?: number,
  ];
  /** What a text says in previews; in the game code writes it. True for parts that only previews show before code does. */
  eg?: string | true;
  /** How many items a list shows in previews. */
  s?: number;
  /** These items also exist in the game, with these titles; others are samples for previews. */
  own?: true | string[];
  /** Properties of children of the component it is made of. */
  sub?: Record<string, Properties>;
}

export interface ComponentDescription {
  t: 'comp';
  k: string;
  w: number;
  h: number;
  c?: ControllerPages[];
  kids: ChildDescription[];
  tr?: Record<string, TransitionStep[]>;
  p?: Properties;
}
export interface ImageDescription {
  t: 'image';
  /** Sheet and frame on it. */
  a: number;
  f: [x: number, y: number, width: number, height: number];
  s?: [left: number, top: number, right: number, bottom: number];
}
export interface ClipDescription {
  t: 'clip';
  w: number;
  h: number;
  /** How many there are, and how long each stays. */
  frames: number;
  ms: number;
  layers: {
    /** Picture, place and size. */
    u: string;
    b: [x: number, y: number, width: number, height: number];
    /** Values through which a property runs in all frames. */
    moves: ['alpha' | 'scale' | 'rotation', number[]][];
  }[];
}
export interface FontDescription {
  t: 'font';
  style: Partial<TextStyle>;
}
export type ItemDescription = (ComponentDescription | ImageDescription | ClipDescription | FontDescription) & {
  /** Short id by which the game addresses some items. */
  id?: string;
};

export interface PackageDescription {
  id: string;
  name: string;
  /** Pixels of the sheets for each design unit. */
  res: number;
  atlases: string[];
  /** How many sheets the first fight needs, where others may come later. */
  early?: number;
  /** Packages on whose later sheets this one shows pictures. */
  shows?: string[];
  items: Record<string, ItemDescription>;
}
