import { Texture } from 'pixi.js';
import { beforeEach, expect, test, vi } from 'vitest';
import { root } from '#engine/interface/GRoot';
import { loader } from '#engine/stage/Loader';
import { stage } from '#engine/stage/Stage';
import { GComponent } from '#ui/parts/GComponent';
import { GLoader } from '#ui/parts/GLoader';
import { leaveOutCovered } from './covers';
import { LayerManager } from './LayerManager';

LayerManager.init();
vi.spyOn(loader, 'getRes').mockReturnValue(new Texture({ source: Texture.WHITE.source }));

/** A screen with a picture as its ground. */
function open(layer: GComponent, url: string): { view: GComponent; ground: GLoader } {
  const [view, ground] = [new GComponent(), new GLoader()];
  ground.fill = 'stretch';
  ground.setSize(root.width, root.height);
  ground.url = url;
  view.addChild(ground);
  layer.addChild(view);
  return { view, ground };
}
const { UI_Home, UI_Main, UI_Popup, Loading, Game_Scene } = LayerManager;
const isDrawn = ({ display }: GComponent): boolean => display.renderable && display.parent!.renderable;

let home: GComponent;
beforeEach(() => {
  for (const layer of [UI_Home, UI_Main, UI_Popup, Loading]) layer.removeChildren();
  stage.isOpen = false;
  stage.fit(720, 1280);
  home = open(UI_Home, 'home.png').view;
});

test('what lies wholly behind the ground of a screen is drawn again in the frame in which that screen goes', () => {
  const below = open(UI_Main, 'below.png').view;
  const { view } = open(UI_Main, 'ground.jpg?v=1');
  const above = open(UI_Popup, 'window.png').view;
  leaveOutCovered();
  expect([Game_Scene.renderable, ...[home, below, view, above].map(isDrawn)]).toEqual([
    false,
    false,
    false,
    true,
    true,
  ]);
  view.removeFromParent();
  leaveOutCovered();
  expect([Game_Scene.renderable, ...[home, below, above].map(isDrawn)]).toEqual([true, true, true, true]);
});

test.each<[why: string, layer: GComponent, url: string, change?: (screen: ReturnType<typeof open>) => void]>([
  ['a picture may have transparent places', UI_Main, 'ground.png'],
  ['what a loading picture covers is to be ready when it goes', Loading, 'ground.jpg'],
  ['it comes out of its haze', UI_Main, 'ground.jpg', ({ ground }) => Object.assign(ground.content!, { alpha: 0.9 })],
  ['the screen still slides in', UI_Main, 'ground.jpg', ({ view }) => view.setXY(3, 0)],
  ['the screen still grows', UI_Main, 'ground.jpg', ({ view }) => view.setScale(0.99, 0.99)],
  ['the page is higher than the picture', UI_Main, 'ground.jpg', () => stage.fit(720, 1400)],
  ['the picture is hidden', UI_Main, 'ground.jpg', ({ ground }) => Object.assign(ground, { visible: false })],
  [
    'the 3D world fills the sides of a wide page',
    UI_Main,
    'ground.jpg',
    () => {
      stage.fit(1600, 900);
      stage.isOpen = true;
    },
  ],
])('all is drawn while %s', (_why, layer, url, change) => {
  change?.(open(layer, url));
  leaveOutCovered();
  expect([Game_Scene.renderable, isDrawn(home)]).toEqual([true, true]);
});
