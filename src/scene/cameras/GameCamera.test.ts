import { expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Paramas } from '#core/run/Paramas';
import { Setting, SettingCache } from '#rules/player/SettingCache';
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

test('the glow goes and comes with the setting, as the map wants it; a slow device never sees it again', () => {
  Paramas.bloom = true;
  const camera = new GameCamera();
  Cache.setting = new SettingCache();
  const glows = (isOn: boolean): number | undefined => {
    Cache.setting.setIsDone(Setting.HighQuality, isOn);
    Dispatcher.event(LocalEventName.SettingUpdate);
    return camera.sceneCamera.postProcess?.isActive ? camera.bloom?.intensity : undefined;
  };
  expect(glows(true)).toBe(5);
  camera.updateBloom(LOOK);
  expect([glows(false), glows(true)]).toEqual([undefined, 1.5]);
  Paramas.bloom = false;
  expect([glows(false), glows(true)]).toEqual([undefined, undefined]);
});
