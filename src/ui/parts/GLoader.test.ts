/*
 * Loading is replaced by promises that the tests answer by address, so a picture stays on its way
 * for as long as a test needs. The first tests follow a ground from its haze to the finished
 * picture. The last counts the errors logged for addresses inside packages.
 */
import { Texture } from 'pixi.js';
import { beforeAll, expect, test, vi } from 'vitest';
import { Framework } from '#core/device/Framework';
import type { GImage } from '#engine/interface/GImage';
import { PackageShelf } from '#engine/interface/PackageShelf';
import { loader } from '#engine/stage/Loader';
import { Tween } from '#engine/stage/Tween';
import { loadHazes } from '#ui/packages/hazes';
import { PackageManager } from '#ui/packages/PackageManager';
import { GLoader } from './GLoader';

const GROUND = 'assets/module/Arena/bg.jpg';
const answers = new Map<string, (file: unknown) => void>();
beforeAll(async () => {
  vi.spyOn(loader, 'load').mockImplementation((url) => new Promise((answer) => answers.set(url, answer as never)));
  const loading = loadHazes();
  // Eight digits are two colours, one above the other. Each digit is multiplied by 17, so '112f'
  // becomes 17, 17, 34 and an opacity of 255.
  answers.get('assets/module/hazes.data')!({ 'Arena/bg.jpg': '112f88cf' });
  await loading;
});

test.each([
  ['whole', undefined],
  ['with corners that keep their size', '1,1,1,1'],
])('a ground, %s, that is still on its way shows its colours, and comes out of them', async (_, margins) => {
  const ground = new GLoader();
  ground.scale9Grid = margins;
  ground.setSize(720, 1560);
  ground.url = GROUND;
  const [haze] = ground.display.children;
  expect(haze!.getLocalBounds()).toMatchObject({ width: 720, height: 1560 });
  answers.get(GROUND)!(new Texture({ source: Texture.WHITE.source }));
  // Lets the code that waits for the answered promise run first.
  await new Promise((done) => setTimeout(done));
  expect(ground.display.children).toEqual([haze, (ground.content as GImage).display]);
  // The picture lies over the haze and starts invisible; the haze goes once the fade is over.
  expect(ground.content!.alpha).toBe(0);
  Tween.advance(1000);
  expect(ground.display.children).toEqual([ground.content!.display]);
  expect(ground.content!.alpha).toBe(1);
});

test('whoever shows something else meanwhile keeps nothing of it', () => {
  const ground = new GLoader();
  ground.url = GROUND;
  ground.url = '';
  expect(ground.display.children).toEqual([]);
});

test.each([
  ['ui://Mail/envelope', 0],
  ['ui://mailmail7', 0],
  ['ui://Login/megaphone', 0],
  ['ui://nobody007', 1],
  ['ui://mailmail', 1],
])('whether %s leads nowhere: %i', (url, told) => {
  vi.spyOn(PackageManager, 'load').mockResolvedValue(false);
  const log = vi.spyOn(Framework, 'logError').mockReturnValue();
  // The spy is shared by all cases, so calls counted in earlier ones must go.
  log.mockClear();
  PackageShelf.byId.set('mailmail', { name: 'Mail', description: { items: {} } } as never);
  PackageShelf.byName.set('Login', { description: { items: {} } } as never);
  new GLoader().url = url;
  expect(log).toHaveBeenCalledTimes(told);
});
