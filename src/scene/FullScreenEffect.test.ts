/*
 * Plays films made of bare nodes through `FullScreenEffect.showAll` and checks when the interface
 * is hidden and when it comes back. Loading, the skip button and the game scene are replaced, and
 * the page timer is advanced by hand, so that a check can fall between the end of a film and the
 * frame in which it leaves.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { FullScreenEffect } from './FullScreenEffect';
import { G } from './G';

const films = new Map<string, Sprite3D>();
/**
 * A timeout runs after the pending promise callbacks, which brings `showAll` past its loading.
 */
const settle = (): Promise<void> => new Promise((done) => setTimeout(done));

beforeEach(() => {
  // New nodes for each test, because a film destroys its model when it leaves.
  for (const name of ['gate', 'fall']) films.set(name, new Sprite3D(name)).get(name)!.addChild(new Sprite3D('place'));
  vi.spyOn(WorldLoader, 'load').mockImplementation(async (url) => films.get(url)! as never);
  vi.spyOn(WorldLoader, 'getRes').mockImplementation((url) => films.get(url) as never);
  vi.spyOn(FuiUtil, 'createObject').mockImplementation(() => {
    const button = new GObject();
    button.setSize(100, 50);
    return button as never;
  });
  G.sceneManager = { gameScene: { visible: true } } as never;
});
afterEach(() => vi.restoreAllMocks());

test('films follow one another and the next window without a glimpse of the game before; what they were given goes too', async () => {
  const star = new Sprite3D('star');
  const over = vi.fn();
  void FullScreenEffect.showAll(['gate', 'fall'], [1000, 500], [[], [{ name: 'place', node: star }]]).then(over);
  await settle();
  expect(root.visible).toBe(false);
  timer.advance(1000);
  timer.advance(16);
  // The first film leaves one frame after its end, when the second already covers the game, so the
  // interface stays hidden.
  expect([root.visible, films.get('gate')!.destroyed, star.parent?.parent?.name]).toEqual([false, true, 'fall']);
  timer.advance(500);
  expect(root.visible).toBe(false);
  await settle();
  expect(over).toHaveBeenCalled();
  timer.advance(16);
  expect([root.visible, star.destroyed]).toEqual([true, true]);
});

test('a press on the skip button ends all films, one beside it none', async () => {
  const over = vi.fn();
  void FullScreenEffect.showAll(['gate', 'fall'], [1000, 500]).then(over);
  await settle();
  const tap = (x: number, y: number): void => {
    stage.pointer('down', x, y);
    stage.pointer('up', x, y);
  };
  tap(100, 100);
  expect(root.visible).toBe(false);
  // On a stage of 720 by 1280 the button spans x 590 to 690 and y 1087 to 1137, so this press hits
  // it.
  tap(640, 1100);
  await settle();
  timer.advance(16);
  expect([root.visible, films.get('fall')!.scene]).toEqual([true, null]);
  expect(over).toHaveBeenCalled();
});
