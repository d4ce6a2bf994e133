/*
 * Checks when a SkeletonSprite loads, shows, replaces and frees its figure and sheet, and how
 * large it draws it. Requests are answered by a mocked fetch that notes each address in `asked`,
 * while sheetOf tells whether the loader still holds a sheet. Two clocks are at work: settled
 * waits in real time for promises, and timer.advance moves the engine's own time, on which the
 * delay before freeing textures runs.
 */
import { ImageSource, Texture } from 'pixi.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { root } from '../interface/GRoot';
import { loader } from '../stage/Loader';
import { timer } from '../stage/Timer';
import type { SkeletonFile } from './format';
import type { Skeleton } from './Skeleton';
import { SkeletonSprite } from './SkeletonSprite';
import { fetchSkeleton } from './SkeletonTemplate';

const settled = (): Promise<void> => new Promise((done) => setTimeout(done));
const sheetOf = (url: string): Texture | undefined => loader.getRes<Texture>(url);

/** Two figures share the sheet of heroes, the third has its own. */
const figure = (sheet: string): SkeletonFile => ({
  width: 100,
  height: 200,
  sheet,
  parts: { body: { frame: [0, 0, 10, 20] } },
  bones: [{ name: 'body' }],
  slots: [{ name: 'body', bone: 'body', part: 'body' }],
  animations: { idle: { duration: 100 } },
});
const files: Record<string, SkeletonFile> = {
  'spine/a.json': figure('../heroes.png'),
  'b.json': figure('heroes.png'),
  'c.json': figure('pet.png'),
};
/** Files that come only when told to. */
const slow = new Map<string, () => void>();
let asked: string[] = [];

beforeEach(() => {
  asked = [];
  loader.retryNum = 0;
  vi.spyOn(loader as unknown as { fetch(url: string): Promise<unknown> }, 'fetch').mockImplementation(async (url) => {
    asked.push(url);
    // The entry in `slow` is replaced by the function that ends this wait, so a test must look it
    // up again after the request has begun.
    if (slow.has(url)) await new Promise<void>((come) => slow.set(url, come));
    // Each request makes a new texture, so a sheet that was loaded again can't pass for the old
    // one.
    if (url.endsWith('.png')) return new Texture({ source: new ImageSource({ width: 10, height: 20 }) });
    if (!files[url]) throw new Error('404');
    return files[url];
  });
});
afterEach(() => {
  // Copied first, since disposing a child may change the list being walked.
  for (const child of [...root.children]) child.dispose();
  // Outlasts the 1000 ms of patience, so no pending cleanup reaches into the next test.
  timer.advance(5000);
  slow.clear();
  vi.restoreAllMocks();
});

function show(url: string): SkeletonSprite {
  const sprite = root.addChild(new SkeletonSprite());
  sprite.setSize(100, 100);
  sprite.url = url;
  return sprite;
}
const shown = (sprite: SkeletonSprite): Skeleton | undefined => sprite.display.children[0] as Skeleton | undefined;

test('a figure stands in its place and plays; away for a second, it gives its textures back until it returns', async () => {
  const sprite = show('spine/a.json');
  await settled();
  const first = shown(sprite)!;
  // The height decides: 100 / 200 gives 0.5, less than 100 / 100. The figure stands at the middle
  // of the lower edge.
  expect([first.playing, first.scale.x, first.x, first.y]).toEqual([true, 0.5, 50, 100]);

  // after a short absence the textures are still there, but the animation starts again
  sprite.removeFromParent();
  // One millisecond short of the patience. The cleanup still comes due later, but does nothing
  // because the sprite is back on the stage.
  timer.advance(999);
  root.addChild(sprite);
  await settled();
  timer.advance(5000);
  expect([shown(sprite) !== first, first.destroyed, asked]).toEqual([true, true, ['spine/a.json', 'heroes.png']]);

  const sheet = sheetOf('heroes.png')!;
  sprite.removeFromParent();
  timer.advance(1000);
  expect([shown(sprite), sheetOf('heroes.png'), sheet.destroyed]).toEqual([undefined, undefined, true]);
  root.addChild(sprite);
  await settled();
  // Only the sheet is requested again, not the description.
  expect([shown(sprite)!.playing, asked]).toEqual([true, ['spine/a.json', 'heroes.png', 'heroes.png']]);
});

test('figures that share a sheet keep it until the last of them goes', async () => {
  const sprites = [show('spine/a.json'), show('b.json'), show('b.json')];
  await settled();
  const sheet = sheetOf('heroes.png')!;
  // A new address lets go of the old sheet at once, whereas leaving the stage does so only after
  // the delay.
  sprites[0]!.url = 'c.json';
  sprites[1]!.removeFromParent();
  timer.advance(1000);
  await settled();
  expect([sheetOf('heroes.png'), shown(sprites[2]!)!.texture, sheet.destroyed]).toEqual([sheet, sheet, false]);
  sprites[2]!.dispose();
  expect([sheetOf('heroes.png'), sheet.destroyed]).toEqual([undefined, true]);
});

test('only the figure asked for last is shown, however late others come', async () => {
  slow.set('heroes.png', () => {});
  const sprite = show('spine/a.json');
  await settled();
  sprite.url = 'c.json';
  await settled();
  const pet = shown(sprite);
  const gone = show('b.json');
  await settled();
  gone.dispose();
  // By now one sprite has moved on to the pet and the other is disposed, so the late sheet must
  // neither replace the pet nor stay loaded.
  slow.get('heroes.png')!();
  await settled();
  expect([shown(sprite), pet!.texture, sheetOf('heroes.png')]).toEqual([pet, sheetOf('pet.png'), undefined]);
});

test('a figure that cannot be had leaves nobody else in its place, and is tried again when it comes back', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const sprite = show('spine/a.json');
  await settled();
  sprite.url = 'missing.json';
  await settled();
  expect([shown(sprite), sheetOf('heroes.png')]).toEqual([undefined, undefined]);
  expect(log).toHaveBeenCalledWith('加载骨骼动画出差', 'missing.json');
  // The setter ignores an unchanged address even after a failure, hence still a single logged
  // error.
  sprite.url = 'missing.json';
  await settled();
  expect(log).toHaveBeenCalledTimes(1);

  files['missing.json'] = files['c.json']!;
  // Coming back to the stage loads the address again without the setter, so the file added above
  // is found now.
  sprite.removeFromParent();
  root.addChild(sprite);
  await settled();
  expect(shown(sprite)!.playing).toBe(true);
});

test('a figure that came while nobody could see it frees its textures too', async () => {
  const sprite = new SkeletonSprite();
  sprite.url = 'c.json';
  await settled();
  expect(sheetOf('pet.png')).toBeDefined();
  // The sprite never left the stage because it was never on it; the countdown began when its
  // figure was complete.
  timer.advance(1000);
  expect(sheetOf('pet.png')).toBeUndefined();
  sprite.dispose();
});

test('a figure that was fetched before stands there at once', async () => {
  await fetchSkeleton('c.json', 2);
  // Forgets the requests of the fetch above, so that only those of the sprite would count.
  asked = [];
  const sprite = show('c.json');
  await settled();
  expect(shown(sprite)).toBeDefined();
  expect(asked).toEqual([]);
});

test('wings and weapons make nobody small: heads are about equally high', async () => {
  const somebody = (width: number, height: number, head: number): SkeletonFile => ({
    ...figure('pet.png'),
    width,
    height,
    bones: [{ name: 'body' }, { name: 'head', parent: 'body', y: -head }],
  });
  Object.assign(files, { 'slim.json': somebody(360, 720, 490), 'winged.json': somebody(560, 680, 400) });
  const figures = ['slim.json', 'winged.json'].map(show);
  await settled();
  // Both heads end up about 68 high. Slim is scaled by 100 / 720, and 490 times that is 68. Winged
  // is wider than 470, so it may grow from 100 / 680 = 0.147 up to 1.2 times that, 0.176; it needs
  // 68 / 400 = 0.170. Unenlarged, its head would reach only 59, a ratio of 0.86.
  const [slim, winged] = figures.map((sprite) => shown(sprite)!.scale.y * shown(sprite)!.headHeight);
  expect(winged! / slim!).toBeGreaterThan(0.95);
});
