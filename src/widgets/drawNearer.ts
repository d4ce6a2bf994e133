import type { GObject } from '#engine/interface/GObject';
import { Tween } from '#engine/stage/Tween';

/** Up to this scale, by so much in a second. */
const NEAREST = 1.3;
const NEARER = 0.02;

/** Lets the picture of a story grow slowly as long as it stands, so that nothing is quite still. */
export function drawNearer(picture: GObject): void {
  const way = { scaleX: NEAREST, scaleY: NEAREST };
  Tween.to<GObject>(picture, way, ((NEAREST - picture.scaleX) / NEARER) * 1000);
}
