import { type Container, Matrix } from 'pixi.js';
import { GComponent } from '#engine/interface/GComponent';
import { GGraph } from '#engine/interface/GGraph';
import { GList } from '#engine/interface/GList';
import { GLoader } from '#engine/interface/GLoader';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { stage } from '#engine/stage/Stage';
import { LayerManager } from './LayerManager';

/** Page pixels by which rounding may shorten a ground. */
const ROUNDING = 0.5;
const matrix = new Matrix();

/**
 * Leaves out what lies wholly behind the ground of a screen: a photo or a plain surface that fills the page. Called before
 * each drawing, when nothing moves any more.
 */
export function leaveOutCovered(): void {
  const views = LayerManager.screens.flatMap(({ children }) => children);
  const ground = views.findLastIndex(hasGround);
  LayerManager.isGameCovered = ground >= 0;
  // on wide pages the 3D world is also seen at the stage's sides
  const top = stage.isOpen && stage.left > 0 ? -1 : ground;
  LayerManager.Game_Scene.renderable = top < 0;
  for (const [i, { display }] of views.entries()) display.renderable = i >= top;
}

function hasGround(part: GObject): boolean {
  if (!part.display.visible || part.width < root.width || part.height < root.height) return false;
  // lists make their late rows when they are asked for their children
  if (part instanceof GComponent) return !(part instanceof GList) && part.children.some(hasGround);
  if (part instanceof GGraph) return part.isSolid && fillsStage(part);
  // other pictures may have transparent places
  return part instanceof GLoader && /\.jpg\b/.test(part.url) && !!part.content && fillsStage(part.content);
}

function fillsStage({ display, width, height }: GObject): boolean {
  for (let part: Container | null = display; part !== stage.view; part = part.parent)
    if (!part?.visible || part.alpha < 1 || part.effects?.length) return false;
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
