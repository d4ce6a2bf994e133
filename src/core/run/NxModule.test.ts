/*
 * Checks how classes are found by name, with and without a host that replaces them, and when a
 * repeated name is reported.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from './globals';
import { NxModule } from './NxModule';

// The switch and the host are shared state and are put back; registered classes stay, so each test
// needs names of its own.
afterEach(() => {
  NxModule.openHot = false;
  page.hotReload = undefined;
  vi.restoreAllMocks();
});

test('a host brings newer classes only where that is switched on, and the old ones stay', () => {
  class Old {}
  class Newer {}
  NxModule.setNxModuel('Old', Old);
  let isNewer = true;
  page.hotReload = { has: (name, module) => isNewer && name === 'Old' && module === 'Game', get: () => Newer };
  expect(NxModule.get('Old')).toBe(Old);
  NxModule.openHot = true;
  expect([NxModule.get('Old'), NxModule.get('Other')]).toEqual([Newer, undefined]);
  // Lookup never stores the host's class, so the registered one shows again once the host has
  // nothing newer.
  isNewer = false;
  expect(NxModule.get('Old')).toBe(Old);
});

test('two classes of one name are told to developers', () => {
  const told = vi.spyOn(console, 'error').mockReturnValue();
  class Twice {}
  NxModule.offer([Twice]);
  NxModule.offer([Twice]);
  expect(told).not.toHaveBeenCalled();
  NxModule.offer({ Twice: class {} });
  expect(told).toHaveBeenCalledExactlyOnceWith('Game出现重名文件，请修改文件名！', 'Twice');
});
