/*
 * Follows battles from their end to the exit from the field through a started CopyController, with
 * the replies of the server held back in `asked`. The end of a battle makes the controller ask for
 * its outcome. The reply settles the battle and, if it is still in front, raises ExitCopy at once
 * or after a rest. The tests move the timer by hand and share the controller, Fights.ins and
 * FightLogic.ins, so some of them clear the front battle when they are done.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { useSession } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SFightActionList } from '#protocol/fight';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { G } from '#scene/G';
import { ViewManager } from '#ui/ViewManager';
import { play, sideOf } from '../../../sandbox/game/fights/battle';
import { loadTables } from '../../../sandbox/game/loadTables';
import { FightLogic } from '../FightLogic';
import type { RunningFight } from '../Fights';
import { Fights } from '../Fights';
import { takeKeptFights } from '../keptFights';
import { CopyCache } from './CopyCache';
import { CopyController } from './CopyController';
import { CopyProxy } from './CopyProxy';

/**
 * Three types of copy, then the ids of two copies: 501 is of type 6, 401 of type 5.
 */
const [DAILY, ARENA_FIGHT, GUILD_BOSS, COPY, ARENA] = [3, 5, 6, 501, 401];
/** Unanswered questions for outcomes. */
let asked: (() => void)[];
let controller: CopyController;

beforeAll(async () => {
  await loadTables();
  // The controller takes Cache.copy once in initServer, so the cache has to be in place before it
  // starts.
  Object.assign(Cache, { copy: new CopyCache(), role: {}, video: { leaveVideo: vi.fn() } });
  useSession({ send: (_method, _args, reply) => asked.push(() => reply(0, null)), showErrorMsg: vi.fn() });
  GameProxy.offer({ copy: CopyProxy });
  controller = new CopyController(ModuleType.Copy);
  controller.start();
});
beforeEach(() => {
  asked = [];
});

/**
 * Leaves a battle running in the background, as nothing here sets `front`. The result is the clock
 * of its last action, in milliseconds.
 */
function fightBehind(copyType = GUILD_BOSS, copyId = COPY): number {
  const side = { name: '星海', force: [{ heroId: 10502, star: 5, level: 30, place: 1 }] };
  const { info, actions } = play({ copyType, seed: 1, seconds: 60, sides: [sideOf(side), sideOf(side)] });
  Fights.ins.ask(CopyConfig.getCfg(copyId)!, 1);
  Fights.ins.add(info);
  Fights.ins.addActions(record(SFightActionList, { actions }));
  return actions.at(-1)!.clock;
}
/**
 * The login data comes first because it empties the controller's set of battles already asked for;
 * without that askForOutcome would skip them. Advancing the timer leaves time for what waits until
 * the player is back.
 */
function comeBack(): void {
  for (const news of [NetEventName.PlayerLoginDataUpdate, NetEventName.PlayerMissionList]) Dispatcher.event(news);
  timer.advance(3000);
}

test('an outcome that was lost with the line is asked for once more', () => {
  const length = fightBehind();
  expect(Cache.copy.isInCopy(COPY)).toBe(true);
  timer.advance(length + 100);
  // A battle that is over waits in `battles` for its outcome, but copyIds leaves it out, so the
  // player is no longer in the copy.
  expect([asked.length, Cache.copy.isInCopy(COPY), Fights.ins.of(GUILD_BOSS)]).toEqual([1, false, undefined]);
  comeBack();
  expect(asked).toHaveLength(2);
  // The first question is never answered. The reply to the second settles the battle, so another
  // login finds nothing to ask for.
  asked[1]!();
  comeBack();
  expect(asked).toHaveLength(2);
});

test('a battle that outlives a cut line is still noted for the next page, and ends once', () => {
  const length = fightBehind();
  // The clock is set a minute past the end of the battle, while the timer moves on by just 3000.
  // So the kept note counts as ended although the battle on this page is still running.
  const clock = vi.spyOn(ClockManager.inst, 'nowMillisecond', 'get').mockReturnValue(Date.now() + length + 60_000);
  comeBack();
  // All its actions had arrived, so the cut line doesn't drop it. Its type is still in `battles`,
  // so the kept note starts no second battle and no question.
  expect(asked).toHaveLength(0);
  expect(takeKeptFights().ended).toEqual([COPY]);
  clock.mockRestore();
});

test('whoever is in another battle when an outcome arrives stays there', () => {
  fightBehind();
  const [leave, { ins }] = [vi.fn(), Fights];
  Dispatcher.on(LocalEventName.ExitCopy, leave, leave);
  for (const next of [undefined, ARENA]) {
    ins.front = ins.battles.get(GUILD_BOSS);
    FightLogic.ins.finished!(ins.of(GUILD_BOSS)!);
    // In the second round the arena battle takes the front before the reply comes. The exit then
    // finds another battle there and raises nothing, so the count stays at the one call of the
    // first round.
    if (next) ins.front = ins.ask(CopyConfig.getCfg(next)!, 1);
    asked.at(-1)!();
    expect(leave).toHaveBeenCalledOnce();
    fightBehind();
  }
});

test.each([
  ['daily', DAILY, 201, 1500],
  ['guild boss', GUILD_BOSS, COPY, 1500],
  ['arena', ARENA_FIGHT, ARENA, 0],
])(
  'the outcome of a %s battle is read on its field as long as no other screen comes with it',
  (_, kind, copy, rest) => {
    fightBehind(kind, copy);
    const [leave, { ins }] = [vi.fn(), Fights];
    Dispatcher.on(LocalEventName.ExitCopy, leave, leave);
    ins.front = ins.battles.get(kind);
    FightLogic.ins.exitAt = timer.now + 1500;
    FightLogic.ins.finished!(ins.of(kind)!);
    asked.at(-1)!();
    // The steps add up to 0, 1400 and 1600 milliseconds after the reply. With exitAt at 1500 a
    // staying battle is left between the last two, the arena already at the first.
    const seen = [0, 1400, 200].map((time) => {
      timer.advance(time);
      return leave.mock.calls.length;
    });
    expect(seen).toEqual(rest ? [0, 0, 1] : [1, 1, 1]);
    ins.front = undefined;
  },
);

test('whoever has read the result of a daily battle is led back at once, before anything else opens', () => {
  const [leave, { ins }] = [vi.fn(), Fights];
  fightBehind(DAILY, 201);
  ins.front = ins.battles.get(DAILY);
  FightLogic.ins.exitAt = timer.now + 1500;
  FightLogic.ins.finished!(ins.of(DAILY)!);
  asked.at(-1)!();
  // another battle may end behind the field meanwhile
  fightBehind();
  // This battle isn't in front, so its reply settles it without replacing the exit that is still
  // waiting for the daily one.
  ins.over!(ins.of(GUILD_BOSS)!);
  asked.at(-1)!();
  Dispatcher.on(LocalEventName.ExitCopy, leave, leave);
  // Closing the result runs the waiting exit, which also clears its timer; otherwise the 2000
  // milliseconds below would raise ExitCopy a second time.
  Dispatcher.raise(LocalEventName.ViewClosed, ModuleType.FightResult, null);
  expect(leave).toHaveBeenCalledOnce();
  timer.advance(2000);
  expect(leave).toHaveBeenCalledOnce();
  ins.front = undefined;
});

test('whoever goes elsewhere before the server has told his battle finds it behind his screen', () => {
  const { ins } = Fights;
  G.sceneManager = { gameScene: {} } as never;
  ins.front = ins.ask(CopyConfig.getCfg(ARENA)!, 1);
  // what is on its way is hidden then
  expect(controller.isLoading).toBe(true);
  // Hiding takes the battle from the front without cancelling it: copyId falls to 0, which ends
  // the loading state, and the copy goes on behind the screen.
  controller.hide();
  expect([controller.isLoading, Cache.copy.isBehind(ARENA)]).toEqual([false, true]);
});

test('the next floor of a climb closes nothing that its player reads meanwhile; coming back to one does', () => {
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  vi.spyOn(ViewManager, 'ground', 'get').mockReturnValue(ModuleType.Copy);
  const [duel, first, second] = [CopyType.Arena, CopyType.Trail, CopyType.Trail].map(
    (copyType) => ({ info: { copyType } }) as RunningFight,
  );
  // The controller compares the fight objects, not just their types. The second climb after the
  // first is a next floor and shows nothing; the same object again is a return and shows the
  // screen.
  const isShown = [duel, first, second, second].map((fight) => {
    show.mockClear();
    FightLogic.ins.fight = fight;
    Dispatcher.raise(LocalEventName.EnterCopy, COPY, fight!.info.copyType);
    return show.mock.calls.length > 0;
  });
  expect(isShown).toEqual([true, true, false, true]);
  vi.restoreAllMocks();
});
