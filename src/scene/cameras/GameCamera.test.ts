/*
 * Follows the glow from its first values through a map's values to its removal, driven by the same
 * events that GameCamera listens to.
 */
import { expect, test } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Paramas } from '#core/run/Paramas';
import { GameCamera } from './GameCamera';

const LOOK = {
  intensity: 1500,
  threshold: 900,
  softKnee: 500,
  clamp: 3,
  diffusion: 4000,
  anamorphicRatio: 0,
  color: [1000, 1000, 1000, 1000],
};

test('maps glow as they want it, until the player or a slow device does without', () => {
  // Must be set before the camera is made, as the constructor decides whether there is a glow.
  Paramas.bloom = true;
  const camera = new GameCamera();
  const glow = (): (number | undefined)[] => {
    Dispatcher.raise(LocalEventName.BloomEffectUpdate, LOOK);
    return [camera.bloom?.intensity, camera.bloom?.clamp];
  };
  expect(camera.bloom?.intensity).toBe(5);
  // Intensity is given in thousandths, 1500 for 1.5, but clamp is taken as it is.
  expect(glow()).toEqual([1.5, 3]);
  Dispatcher.event(LocalEventName.FpsIsLow);
  expect(glow()).toEqual([undefined, undefined]);
  expect(camera.sceneCamera.postProcess).toBeNull();
});
