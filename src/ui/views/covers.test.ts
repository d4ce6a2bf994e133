/*
 * Checks which views and whether the 3D scene are drawn after `leaveOutCovered`, using real layers
 * and views with only the loading of pictures replaced. Each test starts from one home screen on
 * an emptied stage, opens further screens over it, and then reads the `renderable` flags. These
 * flags change only when `leaveOutCovered` runs, so the helpers call it before they read anything.
 */
import { Texture } from 'pixi.js';
import { beforeEach, expect, test, vi } from 'vitest';
import { GGraph } from '#engine/interface/GGraph';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { loader } from '#engine/stage/Loader';
import { stage } from '#engine/stage/Stage';
import { GComponent } from '#ui/parts/GComponent';
import { GLoader } from '#ui/parts/GLoader';
import { leaveOutCovered } from './covers';
import { LayerManager } from './LayerManager';

LayerManager.init();
// A picture counts as a ground only once it has content, so every url gets a texture at once.
vi.spyOn(loader, 'getRes').mockReturnValue(new Texture({ source: Texture.WHITE.source }));

/** How far grounds reach into the room beside a notch, and as far below the page. */
const BEYOND = 40;

/**
 * Stretching makes the content as large as the loader, and it is the content's edges that are
 * measured against the stage.
 */
function picture(url: string): GLoader {
  const ground = new GLoader();
  ground.fill = 'stretch';
  ground.url = url;
  return ground;
}
function surface(): GGraph {
  const ground = new GGraph();
  ground.color = '#0c1428';
  return ground;
}
/** A screen with a ground, which lies in a part of it. */
function open<Ground extends GObject>(layer: GComponent, ground: Ground): { view: GComponent; ground: Ground } {
  // The ground sits one level deeper than the view, so the search has to go down through a part
  // that is itself as large as the page.
  const [view, part] = [new GComponent(), new GComponent()];
  for (const each of [view, part]) each.setSize(root.width, root.height);
  // With a root 1280 high the ground is 1360 high and runs from -40 to 1320.
  ground.setSize(root.width, root.height + 2 * BEYOND);
  ground.setXY(0, -BEYOND);
  part.addChild(ground);
  view.addChild(part);
  layer.addChild(view);
  return { view, ground };
}
const { UI_Home, UI_Main, UI_Popup, Loading, Game_Scene } = LayerManager;

let home: GComponent;
/**
 * Home's png never counts as a ground, so any ground found lies above it: home and the 3D scene
 * must be left out or drawn together.
 */
const isAllDrawn = (): boolean => {
  leaveOutCovered();
  expect(home.display.renderable).toBe(Game_Scene.renderable);
  return Game_Scene.renderable;
};
// Layers and stage are shared by all tests, so grounds and sizes from the last one have to go. The
// stage is fitted before home opens, because `open` copies the root's size.
beforeEach(() => {
  for (const layer of [UI_Home, UI_Main, UI_Popup, Loading]) layer.removeChildren();
  stage.isOpen = false;
  stage.fit(720, 1280);
  home = open(UI_Home, picture('home.png')).view;
});

test('what lies wholly behind the ground of a screen is drawn again in the frame in which that screen goes', () => {
  const below = open(UI_Main, picture('below.jpg')).view;
  const { view } = open(UI_Main, picture('ground.jpg?v=1'));
  const above = open(UI_Popup, picture('window.png')).view;
  const drawn = (): boolean[] => {
    leaveOutCovered();
    return [Game_Scene, ...[home, below, view, above].map(({ display }) => display)].map((each) => each.renderable);
  };
  // The order is scene, home, below, view, above. The ground of `view` has index 2, so home at 0
  // and below at 1 are left out. The query after `.jpg` doesn't matter, and the png above hides
  // nothing.
  expect(drawn()).toEqual([false, false, false, true, true]);
  // Now `below` is the topmost ground. The removed view keeps its last flag, true, since only
  // views still on a layer get a new one.
  view.removeFromParent();
  expect(drawn()).toEqual([false, false, true, true, true]);
  below.removeFromParent();
  expect(drawn()).toEqual([true, true, true, true, true]);
});

test('a ground also hides the 3D world on phones whose sides have no even proportion', () => {
  stage.fit(375, 667);
  // An open stage alone doesn't bring the scene back; `stage.left` must be above 0 too.
  stage.isOpen = true;
  open(UI_Main, surface());
  expect(isAllDrawn()).toBe(false);
});

test('a ground covers what happens in the 3D world also on wide pages, where the sides are drawn', () => {
  stage.fit(1600, 900);
  stage.isOpen = true;
  // The order counts: `isAllDrawn` refreshes `isGameCovered` before the second entry reads it.
  expect([isAllDrawn(), LayerManager.isGameCovered]).toEqual([true, false]);
  open(UI_Main, surface());
  expect([isAllDrawn(), LayerManager.isGameCovered]).toEqual([true, true]);
});

// Grounds are made once, when the table is read; `change` runs after the screen has opened and
// spoils one condition for covering.
test.each<[why: string, layer: GComponent, ground: GObject, change?: (screen: ReturnType<typeof open>) => void]>([
  ['a picture may have transparent places', UI_Main, picture('ground.png')],
  ['what a loading picture covers is to be ready when it goes', Loading, picture('ground.jpg')],
  [
    'it comes out of its haze',
    UI_Main,
    picture('ground.jpg'),
    ({ ground }) => Object.assign((ground as GLoader).content!, { alpha: 0.9 }),
  ],
  ['a surface lets the light through', UI_Main, surface(), ({ ground }) => Object.assign(ground, { alpha: 0.8 })],
  [
    'a surface has a gap',
    UI_Main,
    surface(),
    ({ ground }) => Object.assign(ground, { hole: { x: 9, y: 9, width: 9, height: 9 } }),
  ],
  ['the screen still slides in', UI_Main, surface(), ({ view }) => view.setXY(3, 0)],
  ['the screen still grows', UI_Main, surface(), ({ view }) => view.setScale(0.9, 0.9)],
  ['the page is higher than the ground', UI_Main, surface(), () => stage.fit(720, 1400)],
  ['the ground is hidden', UI_Main, surface(), ({ ground }) => Object.assign(ground, { visible: false })],
  [
    'the 3D world fills the sides of a wide page',
    UI_Main,
    surface(),
    () => {
      stage.fit(1600, 900);
      stage.isOpen = true;
    },
  ],
])('all is drawn while %s', (_why, layer, ground, change) => {
  change?.(open(layer, ground));
  expect(isAllDrawn()).toBe(true);
});
