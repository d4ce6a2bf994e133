/*
 * Plays the game through its own interface: presses on the stage and messages pushed from a
 * sandbox world go in, and what ViewManager then reports as open is compared with what a player
 * should find. Tests sign in a grown player, open screens, and let time run with pass before they
 * look. Sending the party is shared by several of them through sendParty, which also slows the
 * line, so waits counted in MOMENT tell which answer is still outstanding. Screens that come late
 * are imitated by mocking PackageScreens.missing and PackageManager.load once each. The last test
 * walks through the screens of the feature families and tries to leave each one that opens.
 */
import { Texture, TextureSource } from 'pixi.js';
import { beforeAll, expect, test, vi } from 'vitest';
import { FightLogic } from '#battle/FightLogic';
import { Fights } from '#battle/Fights';
import type { CopyModule } from '#battle/views/CopyModule';
import { Cache } from '#core/cache/Cache';
import { ConfigMgr } from '#core/config/ConfigMgr';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { loader } from '#engine/stage/Loader';
import { stage } from '#engine/stage/Stage';
import { GameProxy } from '#net/GameProxy';
import { type Command, record } from '#net/records';
import { CMD_GUILD_UPDATE, CMD_GUILD_UPDATE_POSITION, SGuild, SGuildUpdateData } from '#protocol/guild';
import { CMD_GET_GUILD_REALM_COPY_INFO, SGuildRealmOpenCopyInfo } from '#protocol/guildbattle';
import { NetProxy } from '#protocol/NetProxy';
import { CopyType } from '#rules/copies/CopyType';
import { GuildPosition, JoinAgreeType } from '#rules/guild/GuildPosition';
import { MoneyId } from '#rules/player/MoneyId';
import { G } from '#scene/G';
import { guide } from '#ui/hooks/guide';
import { PackageManager } from '#ui/packages/PackageManager';
import { PackageScreens } from '#ui/packages/PackageScreens';
import type { Samples } from '#ui/samples';
import { type ViewKey, ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { BaseModule } from '#ui/views/BaseModule';
import { leaveOutCovered } from '#ui/views/covers';
import { LayerManager } from '#ui/views/LayerManager';
import { showGains } from '#widgets/gains';
import { handup } from '../../sandbox/game/rules/handup';
import { dayOf, HOUR } from '../../sandbox/game/time/calendar';
import { testWorld } from '../../sandbox/testWorld';
import { press, shownIn } from '../../test/openWidgets';
import { closeAll, loadPage, pass, signIn } from '../../test/page';
import { namesIn } from '../../tools/files';
import { findFaults } from '../../tools/show/faults';
import { findPressables } from '../../tools/show/pressables';
import { familyScreens } from '../../tools/show/screens';
import type { EditorModule } from '../features/devtools/editor/EditorModule';
import type { FormationModule } from '../features/formation/views/FormationModule';
import type { GuildManagerView, GuildMemberCell } from '../features/guild/views/GuildManagerView';
import type { GuildWarModule } from '../features/guildwar/views/GuildWarModule';
import { chooseParty } from '../features/handup/fightBoss';
import type { NavbarModule } from '../features/home/views/NavbarModule';
import type { SecureAreaCopyView } from '../features/secureareacopy/views/SecureAreaCopyView';
import type { RegularGameMatchWindow } from '../features/transcendencygame/views/RegularGameMatchWindow';
import type { TranscendencyGameModule } from '../features/transcendencygame/views/TranscendencyGameModule';

/** What is always there. */
const FRAME = [ModuleType.Home, ModuleType.Navbar, PanelType.HomeBgView];
/** What the bar leads away from, battles, a tool of developers, a part of the march, and what closes with the line back. */
const APART = /^(Player|Copy|Editor|FightDetailView|ReConnect)$/;
/**
 * Tested against the whole path of a part and without regard to case, so a part also counts as a
 * way out when something that holds it has such a name.
 */
const LEAVES = /close|back|return|exit/i;
/** Screens that show what is behind them: the march, a map, the 3D ground of the tower, or a darkened home screen. */
const CLEAR = [
  ...['Chat', 'FightTest', 'Npc', 'Handup', 'HandupTop', 'MapChapterView'],
  ...['HeroPlotChapterView', 'HeroPlotRecommendView', 'TrialTower'],
];
/**
 * Bound on the rounds in which leaves tries to close one screen. Every third round presses beside
 * the window, so at most 40 of the 60 go to parts of the screen.
 */
const MOST = 60;
/**
 * Milliseconds given to a screen to react to a press. The same length serves as the delay of an
 * answer in sendParty, so half a MOMENT after sending lies before the first answer and one and a
 * half lie after it.
 */
const MOMENT = 700;

/**
 * Takes units of the stage, not of the page. Down and up fall on the same point, so it is a tap
 * and no swipe.
 */
async function pressAt(x: number, y: number): Promise<void> {
  stage.pointer('down', x, y);
  stage.pointer('up', x, y);
  await pass(MOMENT);
}
/** Presses beside a window, what looks like a way out, then anything; false when it stays open. */
async function leaves(key: ViewKey): Promise<boolean> {
  // Counted by path and not by object, because the parts are searched anew in each round.
  const pressed = new Map<string, number>();
  // The lowest value is pressed first. A way out starts at -2, goes to -1 after one press and
  // reaches 0 after two, where it ranks level with a part that nobody has touched. So a close
  // button that does nothing can't use up all rounds.
  const worth = ({ path }: { path: string }): number => (pressed.get(path) ?? 0) - (LEAVES.test(path) ? 2 : 0);
  // Looks the view up at each call. A key without a view counts as closed.
  const isOpen = (): boolean => !!(ViewManager.getView(key) as BaseGUIView | undefined)?.isShow;
  for (let i = 0; i < MOST && isOpen(); i++) {
    // Made anew in each round, since the press before may have opened, closed or moved something.
    const [next] = findPressables(FRAME).sort((a, b) => worth(a) - worth(b));
    // Rounds 0, 3, 6 and so on skip the parts and press beside the window, as does a round that
    // finds nothing to press. Rounds 1 and 2 press the two parts that rank first at their time.
    if (next && i % 3) {
      pressed.set(next.path, (pressed.get(next.path) ?? 0) + 1);
      const { x, y } = stage.fromPage(next.x, next.y);
      await pressAt(x, y);
      continue;
    }
    // First the corner, then up to two presses near the top. The state is asked again before each
    // of these two, so that none falls on what lies behind a window that has just closed.
    await pressAt(3, 3);
    // the first press may only close a tip
    for (let left = 2; left && isOpen(); left--) await pressAt(stage.width / 2, 100);
  }
  // Asked once more after the loop, because the last permitted round may be the one that closed
  // it.
  return !isOpen();
}

beforeAll(loadPage);

/** A player sends the party against a boss, over a line on which each answer takes a moment; returns where he pressed. */
async function sendParty(name: string, checkpoint?: number): Promise<{ x: number; y: number }> {
  // The order matters here: the checkpoint has to be in place before the player signs in, and the
  // line may become slow only when the formation screen is open.
  const place = await testWorld();
  place.world.live(1);
  const player = place.grown(name, 45);
  if (checkpoint) place.world.act(() => void (player.session.of(handup).checkpoint = checkpoint));
  await signIn(player);
  Dispatcher.raise(LocalEventName.EnterHandUp, false, false);
  await pass(MOMENT);
  chooseParty();
  await pass(MOMENT);
  // From here on each answer takes 700 ms. Had it been set before signing in, the waits above
  // would be too short for the formation screen to be ready.
  place.conditions.delay = MOMENT;
  // he already has a name
  ViewManager.hideView(ModuleType.CreateRole);
  await pass(MOMENT);
  const { btn_ok } = (ViewManager.getView(ModuleType.Formation) as FormationModule).view;
  stage.click(btn_ok);
  // The middle of the button on the stage, so that a test can press the same spot again when the
  // button itself is gone.
  return btn_ok.localToGlobal(btn_ok.width / 2, btn_ok.height / 2);
}

test('whoever has sent the party sees that the battle comes, and is not asked for the party again', async () => {
  // Searches all that is shown for exactly this text, so it doesn't matter which view holds the
  // notice. Parts without a text give undefined and don't match.
  const isSaid = (): boolean => shownIn(root).some((part) => (part as GObject & { text?: string }).text === '正在出战');
  await sendParty('ben');
  // The looks come at 0.8 and 1.6 of a MOMENT after sending, so one falls before the first answer
  // and one before the second. Asking for the party again must not open the formation at either
  // time.
  for (let answers = 0; answers < 2; answers++) {
    await pass(0.8 * MOMENT);
    chooseParty();
    expect([ViewManager.isShow(ModuleType.Formation), isSaid()]).toEqual([false, true]);
  }
  // This makes 3.6 MOMENTs in all, time enough for the answers and for the battle to open, with
  // which the notice has to go.
  await pass(2 * MOMENT);
  expect([ViewManager.isShow(ModuleType.Copy), isSaid()]).toEqual([true, false]);
});

test('a second tap on 出战 falls on the bar behind it, and leads nowhere', async () => {
  const { x, y } = await sendParty('cleo');
  // 150 ms is the pace of a double tap and far less than the 700 ms of the first answer, so the
  // second tap meets the time in which the battle is still awaited.
  await pass(150);
  await pressAt(x, y);
  await pass(3 * MOMENT);
  expect([ModuleType.Copy, ModuleType.CopyHall].map((each) => ViewManager.isShow(each))).toEqual([true, false]);
});

test('a second tap on 进入挑战 falls on the button behind it, and leaves the match alone', async () => {
  const { Copy, TranscendencyGame } = ModuleType;
  const { RegularGameMatchWindow } = PanelType;
  // nobody is matched at night
  vi.setSystemTime(dayOf(Date.now()) + 14 * HOUR);
  const place = await testWorld();
  place.world.live(1);
  await signIn(place.grown('gina', 80));
  ViewManager.showView(TranscendencyGame);
  await pass(MOMENT);
  const { btn_goFight } = (ViewManager.getView(TranscendencyGame) as TranscendencyGameModule).view;
  stage.within(() => press(btn_goFight));
  await pass(MOMENT);
  const { btn_match } = (ViewManager.getView(RegularGameMatchWindow) as RegularGameMatchWindow).view;
  stage.within(() => press(btn_match));
  // Nearly five seconds, in which the opponent is found.
  await pass(7 * MOMENT);
  // Holds back the scene once, for 700 ms. The two presses below need only 300 ms together, so
  // both fall between the start of the match and its appearance.
  vi.spyOn(G.sceneManager, 'loadSceneById').mockImplementationOnce((_, come) => void setTimeout(come!, MOMENT));
  // The second press goes to the button of the screen behind, which is where a finger would land
  // once the match window has gone.
  for (const button of [btn_match, btn_goFight]) {
    stage.within(() => press(button));
    await pass(150);
  }
  await pass(3 * MOMENT);
  expect([Copy, RegularGameMatchWindow].map((each) => ViewManager.isShow(each))).toEqual([true, false]);
});

test('a press beside the buttons of a screen reaches none of the screen that it hides', async () => {
  const { EvocationMainView, ShopMarket, NewServerExclusive, SuperFund } = ModuleType;
  const place = await testWorld();
  place.world.live(1);
  await signIn(place.grown('hugo', 80));
  closeAll();
  // as high as on most phones
  stage.fit(390, 844);
  // Holds one list for each screen, with paths instead of a count, so that a failure names the
  // parts that could still be pressed.
  const heard: string[][] = [];
  for (const screen of [ShopMarket, NewServerExclusive, SuperFund]) {
    // The order decides what covers what: EvocationMainView opens first and lies beneath the
    // screen under test.
    for (const each of [EvocationMainView, screen]) {
      ViewManager.showView(each);
      await pass(2 * MOMENT);
    }
    // Both must still count as shown. Otherwise the empty list below would only prove that the
    // lower screen had been closed.
    expect([EvocationMainView, screen].map((each) => ViewManager.isShow(each))).toEqual([true, true]);
    // a note that a task is done lies above both
    const others = findPressables([...FRAME, screen, PanelType.DailyTaskFinishedTipWindow]);
    heard.push(others.map(({ path }) => path));
    ViewManager.hideView(screen);
  }
  // Goes back to the usual height before the check, so that a failure there doesn't leave the tall
  // stage to the tests that follow.
  stage.fit(stage.width, 1280);
  expect(heard).toEqual([[], [], []]);
});

test('whoever closes the editor with its cross comes back to the march', async () => {
  const { Editor, Handup, Home } = ModuleType;
  const place = await testWorld();
  place.world.live(1);
  await signIn(place.grown('edna', 20));
  ViewManager.showView(Editor);
  await pass(MOMENT);
  press((ViewManager.getView(Editor) as EditorModule).view.btn_close);
  await pass(2 * MOMENT);
  expect([Editor, Handup, Home].map((each) => ViewManager.isShow(each))).toEqual([false, true, false]);
});

test('whoever is removed from the guild leaves its screens himself, and finds the list of guilds behind them', async () => {
  const { Guild, GuildSkill, GuildWar, Home } = ModuleType;
  const place = await testWorld();
  place.world.live(1);
  const player = place.grown('iris', 60);
  await signIn(player);
  for (const screen of [Guild, GuildSkill]) {
    ViewManager.showView(screen);
    await pass(MOMENT);
  }
  // Kept from before the removal, because pushing it again is what makes him a member once more
  // for the second half.
  const { myGuildInfo } = Cache.guild;
  // A guild record without any values is how the client hears that he belongs to no guild.
  place.world.act(() => player.session.push(CMD_GUILD_UPDATE, new SGuild()));
  await pass(MOMENT);
  // The hall closes by itself, but the screen that was opened over it stays until he leaves it.
  expect([Guild, GuildSkill, Home].map((each) => ViewManager.isShow(each))).toEqual([false, true, true]);
  place.world.act(() => player.session.push(CMD_GUILD_UPDATE, myGuildInfo!));
  await pass(MOMENT);
  for (const screen of [Guild, GuildWar]) {
    ViewManager.showView(screen);
    await pass(MOMENT);
  }
  place.world.act(() => player.session.push(CMD_GUILD_UPDATE, new SGuild()));
  await pass(MOMENT);
  // Unlike with GuildSkill, home is not open behind GuildWar. The list of guilds is reached only
  // by the press on the way back.
  expect([Guild, GuildWar, Home].map((each) => ViewManager.isShow(each))).toEqual([false, true, false]);
  press((ViewManager.getView(GuildWar) as GuildWarModule).view.btn_back);
  await pass(MOMENT);
  expect([GuildWar, PanelType.GuildBeforeEnterGuildView].map((each) => ViewManager.isShow(each))).toEqual([
    false,
    true,
  ]);
});

test('open pages of a guild follow what a member may do, and what the others contribute', async () => {
  const place = await testWorld();
  place.world.live(1);
  // Both belong to the same guild, which is why pia can be found in the list of members that omar
  // opens.
  const [omar, pia] = [place.grown('omar', 60), place.grown('pia', 60)];
  await signIn(omar);
  // Ties the type of the record to the command, so that a record of another kind doesn't compile,
  // and pushes it within act as a change of the world.
  const push = <R>(command: Command<R>, news: R): void => place.world.act(() => omar.session.push(command, news));
  push(CMD_GET_GUILD_REALM_COPY_INFO, new SGuildRealmOpenCopyInfo());
  ViewManager.showView(ModuleType.SecureAreaCopy);
  await pass(MOMENT);
  const { btn_ok } = (ViewManager.getView(ModuleType.SecureAreaCopy) as SecureAreaCopyView).view;
  expect(btn_ok.title).toBe('未开启挑战');
  // Only the position is pushed and the screen isn't opened again, so the new title proves that
  // the open page listens.
  push(CMD_GUILD_UPDATE_POSITION, record(SGuildUpdateData, { data1: GuildPosition.Senator }));
  await pass(MOMENT);
  expect(btn_ok.title).toBe('开启挑战');

  ViewManager.showView(ModuleType.Guild, PanelType.GuildManager);
  await pass(MOMENT);
  const { memberList } = (ViewManager.getView(PanelType.GuildManager) as GuildManagerView).view;
  // Looks for the row at each use, since after an update another cell may show the same member.
  const row = (): GuildMemberCell =>
    (memberList.children as GuildMemberCell[]).find((each) => each.getData()?.name === 'pia')!;
  expect(row().getData()!.todayContribute).toBe(0);
  // Ticked before the contribution changes, so that the check further down shows whether the tick
  // survives an update of the list.
  press(row().view.check);
  // The call goes through pia's own session. What omar sees of it has to arrive as news, without
  // any question from his side.
  pia.call('RPC_Guild_Proxy.async_sign', 1);
  await pass(MOMENT);
  expect(row().getData()!.todayContribute).toBeGreaterThan(0);
  // a tick changes what the button of the row does
  expect(row().view.check.selected).toBe(true);
  // An update keeps the tick, but closing and opening the page again has to drop it.
  ViewManager.hideView(ModuleType.Guild, PanelType.GuildManager);
  await pass(MOMENT);
  ViewManager.showView(ModuleType.Guild, PanelType.GuildManager);
  await pass(MOMENT);
  expect(row().view.check.selected).toBe(false);
});

test('whoever founds a guild stays in its hall, though its record comes after the answer', async () => {
  const { Guild, Home } = ModuleType;
  const place = await testWorld();
  place.world.live(1);
  const player = place.grown('nora', 30);
  // Grown players come with a guild, so she leaves it before signing in and starts without one.
  player.call('RPC_Guild_Proxy.async_leaveGuild');
  await signIn(player);
  ViewManager.showView(Guild);
  await pass(MOMENT);
  // Answers at once and without a record. For one MOMENT the client knows that the founding
  // succeeded but has no guild yet, and that is when the hall could wrongly give way to the list
  // of guilds.
  vi.spyOn(NetProxy.guild, 'async_createGuild').mockImplementationOnce((self, done) => done?.call(self, undefined));
  GameProxy.guild.create('望海', '', JoinAgreeType.Nobody, 10);
  await pass(MOMENT);
  place.world.act(() => player.session.push(CMD_GUILD_UPDATE, record(SGuild, { guildId: 7, guildName: '望海' })));
  await pass(MOMENT);
  const screens = [Guild, PanelType.GuildBeforeEnterGuildView, Home];
  expect(screens.map((each) => ViewManager.isShow(each))).toEqual([true, false, false]);
});

test('no blow falls while a boss is introduced, and the battle begins by itself', async () => {
  await sendParty('dora', 40);
  const { ins } = FightLogic;
  // One entry for each look after the fight has started: whether the introduction is open, and
  // whether the fight stands still.
  const seen: [isIntroduced: boolean, isPause: boolean][] = [];
  // 130 looks about 117 ms apart cover some 15 seconds, enough for the introduction to come and
  // go.
  for (let i = 0; i < 130; i++) {
    await pass(MOMENT / 6);
    if (ins.isStart) seen.push([ViewManager.isShow(PanelType.CopyBossTipsView), ins.isPause]);
  }
  const introduced = seen.filter(([isIntroduced]) => isIntroduced);
  // Without this the next check would also hold for an empty list, as every is true when there is
  // nothing to test.
  expect(introduced.length).toBeGreaterThan(5);
  expect(introduced.every(([, isPause]) => isPause)).toBe(true);
  // Nothing was pressed since the party was sent, so the last look shows that introduction and
  // pause end by themselves.
  expect(seen.at(-1)).toEqual([false, false]);
});

test('gains that come while a boss is introduced are shown after the fight', async () => {
  const { Copy } = ModuleType;
  const { CopyBossTipsView, PackGetItemsWindow } = PanelType;
  await sendParty('fay', 40);
  // Looks every 350 ms, for ten and a half seconds at most, and stops as soon as the introduction
  // is there, so that the gains come in the middle of it.
  for (let looks = 30; looks && !ViewManager.isShow(CopyBossTipsView); looks--) await pass(MOMENT / 2);
  showGains(new Map([[MoneyId.diamond, 5]]));
  // While the battle is open, a round skips it as soon as the button shows and the introduction is
  // over. Once the battle has closed, a round dismisses the topmost popup instead, until the gains
  // appear. The bound of 60 keeps a fight that never ends from hanging the test.
  for (let looks = 60; looks && !ViewManager.isShow(PackGetItemsWindow); looks--) {
    const { jump_btn } = (ViewManager.getView(Copy) as CopyModule | null)?.view ?? {};
    // the result, and what it has brought
    if (!ViewManager.isShow(Copy)) BaseGUIView.popupList.at(-1)?.dismiss();
    else if (jump_btn?.visible && !ViewManager.isShow(CopyBossTipsView)) stage.within(() => press(jump_btn));
    await pass(2 * MOMENT);
  }
  expect([PackGetItemsWindow, Copy].map((each) => ViewManager.isShow(each))).toEqual([true, false]);
});

// With 700 ms for an answer, 0.5 means 350 ms, before the first answer, and 1.5 means 1050 ms,
// between the first and the second.
test.each([
  ['party is being saved', 0.5],
  ['battle is on its way', 1.5],
])('whoever goes home while the %s stays there, and it is fought behind the screen', async (when, answers) => {
  await sendParty(when);
  await pass(answers * MOMENT);
  stage.within(() => press((ViewManager.getView(ModuleType.Navbar) as NavbarModule).view.btn_dating));
  await pass(4 * MOMENT);
  // The fight has to exist although its screen stays closed. Without this check, a battle that was
  // simply dropped would pass too.
  expect(Fights.ins.of(CopyType.MainLine)).toBeDefined();
  expect([ModuleType.Home, ModuleType.Copy].map((each) => ViewManager.isShow(each))).toEqual([true, false]);
});

test('a window that is opened for the first time meanwhile keeps nobody from the battle that he has called', async () => {
  await sendParty('eva');
  // Taken before it is unregistered, because the mocked load below hands this very view back.
  const tasks = ViewManager.getView(PanelType.ChapterTaskWindow);
  ViewManager.unregister(PanelType.ChapterTaskWindow);
  // Holds for one question only: the package counts as missing once, which sends showView through
  // the loading that is mocked next.
  vi.spyOn(PackageScreens, 'missing').mockReturnValueOnce([PackNameEnum.ChapterTask]);
  vi.spyOn(PackageManager, 'load').mockImplementationOnce(async () => {
    ViewManager.register(PanelType.ChapterTaskWindow, tasks, ViewIndex.Two);
    return true;
  });
  stage.within(() => ViewManager.showView(ModuleType.ChapterTask, PanelType.ChapterTaskWindow));
  await pass(4 * MOMENT);
  expect(ViewManager.isShow(ModuleType.Copy)).toBe(true);
});

test('a screen that comes late while a new chapter opens stays open', async () => {
  const place = await testWorld();
  await signIn(place.grown('gil', 45));
  Dispatcher.raise(LocalEventName.EnterHandUp, false, false);
  await pass(MOMENT);
  // The chapter in which the player already is, so the map gets a place that exists for him.
  const { area, chapter } = Cache.handup.tcheckpoint!;
  stage.within(() => ViewManager.showView(ModuleType.Handup, PanelType.WorldMap, { area, chapter }));
  await pass(MOMENT);
  vi.spyOn(PackageScreens, 'missing').mockReturnValueOnce([PackNameEnum.CopyHall]);
  // The third argument of setTimeout is passed on to come, so the load reports success after 700
  // ms.
  vi.spyOn(PackageManager, 'load').mockImplementationOnce(() => new Promise((come) => setTimeout(come, MOMENT, true)));
  stage.within(() => press((ViewManager.getView(ModuleType.Navbar) as NavbarModule).view.btn_xuni));
  await pass(4 * MOMENT);
  expect([ModuleType.CopyHall, ModuleType.Handup].map((each) => ViewManager.isShow(each))).toEqual([true, false]);
});

test('a window that was called before a press on the bar, and comes late, is forgotten', async () => {
  const place = await testWorld();
  await signIn(place.grown('fay', 45));
  vi.spyOn(PackageScreens, 'missing').mockReturnValueOnce([PackNameEnum.ChapterTask]);
  vi.spyOn(PackageManager, 'load').mockImplementationOnce(() => new Promise((come) => setTimeout(come, MOMENT, true)));
  stage.within(() => ViewManager.showView(ModuleType.ChapterTask, PanelType.ChapterTaskWindow));
  // Follows at once, while the package of the window still needs its 700 ms. The later wish has to
  // win.
  stage.within(() => press((ViewManager.getView(ModuleType.Navbar) as NavbarModule).view.btn_yingxiong));
  await pass(4 * MOMENT);
  const screens = [ModuleType.Player, PanelType.ChapterTaskWindow];
  expect(screens.map((each) => ViewManager.isShow(each))).toEqual([true, false]);
});

test('whoever presses on between two lessons of the tutorial ends where the last press led', async () => {
  const place = await testWorld();
  await signIn(place.grown('hal', 45));
  // Makes the interface believe that a lesson runs for the whole test, so it is undone at the end.
  const running = vi.spyOn(guide, 'isRunning').mockReturnValue(true);
  vi.spyOn(PackageScreens, 'missing').mockReturnValueOnce([PackNameEnum.CopyHall]);
  vi.spyOn(PackageManager, 'load').mockImplementationOnce(() => new Promise((come) => setTimeout(come, MOMENT, true)));
  const { btn_xuni, btn_yingxiong } = (ViewManager.getView(ModuleType.Navbar) as NavbarModule).view;
  // No time passes between the two presses. The first waits for a package and would open its
  // screen last if it weren't given up.
  for (const button of [btn_xuni, btn_yingxiong]) stage.within(() => press(button));
  await pass(4 * MOMENT);
  expect([ModuleType.Player, ModuleType.CopyHall].map((each) => ViewManager.isShow(each))).toEqual([true, false]);
  // but what a lesson opens by itself comes
  vi.spyOn(PackageScreens, 'missing').mockReturnValueOnce([PackNameEnum.CopyHall]);
  vi.spyOn(PackageManager, 'load').mockImplementationOnce(() => new Promise((come) => setTimeout(come, MOMENT, true)));
  // Not wrapped in stage.within, unlike the presses. That sets what a lesson opens apart from what
  // the player has asked for, and so the press below doesn't cancel it.
  ViewManager.showView(ModuleType.CopyHall);
  stage.within(() => press(btn_yingxiong));
  await pass(4 * MOMENT);
  expect(ViewManager.isShow(ModuleType.CopyHall)).toBe(true);
  running.mockRestore();
});

test('whatever opens shows what its lists hold, hides what it covers, and can be closed again', async () => {
  Object.assign(globalThis, { theGame: { Cache } });
  const place = await testWorld();
  place.world.live(1);
  await signIn(place.grown('anna', 80));
  // Gathers the sample data of the families that have any, by the name of the screen, for screens
  // that can't open without data.
  const samples: Samples = {};
  for (const family of namesIn('src/features'))
    if (namesIn(`src/features/${family}`).includes('samples.ts'))
      Object.assign(samples, ((await import(`../features/${family}/samples.ts`)) as { default: Samples }).default);
  let opened = 0;
  const stuck: string[] = [];
  const blank: string[] = [];
  const clear: string[] = [];
  // Stands in for each picture whose address contains .jpg, so that backgrounds have a size. Other
  // resources give undefined.
  const photo = new Texture({ source: new TextureSource({ width: 720, height: 1560 }) });
  vi.spyOn(loader, 'getRes').mockImplementation((url) => (url.includes('.jpg') ? photo : undefined) as never);
  for (const { module, panel, name } of [...familyScreens().values()].flat()) {
    // A panel is looked up by its own key, a screen without a panel by its module.
    const key = (panel ?? module)!;
    if (FRAME.includes(key) || APART.test(name)) continue;
    closeAll();
    for (const each of [ModuleType.Navbar, ModuleType.Home]) ViewManager.showView(each);
    ViewManager.showView(module, panel, samples[name as keyof Samples]?.({ Cache, ConfigMgr }) as never);
    await pass(MOMENT);
    const view = ViewManager.getView(key) as BaseGUIView | undefined;
    // What refuses to open is passed over. The count after the loop makes sure that this stays the
    // exception.
    if (!view?.isShow) continue;
    opened++;
    // Called by hand, so that the renderable flags read below match the screens that are open now.
    leaveOutCovered();
    const home = [ModuleType.Home, PanelType.HomeBgView].map((each) => ViewManager.getView(each) as BaseGUIView);
    const behind = [LayerManager.Game_Scene, ...home.filter(({ isShow }) => isShow).map(({ display }) => display)];
    // Only whole screens are expected to hide what lies behind them, so windows are left out. One
    // layer that is still drawn is enough to be listed.
    if (view instanceof BaseModule && behind.some(({ renderable }) => renderable)) clear.push(name);
    // Has to come before leaves, whose presses change the screen and in the end close it.
    blank.push(...findFaults([key]).filter((fault) => fault.startsWith('blank')));
    if (!(await leaves(key))) stuck.push(name);
  }
  expect(opened).toBeGreaterThan(300);
  expect([stuck, blank]).toEqual([[], []]);
  // Compared in order as well, so a new entry in CLEAR belongs where familyScreens yields it.
  expect(clear).toEqual(CLEAR);
});
