/*
 * Feeds the page made-up outcomes, mostly through CopyComplete and ExitCopy and at times straight
 * into a network handler, and reads which windows, screens or requests follow. No battle is
 * fought. What the player is looking at is arranged by hand: watch puts a battle in front or takes
 * it away, approachOther leaves a map loading, and a stubbed isShow says which screen is open.
 * Fights.ins and the caches are shared by all tests, so some call watch without a kind to leave or
 * find no battle in front.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { approach } from '#battle/approach';
import { Fights } from '#battle/Fights';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { FightResultPkWindow } from '#battle/results/FightResultPkWindow';
import { Cache } from '#core/cache/Cache';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { CopyRow } from '#core/tables/t_copy';
import { timer } from '#engine/stage/Timer';
import { press } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { Network } from '#net/Network';
import { record } from '#net/records';
import { CMD_COMPLETE_SHENJIEEXPLORE, SCompleteCopy, SCompleteShenJieExploreCopy } from '#protocol/copyresult';
import { CMD_GET_GUILD_REALM_COPY_CLOSE, SGuildRealmCopyClose } from '#protocol/guildbattle';
import { CMD_PLAYER_SERIAL_LOTTERY_INFO, SPlayerSerialLotteryInfos } from '#protocol/lottery';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { G } from '#scene/G';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { REST } from '#ui/parts/secondTap';
import { ViewManager } from '#ui/ViewManager';
import { Alert } from '#ui/views/Alert';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { forget, lead, setOut } from '#ui/way';
import { openGame, shownIn } from '../../test/openWidgets';
import { NavbarModule } from '../features/home/views/NavbarModule';
import { TrailCopyView } from '../features/trail/views/TrailCopyView';
import { MatchType } from '../features/transcendencygame/TranscendencyGameCache';

beforeAll(async () => {
  await openGame(['FightResult', 'Arena', 'CrossLadder'], () => ControllerManager.init());
  await Promise.all([import('../features/arena/screens'), import('../features/crossladder/screens')]);
});

test.each([
  ['a duel', '#battle/results/FightResultPkWindow'],
  ['the arena', '../features/arena/views/ArenaResultWindow'],
  ['the ladder', '../features/crossladder/views/CrossLadderResultWindow'],
])('only whoever won in %s reads and hears of a victory', async (_where, file) => {
  const sound = vi.spyOn(AudioManager, 'playUISound').mockReturnValue();
  // The class is found by the name of its file: '../features/arena/views/ArenaResultWindow' gives
  // ArenaResultWindow, so each of these files has to export a class of its own name.
  const name = file.split('/').at(-1)!;
  const window = new ((await import(file)) as Record<string, new () => BaseGUIView>)[name]!();
  // Answers with whether the word for victory can be read, followed by every argument of the
  // sounds played. One sound too many would make the list longer and fail the test.
  const told = (failed: boolean): unknown[] => {
    sound.mockClear();
    const outcome = Object.assign(new SCompleteCopy(), { copyCode: 401, failed });
    window.show({ result: new FightResultInfo().initBySCompleteCopy(outcome) } as never);
    const words = shownIn(window.view).map((part) => (part as { text?: string }).text ?? '');
    // All texts are joined and spaces taken out, so the word is found even if its characters are
    // set apart or stand in separate fields.
    return [words.join('').replaceAll(' ', '').includes('胜利'), ...sound.mock.calls.flat()];
  };
  expect(told(false)).toEqual([true, 'fight_result_success']);
  expect(told(true)).toEqual([false, 'fight_result_fail']);
});

test("a duel's result closes with a press between its buttons", () => {
  const window = new FightResultPkWindow();
  const result = new FightResultInfo().initBySCompleteCopy(Object.assign(new SCompleteCopy(), { copyCode: 401 }));
  window.show({ result } as never);
  // The window stays open because close is only counted, so the same window can take the second
  // press.
  const close = vi.spyOn(window, 'close').mockReturnValue();
  vi.spyOn(ViewManager, 'showView').mockReturnValueOnce();
  // The clicks wait until REST has gone by on the engine's timer, which the test moves by hand.
  timer.advance(REST);
  const { btn_hurt, heroModel } = window.view;
  const closings = [btn_hurt, heroModel].map((part) => {
    part.bubble({ type: 'click', target: part, stageX: 0, stageY: 0, touchId: 0 });
    return close.mock.calls.length;
  });
  // The count is taken after each press: still 0 after the button, which has its own purpose, and
  // 1 after the hero, where no button is.
  expect(closings).toEqual([0, 1]);
});

const copyOf = (kind: CopyType): CopyRow => CopyConfig.getCfgByCopyType(kind)!;
/** A battle of that kind is on the screen, or none. */
const watch = (kind?: CopyType): void => {
  // Without a kind the front becomes undefined. A kind of 0 starts no battle either, because &&
  // stops at it.
  Fights.ins.front = kind && Fights.ins.ask(copyOf(kind), 1);
};
/** The map of another battle is loading. */
function approachOther(): void {
  // This scene manager never reports that the map is loaded, so the page stays on the way to the
  // other battle.
  G.sceneManager = { loadSceneById() {} } as never;
  approach(0, 1, { own: CopyType.Test, arrive() {}, leave() {}, fail() {} });
}

test.each([
  ['a duel', (): void => NavbarModule.prototype['clickBtn'].call({} as never, {} as never)],
  ['a climb', (): void => TrailCopyView.prototype.clickExit()],
])('the question whether to leave %s closes with it', (_, press) => {
  // While the question is asked every screen counts as open; the real method is back before the
  // alert is looked at.
  const isShow = vi.spyOn(ViewManager, 'isShow').mockReturnValue(true);
  vi.spyOn(ViewManager, 'hideView').mockReturnValue();
  watch(CopyType.Duel);
  // This is the function from the table row, which hides the imported press. Both rows call a
  // method without a real screen around it.
  press();
  isShow.mockRestore();
  watch();
  expect(Alert.instance!.isShow).toBe(true);
  Dispatcher.event(LocalEventName.CopyViewHided);
  expect(Alert.instance!.isShow).toBe(false);
});

test.each([
  ['another battle', ModuleType.Copy, []],
  ['the loading screen of another one', undefined, []],
  // matches and duels lead to their own screen, others come back with what has changed
  ['any other screen', ModuleType.Pack, ['CrossArena', 'CrossTeam', 'Home', 'Temple']],
])('of the battles that end behind %s only some lead the player on', async (_, screen, ways) => {
  vi.spyOn(BaseGUIView.prototype, 'show').mockReturnValue();
  vi.spyOn(ViewManager, 'isShow').mockImplementation((view) => view === screen);
  // Only the first row has a battle in front and only the second has a map loading; in the third
  // the player is simply on another screen.
  watch(screen === ModuleType.Copy ? CopyType.Test : undefined);
  if (!screen) approachOther();
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  show.mockClear();
  const outcome = Object.assign(new SCompleteCopy(), { copyCode: 401, failed: true, settle: true });
  // The values of the enum hold its names beside its numbers, and Number turns a name into NaN;
  // the kinds proper are all among the rest.
  for (const kind of Object.values(CopyType)) Dispatcher.raise(LocalEventName.CopyComplete, outcome, Number(kind));
  // Result windows are imported on demand, so the calls can be read only when those imports are
  // done.
  await vi.dynamicImportSettled();
  press(lead);
  // The common result window is not a way to another screen. What remains is named by its panel if
  // it has one, otherwise by its module.
  const others = show.mock.calls.filter(([module]) => module !== ModuleType.FightResult);
  const names = others.map(([module, panel]) => PanelType[panel!] ?? ModuleType[module!]);
  // The result of the cross arena is expected in all three rows; ways holds only what comes on top
  // of it.
  expect(names.sort()).toEqual(['CrossArenaResultWindow', ...ways].sort());
});

test('whoever loses a battle is told so', async () => {
  // nothing is at stake in practice, cups are only watched, and the map of an exploration shows who still guards it
  const { Test, SkinTrial, Champion, WeekCup, PeakCup, ShenJie } = CopyType;
  vi.spyOn(ViewManager, 'isShow').mockImplementation((view) => view === ModuleType.Copy);
  const window = vi.spyOn(BaseGUIView.prototype, 'show').mockReturnValue();
  const screen = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  const outcome = Object.assign(new SCompleteCopy(), { id: 1, failed: true, settle: true });
  watch(CopyType.Test);
  const silent: number[] = [];
  for (const kind of Object.values(CopyType).filter((each) => typeof each === 'number')) {
    // Cleared for each kind, and the imports are awaited before the next one, so a window that
    // loads late isn't credited to the wrong kind.
    for (const show of [window, screen]) show.mockClear();
    Dispatcher.raise(LocalEventName.CopyComplete, outcome, kind);
    await vi.dynamicImportSettled();
    // Some kinds open a window directly and others go through showView; a kind is silent only if
    // it did neither.
    if (!window.mock.calls.length && !screen.mock.calls.length) silent.push(kind);
  }
  expect(new Set(silent)).toEqual(new Set([Test, SkinTrial, Champion, WeekCup, PeakCup, ShenJie]));
});

test.each([
  [CopyType.Trail, 'stays behind', true],
  [CopyType.TeamExpedition, 'stays behind', true],
  [CopyType.CrossArena, 'calls', false],
  [CopyType.GradeMatch, 'calls', false],
])('the next round of kind %i %s whoever is on another screen, and leaves other battles alone', (kind, _, isBehind) => {
  const enter = vi.spyOn(Cache.copy, 'enterCopy').mockReturnValue();
  Cache.crossArena.enemyFightInfo = { entityId: {} } as never;
  let next = 2;
  const enters = (): boolean => {
    // Each outcome announces a further round: the first has round 2 and layer 1, the second round
    // 3 and layer 2, as next goes up while the object is built.
    const round = { settle: false, round: next, layer: next++ - 1, matchType: MatchType.King };
    Dispatcher.raise(LocalEventName.CopyComplete, Object.assign(new SCompleteCopy(), round), kind);
    // The fourth argument of enterCopy holds the options, and backgrond there says whether the
    // next round stays off the screen.
    return enter.mock.lastCall![3]!.backgrond!;
  };
  // Asks in turn with this very battle in front, with none, and with a battle of another kind. The
  // fourth answer, below, is given while another map is loading.
  const seen = [kind, undefined, CopyType.Test].map((watched) => {
    watch(watched);
    return enters();
  });
  watch();
  approachOther();
  seen.push(enters());
  press(lead);
  // Whoever watches the battle always sees its next round, and another battle or a loading map
  // always keeps it behind. The kinds differ only in the second place, when no battle is watched.
  expect(seen).toEqual([false, isBehind, true, true]);
});

test('whoever is on the way to another screen when a battle is over is led back to no hall', () => {
  vi.spyOn(ViewManager, 'isShow').mockImplementation((view) => view === ModuleType.Copy);
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // Returns those of the given kinds whose end has opened some screen.
  const leading = (kinds: CopyType[], isGoing: boolean): CopyType[] => {
    vi.spyOn(ControllerManager, 'isGoing', 'get').mockReturnValue(isGoing);
    return kinds.filter((kind) => {
      watch(kind);
      // The battle is in front but no longer running when its exit is announced, as after a real
      // end.
      Fights.ins.drop(kind);
      show.mockClear();
      Dispatcher.raise(LocalEventName.ExitCopy, copyOf(kind).id, kind);
      return show.mock.calls.length;
    });
  };
  const halls = [CopyType.Daily, CopyType.Training, CopyType.TrialTower];
  // These three show that a way back is noticed at all; without them the empty list below could
  // also come from an exit that never leads anywhere.
  expect(leading(halls, false)).toEqual(halls);
  const all = Object.values(CopyType).filter((kind) => typeof kind === 'number');
  expect(leading(all, true)).toEqual([]);
});

test.each([
  ['the screen to which he goes never comes', true, CopyType.TrialTower, ModuleType.TrialTower],
  ['the screen to which he goes never comes', true, CopyType.Arena, ModuleType.Home],
  ["the battle's own screen hasn't come yet", false, CopyType.TrialTower, ModuleType.TrialTower],
])('whoever has watched a battle to its end is led back, also if %s', (_, isGoing, kind, place) => {
  const going = vi.spyOn(ControllerManager, 'isGoing', 'get').mockReturnValue(isGoing);
  vi.spyOn(ViewManager, 'isShow').mockReturnValue(false);
  const hide = vi.spyOn(ViewManager, 'hideView').mockReturnValue();
  const show = vi.spyOn(ViewManager, 'showView').mockClear().mockReturnValue();
  watch(kind);
  Dispatcher.raise(LocalEventName.ExitCopy, copyOf(kind).id, kind);
  const ways = (): number => show.mock.calls.filter(([module]) => module === place).length;
  // While the player is going elsewhere nobody leads him back yet; if he isn't going anywhere it
  // happens at once.
  expect(ways()).toBe(isGoing ? 0 : 1);
  going.mockReturnValue(false);
  // Setting out and forgetting stand for a screen that was asked for and never came. A second
  // later there must be exactly one way back: the first two rows get theirs now, and the third,
  // which had it before, gets no second one.
  setOut(place, {});
  forget(place);
  timer.advance(1000);
  expect(ways()).toBe(1);
  // it would cover that screen
  expect(hide.mock.calls.some(([module]) => module === ModuleType.Copy)).toBe(true);
  watch();
});

test('whoever has left a fight in the arena reads on its page what that has changed', async () => {
  vi.spyOn(BaseGUIView.prototype, 'show').mockReturnValue();
  // The arena's page counts as open, which is why fresh data is asked for rather than waiting for
  // the next time it is opened.
  vi.spyOn(ControllerManager.getController(ModuleType.Arena)!, 'isShow', 'get').mockReturnValue(true);
  const ask = vi.spyOn(GameProxy.arena, 'getArenaInfo').mockReturnValue();
  watch();
  const outcome = Object.assign(new SCompleteCopy(), { failed: true });
  Dispatcher.raise(LocalEventName.CopyComplete, outcome, CopyType.Arena);
  await vi.dynamicImportSettled();
  // Exactly one request: none would leave old numbers on the page.
  expect(ask).toHaveBeenCalledOnce();
});

test('an outcome leaves the next battle of its kind alone that was asked for meanwhile', () => {
  const next = Fights.ins.ask(CopyConfig.getCfgByCopyType(CopyType.ShenJie)!, 1);
  // The record goes straight to the handler, as if the server had sent it, while a new battle of
  // the same kind has just been asked for. That battle has to stay the very same object.
  Network['handlers'].get(CMD_COMPLETE_SHENJIEEXPLORE)!(record(SCompleteShenJieExploreCopy, { monsterBlood: 1 }));
  expect(Fights.ins.current(CopyType.ShenJie)).toBe(next);
  // Now the battle has ended on the page too, so the same record does belong to it and clears it
  // away. The two halves differ in nothing but this call.
  Fights.ins.end(next);
  Network['handlers'].get(CMD_COMPLETE_SHENJIEEXPLORE)!(record(SCompleteShenJieExploreCopy, { monsterBlood: 1 }));
  expect(Fights.ins.battles.has(CopyType.ShenJie)).toBe(false);
});

test('on the bar, only a fight of the campaign keeps the player from the march, and only until it is over', () => {
  vi.spyOn(ViewManager, 'isShow').mockImplementation((view) => view === ModuleType.Copy);
  const running = vi.spyOn(Fights.ins, 'of');
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  Cache.handup.isInit = true;
  // Returns the kinds for which asking for the march opened no screen, that is, those which hold
  // the player back.
  const holding = (isRunning: boolean): number[] =>
    Object.values(CopyType)
      .map(Number)
      .filter((kind) => {
        watch(kind);
        // Only the watched kind is reported as running, and only in the first pass; in the second
        // its battle is still in front but over.
        running.mockImplementation((of) => (isRunning && of === kind ? ({} as never) : undefined));
        show.mockClear();
        Dispatcher.event(LocalEventName.EnterHandUp);
        // Drops 0 and the NaN that the names of the enum have become, neither of which is a battle
        // here.
        return kind && !show.mock.calls.length;
      });
  // While fights are running only the main line holds the player back; once they are over no kind
  // does.
  expect([holding(true), holding(false)]).toEqual([[CopyType.MainLine], []]);
});

test('the result of an attack on another guild waits for no other screen', () => {
  vi.spyOn(ViewManager, 'isShow').mockImplementation((view) => view === ModuleType.Copy);
  watch(CopyType.GuildWar);
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  Dispatcher.raise(LocalEventName.CopyComplete, new SCompleteCopy(), CopyType.GuildWar);
  // Checked without waiting for anything: the result has to be shown within the event itself,
  // although the battle's screen is still open.
  expect(show).toHaveBeenCalledWith(ModuleType.FightResult, null, expect.anything());
});

test("the end of a guild's realm isn't told over a battle", () => {
  vi.spyOn(ViewManager, 'isShow').mockImplementation((view) => view === ModuleType.Copy);
  // Earlier calls are dropped, since the test is about there being none.
  const show = vi.spyOn(ViewManager, 'showView').mockClear().mockReturnValue();
  Network['handlers'].get(CMD_GET_GUILD_REALM_COPY_CLOSE)!(new SGuildRealmCopyClose());
  expect(show).not.toHaveBeenCalled();
});

test('a fight on the ladder that is still on is shown, whoever is pressed', async () => {
  const { CrossLadderItem } = await import('../features/crossladder/views/CrossLadderModule');
  const ladder = Cache.crossLadder;
  vi.spyOn(ladder, 'isOpen', 'get').mockReturnValue(true);
  vi.spyOn(ladder, 'challengesLeft', 'get').mockReturnValue(1);
  const ask = vi.spyOn(GameProxy.crossLadder, 'getRivalInfo').mockReturnValue();
  const enter = vi.spyOn(Cache.copy, 'enterCopy').mockReturnValue();
  enter.mockClear();
  // Just enough of a list item for challenge, which is called on it without any real widget.
  const rival = { getData: () => ({ rank: 7, name: '星海', playerId: { id: 7, server: 1 } }) };
  const press = (): void => CrossLadderItem.prototype['challenge'].call(rival as never);
  // No fight may be left from before, so that the first press takes the ordinary way and asks
  // about the rival.
  Fights.ins.drop(CopyType.SkyLadder);
  press();
  watch(CopyType.SkyLadder);
  press();
  // One request and one entry: the first press only asks, and the second, with a fight already on,
  // goes into that fight without asking again.
  expect([ask.mock.calls.length, enter.mock.calls.length]).toEqual([1, 1]);
});

test('a push without its record ends the free draws', () => {
  const hear = Network['handlers'].get(CMD_PLAYER_SERIAL_LOTTERY_INFO)!;
  hear(new SPlayerSerialLotteryInfos());
  expect(Cache.serialLottery.serialLottery).toBeTruthy();
  // A push can come without a record, which is handed on as null. It has to clear what the push
  // before it has stored, not leave it in place.
  hear(null);
  expect(Cache.serialLottery.serialLottery).toBeFalsy();
});
