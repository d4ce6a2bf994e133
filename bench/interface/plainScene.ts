/*
 * Copies a tree of interface objects into a tree of plain PixiJS objects, in two stages. `planOf`
 * walks the live objects once and notes positions, children and a function that makes each view.
 * `build` then follows the plan without looking at the interface objects, and can do so
 * repeatedly, with new views each time.
 */
import { Container, Graphics, NineSliceSprite, Sprite, Text } from 'pixi.js';
import { GComponent } from '#engine/interface/GComponent';
import { GImage } from '#engine/interface/GImage';
import type { GObject } from '#engine/interface/GObject';
import { GTextField } from '#engine/interface/GTextField';

/**
 * Everything that plain PixiJS needs to show the same screen. It is prepared in advance, so that only building the
 * scene is compared.
 */
export interface Plan {
  x: number;
  y: number;
  kids: Plan[];
  make: () => Container;
  /** Size of the mask that cuts off the children. */
  clip?: [width: number, height: number];
}

export function planOf(object: GObject): Plan {
  const { x, y } = object.display;
  const plan: Plan = { x, y, kids: [], make: () => new Container() };
  if (object instanceof GComponent) {
    // A hidden child is left out with everything below it.
    plan.kids = object.children.filter((child) => child.visible).map(planOf);
    if (object.clipped) plan.clip = [object.width, object.height];
  } else if (object instanceof GImage && object.skin) plan.make = pictureOf(object);
  else if (object instanceof GTextField && object.text) plan.make = textOf(object);
  return plan;
}

export function build(plan: Plan): Container {
  const view = plan.make();
  view.position.set(plan.x, plan.y);
  for (const kid of plan.kids) view.addChild(build(kid));
  // The mask is a child of the view itself, so it moves and scales with it.
  if (plan.clip) view.mask = view.addChild(new Graphics().rect(0, 0, ...plan.clip).fill(0));
  return view;
}

function pictureOf({ skin, width, height, color }: GImage): () => Container {
  const { texture, slice } = skin!;
  return () => {
    if (!slice) return Object.assign(new Sprite(texture), { width, height, tint: color });
    // The borders come in the order left, top, right, bottom.
    const [leftWidth, topHeight, rightWidth, bottomHeight] = slice;
    return new NineSliceSprite({ texture, leftWidth, topHeight, rightWidth, bottomHeight, width, height, tint: color });
  };
}

/**
 * PixiJS centres a stroke on the outline, so only half of it lies outside the letter; a stroke of
 * 2 therefore becomes a width of 4.
 */
export const textOf =
  ({ text, style, color }: GTextField): (() => Text) =>
  () =>
    new Text({
      text,
      style: {
        fontFamily: style.font,
        fontSize: style.size,
        fill: color,
        ...(style.stroke && { stroke: { width: style.stroke * 2, color: style.strokeColor ?? '#000000' } }),
      },
    });
