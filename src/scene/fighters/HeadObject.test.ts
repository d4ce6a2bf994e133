/*
 * Checks that a fighter who arrives dead gets the life bar back through revive, with the model
 * loader replaced by an empty figure.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { expect, test, vi } from 'vitest';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { Hero } from './Hero';

test('whoever is revived has life and name over the head again', () => {
  vi.spyOn(WorldLoader, 'load').mockImplementation(async () => new Sprite3D() as never);
  const hero = new Hero();
  // Sets both flags; death clears only isShowHp, so the name's flag lasts.
  hero.objVisible = true;
  hero.initHp(0, 100);
  expect([hero.isDead, hero.isShowHp]).toEqual([true, false]);
  hero.revive(40, new Vector3());
  expect([hero.isDead, hero.hp, hero.isShowHp, hero.isShowName]).toEqual([false, 40, true, true]);
  hero.dispose();
});
