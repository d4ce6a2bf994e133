/*
 * Drives one figure by hand through blow, forming, fall and rise, and reads the result from the
 * shader values of its mesh and from the model's position.
 */
import { expect, test } from 'vitest';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { MeshSprite3D } from '#engine/world/scene/MeshSprite3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { Impression } from './Impression';

const STATE = Shader3D.propertyNameToID('u_FigureState');

test('a blow lights the figure up and throws it back, of many only some; who has fallen crumbles, and stands whole again', () => {
  const model = new Sprite3D();
  const body = model.addChild(new MeshSprite3D());
  const state = (): number[] => (body._render._shaderValues.values[STATE] as { toArray(): number[] }).toArray();
  const impression = new Impression();
  impression.wear(model, 'foe');
  expect(state()).toEqual([0, 0, 0, 0]);
  impression.hit(1);
  impression.pass(16);
  expect(state()[0]).toBeGreaterThan(0.3);
  expect(model.transform.localPositionZ).toBeLessThan(-0.3);
  impression.pass(500);
  // Adding 0 turns the -0 of a figure at rest into 0, which toEqual tells apart.
  expect([state()[0], model.transform.localPositionZ + 0]).toEqual([0, 0]);
  let lit = 0;
  // A blow of 0.5 counts only once the 700 ms of rest are over, so every 14th round. Each lights
  // two rounds above 0.1, with 0.31 and 0.17.
  for (let i = 0; i < 100; i++) {
    impression.hit(0.5);
    impression.pass(50);
    if (state()[0]! > 0.1) lit++;
  }
  expect(lit).toBeGreaterThan(5);
  expect(lit).toBeLessThan(40);
  impression.form();
  expect(state()[1]).toBe(1);
  impression.pass(5000);
  expect(state()[1]).toBe(0);
  impression.fall();
  impression.pass(5000);
  expect(state()[1]).toBe(1);
  impression.rise();
  expect(state()[1]).toBe(0);
});
