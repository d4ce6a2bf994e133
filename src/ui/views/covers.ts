import { type Container, Matrix } from 'pixi.js';
import type { GObject } from '#engine/interface/GObject';
import { stage } from '#engine/stage/Stage';
import { photos } from '#ui/parts/GLoader';
import { LayerManager } from './LayerManager';

/** Page pixels by which rounding may shorten a picture. */
const ROUNDING = 0.5;
const matrix = new Matrix();
let left = new Set<Container>();

/** Leaves out what lies wholly behind the ground of a screen. Called before each drawing, when nothing moves any more. */
export function leaveOutCovered(): void {
  const covered = new Set<Container>();
  // on wide pages the 3D world is also seen at the sides
  if (!stage.isOpen || stage.reach <= 1)
    for (const photo of photos)
      if (photo.content && fillsStage(photo.content)) for (const each of behind(photo)) covered.add(each);
  for (const each of left) if (!covered.has(each) && !each.destroyed) each.renderable = true;
  for (const each of covered) each.renderable = false;
  left = covered;
}

function fillsStage({ display, width, height }: GObject): boolean {
  for (let part: Container | null = display; part !== stage.view; part = part.parent)
    if (!part?.visible || !part.renderable || part.alpha < 1 || part.effects?.length) return false;
  const { a, b, c, d, tx, ty } = display.getGlobalTransform(matrix, false);
  const [right, bottom] = [stage.left + stage.width * stage.scale, stage.top + stage.height * stage.scale];
  return (
    !b &&
    !c &&
    tx <= stage.left + ROUNDING &&
    ty <= stage.top + ROUNDING &&
    tx + a * width >= right - ROUNDING &&
    ty + d * height >= bottom - ROUNDING
  );
}

/** The 3D world, the layers below that of the picture, and the views below its own. */
function behind(photo: GObject): Container[] {
  let view = photo;
  while (view.parent && !LayerManager.screens.includes(view.parent)) view = view.parent;
  const layer = view.parent;
  // loading pictures cover what is to be ready when they go
  if (!layer) return [];
  const lower = LayerManager.screens.slice(0, LayerManager.screens.indexOf(layer));
  const before = layer.children.slice(0, layer.getChildIndex(view));
  return [LayerManager.Game_Scene, ...[...lower, ...before].map(({ display }) => display)];
}
