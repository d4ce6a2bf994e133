/*
 * Plays battles that the sandbox has reckoned beforehand through FightLogic and compares what the
 * field shows with the known outcome. begin prepares a battle, pass moves the timers by hand, and
 * hidden shifts the clock, so that minutes go by at once. Figures never finish loading, so a
 * battle starts only after its wait for them has run out. All tests share one FightLogic and one
 * scene; the running battle is stopped before each test, while hidden keeps growing.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ClockManager } from '#core/time/ClockManager';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { type SFightAction, SFightActionEnd, SFightActionHurt, SFightActionPause } from '#protocol/fight';
import { CopyType } from '#rules/copies/CopyType';
import { AIUtils } from '#scene/ai/AIUtils';
import { MoveAI } from '#scene/ai/MoveAI';
import { GameCamera } from '#scene/cameras/GameCamera';
import { EffectMgr } from '#scene/effects/EffectMgr';
import { HEALED } from '#scene/effects/FightTextManager';
import { FightTimer } from '#scene/FightTimer';
import { Format } from '#scene/fighters/Format';
import { G } from '#scene/G';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import { PosUtil } from '#scene/PosUtil';
import { SceneManager } from '#scene/SceneManager';
import { type Battle, play, sideOf } from '../../sandbox/game/fights/battle';
import { loadTables } from '../../sandbox/game/loadTables';
import { FightLogic } from './FightLogic';
import { Fights, type RunningFight } from './Fights';

// Vitest lifts this call above the imports, so the factory has to import Script3D itself. The
// camera's script becomes a plain one without behaviour of its own.
vi.mock('#scene/cameras/CameraMoveScript', async () => ({
  CameraMoveScript: (await import('#engine/world/scene/Script3D')).Script3D,
}));

const OWN = [10502, 10505, 10503, 30510, 40508];
const FOES = [20501, 30501, 20508, 40501, 50507];
const { ins } = FightLogic;
/** A ship and two robots help, too. */
const arms = { ship: { skillId: 240101, damage: 900 }, robots: { skills: [280101, 280201] } };
/**
 * The same identity is put into the cached role below, which makes this side the player's.
 */
const owner = new Identity(1, 1, 1, 7);
const force = (ids: number[], level = 60) =>
  ids.map((heroId, i) => ({ heroId, star: 12, stage: 6, level, place: i + 1 }));

/**
 * Reckons a battle and makes Fights hand out its running record. With halves, the record ends in a
 * pause at nine seconds and rest holds the actions after it; otherwise rest is empty.
 */
function begin(seed: number, halves = false): { battle: Battle; running: RunningFight; rest: SFightAction[] } {
  const own = sideOf({ owner, name: '星海', force: force(OWN), arms });
  const foe = sideOf({ name: '对手', force: force(FOES) });
  const battle = play({ copyType: CopyType.Arena, seed, seconds: 180, sides: [own, foe] });
  const { info } = battle;
  const all = battle.actions;
  // Halves need a battle that goes on beyond nine seconds: otherwise findIndex gives -1 and the
  // cut falls before the last action.
  const middle = halves ? all.findIndex(({ clock }) => clock > 9000) : all.length;
  const pause = record(SFightActionPause, { clock: 9000, cellId: info.cellId });
  const actions = halves ? [...all.slice(0, middle), pause] : all;
  const end = actions.find((action) => action instanceof SFightActionEnd) as SFightActionEnd | undefined;
  const running: RunningFight = { info, copyId: 401, actions, end, begun: ClockManager.inst.nowMillisecond };
  // The mock returns this very object, so tests can change begun, actions or end later and the
  // battle finds the change.
  vi.spyOn(Fights.ins, 'of').mockReturnValue(running);
  return { battle, running, rest: all.slice(middle) };
}
/**
 * Goes on in whole frames and may overshoot: pass(200) advances by 13 frames, 208 ms, and pass(1,
 * 90) by one frame of 90 ms.
 */
function pass(milliseconds: number, frame = 16): void {
  for (let left = milliseconds; left > 0; left -= frame) {
    timer.advance(frame);
    FightTimer.timer.advance(frame);
    FightTimer.timerBack.advance(frame);
  }
}
function hidePage(milliseconds: number): void {
  const look = (isVisibility: boolean): void => {
    stage.isVisibility = isVisibility;
    stage.event('visibilitychange');
  };
  look(false);
  // The clock jumps between the two events while no timer moves, so the battle has to catch up by
  // the clock alone.
  hidden += milliseconds;
  look(true);
  // Showing the page may start the battle anew, so frames pass until it runs.
  while (!ins.isStart) pass(1);
}
/** Plays until just before the outcome is shown. */
function watch({ actions }: Battle, frame?: number): void {
  const { clock } = actions.at(-1)!;
  // Steps by single frames, because the battle's clock needn't keep pace with the timers when its
  // speed is changed.
  while (ins.clock < clock - 600) pass(1, frame);
}
/**
 * In the order of the members, which has to match the order of the reckoned lives.
 */
const lives = (isOwn: boolean): number[] => ins.membersOf(isOwn).map(({ hp }) => hp);
let finished = 0;
/** So long the page has been hidden. */
let hidden = 0;

beforeAll(async () => {
  await loadTables();
  // A promise that never settles: no model arrives, and nothing is fetched.
  vi.spyOn(WorldLoader, 'load').mockReturnValue(new Promise(() => {}));
  G.gameCamera = new GameCamera();
  G.sceneManager = new SceneManager(G.gameCamera);
  // Reads hidden at each call, so raising it moves the clock for everybody who asks from then on.
  vi.spyOn(ClockManager.inst, 'nowMillisecond', 'get').mockImplementation(() => Date.now() + hidden);
  PosUtil.camera = undefined; // nobody looks
  const map = new Scene3D('101');
  map.addChild(new Sprite3D('obj')).addChild(new Sprite3D('move'));
  G.sceneManager.gameScene.scene3D = map;
  const role = { entityId: owner };
  Object.assign(Cache, { role, setting: { getIsDone: () => false } });
  // Counts the ends instead of telling the server.
  ins.finished = () => finished++;
});
beforeEach(() => {
  // A test that fails halfway would otherwise leave its battle running for the next one.
  ins.stopCurFight(true);
  finished = 0;
});
afterAll(() => vi.restoreAllMocks());

test.each([1, 2, 3, 4, 5, 6])('each battle ends with the lives that the server reckoned (%i)', (seed) => {
  const { battle, running } = begin(seed);
  ins.show(running);
  // Odd seeds run at double speed, and the frame grows with the seed from 30 to 180 ms.
  if (seed % 2) ins.timeSpeed = 2;
  // also where many deeds fall into one frame
  watch(battle, seed * 30);
  expect([lives(true), lives(false)]).toEqual([battle.lives, battle.foeLives]);
  pass(10_000);
  // Exactly one end, and the same winner as in the reckoning.
  expect([finished, ins.isFailed]).toEqual([1, !battle.won]);
});

test('lights that begin at the feet are as large as the figures that they surround', () => {
  const made = vi.spyOn(EffectMgr, 'createEffect3DBase');
  const { battle, running } = begin(2);
  ins.show(running);
  const sizes = [true, false].flatMap((isOwn) => ins.membersOf(isOwn).map(({ transform }) => transform.localScale.y));
  watch(battle);
  // Picks shields and heals that were made without height and without a parent. Calls and results
  // of a spy share their index, so each call finds the sprite it returned.
  const lights = made.mock.calls.flatMap(([name, , height, , parent], i) =>
    /^(shield|heal)_/.test(name) && !height && !parent ? [made.mock.results[i]!.value as Sprite3D] : [],
  );
  // Guards the check below: as every figure is larger than 1, a light left at scale 1 can't match,
  // and an empty list can't pass.
  expect(Math.min(...sizes)).toBeGreaterThan(1);
  expect(lights.length).toBeGreaterThan(0);
  for (const { transform } of lights) expect(sizes).toContain(transform.localScale.y);
  made.mockRestore();
});

test('only a battle of the player is celebrated, not a replay', () => {
  const won = vi.fn();
  Dispatcher.on(LocalEventName.FightWinEffect, won, won);
  // First a live battle, then a replay. The spy isn't reset between them, so a second 1 means that
  // the replay added nothing.
  const seen = [undefined, vi.fn()].map((video) => {
    ins.show({ ...begin(1).running, video });
    pass(3000);
    ins.skipCurFight();
    ins.stopCurFight(true);
    return won.mock.calls.length;
  });
  expect(seen).toEqual([1, 1]);
});

test('what heals by itself has a number, the work of a healing skill is seen at the bars', () => {
  const { battle, running } = begin(2);
  const seen = vi.fn();
  // The outer function passes on just the tips that are heals, so the number of calls is the
  // number of healing texts.
  Dispatcher.on(LocalEventName.FightTips, seen, (_text: string, kind: number) => void (kind === HEALED && seen()));
  ins.show(running);
  watch(battle);
  const heals = battle.actions.filter((each) => each instanceof SFightActionHurt && each.hurtType === HEALED);
  // A heal without an attacker comes from no skill. The check below also wants heals of the other
  // sort, or it would prove nothing.
  const alone = heals.filter((each) => !(each as SFightActionHurt).attackId);
  expect([alone.length > 0, heals.length > alone.length, seen.mock.calls.length]).toEqual([true, true, alone.length]);
});

/** Metres between all who stand still. */
function distances(): number[] {
  // Whoever is running may pass through others, so those led by a MoveAI don't count.
  const still = ins.field.everybody.filter(({ isStanding, curAI }) => isStanding && !(curAI instanceof MoveAI));
  const places = still.map(({ transform }) => transform.localPosition);
  // Each pair is measured once: ten fighters give 45 distances.
  return places.flatMap((one, i) => places.slice(i + 1).map((other) => one.distanceTo(other)));
}
/** Enough of them that a new skill, which changes the course of all battles, doesn't count as crowding. */
const SEEDS = Array.from({ length: 18 }, (_, i) => i + 1);
/**
 * The share of distances below 1.2. An empty list gives NaN, which fails the comparison instead of
 * passing it.
 */
const crowded = (all: number[]): number => all.filter((each) => each < 1.2).length / all.length;

test('attackers spread around whoever they strike: hardly ever does somebody stand inside another', () => {
  const seen: number[] = [];
  for (const seed of SEEDS) {
    const { battle, running } = begin(seed);
    ins.show(running);
    while (ins.clock < battle.actions.at(-1)!.clock - 600) {
      pass(200);
      seen.push(...distances());
    }
  }
  expect(crowded(seen)).toBeLessThan(0.002);
});

test('they stand like that for whoever comes back, too', () => {
  const seen: number[] = [];
  for (const seed of SEEDS)
    for (let passed = 3000; passed < 20_000; passed += 4000) {
      const { running } = begin(seed);
      // Moving the begin into the past makes the battle as old as if the player had been away: 3,
      // 7, 11, 15 and 19 seconds for each seed.
      running.begun -= passed;
      ins.comeBack(running);
      seen.push(...distances());
      // The hook that stops battles runs once per test, not once per round of this loop.
      ins.stopCurFight(true);
    }
  expect(crowded(seen)).toBeLessThan(0.004);
});

test('sideways a fight stands around the middle of its map', () => {
  AIUtils.isMoveX = true;
  ins.show(begin(1).running);
  const places = ins.field.everybody.map(({ transform }) => transform.localPosition.x);
  const cell = AIUtils.gh;
  // Set back before the check, so that a failure doesn't leave the later tests sideways.
  AIUtils.isMoveX = false;
  // The sum of the outermost places is twice the distance of their middle from zero, so the middle
  // may be off by little more than half a cell.
  expect(Math.abs(Math.max(...places) + Math.min(...places))).toBeLessThan(1.1 * cell);
});

test('the loading screen hides a field on which somebody is missing, but not for ever', () => {
  const hide = vi.spyOn(LoadingMgr, 'hide').mockReturnValue(0);
  ins.show(begin(1).running);
  // Since no figure ever arrives, just the time limit can end the wait; it has to lie between four
  // and ten seconds.
  pass(4000);
  expect([hide.mock.calls.length, ins.isStart]).toEqual([0, false]);
  pass(6000);
  expect([hide.mock.calls.length, ins.isStart]).toEqual([1, true]);
});

test('a new battle is seen from its start, however long its actions were on their way', () => {
  const { running } = begin(1);
  // The record is five seconds old, but show has to begin at zero all the same; comeBack is the
  // one that catches up.
  running.begun -= 5000;
  ins.show(running);
  while (!ins.isStart) pass(1);
  expect(ins.clock).toBeLessThan(100);
});

test('whoever comes back finds the battle where it stands', () => {
  const { battle, running } = begin(3);
  running.begun -= 16_000;
  ins.comeBack(running);
  // Proves that the return really skipped ahead: somebody has lost life already.
  expect(Math.min(...lives(true), ...lives(false))).toBeLessThan(ins.membersOf(true)[0]!.maxHp);
  watch(battle);
  expect([lives(true), lives(false)]).toEqual([battle.lives, battle.foeLives]);
});

test('whoever comes back sees the buffs that change from now on', () => {
  const { running } = begin(3);
  const signs = (): number => ins.field.everybody.flatMap(({ buffers }) => buffers.active(ins.clock)).length;
  ins.show(running);
  expect(signs()).toBeGreaterThan(0);
  running.begun -= 10_000;
  ins.comeBack(running);
  // The signs of buffs from the skipped part aren't made up for; those that change afterwards
  // appear again.
  expect(signs()).toBe(0);
  pass(8000);
  expect(signs()).toBeGreaterThan(0);
});

test('whoever leaves and returns at once misses nothing and sees nothing twice', () => {
  const { running } = begin(3);
  ins.show(running);
  while (ins.clock < 10_000) pass(16);
  const { totalDmg } = ins;
  ins.stopCurFight();
  // begun wasn't moved and the real clock has hardly advanced, so the ten seconds have to come
  // from where the battle was left.
  ins.comeBack(running);
  while (!ins.isStart) pass(1);
  expect(Math.round(ins.clock / 1000)).toBe(10);
  expect(ins.totalDmg).toBeGreaterThan(0.9 * totalDmg);
});

test('a battle goes on while its page is hidden, unless it waits for the player', () => {
  const { battle, running } = begin(3);
  ins.show(running);
  while (ins.clock < 2000) pass(16);
  ins.pause();
  hidePage(6000);
  // Six seconds have passed outside, but a paused battle stays at two.
  expect([ins.isPause, Math.round(ins.clock / 1000)]).toEqual([true, 2]);
  ins.resume();
  const entered = vi.fn();
  Dispatcher.on(LocalEventName.EnterCopy, entered, entered);
  ins.timeSpeed = 2;
  hidePage(3000);
  // Hidden time counts at the battle's speed: 2 + 2 × 3 gives 8 seconds. The screen isn't entered
  // a second time.
  expect([Math.round(ins.clock / 1000), ins.timeSpeed, entered.mock.calls]).toEqual([8, 2, []]);
  // Ten minutes are far more than the 180 seconds a battle may last, so it has to be over.
  hidePage(600_000);
  pass(2000);
  expect([finished, lives(true), lives(false)]).toEqual([1, battle.lives, battle.foeLives]);
});

test('on a climb, too, heroes stand where they fight by now after the page was hidden', () => {
  const { running } = begin(1);
  // On a climb the party can run to its places by tweens, which could still be under way when the
  // page returns.
  running.info.copyType = CopyType.Trail;
  ins.show(running);
  while (ins.clock < 1000) pass(16);
  hidePage(5000);
  const places = (): number[] => ins.membersOf(true).map(({ transform }) => transform.localPositionZ);
  const before = places();
  // A tween that was left over would move the heroes now.
  Tween.advance(1000);
  expect(places()).toEqual(before);
});

test.each([false, true])('a story that comes in parts waits for the next, whoever leaves it: %s', (isLeft) => {
  const { battle, running, rest } = begin(4, true);
  ins.show(running);
  pass(60_000);
  if (isLeft) {
    ins.stopCurFight();
    // A minute goes by while the player is away, yet the battle mustn't pass the end of its first
    // part.
    hidden += 60_000;
    ins.comeBack(running);
    pass(10_000);
  }
  // The pause stands at 9000 ms, that is 90 tenths of a second.
  expect([ins.isPause, Math.round(ins.clock / 100)]).toEqual([true, 90]);
  // The record gets the new actions and its end before the battle hears of them.
  running.actions.push(...rest);
  running.end = rest.at(-1) as SFightActionEnd;
  ins.hear(rest);
  watch(battle);
  expect([lives(true), lives(false)]).toEqual([battle.lives, battle.foeLives]);
});

test('whoever comes back to a battle that is still on its way sees it from its start', () => {
  const { running } = begin(1);
  // Empties the array in place, so the record keeps the same array, and it is filled again below.
  const told = running.actions.splice(0);
  const { end } = running;
  running.end = undefined;
  running.begun -= 5000;
  ins.comeBack(running);
  running.actions.push(...told);
  running.end = end;
  ins.hear(told);
  while (!ins.isStart) pass(1);
  expect(ins.clock).toBeLessThan(100);
});

test('whoever comes back sees the battle from its place at once: a close-up would stop the camera on its way', () => {
  const { running } = begin(3);
  running.begun -= 16_000;
  ins.comeBack(running);
  const { poses } = G.sceneManager.gameScene;
  expect(G.gameCamera.sceneCamera.transform.localPosition).toEqual(poses.seenAt(new Vector3()));
});

test('whoever skips the rest sees who still stands', () => {
  const { battle, running } = begin(5);
  ins.show(running);
  pass(5000);
  ins.skipCurFight();
  expect([lives(true), lives(false)]).toEqual([battle.lives, battle.foeLives]);
});

test('whoever skips the rest while another map is on its way sees the end, too', () => {
  ins.show(begin(5).running);
  pass(5000);
  const hurts = ins.membersOf(true).map((hero) => vi.spyOn(hero, 'hurt'));
  // Takes the fighters off the scene, as a change of map does.
  G.sceneManager.gameScene.clear();
  ins.skipCurFight();
  pass(2000);
  // Nobody of the old field may be struck any more, but the end still comes, and just once.
  expect([hurts.flatMap(({ mock }) => mock.calls), finished]).toEqual([[], 1]);
});

test('the party that marches on the next map already stays there when the battle is left', () => {
  ins.show(begin(5).running);
  const { gameScene } = G.sceneManager;
  gameScene.clear();
  const party = new Format(owner, gameScene.objBox!, true);
  // The new party stands under the same id as the battle's own side, so leaving must remove a side
  // only if the scene still holds that very object.
  gameScene.addEntity(owner, party);
  ins.stopCurFight();
  expect(gameScene.getEntity(owner)).toBe(party);
});

test('a fight that is skipped during a close-up ends before all eyes', () => {
  const { running } = begin(5);
  const [begins, ends] = [vi.fn(), vi.fn()];
  Dispatcher.on(LocalEventName.FightPlayZiDangEffect, begins, begins);
  Dispatcher.on(LocalEventName.FightPlayZiDangEffectFinish, ends, ends);
  ins.show(running);
  // Relies on a close-up in the battle of this seed; without one the loop wouldn't end.
  while (!begins.mock.calls.length) pass(16);
  const { gameScene } = G.sceneManager;
  expect([ends.mock.calls.length, gameScene.poses.isCameraAction]).toEqual([0, true]);
  ins.skipCurFight();
  // Gives the camera's movement time to run out before its state is checked.
  Tween.advance(1000);
  expect([ends.mock.calls.length, gameScene.poses.isCameraAction]).toEqual([1, false]);
});

test('a close-up lasts two seconds of the player, however fast the battle is', () => {
  const { running } = begin(5);
  const [begins, ends] = [vi.fn(), vi.fn()];
  Dispatcher.on(LocalEventName.FightPlayZiDangEffect, begins, begins);
  Dispatcher.on(LocalEventName.FightPlayZiDangEffectFinish, ends, ends);
  ins.show(running);
  ins.timeSpeed = 3;
  while (!begins.mock.calls.length) pass(16);
  const before = ends.mock.calls.length;
  // Moves the general timer alone and not those of the fight: the close-up has to last 1900 + 100
  // ms by the player's time, even at triple speed.
  timer.advance(1900);
  expect(ends.mock.calls.length).toBe(before);
  timer.advance(100);
  expect(ends.mock.calls.length).toBe(before + 1);
});
