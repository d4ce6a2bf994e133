/*
 * Runs the real PackageManager on mocked package loads, and checks how often files are asked for
 * and in what order sheets and events come. The manager's static sets outlast each test, so a
 * package that one test loads stays loaded for the next. The later tests therefore need packages
 * that earlier ones failed to load or never named. Fake timers let the pauses between tries pass
 * at once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PackageShelf } from '#engine/interface/PackageShelf';
import { UIPackage } from '#engine/interface/UIPackage';
import { loader } from '#engine/stage/Loader';
import { PackageManager } from './PackageManager';
import { PackageScreens } from './PackageScreens';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

// Home is resident and has no dependencies, so each try is one call: the first and the three from
// RETRIES make 4, while a lost file ends it after 1.
test.each([
  ['out of reach', false, 4],
  ['not on the server', true, 1],
])('a package that is %s is asked for so long', async (_, isLost, tries) => {
  const asked = vi.spyOn(UIPackage, 'load').mockResolvedValue(null);
  vi.spyOn(loader, 'isLost').mockReturnValue(isLost);
  const came = PackageManager.load(PackNameEnum.Home);
  await vi.runAllTimersAsync();
  expect([await came, asked.mock.calls.length]).toEqual([false, tries]);
});

test('screens that open at the same time fetch the package that they share once', async () => {
  const asked = vi.spyOn(UIPackage, 'load').mockResolvedValue(null);
  const came = [PackNameEnum.Mail, PackNameEnum.Friend].map((pkg) => PackageManager.load(pkg));
  // Both loads run as far as their fetch synchronously, so the calls can be counted before any
  // await; Friend gets the promise that Mail put into fetching.
  expect(asked.mock.calls.filter(([file]) => file.includes('Shared'))).toHaveLength(1);
  await vi.runAllTimersAsync();
  await Promise.all(came);
});

test('a screen waits for the later sheets of shared pictures that it shows, and a first battle does not', async () => {
  const asked: string[] = [];
  vi.spyOn(PackageScreens, 'load').mockResolvedValue(true);
  vi.spyOn(loader, 'loadAll').mockImplementation(async (items) => !!asked.push(...items.map(({ url }) => url)));
  vi.spyOn(UIPackage, 'load').mockImplementation(async (file) => {
    const name = /(\w+)\.bin/.exec(file)![1]!;
    // With early at 1, fetching Shared takes only Shared0.png. Friend names Shared in shows, so
    // loadWhole then slices from 1 and adds Shared1.png.
    const more = { Shared: { early: 1 }, Friend: { shows: ['Shared'] } }[name];
    return PackageShelf.add({ id: name, name, res: 1, atlases: [`${name}0.png`, `${name}1.png`], items: {}, ...more });
  });
  const sheets = async (pkg: PackNameEnum): Promise<string[]> => {
    await PackageManager.load(pkg);
    // Emptying the list lets the second call report only its own sheets.
    return asked.splice(0).map((url) => url.slice(url.lastIndexOf('/') + 1));
  };
  expect(await sheets(PackNameEnum.Copy)).toEqual(['Shared0.png', 'Copy0.png', 'Copy1.png']);
  expect(await sheets(PackNameEnum.Friend)).toEqual(['Friend0.png', 'Friend1.png', 'Shared1.png']);
});

test('a package is registered before what it needs, and only it is told as loaded', async () => {
  vi.spyOn(PackageScreens, 'load').mockResolvedValue(true);
  vi.spyOn(loader, 'loadAll').mockResolvedValue(true);
  vi.spyOn(UIPackage, 'load').mockImplementation(async (file) => {
    const name = /(\w+)\.bin/.exec(file)![1]!;
    return PackageShelf.add({ id: name, name, res: 1, atlases: [], items: {} });
  });
  const raised = vi.spyOn(Dispatcher, 'raise');
  const { Common, Num } = PackNameEnum;
  for (let i = 0; i < 2; i++) await PackageManager.load(Common);
  const { PackageExtensionReg: added, PackageLoaded: loaded } = LocalEventName;
  // The second load finds both packages in added, so it raises only PackageLoaded.
  expect(raised.mock.calls).toEqual([
    [added, Common],
    [added, Num],
    [loaded, Common],
    [loaded, Common],
  ]);
});
