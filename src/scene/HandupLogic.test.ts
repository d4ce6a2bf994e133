/*
 * Runs the idle march in a scene built from bare nodes, with real tables and a made-up cache.
 * `FightTimer.init` isn't called here, so the tests advance the page timer and the battle clock
 * themselves, and move the map by hand where they need it. All tests share the one `HandupLogic`,
 * so each has to stop it at its end; otherwise the next `start` would return at once.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { timer } from '#engine/stage/Timer';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { Identity } from '#net/Identity';
import { LayerManager } from '#ui/views/LayerManager';
import { loadTables } from '../../sandbox/game/loadTables';
import { AIHandup } from './ai/AIHandup';
import { GameCamera } from './cameras/GameCamera';
import { FightTimer } from './FightTimer';
import { Monster } from './fighters/Hero';
import { GameScene } from './GameScene';
import { HandupLogic } from './HandupLogic';
import { MapMove } from './map/MapMove';
import { Action } from './models/AnimatorCtr';
import { PosUtil } from './PosUtil';

// The factory imports the script itself, because Vitest moves this call above the file's imports.
vi.mock('./cameras/CameraMoveScript', async () => ({
  CameraMoveScript: (await import('#engine/world/scene/Script3D')).Script3D,
}));

const { ins } = HandupLogic;
/** Metres around the party within which monsters come and fall. */
const SIGHT = 150;
/**
 * Places 1 to 3 of the line-up, so 10502 stands at 1 and 10503 at 3. It must not be empty, or
 * `createPlayer` would keep the old party.
 */
const party = new Map([10502, 10505, 10503].map((heroId, i) => [i + 1, { heroId }]));

beforeEach(async () => {
  await loadTables();
  vi.spyOn(WorldLoader, 'load').mockImplementation(async () => new Sprite3D());
});

const openScene = (): GameScene => {
  // With no `models`, a wave ends before it makes monsters; the test that wants them fills the
  // list.
  Object.assign(Cache, {
    role: { entityId: new Identity(1, 1, 1, 7) },
    setting: { getIsDone: () => false },
    formation: { getFormation: () => party },
    handup: { isInit: true, models: [] },
  });
  const scene = new GameScene(new GameCamera());
  // Has to follow the constructor, which sets this camera.
  PosUtil.camera = undefined; // nobody looks
  const map = new Scene3D();
  // The `scene3D` setter looks for `obj` and for `move` inside it; without `obj` no party would be
  // created.
  map.addChild(new Sprite3D('obj')).addChild(new Sprite3D('move'));
  map.addChild(new Sprite3D('map')).addChild(new Sprite3D('way_60'));
  scene.scene3D = map;
  return scene;
};

test('the party marches whether its models have to be fetched or wait in the pool', async () => {
  const scene = openScene();
  Dispatcher.on(LocalEventName.PlayerLoaded, ins, () => ins.start(scene));
  // Each `createPlayer` stops the march and replaces the party, so each visit depends on
  // `PlayerLoaded` coming again to start it.
  for (const visit of ['first', 'second', 'third']) {
    scene.createPlayer();
    await new Promise((done) => setTimeout(done));
    FightTimer.timer.advance(16);
    const deeds = [...scene.player!.members.values()].map(({ curAI }) => curAI instanceof AIHandup);
    // The visit stands on both sides so that a failure names it.
    expect([visit, ...deeds]).toEqual([visit, true, true, true]);
  }
  ins.stop();
});

test('however long the party marches, it stays near enough to be drawn well, and meets monsters on the way', async () => {
  const scene = openScene();
  Object.assign(Cache.handup, { models: [{ name: 'wolf', scale: 100, headHeight: 2 }] });
  MapMove.initMap(scene);
  scene.createPlayer();
  await new Promise((done) => setTimeout(done));
  ins.start(scene);
  let [furthest, met, steps] = [0, 0, 0];
  // 7200 steps of half a second make one hour of marching. A wave is due every 5 seconds, which is
  // every tenth step.
  for (; steps < 3600 * 2; steps++) {
    timer.advance(500);
    FightTimer.timer.advance(500);
    MapMove.update();
    furthest = Math.max(furthest, scene.startZ);
    for (let i = 0; i < scene.objBox!.numChildren; i++) {
      const thing = scene.objBox!.getChildAt(i);
      if (!(thing instanceof Monster)) continue;
      // Counts a monster again in each step in which it stands on the map, so `met` isn't the
      // number of different monsters.
      met++;
      expect(Math.abs(thing.transform.localPositionZ - scene.startZ)).toBeLessThan(SIGHT);
    }
  }
  expect(furthest).toBeLessThan(2500);
  // After 7200 steps this asks for more than 3600 sightings, or over one monster in every two
  // steps on average.
  expect(met).toBeGreaterThan(steps / 2);
  ins.stop();
});

test('the steps of the party are heard where it is seen, not behind a screen that fills the page', async () => {
  const scene = openScene();
  scene.createPlayer();
  await new Promise((done) => setTimeout(done));
  ins.start(scene);
  for (const { animatorCtr } of scene.player!.members.values()) animatorCtr.curname = Action.Run;
  const heard = vi.spyOn(AudioManager, 'playVoice').mockReturnValue();
  const steps = (isCovered: boolean): number => {
    heard.mockClear();
    LayerManager.isGameCovered = isCovered;
    // Both clocks go on by 4 seconds per call: the sound's loop hangs on the page timer, the
    // fighters on the battle clock.
    for (let time = 0; time < 4000; time += 100) {
      timer.advance(100);
      FightTimer.timer.advance(100);
    }
    return heard.mock.calls.length;
  };
  // The sound is due every 1240 ms, so at 1240, 2480 and 3720 within the first 4000 ms. The last
  // call also leaves `isGameCovered` false again.
  expect([steps(false), steps(true), steps(false)]).toEqual([3, 0, 3]);
  ins.stop();
});
