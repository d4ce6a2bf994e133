/*
 * Walks into battles and out of them through CopyCache, while the test decides when the map and
 * the server answer. A map load just stores its handler, and a request just stores two possible
 * replies. The usual order is that enterCopy loads the map, the handler of the load sends the
 * request, and the reply comes last. Fights.ins is shared by the tests, so its battles and the
 * front one are emptied before each.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { call, nothing, press, useSession } from '#net/calls';
import { record } from '#net/records';
import { SFightActionList } from '#protocol/fight';
import { G } from '#scene/G';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { ViewManager } from '#ui/ViewManager';
import { lead } from '#ui/way';
import { play, sideOf } from '../../../sandbox/game/fights/battle';
import { loadTables } from '../../../sandbox/game/loadTables';
import { FightLogic } from '../FightLogic';
import { Fights } from '../Fights';
import { CopyCache } from './CopyCache';
import { enterBy } from './entries';

/**
 * A type of copy, a copy of that type, and the map on which it is entered.
 */
const [ARENA, COPY, MAP] = [5, 401, 101];
/** Two bosses of one kind, each in a copy and on a map of its own. */
const [BOSSES, FIRST, SECOND] = [10, 901, 902];
/**
 * Handlers of the map loads in the order of the calls; running one means that its map is there.
 */
let loaded: (() => void)[];
let maps: number[];
/**
 * Replies with code 0, one for each request, so the length also tells how many battles were asked
 * for.
 */
let answers: (() => void)[];
/**
 * Refusals of the same requests at the same index; a test runs one or the other.
 */
let refuse: (() => void)[];

beforeAll(async () => {
  await loadTables();
  const load = (map: number, handler?: () => void): void => {
    maps.push(map);
    loaded.push(handler!);
  };
  Object.assign(G, { sceneManager: { loadSceneById: load } });
  const send = (_method: number, _args: unknown, reply: (code: number, body: null) => void): void => {
    answers.push(() => reply(0, null));
    refuse.push(() => reply(1007, null));
  };
  useSession({ send, showErrorMsg: vi.fn() });
  // Both types get a bare request as their way in, so an entry that reaches the server shows up in
  // `answers`.
  for (const type of [ARENA, BOSSES]) enterBy(type, () => call(1, null as never, nothing, null, null, null));
});
beforeEach(() => {
  [loaded, answers, refuse, maps] = [[], [], [], []];
  Fights.ins['own'].clear();
  Fights.ins.front = undefined;
});

test('whoever presses twice while the map is loading asks for one battle', () => {
  const copies = new CopyCache();
  for (let i = 0; i < 2; i++) press(() => copies.enterCopy(COPY, MAP, undefined, { showFormat: false }));
  // it could be over before the map is there, and the next one would cost another entry
  expect(answers).toEqual([]);
  // If the second press had started a load of its own, its handler would run here too and its
  // request would be counted.
  for (const done of loaded) done();
  expect(answers).toHaveLength(1);
});
test('whoever presses another rival while the map is loading is on his way to the first', () => {
  const copies = new CopyCache();
  expect(copies.isInCopyByType(ARENA, true)).toBe(false);
  copies.enterCopy(COPY, MAP, undefined, { showFormat: false });
  // The type that is on its way counts as entered without being entered again. Nothing of the
  // other type is in progress, so its id is -1 and no battle is found.
  expect([copies.isInCopyByType(ARENA, true), copies.isInCopyByType(BOSSES, true)]).toEqual([true, false]);
  loaded[0]!();
  expect(answers).toHaveLength(1);
});
test('what is settled behind the screen without a battle is no copy to come back to', () => {
  const copies = new CopyCache();
  copies.enterCopy(COPY, MAP, undefined, { showFormat: false, backgrond: true });
  expect(copies.isInCopy(COPY)).toBe(true);
  // No load handler was run: a background entry sends its request at once. The reply arrives
  // without any battle having been added, so nothing is left to be in.
  answers[0]!();
  expect(copies.isInCopy(COPY)).toBe(false);
});
test('whoever comes for the second boss while the first is fought finds the first, on its own map', () => {
  const copies = new CopyCache();
  copies.enterCopy(FIRST, MAP, undefined, { showFormat: false });
  loaded[0]!();
  const side = { name: '星海', force: [{ heroId: 10502, star: 5, level: 30, place: 1 }] };
  const { info, actions } = play({ copyType: BOSSES, seed: 1, seconds: 60, sides: [sideOf(side), sideOf(side)] });
  Fights.ins.add(info);
  Fights.ins.addActions(record(SFightActionList, { actions }));
  // Without `cancel` the first battle just leaves the screen and goes on, so the next entry of
  // this type still finds it.
  copies.cancelCopy();
  copies.enterCopy(SECOND, MAP + 1);
  const show = vi.spyOn(FightLogic.ins, 'comeBack').mockReturnValue();
  loaded[1]!();
  // Copy 902 on map 102 was wished for, but the second load is for map 101 again, 901 is in front,
  // and no second request was sent.
  expect([maps, copies.copyId, answers.length]).toEqual([[MAP, MAP], FIRST, 1]);
  expect(show).toHaveBeenCalledWith(Fights.ins.of(BOSSES));
});
test('whoever enters the battle on his screen once more is asked for his line-up before he is back in it', () => {
  const copies = new CopyCache();
  copies.enterCopy(COPY, MAP, undefined, { showFormat: false });
  loaded[0]!();
  const editor = vi.spyOn(ViewManager, 'showView').mockReturnValue(undefined as never);
  vi.spyOn(ViewManager, 'isShow').mockReturnValueOnce(true);
  // isInCopy enters again with the map and params of the battle but passes no entry, so
  // `showFormat` isn't switched off and the line-up opens before a second load.
  expect(copies.isInCopy(COPY, true)).toBe(true);
  expect([editor.mock.lastCall![0], maps]).toEqual([ModuleType.Formation, [MAP]]);
  // Saving the line-up starts the second load. The battle is still in progress, so the number of
  // requests stays at one.
  (editor.mock.lastCall![2] as { afterSaveHandler(): void }).afterSaveHandler();
  loaded[1]!();
  expect([copies.copyId, answers.length]).toEqual([COPY, 1]);
});
test('what is entered behind the screen leaves the battle alone that the player has just begun', () => {
  const copies = new CopyCache();
  copies.enterCopy(COPY, MAP, undefined, { showFormat: false });
  loaded[0]!();
  copies.enterCopy(FIRST, MAP, undefined, { showFormat: false, backgrond: true });
  expect([copies.isBehind(COPY), copies.isBehind(FIRST)]).toEqual([false, true]);
});

test('whoever goes on while the map is loading finds the battle behind his screen', () => {
  const copies = new CopyCache();
  press(() => copies.enterCopy(COPY, MAP, undefined, { showFormat: false }));
  press(() => void lead());
  // The request still goes out once the map is there, but its battle isn't put in front: copyId
  // stays 0 and the copy counts as behind.
  loaded[0]!();
  expect([copies.copyId, copies.isBehind(COPY), answers.length]).toEqual([0, true, 1]);
});

test('a replay is over for whoever has come to the field of a battle: it leads him nowhere later', () => {
  const leaveVideo = vi.fn();
  Cache.video = { leaveVideo } as never;
  // A fight with `video` is taken for a replay on the field. FightLogic.ins outlives the test, so
  // the fight has to be removed again at the end.
  FightLogic.ins.fight = { video() {} } as never;
  new CopyCache().enterCopy(COPY, MAP, undefined, { showFormat: false });
  loaded[0]!();
  expect(leaveVideo).toHaveBeenCalledOnce();
  FightLogic.ins.fight = undefined;
});

test('a screen that was called before a battle and is still on its way never covers it', () => {
  const screen = { viewIndex: ViewIndex.One, isLoading: true, hide: vi.fn() };
  ControllerManager['controllers'].set(ModuleType.Handup, screen as never);
  // The load handler is never run here, so the entry itself has to hide the screen, before the map
  // is there.
  press(() => new CopyCache().enterCopy(COPY, MAP, undefined, { showFormat: false }));
  expect(screen.hide).toHaveBeenCalledOnce();
  ControllerManager['controllers'].clear();
});

test('whoever gives a battle up asks for no outcome after a lost line', () => {
  const copies = new CopyCache();
  copies.enterCopy(COPY, MAP, undefined, { showFormat: false });
  loaded[0]!();
  expect(Fights.ins.battles.size).toBe(1);
  // With `cancel` the battle is settled and leaves `battles`. One that had merely ended would stay
  // there as Stage.Over, and its outcome would be asked for after the next login.
  copies.cancelCopy(true);
  expect(Fights.ins.battles.size).toBe(0);
});

test('whose battle is refused is led back from the field', () => {
  const copies = new CopyCache();
  const [left, home] = [vi.fn(), vi.spyOn(ViewManager, 'showView').mockReturnValue(undefined as never)];
  Dispatcher.on(LocalEventName.ExitCopy, copies, left);
  copies.enterCopy(COPY, MAP, undefined, { showFormat: false });
  loaded[0]!();
  expect(copies.copyId).toBe(COPY);
  refuse[0]!();
  expect([copies.copyId, left.mock.calls]).toEqual([0, [[COPY, ARENA]]]);
  expect(home).toHaveBeenCalledWith(ModuleType.Home);
});
