/*
 * Signs simulated players in on servers of different ages, goes along whatever leads somewhere
 * (icons, item links, missions, chat links, doors of halls) and checks what comes of it. Spies put
 * the notices, the requested screens and the questioned rules into shared arrays, which are
 * emptied before each attempt; an attempt then compares the open views before and after and writes
 * down what doesn't fit. A visit passes when its list of faults is empty. The last test reads what
 * the visits have gathered, so it must run after them in the same run. The tests between them each
 * follow one case closely.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { notices } from '#core/device/notices';
import { ModuleType as M } from '#core/screens/ModuleType';
import { PanelType as P } from '#core/screens/PanelType';
import { dressShowTable } from '#core/tables/t_dress_show';
import { heroScoreItemTable } from '#core/tables/t_hero_score_item';
import { itemGetTable } from '#core/tables/t_item_get';
import { missionTable } from '#core/tables/t_mission';
import { openTable } from '#core/tables/t_open';
import { sourceGetTable } from '#core/tables/t_source_get';
import { systemBroadcastTable } from '#core/tables/t_system_broadcast';
import type { GObject } from '#engine/interface/GObject';
import { readConditions } from '#rules/missions/conditions';
import { Deed } from '#rules/missions/Deed';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import type { GButton } from '#ui/parts/GButton';
import { type ViewKey, ViewManager } from '#ui/ViewManager';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { parseLinkShouldDO } from '#widgets/chat/links';
import { goToWhere } from '#widgets/goToWhere';
import { IconResId } from '#widgets/IconResId';
import { openShortcuts } from '#widgets/shortcuts';
import { toRecharge } from '#widgets/toRecharge';
import { DAY, dayOf, HOUR, weekOf } from '../../sandbox/game/time/calendar';
import { testWorld } from '../../sandbox/testWorld';
import { press, shownIn } from '../../test/openWidgets';
import { closeAll, loadPage, news, pass, signIn } from '../../test/page';
import type { DailyTasksCell } from '../features/dailytasks/views/DailyTasksCell';
import { iconTargets } from '../features/home/iconTargets';
import type { HomeModule } from '../features/home/views/HomeModule';
import type { LimitGamePlayView } from '../features/home/views/LimitGamePlayView';
import type { PlayerIllustrationPanel } from '../features/player/views/PlayerIllustrationPanel';
import type { PlayerModule } from '../features/player/views/PlayerModule';
import type { PlayerZoneDressUpWindow } from '../features/playerzone/views/PlayerZoneDressUpWindow';
import { StrengthenUtil } from '../features/strengthen/StrengthenUtil';

/**
 * Counted so that the visit can add them to 6 days after the start given by weekOf: 3 becomes 9
 * days later, 6 becomes 12. The visits therefore fall into the following week, whatever day the
 * tests run on.
 */
const [WEDNESDAY, SATURDAY] = [3, 6];
/** Days of a server, and who visits it then; some have left their guild. */
const VISITS: [day: number, weekday: number, level: number, isAlone?: boolean][] = [
  [1, WEDNESDAY, 1],
  [2, SATURDAY, 12],
  [4, SATURDAY, 60],
  [7, WEDNESDAY, 30],
  [10, SATURDAY, 30, true],
  [14, WEDNESDAY, 20],
  [22, WEDNESDAY, 80],
  [71, SATURDAY, 60],
];
/** The screens that hold entrances. */
const HALLS: [module: M, panel?: P][] = [
  [M.Navbar],
  [M.Home],
  [M.Home, P.HomeExploreEntranceModule],
  [M.Home, P.HomeTempleEntranceModule],
  [M.CrossBattle],
  [M.CopyHall],
  [M.Guild],
  [M.Handup, P.HandupTop],
];
/**
 * These stand behind each attempt, so openViews leaves them out: a way that merely brings home
 * back counts as having opened nothing.
 */
const FRAME: ViewKey[] = [M.Navbar, M.Home, P.HomeBgView];
/** Missions that are done by a plot, a lesson, coming again or having somebody: their way leads nowhere. */
const NOWHERE = [Deed.Plot, Deed.Login, Deed.Guide, Deed.OwnHero];
/**
 * The time that a way gets to open its screen before its result is looked at.
 */
const MOMENT = 500;
/**
 * Matches "btn" anywhere in a name, but "panel" and "box" at its end only. NO_DOOR has the last
 * word: a name like btn_close matches both and is no door.
 */
const DOOR = /btn|panel$|box$/i;
/** The last two fold something. */
const NO_DOOR = /close|back|return|help|dating|switch|brief/i;
/** Offers that come with a deed of the player. */
const EARNED = ['FreeSkin', 'HugeDiscountGift', 'OneRMBSnapped'];
/** The words on its gate say what opens it. */
const TOLD_OUTSIDE = 'HomeTempleEntranceModule btn_palace';
/** Opens on all days, and says when it can be used. */
const TOLD_INSIDE = M.TradingCenter;
/** Features that open by themselves, after a deed, or on the screen of another feature. The last one isn't offered. */
const INSIDE = [
  ...['Formation', 'HeroIllustration', 'Rune', 'ZhanJianFight', 'FiveStarHero', 'FailGift', 'HeroStory'],
  ...['HugeDiscountGift', 'HeroRelation', 'TodayNotice', 'FightRecord', 'OneRMBSnapped', 'HeroPlot'],
  'PassportActivity',
];

/**
 * The texts of notices since the current attempt began.
 */
const said: string[] = [];
/** Screens that were asked for, and those whose rules were asked before. */
const asked: ViewKey[] = [];
/**
 * Gets a key only when a rule is asked aloud, so the quiet questions of this test leave no trace
 * here.
 */
const aims: ViewKey[] = [];

beforeAll(async () => {
  await loadPage();
  globalThis.isUndisturbed = true;
  // Both ways of giving notice are replaced, not just watched: the text is kept for the attempt to
  // judge, and nothing is displayed.
  for (const way of ['roll', 'tell'] as const)
    vi.spyOn(notices, way).mockImplementation((text) => void said.push(text));
  // The real function is taken before the spy replaces it. Looked up inside the mock, it would be
  // the mock itself, which would call itself without end.
  const { show } = ControllerManager;
  vi.spyOn(ControllerManager, 'show').mockImplementation((module, panel, data) => {
    // A panel is written down by its own key only when no module is named.
    asked.push(module ?? panel!);
    show(module, panel, data);
  });
  const { isModuleOpen } = ModuleUtil;
  vi.spyOn(ModuleUtil, 'isModuleOpen').mockImplementation((module, tab, tells = true) => {
    // The tab is the narrower aim, so it counts before its module.
    if (tells) aims.push((tab ?? module)!);
    return isModuleOpen(module, tab, tells);
  });
});

/**
 * Numeric enums map values back to names. M is asked first, so a number that it lacks is looked up
 * among the panels.
 */
const nameOf = (key: ViewKey): string => M[key] ?? P[key]!;
const viewOf = (key: ViewKey): BaseGUIView => ViewManager.getView(key) as BaseGUIView;
/**
 * Returns a fresh array, so a list taken before an attempt doesn't change when views open later.
 */
const openViews = (): ViewKey[] => [...ViewManager['showed']].filter((key) => !FRAME.includes(key));
/**
 * Gives each attempt the same start: nothing else is open, and the navigation bar and home are
 * shown anew.
 */
async function goHome(): Promise<void> {
  closeAll();
  for (const module of [M.Navbar, M.Home]) ViewManager.showView(module);
  await pass(MOMENT);
}
const iconsShown = (): IconResId[] => {
  const home = viewOf(M.Home) as HomeModule;
  // The values of a numeric enum hold its names as well as its numbers; the check of the type
  // drops the names. Home must be open, since its view is asked for each icon.
  return Object.values(IconResId).filter((id): id is IconResId => typeof id === 'number' && !!home.getIcon(id));
};
/**
 * A part counts as a door when its name fits and something listens to its click; a button that is
 * mere decoration is left out.
 */
const doorsOf = (hall: BaseGUIView): GObject[] =>
  shownIn(hall)
    .filter(({ name }) => DOOR.test(name) && !NO_DOOR.test(name))
    .filter((part) => part.hasListener('click'));

/** Whether what keeps a player out is so. */
function isTrue(reason: string): boolean {
  // The texts of the table come first, then the one about the guild. A text that is known to
  // neither passes as true, unless it is the general one below.
  const rows = openTable.all().filter(({ closedText }) => closedText === reason);
  // Several features may share one text, so it is true as soon as one of them is closed.
  if (rows.length) return rows.some(({ openKey }) => !OpenConfig.isOpen(openKey, false));
  if (reason === '暂未加入联盟') return !Cache.guild.myGuildInfo;
  // who asks for a screen takes it for open, and what a screen asks for by itself is the player's to have
  return reason !== '功能未开启' || !asked.some((key) => aims.includes(key));
}

/** Presses an event that runs now, in their list on the home screen. */
function pressEvent(index: number): void {
  ViewManager.showView(M.Home, P.LimitGamePlayView, { x: 0, y: 0 });
  const { list_runningPlays: list } = (viewOf(P.LimitGamePlayView) as LimitGamePlayView).view;
  // The list is laid out at once, so that the child at this index exists when it is asked for on
  // the next line.
  list.layoutNow();
  // The index is the place of the event in Cache.home.limitGamePlays, so the list must show them
  // in the same order.
  list.event('clickItem', list.getChildAt(index));
}

/** What leads a player on, wherever it stands. */
function waysOf(level: number): (readonly [name: string, go: () => void])[] {
  // One mission stands for its kind, which is the type of its first condition. Where several share
  // a type, the last one in the table stays, since a later entry replaces an earlier one in the
  // map.
  const kinds = new Map(missionTable.all().map(({ id, conditions }) => [readConditions(conditions)[0]!.type, id]));
  for (const kind of NOWHERE) kinds.delete(kind);
  // Takes the first link out of each broadcast, without its angle brackets: "<OPENVIEW=5>" gives
  // "OPENVIEW=5". A text without a link gives nothing, nor does one whose minLevel is above the
  // level of the player.
  const links = systemBroadcastTable.all().flatMap(({ text, minLevel }) => {
    const [, link] = /<((?:OPENVIEW|EVENT)=[^>]+)>/.exec(text) ?? [];
    return link && level >= minLevel ? [link] : [];
  });
  // The player's own id goes into the shared links, so they point to somebody who exists in this
  // world.
  const { sign } = Cache.role.entityId!;
  // what players share in the chat
  const shared = [
    `HERO=${sign},${Cache.player.roles[0]!.roleId}`,
    `PLAYERCAREER=${sign},晨星`,
    `TRANSCENDENCY=${sign},1`,
    'MEDAL=晨星,1,0,0',
    'TRADECENTER=1',
  ];
  // Targets that M has no module for are dropped here.
  const advice = sourceGetTable.all().flatMap(({ target }) => M[target as keyof typeof M] ?? []);
  const scores = heroScoreItemTable.all();
  // Each pair holds a name for the faults and a function that goes the way. The icons are listed
  // now but looked up again when pressed, because home is shown anew between two attempts.
  return [
    ...iconsShown().map(
      (id) => [IconResId[id], () => press((viewOf(M.Home) as HomeModule).getIcon(id) as GButton)] as const,
    ),
    ...itemGetTable.all().flatMap(({ id, name, link }) => (link ? [[name, () => ModuleUtil.gotoByGetId(id)]] : [])),
    ...[...kinds].map(([kind, id]) => [`a mission of kind ${kind}`, () => goToWhere(id)] as const),
    ...[...new Set(links), ...shared].map((link) => [link, () => parseLinkShouldDO(link)] as const),
    ...[...new Set(advice)].map((module) => [`advice on ${M[module]}`, () => void ModuleUtil.goTo(module)] as const),
    ...scores.map(
      ({ type, title }) => [title, () => StrengthenUtil.goStrengthen(type, Cache.player.roles[0]!)] as const,
    ),
    ...openShortcuts().map((shortcut) => [shortcut.name, shortcut.press] as const),
    ...Cache.home.limitGamePlays.map((play, i) => [`event ${play}`, () => pressEvent(i)] as const),
    ['lack of diamonds', () => toRecharge()],
  ] as (readonly [string, () => void])[];
}

/** Features that were reached on any visit, and offers that were seen. */
const reached = new Set<string>();
const shown = new Set<string>();

test.each(VISITS)(
  'on day %i, weekday %i, each way of level %i leads on or says truthfully why not',
  async (...visit) => {
    const [day, weekday, level, isAlone] = visit;
    // Two in the afternoon of the chosen weekday, so the hour is the same on whatever day the
    // tests run.
    const place = await testWorld(weekOf(Date.now()) + (6 + weekday) * DAY + 14 * HOUR);
    const { world } = place;
    // The first day counts as 1: on day 1 the server opened today, on day 71 it opened 70 days
    // ago.
    const opened = dayOf(world.now) - (day - 1) * DAY;
    world.act(() => Object.assign(world.server(1), { opened }));
    world.live(1);
    const player = place.grown('anna', level);
    const { created } = player.session.player;
    // No account may be older than its server. On a young server the date of a grown player is
    // moved up to the opening day; a later date stays.
    world.act(() => Object.assign(player.session.touch(), { created: Math.max(created, opened) }));
    // Done before the sign-in, so that the page already starts without a guild.
    if (isAlone) player.call('RPC_Guild_Proxy.async_leaveGuild');
    await signIn(player);
    for (const icon of iconsShown()) shown.add(IconResId[icon]);

    // Faults are gathered instead of failing at the first one, so a single run names them
    // together.
    const faults: string[] = [];
    const tell = (fault: string): void => void faults.push(fault);
    /** Screens and tabs that are open now, and what ways say that aren't led there. */
    const led = new Set<ViewKey>();
    // A refusal can't be judged at once, since a later way may still open the same screen. Its
    // keys are kept until the whole visit is done.
    const refusals: [fault: string, aims: ViewKey[]][] = [];
    const attempt = async (name: string, go: () => void): Promise<void> => {
      // Emptied in place, because the spies go on writing into these same arrays.
      for (const list of [said, asked, aims]) list.length = 0;
      news();
      const before = openViews();
      go();
      await pass(MOMENT);
      // What was open before, such as the hall of a door, is no result of the way.
      const views = openViews().filter((key) => !before.includes(key));
      for (const key of [...views, ...asked]) reached.add(nameOf(key));
      for (const key of views) {
        led.add(key);
        const view = viewOf(key);
        if (!ModuleUtil.isViewOpen(key) && key !== TOLD_INSIDE)
          tell(`${name} leads to ${nameOf(key)}, which is closed`);
        if (view instanceof BaseTabModule)
          for (const tab of view['tabs'].types) {
            // A tab is judged twice, by the screen that holds it and by the rule that links ask.
            // If the two differ, a link would refuse what the screen offers, or the other way
            // round.
            const isOpen = view.isOpenPanelType(tab);
            // what a hero has is seen on his own page only
            if (isOpen !== ModuleUtil.isModuleOpen(key, tab, false) && key !== M.Hero)
              tell(`links to ${P[tab]} and its screen disagree`);
            if (!isOpen) continue;
            led.add(tab);
            reached.add(P[tab]);
          }
      }
      // Silence is a fault: a way has to open something or give a reason.
      if (!views.length && !said.length && name !== TOLD_OUTSIDE) tell(`${name} does nothing`);
      const isOpen = (key: M): boolean => aims.includes(key) && ModuleUtil.isModuleOpen(key, null, false);
      // The screen was asked for and its rule allows it, yet no new view is left after the moment.
      if (!views.length && asked.some(isOpen)) tell(`${name} leads to a screen that closes at once`);
      if (ViewManager.isShow(M.Home) && !ViewManager.isShow(P.HomeBgView)) tell(`${name} leaves home without its sky`);
      // One part that listens to a click in one of the new views is enough. The fault names just
      // the first view.
      if (views.length && !views.some((key) => shownIn(viewOf(key)).some((part) => part.hasListener('click'))))
        tell(`${name} leads to ${nameOf(views[0]!)}, where nothing can be done`);
      for (const why of news().refusals) tell(`${name}: ${why}`);
      for (const text of said) {
        if (!isTrue(text)) tell(`${name} says ${text}`);
        // Only a text that ends in "not open" while nothing opened is kept for later. The keys are
        // copied, since the next attempt empties both arrays.
        if (!views.length && text.endsWith('未开启')) refusals.push([`${name} says ${text}`, [...aims, ...asked]]);
      }
      await goHome();
    };
    for (const [name, go] of waysOf(level)) await attempt(name, go);
    for (const [module, panel] of HALLS) {
      // A hall that this player can't enter yet has no doors to try.
      if (!ModuleUtil.isModuleOpen(module, null, false)) continue;
      const enter = async (): Promise<GObject[]> => {
        ViewManager.showView(module, panel);
        await pass(MOMENT);
        return doorsOf(viewOf(panel ?? module));
      };
      // The names are read once, then the hall is entered again for each of them, because an
      // attempt ends at home and the parts found earlier belong to a closed hall. Doors that share
      // a name lead to the first of them each time.
      for (const { name } of await enter()) {
        const door = (await enter()).find((each) => each.name === name);
        if (door) await attempt(`${nameOf(panel ?? module)} ${name}`, () => press(door as GButton));
      }
      // Leaves a hall in which no door was pressed; after an attempt, home is already there.
      await goHome();
    }
    // This screen opens even while it can't be used, so reaching it doesn't contradict a way that
    // says it is closed.
    led.delete(TOLD_INSIDE);
    // If one way calls a screen closed and another one of the same visit opened it, the first has
    // told an untruth.
    for (const [fault, keys] of refusals) if (keys.some((key) => led.has(key))) tell(`${fault}, others lead there`);
    expect(faults).toEqual([]);
  },
);

test('whoever asks for a title behind a closed door stays where he is, and reads by which deed a frame is had', async () => {
  await signIn((await testWorld()).join('ben'));
  ViewManager.showView(M.PlayerZone, P.PlayerZoneDressUpWindow);
  const window = viewOf(P.PlayerZoneDressUpWindow) as PlayerZoneDressUpWindow;
  window['goToSource'](dressShowTable.all().find(({ name }) => name === '守阶人')!);
  expect(window.isShow).toBe(true);
  // The method is already spied on, so this returns the same spy. The check below looks at the
  // last call, which leaves out what goToSource may have said.
  const told = vi.spyOn(notices, 'roll');
  window['tellWay'](dressShowTable.all().find(({ name }) => name === '荧光藤蔓')!);
  expect(told).toHaveBeenLastCalledWith('获得条件：通过第50关');
});

test('whoever is led to what is still locked keeps the list of his tasks', async () => {
  await signIn((await testWorld()).grown('dora', 5));
  ViewManager.showView(M.DailyTasks);
  await pass(MOMENT);
  const ways = shownIn(viewOf(M.DailyTasks)).filter(({ name }) => name === 'btn_go');
  // The button carries no text of its own, so the task is known by the data of the cell around it:
  // the one that speaks of the arena, which is locked at level 5.
  const [locked] = ways.filter((way) => (way.parent as DailyTasksCell).getData()?.text.includes('竞技场'));
  press(locked as GButton);
  await pass(MOMENT);
  expect(ViewManager.isShow(M.DailyTasks)).toBe(true);
});

test('the question that a way to the heroes asks is no matter of the other tabs', async () => {
  await signIn((await testWorld()).grown('cleo', 20));
  const way = itemGetTable.all().find(({ link }) => link === 'Player#PlayerHero#10')!;
  ModuleUtil.gotoByGetId(way.id);
  await pass(MOMENT);
  const heroes = viewOf(M.Player) as PlayerModule;
  // Changes to the illustrations on the page that the link has opened. Their list would be empty
  // if the last part of that link still applied to them.
  heroes.view.list_tab.selectedIndex = 1;
  await pass(MOMENT);
  expect((heroes.curPanel as PlayerIllustrationPanel).view.list_rarity.numItems).toBeGreaterThan(0);
});

test('a way leads to the named part of a page that is open at another one', async () => {
  await signIn((await testWorld()).grown('dora', 30));
  const parts: unknown[] = [];
  // Nothing is closed between the two, so the second link meets a page that already shows the
  // other part.
  for (const part of ['Player#Robot#1', 'Player#Robot#0']) {
    ModuleUtil.gotoByGetId(itemGetTable.all().find(({ link }) => link === part)!.id);
    await pass(MOMENT);
    parts.push((viewOf(M.Player) as PlayerModule).curPanel?.curType);
  }
  expect(parts).toEqual([P.RobotFactoryPanel, P.RobotCorePanel]);
});

test('every feature and every offer has a way', () => {
  const features = openTable.all().map(({ openKey }) => openKey as string);
  // Keys of the table that are no modules are passed over, as no screen bears their name.
  expect(features.filter((key) => key in M && !reached.has(key) && !INSIDE.includes(key))).toEqual([]);
  // Keys of an object are strings, so they are turned back into numbers to find their names in the
  // enum.
  const offers = Object.keys(iconTargets).map((id) => IconResId[Number(id)]!);
  expect(offers.filter((name) => !shown.has(name) && !EARNED.includes(name))).toEqual([]);
});
