/*
 * Drives the release of pictures and packages with a fake clock, and records what would be freed
 * instead of freeing it. Uses and releases are reported to `AssetsManager`, time is moved on, and
 * a check is run by hand.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { screen } from '#engine/screen';
import { loader } from '#engine/stage/Loader';
import { AssetsManager } from './AssetsManager';
import { PackageManager } from './PackageManager';

let freed: string[] = [];
beforeEach(() => {
  freed = [];
  vi.useFakeTimers();
  vi.spyOn(loader, 'clearRes').mockImplementation((url) => void freed.push(url));
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});
/**
 * Returns everything freed since the test began, not just by this check, so expected lists grow
 * from call to call.
 */
const wait = (milliseconds: number): string[] => {
  vi.advanceTimersByTime(milliseconds);
  AssetsManager.check();
  return freed;
};

test('a picture goes half a minute after its last user', () => {
  // The last two urls are released like the others, yet never turn up among the freed ones.
  for (const url of ['a.png', 'a.png', 'b.png', 'ui://Common/a', 'assets/module/Common/itemColor/color_3.png']) {
    AssetsManager.putImage(url, true);
    AssetsManager.putImage(url, false);
  }
  AssetsManager.putImage('a.png', true);
  // releasing more often than using has no effect
  AssetsManager.putImage('c.png', false);
  // Exactly 30,000 ms is not enough; one more millisecond is.
  expect(wait(30_000)).toEqual([]);
  expect(wait(1)).toEqual(['b.png']);
  AssetsManager.putImage('a.png', false);
  expect(wait(30_001)).toEqual(['b.png', 'a.png']);
});

test('when memory runs short, unused packages go at once, and unused pictures if that was not enough', () => {
  const renderer = { texture: { managedTextures: [] as unknown[] } };
  const fill = (sheets: number): void => {
    // The limit lies between the two fillings used here: 30 sheets of 2048 by 2048 leave unused
    // pictures alone, 40 do not. The leading null checks that gaps in the list do no harm.
    renderer.texture.managedTextures = [null, ...Array(sheets).fill({ pixelWidth: 2048, pixelHeight: 2048 })];
  };
  Object.assign(screen, { renderer });
  const free = vi.spyOn(PackageManager, 'destroyPackage').mockImplementation(() => fill(30));
  for (const isOpen of [true, false]) AssetsManager.putPkg(PackNameEnum.Mail, isOpen);
  AssetsManager.putImage('used.png', true);
  AssetsManager.putImage('unused.png', true);
  AssetsManager.putImage('unused.png', false);
  expect(wait(10)).toEqual([]);
  fill(40);
  // Destroying the package brings the filling down to 30, which spares the picture. At the next 40
  // no unused package is left, so the picture goes.
  expect([wait(10), free.mock.calls]).toEqual([[], [[PackNameEnum.Mail]]]);
  fill(40);
  expect(wait(10)).toEqual(['unused.png']);
});

test('a picture that a moving figure shows too outlives its last other user', () => {
  loader.hold('hero.png');
  AssetsManager.putImage('hero.png', true);
  AssetsManager.putImage('hero.png', false);
  expect(wait(30_001)).toEqual([]);
  loader.letGo('hero.png');
  // Letting go frees it at once, without another check.
  expect(freed).toEqual(['hero.png']);
});

test('a window frees its package when it has closed, but the picker of expressions leaves those in the chat', () => {
  const free = vi.spyOn(PackageManager, 'destroyPackage').mockReturnValue();
  const { Mail, MCExpression } = PackNameEnum;
  for (const isOpen of [true, false]) for (const each of [Mail, MCExpression]) AssetsManager.putPkg(each, isOpen);
  wait(60_001);
  expect(free.mock.calls).toEqual([[Mail]]);
});
