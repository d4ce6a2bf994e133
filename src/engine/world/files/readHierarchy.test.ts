/** Documents whose parts come late, come in pieces or never come. */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { loader } from '#engine/stage/Loader';
import { Material } from '#engine/world/materials/Material';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { loadInner, readHierarchy } from './readHierarchy';

/**
 * The same material is named twice, but must be asked for once.
 */
const MODEL = JSON.stringify({
  version: '02',
  data: {
    type: 'MeshSprite3D',
    props: { meshPath: 'body.part', materials: [{ path: 'skin.part' }, { path: 'skin.part' }] },
  },
});
const asked: string[] = [];
let answers: Record<string, (file: string | null) => void>;

beforeEach(() => {
  asked.length = 0;
  answers = {};
  loader.retryNum = 0;
  // Both types give a Material whatever the bytes are, so these tests are about loading alone.
  for (const type of ['MESH', 'MATERIAL']) {
    WorldLoader.register(type, async (url, loading) => {
      await WorldLoader.bytes(url, loading);
      return new Material();
    });
  }
  WorldLoader.register(
    'MODEL',
    async (url, loading) => {
      await readHierarchy(url, loading);
      return new Sprite3D();
    },
    'model',
  );
  // Each request stays open until the test settles it through answers, which puts the order of
  // arrival in the test's hands.
  vi.stubGlobal('fetch', (url: string) => {
    asked.push(url);
    return new Promise<Response>((settle) => {
      // The header promises 100 bytes whatever the real length is, and null stands for a missing
      // file.
      answers[url] = (file) =>
        settle(new Response(file, { status: file === null ? 404 : 200, headers: { 'content-length': '100' } }));
    });
  });
});
afterEach(() => vi.unstubAllGlobals());

/**
 * The address must have been asked for already, or there is no function to call. The short wait
 * lets the loads that follow from the answer begin.
 */
const answer = async (url: string, file: string | null): Promise<void> => {
  answers[url]!(file);
  await new Promise((done) => setTimeout(done, 5));
};

it('loads on without what is missing, tells it once, and never takes progress back', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const shares: number[] = [];
  const model = WorldLoader.load('m/a.model', { onProgress: (share) => shares.push(share) });
  await answer('m/a.model', MODEL.padEnd(100));
  expect(asked.slice(1)).toEqual(['m/body.part', 'm/skin.part']);
  // The document alone makes up the first third of the progress.
  expect(shares.at(-1)).toBeCloseTo(1 / 3, 1);
  await answer('m/body.part', 'x'.repeat(50));
  // A failed part counts as done, so the model can still finish.
  await answer('m/skin.part', null);
  expect(await model).toBeInstanceOf(Sprite3D);
  expect(warn.mock.calls).toEqual([["m/a.model goes without m/skin.part: m/skin.part can't be loaded"]]);
  // Equal to its own sorted copy means that no share is below the one before it.
  expect(shares).toEqual([...shares].sort((a, b) => a - b));
  expect(shares.at(-1)).toBe(1);
  // the file may exist later
  void WorldLoader.load('m/skin.part', { type: 'MATERIAL' });
  // A second request shows that the failure wasn't kept as the answer for this address.
  expect(asked.at(-1)).toBe('m/skin.part');
  await answer('m/skin.part', 'x');
});

it('counts a material as one more file beside its textures', async () => {
  const shares: number[] = [];
  const named = ['t/a.part', 't/b.part', 't/c.part'].map((url) => ({ url, type: 'MATERIAL' }));
  const inner = loadInner('t/skin.lmat', named, { priority: 1, onProgress: (share) => shares.push(share) }, 1);
  // The material is one of four files and is done: 1/3 + 2/3 * 1/4 = 0.5. This is told before
  // loadInner first waits, so the share is there at once.
  expect(shares).toEqual([expect.closeTo(1 / 3 + 2 / 3 / 4)]);
  for (const { url } of named) await answer(url, 'x');
  await inner;
});

it('waits for a line that is gone for a while', async () => {
  // The first two calls fail and the third reaches the fetch set up before each test, so asked
  // holds the address once, though retryNum is 0.
  vi.stubGlobal(
    'fetch',
    vi.fn(fetch).mockRejectedValueOnce(new TypeError('offline')).mockRejectedValueOnce(new TypeError('offline')),
  );
  const part = WorldLoader.load('tunnel.part', { type: 'MATERIAL' });
  await vi.waitFor(() => expect(asked).toEqual(['tunnel.part']));
  await answer('tunnel.part', 'x');
  expect(await part).toBeInstanceOf(Material);
});

it('hurries with the parts of what somebody needs at once', async () => {
  const model = WorldLoader.load('n/late.model', { priority: 2 });
  // A lower number is more urgent: these go before the model's parts at 2, until the model is
  // asked for again at 0.
  const others = Array.from({ length: 8 }, (_, i) => loader.load(`other${i}`, 'text', 1));
  await answer('n/late.model', MODEL); // its parts wait behind the others
  void WorldLoader.load('n/late.model', { priority: 0 });
  await answer('other0', 'x');
  await answer('other1', 'x');
  // other4 was the last to go out before the model became urgent. The two answers then make room
  // for the two parts, ahead of other5 to other7.
  expect(asked.slice(-3)).toEqual(['other4', 'n/body.part', 'n/skin.part']);
  // Everything still open is answered, so that no load reaches into another test.
  for (const url of ['n/body.part', 'n/skin.part', ...others.slice(2).map((_, i) => `other${i + 2}`)]) {
    await answer(url, 'x');
  }
  await Promise.all([model, ...others]);
});
