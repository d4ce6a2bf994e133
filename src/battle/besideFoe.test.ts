/*
 * Checks the place that besideFoe picks for a strike when one of three fighters is a broad boss.
 * The fighters are plain sprites, and the shared G gets a scene that holds just the camera's
 * right, which besideFoe reads; the former scene manager is put back at the end.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { G } from '#scene/G';
import type { SceneManager } from '#scene/SceneManager';
import { besideFoe } from './besideFoe';

const { sceneManager } = G;
beforeAll(() => {
  G.sceneManager = { gameScene: { poses: { right: new Vector3(-1, 0, 0) } } } as unknown as SceneManager;
});
afterAll(() => {
  G.sceneManager = sceneManager;
});

function fighterAt(x: number, z: number, reach?: number): HeadObject {
  const fighter = Object.assign(new Sprite3D(), { isStanding: true, isBoss: !!reach, reach });
  fighter.transform.position = new Vector3(x, 0, z);
  return fighter as unknown as HeadObject;
}

test('nobody stands under a broad boss: neither who strikes him or his neighbour, nor whom he strikes', () => {
  const boss = fighterAt(1.5, 9, 6.6);
  const neighbour = fighterAt(-1.5, 9);
  const hero = fighterAt(-1.5, 3);
  const all = [boss, neighbour, hero];
  const middle = boss.transform.position;
  // The boss reaches 6.6 * 0.66 = 4.356 metres. Each cell is 3 metres from the foe, within FAR, so
  // returning it unchanged would fail here.
  expect(besideFoe(hero, boss, all, new Vector3(1.5, 0, 6)).distanceTo(middle)).toBeGreaterThan(4);
  expect(besideFoe(hero, neighbour, all, new Vector3(-1.5, 0, 6)).distanceTo(middle)).toBeGreaterThan(3);
  expect(besideFoe(boss, hero, all, new Vector3(-1.5, 0, 6)).distanceTo(hero.transform.position)).toBeGreaterThan(4);
});
