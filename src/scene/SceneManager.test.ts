/*
 * Plays through map changes of a SceneManager whose loads are held back until a test lets them go.
 * The faked WorldLoader.load files a resolver for each map under its id; arrive() calls it, waits
 * for the manager to take the map in, and moves the timer on by a frame. So a test decides in
 * which order maps come, then looks at what is under the game, what was destroyed and which
 * handlers ran.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { Identity } from '#net/Identity';
import { GameCamera } from './cameras/GameCamera';
import { LoadingMgr } from './loading/LoadingMgr';
import { MapMove } from './map/MapMove';
import { SceneManager } from './SceneManager';

vi.mock('./cameras/CameraMoveScript', async () => ({
  CameraMoveScript: (await import('#engine/world/scene/Script3D')).Script3D,
}));

function map(tile = 'deck_60'): Scene3D {
  const scene = new Scene3D();
  const obj = scene.addChild(new Sprite3D('obj'));
  obj.addChild(new Sprite3D('move'));
  scene.addChild(new Sprite3D('map')).addChild(new Sprite3D(tile)).transform.localPositionZ = 10;
  return scene;
}

/**
 * Keyed by the id in the address, or by the whole address if no number stands before .ls. A later
 * load of the same id replaces the resolver.
 */
const arriving = new Map<string, (scene: Scene3D) => void>();
let manager: SceneManager;
/**
 * The map has to be requested first, or there is no resolver to call. Waiting for one timeout lets
 * the promises in load() run through to install(); only then is there a frameOnce for advance(16)
 * to fire, and that is where old maps are destroyed.
 */
const arrive = async (id: number, scene = map()): Promise<Scene3D> => {
  arriving.get(String(id))!(scene);
  await new Promise((done) => setTimeout(done));
  timer.advance(16);
  return scene;
};

beforeEach(() => {
  vi.spyOn(LoadingMgr, 'show').mockReturnValue();
  vi.spyOn(LoadingMgr, 'hide').mockReturnValue(0);
  vi.spyOn(WorldLoader, 'load').mockImplementation(
    (url) => new Promise((done) => arriving.set(/(\d+)\.ls/.exec(url)?.[1] ?? url, done as never)),
  );
  manager = new SceneManager(new GameCamera());
});
afterEach(() => vi.restoreAllMocks());

test('the map asked for last is the one that stays, whatever arrives when', async () => {
  const done: string[] = [];
  manager.loadSceneById(101, () => done.push('first'));
  manager.loadSceneById(102, () => done.push('second'));
  manager.loadSceneById(102, () => done.push('third'));
  const wanted = await arrive(102);
  // No request is open by now, so the map of 101 belongs to nobody: it is destroyed and its
  // handler dropped.
  const late = await arrive(101);
  expect(manager.gameScene.scene3D).toBe(wanted);
  expect([wanted.name, late.destroyed, done]).toEqual(['102', true, ['second', 'third']]);
});

test('whoever turns back and then comes again sees the picture of the map until it is there', async () => {
  const picture = vi.spyOn(LoadingMgr, 'isShown', 'get').mockReturnValue(true);
  manager.loadSceneById(101, undefined, true, false);
  manager.loadSceneById(101, undefined, true, false);
  expect(LoadingMgr.show).toHaveBeenCalledOnce();
  picture.mockReturnValue(false);
  // Joining also sets hideLoadingView of the shared request back to true, which is why the arrival
  // hides the picture.
  manager.loadSceneById(101);
  expect(LoadingMgr.show).toHaveBeenCalledTimes(2);
  await arrive(101);
  // the first call would have left that to its battle
  expect(LoadingMgr.hide).toHaveBeenCalledOnce();
});

test('the old map goes unless it is kept to come back to', async () => {
  manager.loadSceneById(101);
  const first = await arrive(101);
  manager.loadSceneById(102, undefined, false);
  const second = await arrive(102);
  expect(first.destroyed).toBe(false);
  expect(manager.backToLastScene()).toBe(true);
  // The way back loads 101 afresh and gets another scene, so the kept map and the one just left
  // both go.
  await arrive(101);
  expect([first.destroyed, second.destroyed]).toEqual([true, true]);
  expect(manager.backToLastScene()).toBe(false);
});

test('a party that was placed anew while the next map was on its way goes with the old map', async () => {
  manager.loadSceneById(101);
  await arrive(101);
  manager.loadSceneById(102);
  const entityId = new Identity(1, 1, 1, 1);
  const party = { entityId, dispose: vi.fn() };
  manager.gameScene.addEntity(entityId, party as never, entityId);
  await arrive(102);
  expect([party.dispose.mock.calls.length, manager.gameScene.player]).toEqual([1, undefined]);
});

test('a map is there for whoever asked for it again, and for whoever comes back to it', async () => {
  const loads = new Map<string, Promise<Scene3D>>();
  const load = vi.mocked(WorldLoader.load).getMockImplementation()!;
  // like the loader, it returns one object for each address
  vi.mocked(WorldLoader.load).mockImplementation((url) => {
    if (!loads.has(url)) loads.set(url, load(url) as Promise<Scene3D>);
    return loads.get(url) as never;
  });
  vi.spyOn(WorldLoader, 'clearRes').mockImplementation((url) => void loads.delete(url));
  // The two requests for 101 wait on one promise. The earlier one is outdated when it resolves,
  // but must not destroy the map, as the later one is about to install the same object.
  for (const id of [101, 102, 101]) manager.loadSceneById(id);
  const first = await arrive(101);
  await arrive(102);
  expect([manager.gameScene.scene3D === first, first.destroyed]).toEqual([true, false]);
  manager.loadSceneById(103, undefined, false);
  await arrive(103);
  manager.backToLastScene();
  // 103 has resolved before, so this only gives time: 101 comes from the stored promise, as the
  // very object that was kept.
  await arrive(103);
  expect([manager.gameScene.scene3D === first, first.destroyed]).toEqual([true, false]);
  // from a battle that is over before its map has come
  manager.loadSceneById(104, () => manager.loadSceneById(101));
  // install() clears the address of 101 before it calls the handler, so the handler's load gets a
  // new promise and not the map that is about to be destroyed.
  await arrive(104);
  // on a new one: the ground of the old one has moved along with the march
  const again = await arrive(101);
  expect([manager.gameScene.scene3D === again, again.destroyed, first.destroyed]).toEqual([true, false, true]);
});

test('a map that is not there leaves the old one, leads back, and can be asked for again', async () => {
  manager.loadSceneById(101);
  const first = await arrive(101);
  vi.mocked(WorldLoader.load).mockRejectedValueOnce(new Error('404'));
  const [done, leadBack] = [vi.fn(), vi.fn()];
  manager.loadSceneById(999, done, true, true, leadBack);
  await new Promise((done) => setTimeout(done));
  expect(manager.gameScene.scene3D).toBe(first);
  expect([done.mock.calls.length, leadBack.mock.calls.length]).toEqual([0, 1]);
  manager.loadSceneById(999, done);
  await arrive(999);
  expect(done).toHaveBeenCalledOnce();
});

test('only a silent network leads back in the end, neither a busy page nor files that come first', async () => {
  vi.useFakeTimers();
  const leadBack = vi.fn();
  manager.loadSceneById(205, undefined, true, true, leadBack);
  await vi.advanceTimersByTimeAsync(60_000);
  vi.spyOn(loader, 'isBusy', 'get').mockReturnValue(true);
  // Each round stays below the 40 silent seconds, and the piece after it sets the count back to 0
  // at the next tick.
  for (let i = 0; i < 3; i++) {
    await vi.advanceTimersByTimeAsync(30_000);
    loader.pieces++;
  }
  expect(leadBack).not.toHaveBeenCalled();
  // The first tick still sees the last piece and counts 0; the 42nd counts 41, which is more than
  // LOST.
  await vi.advanceTimersByTimeAsync(45_000);
  expect(leadBack).toHaveBeenCalledOnce();
  vi.useRealTimers();
});

test('a march goes on on another ground where its own is not there', async () => {
  vi.mocked(WorldLoader.load).mockRejectedValueOnce(new Error('404'));
  const marches = vi.fn();
  manager.loadSceneById(205, marches);
  // The failure has to be worked off first: only then is 101 requested and its resolver there for
  // arrive().
  await new Promise((done) => setTimeout(done));
  const usual = await arrive(101);
  expect([manager.gameScene.scene3D, marches.mock.calls.length]).toEqual([usual, 1]);
});

test('tiles are laid out ahead of the party', () => {
  const { gameScene } = manager;
  gameScene.scene3D = map('road_60');
  MapMove.initMap(gameScene);
  MapMove.updateTiles(195);
  const ground = gameScene.scene3D!.getChildByName('map')!;
  // The places are the start at 10 plus multiples of 60: 10 + 3 * 60 = 190, and the party at 195
  // is between that and 250.
  expect([0, 1, 2].map((i) => ground.getChildAt(i)!.transform.localPositionZ)).toEqual([190, 250, 310]);
});
