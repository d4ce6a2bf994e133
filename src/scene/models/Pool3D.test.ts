/*
 * Checks how Pool3D shares, keeps and frees models, partly through ObjectBase. Files come from a
 * fake loader and time from a mocked performance.now, so expiry needs no waiting. The pool is
 * static and carries over between tests, which is why each uses urls of its own.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { FightTimer } from '../FightTimer';
import { ObjectBase } from './ObjectBase';
import { Pool3D } from './Pool3D';

/** Long enough for a sweep, and for what it has found. */
const check = (): void => {
  // Each call counts 5 frames and a sweep comes every 30, so 12 calls hold two sweeps wherever the
  // counter stood.
  for (let i = 0; i < 12; i++) Pool3D.check();
};
/**
 * A timeout runs after pending promise callbacks, so the loader's result has reached the pool by
 * then.
 */
const arrived = (): Promise<void> => new Promise((done) => setTimeout(done));
let files: Map<string, Sprite3D>;

beforeEach(() => {
  files = new Map();
  vi.spyOn(WorldLoader, 'load').mockImplementation(async (url) => {
    if (url === 'missing') throw new Error('404');
    // Pool3D.remove finds the template by the model's url.
    const model = Object.assign(new Sprite3D(url), { url });
    files.set(url, model);
    return model as never;
  });
});

test('a file goes some time after the last who wanted it, also when it came too late for anybody', async () => {
  const [stays, leaves] = [new ObjectBase(), new ObjectBase()];
  stays.load('shown');
  leaves.load('late');
  // Disposed before the file arrives, so no copy is made and the file's own deadline counts.
  leaves.dispose();
  await arrived();
  const soon = performance.now() + Pool3D.destroyTime + 1;
  Pool3D.check();
  expect([...files.values()].map(({ destroyed }) => destroyed)).toEqual([false, false]);
  vi.spyOn(performance, 'now').mockReturnValue(soon);
  check();
  expect([files.get('shown')!.destroyed, files.get('late')!.destroyed]).toEqual([false, true]);
  stays.dispose();
  // The copy became idle at the mocked time `soon`, so it expires at soon + destroyTime. As soon
  // is larger than destroyTime, twice soon is past that.
  vi.mocked(performance.now).mockReturnValue(2 * soon);
  check();
  expect(files.get('shown')!.destroyed).toBe(true);
  vi.mocked(performance.now).mockRestore();
});

test('the light behind a skill is there at once, however long ago it was last seen', async () => {
  Pool3D.undestroyList.add('light');
  const light = new ObjectBase();
  light.load('light');
  await arrived();
  light.dispose();
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 2 * Pool3D.destroyTime);
  // The idle copy is freed here, but the listed file stays and can be copied again.
  check();
  vi.mocked(performance.now).mockRestore();
  const come = vi.fn();
  Pool3D.get('light', () => true, come);
  // There is no await before this: a file that had to be loaded again would call back too late.
  expect(come).toHaveBeenCalledOnce();
});

test('whoever waits for a figure hears of it when it cannot be had', async () => {
  const figure = new ObjectBase();
  figure.onLoaded = vi.fn();
  figure.load('missing');
  await arrived();
  // The failure is told through callLater, so it needs a flush of the fight timer.
  FightTimer.timer.flush();
  expect(figure.onLoaded).toHaveBeenCalledOnce();
});

test('a file stays for those who use it; idle copies go one by one, the last one first', async () => {
  const models: Sprite3D[] = [];
  const get = (): void =>
    Pool3D.get(
      'crowd',
      () => true,
      (model) => models.push(model),
    );
  get();
  await arrived();
  for (let i = 0; i < 3; i++) get();
  const gone = (): boolean[] => models.map(({ destroyed }) => destroyed);
  Pool3D.remove(models[3]);
  // Only the returned copy is idle. Three of four remain in use, so the file has to stay.
  Pool3D.destroy('crowd');
  expect([gone(), files.get('crowd')!.destroyed]).toEqual([[false, false, false, true], false]);
  const now = performance.now();
  const clock = vi.spyOn(performance, 'now');
  for (const [i, model] of models.slice(0, 3).entries()) {
    // Deadlines one millisecond apart give the sweep an order to sort by.
    clock.mockReturnValue(now + i);
    Pool3D.remove(model);
  }
  clock.mockReturnValue(now + 2 * Pool3D.destroyTime);
  // The sweep may take several checks to come round, and the check that sweeps also frees the
  // first copy. The list is emptied from its end, so the latest deadline goes first.
  while (!gone()[2]) Pool3D.check();
  expect(gone()).toEqual([false, false, true, true]);
  Pool3D.check();
  expect(gone()).toEqual([false, true, true, true]);
  // The last copy takes the count to 0, and the file goes in the same check.
  Pool3D.check();
  expect([gone()[0], files.get('crowd')!.destroyed]).toEqual([true, true]);
  clock.mockRestore();
});

test('a figure that has gone lends its model to the next one', async () => {
  const models: Sprite3D[] = [];
  const get = (): void =>
    Pool3D.get(
      'guard',
      () => true,
      (model) => models.push(model),
    );
  get();
  await arrived();
  // The first model is still in use, so this makes a second copy; only the third request finds one
  // idle.
  get();
  Pool3D.remove(models[0]);
  get();
  expect([models.length, models[2] === models[0], models[1] === models[0]]).toEqual([3, true, false]);
});
