/** The cells of the effect sheet, row by row. */
export const SPRITES = [
  'glow',
  'spark',
  'smoke',
  'ring',
  'star',
  'slash',
  'bolt',
  'rune',
  'flame',
  'shard',
  'plus',
  'wave',
  'ray',
  'bubble',
  'feather',
  'scratch',
] as const;
export type Sprite = (typeof SPRITES)[number];
