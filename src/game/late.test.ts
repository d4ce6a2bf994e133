import { beforeAll, expect, test, vi } from 'vitest';
import { CopyCache } from '#battle/copies/CopyCache';
import { FightLogic } from '#battle/FightLogic';
import { Fights, Stage } from '#battle/Fights';
import { Cache } from '#core/cache/Cache';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType as M } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType as P } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { ViewIndex } from '#core/screens/ViewIndex';
import { copyTable } from '#core/tables/t_copy';
import type { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { WorldLoader } from '#engine/world/WorldLoader';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import * as outcomes from '#protocol/copyresult';
import type { SRivalInfo } from '#protocol/crossarena';
import type { SFightAction } from '#protocol/fight';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { type MissionRecord, MissionStatus } from '#rules/missions/MissionRecord';
import { G } from '#scene/G';
import { HandupLogic } from '#scene/HandupLogic';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { PackageManager } from '#ui/packages/PackageManager';
import type { GButton } from '#ui/parts/GButton';
import { type ViewKey, ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { LayerManager } from '#ui/views/LayerManager';
import { ModuleRegManager } from '#ui/views/ModuleRegManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { isComing } from '#ui/way';
import { play, sideOf } from '../../sandbox/game/fights/battle';
import { isFighting } from '../../sandbox/game/fights/copies';
import { gainExp } from '../../sandbox/game/people/player';
import { DAY, HOUR, MINUTE, weekOf } from '../../sandbox/game/time/calendar';
import { type Caller, testWorld } from '../../sandbox/testWorld';
import { delayFiles, openWorld } from '../../test/arrivals';
import { KINDS, prepare } from '../../test/battles';
import { press as pressPart, shownIn } from '../../test/openWidgets';
import { closeAll, drop, loadPage, lots, news, pass, signIn, silence, slow } from '../../test/page';
import { findPressables } from '../../tools/show/pressables';
import type { FormationModule } from '../features/formation/views/FormationModule';
import { chooseParty } from '../features/handup/fightBoss';
import type { NavbarModule } from '../features/home/views/NavbarModule';
import { TrailCopyView } from '../features/trail/views/TrailCopyView';

/** Games that have caught faults. `SEEDS=7,12` plays others, and `npm run soak late` many more. */
const SEEDS = (process.env.SEEDS ?? '3,8,12,33,44,313,8795').split(',').map(Number);
/** Players press so often, then look at what has come of it. */
const [PRESSES, ROUNDS] = [15, 3];
/** How often the line drops, something is gained that lifts the player's level, and a battle is begun anew at its end. */
const [DROPS, GAINS, AGAIN] = [0.01, 0.02, 0.3];
/** In games that have it: how often files fail, and outcomes are told twice. */
const [FAILS, TWICE] = [0.05, 0.3];
/** Most features are open at the first. */
const LEVELS = [45, 45, 8, 25, 70, 110];
/** A season of the grade match, with each day of the week in it. */
const SEASON = 21;
/** Shortest and longest times in milliseconds; most are short. Poor lines are for games with faults. */
const [PAUSE, FILE, MESSAGE, POOR] = [
  [50, 20_000],
  [20, 6000],
  [10, 1500],
  [10, 5000],
] as const;
/** Leads to the arena. */
const ARENA_LESSON = 10014;
/** After which everything has arrived, and every battle is over. */
const CALM = 5 * MINUTE;
/** Milliseconds for which a map may hide the screen. */
const PATIENCE = MINUTE;

const BAR = /btn_(dating|yingxiong|cangku|xuni|lianmeng|zhanjian|zhandou)$/;
const ONWARDS = /(chall|fight|ok$|free|jump|sure|get$|enter|start|select|match|boss|video|btn_2)[^/]*$/i;
const BACK = /(close|back|return|exit|stop|btn_1)[^/]*$/i;
/** Screens from which battles begin. */
const HALLS: readonly [M, P | null][] = [
  [M.Home, null],
  [M.Arena, P.ArenaEntence1Panel],
  [M.CopyHall, P.DailyCopy],
  ...[M.CrossLadder, M.CrossArena, M.TranscendencyGame, M.TrialTower, M.Trail, M.TianJie, M.Temple, M.GuildCopy].map(
    (module): [M, null] => [module, null],
  ),
  ...[M.MagicBoss, M.ShenJieExplore, M.SpiritGodTemple, M.ElementTemple, M.CrossTeam, M.Thunder, M.Training].map(
    (module): [M, null] => [module, null],
  ),
  ...[M.GuildWar, M.Champion, M.WeekChampion, M.PeakChampion].map((module): [M, null] => [module, null]),
];
/** Screens behind which the map is seen. */
const OPEN: readonly ViewKey[] = [M.Handup, M.TrialTower, M.Copy];
/** Entered with these; what isn't open is refused. */
const OTHERS: readonly [CopyType, unknown][] = [
  [CopyType.GuildWar, { index: 1, star: 1 }],
  [CopyType.RaceTemple, { elementType: 1, layer: 1 }],
  [CopyType.GuildBoss, { id: 1 }],
  [CopyType.SkinTrial, { id: 1 }],
];

vi.mock('#scene/cameras/CameraMoveScript', async () => ({
  CameraMoveScript: (await import('#engine/world/scene/Script3D')).Script3D,
}));
vi.mock('#scene/summonFilm', async (load) => ({ ...(await load<object>()), summonFilm: async () => {} }));

const nameOf = (key?: ViewKey): string => M[key ?? -1] ?? P[key ?? -1] ?? 'nothing';

/** What has happened, for those who read why a game has failed. */
let story: string[] = [];
let begun = 0;
const tell = (what: string): unknown => story.push(`${((Date.now() - begun) / 1000).toFixed(1)} ${what}`);

/** The press within which something happens, or whose answer it is; 0 for what comes by itself. */
let now = 0;
let presses = 0;
function within<T>(press: number, run: () => T): T {
  const outer = now;
  now = press;
  try {
    return run();
  } finally {
    now = outer;
  }
}
/** Whenever the page connects, it begins with a screen of its own: until then no press counts. */
const NOWHERE = { press: Number.POSITIVE_INFINITY };
const FIRST = [M.Home, M.Handup];
/** Matches end on their own screen, wherever the player is. */
const ENDS = [M.CrossArena, M.TranscendencyGame];
/** The full screen to which a press has led last. Battles lead on when they are over. */
let aim: { press: number; screen?: M } = NOWHERE;

/** The kind of battle to which a press has led last. */
let wanted: CopyType | undefined;

/** What no press has asked for, and no rule allows. */
let strays: string[] = [];
/** Battles that the page has heard of, and outcomes that it has told, by kind. */
const fought = new Map<number, number>();
const told = new Map<number, number>();
const count = (map: Map<number, number>, kind: number): unknown => map.set(kind, (map.get(kind) ?? 0) + 1);

beforeAll(async () => {
  await loadPage();
  // scripts that come with the first result would take real time
  await Promise.all([
    import('../features/magicboss/views/MagicBossResultWindow'),
    import('../features/arena/views/ArenaResultWindow'),
    import('../features/crossladder/views/CrossLadderResultWindow'),
    import('../features/chat/views/ChatEntrance'),
  ]);
  const { send } = Network;
  Network.send = (method, args, reply, lost) => {
    const press = now;
    send(method, args, (code, body) => within(press, () => reply(code, body)), lost);
  };
  const { show } = ControllerManager;
  vi.spyOn(ControllerManager, 'show').mockImplementation((module, panel, data, before) => {
    if (module === M.Navbar) aim = NOWHERE;
    const controller = ControllerManager.getController(module!);
    const isWindow = !controller || controller.leadsOn || (panel && ModuleRegManager.isRegistered(panel));
    if (!isWindow && (data?.viewIndex ?? controller.viewIndex) === ViewIndex.One) {
      tell(`${now ? `press ${now}` : 'the game'} leads to ${nameOf(module!)}`);
      // what is still on its way covers them
      const ends = ENDS.includes(module!) && (aim.screen === M.Copy || aim.screen === ViewManager.ground);
      const leads = now ? now >= aim.press : ends || (!aim.screen && FIRST.includes(module!));
      if (leads) aim = { press: now || presses, screen: module! };
    }
    // where it leads may come later, and no longer within the press
    if (now && controller?.leadsOn && !(panel && ModuleRegManager.isRegistered(panel)) && now >= aim.press)
      aim = { press: now, screen: M.Copy };
    show(module, panel, data, before);
  });
  const { dropLate } = ControllerManager;
  vi.spyOn(ControllerManager, 'dropLate').mockImplementation((field) => {
    // the game may have led on since, as at the end of a match, but the battle that was called comes later
    if (field && now && now >= aim.press) aim = { press: now, screen: M.Copy };
    return dropLate(field);
  });
  const { enterCopy } = CopyCache.prototype;
  vi.spyOn(CopyCache.prototype, 'enterCopy').mockImplementation(function (
    this: CopyCache,
    copyId,
    mapId,
    params,
    entry,
  ) {
    const kind = CopyConfig.getCfg(copyId)!.type;
    // the next round of a match calls the player, and so does a climb whose choice he has before him
    if (entry?.backgrond) tell(`${CopyType[kind]} goes on behind the screen`);
    else if (now) wanted = kind;
    else {
      const { fight } = FightLogic.ins;
      // its map may still be on its way since he has asked for it
      if (fight && fight.info.copyType !== kind && kind !== wanted)
        strays.push(`${CopyType[kind]} calls the player out of another battle`);
      tell(`the game calls to ${CopyType[kind]}`);
      aim = { press: presses, screen: M.Copy };
    }
    enterCopy.call(this, copyId, mapId, params, entry);
  });
  const { add } = Fights.prototype;
  vi.spyOn(Fights.prototype, 'add').mockImplementation(function (this: Fights, info) {
    // the player may have given it up while it was on its way
    if (!this.battles.has(info.copyType)) return add.call(this, info);
    tell(`a battle begins: ${CopyType[info.copyType]}`);
    // it takes the place of one that the server has settled
    if (this.of(info.copyType)) count(told, info.copyType);
    count(fought, info.copyType);
    add.call(this, info);
  });
  const { stopCurFight } = FightLogic.prototype;
  vi.spyOn(FightLogic.prototype, 'stopCurFight').mockImplementation(function (this: FightLogic, isGivenUp) {
    if (isGivenUp && this.fight) count(told, this.fight.info.copyType);
    stopCurFight.call(this, isGivenUp);
  });
  const { drop: giveUp } = Fights.prototype;
  vi.spyOn(Fights.prototype, 'drop').mockImplementation(function (this: Fights, kind) {
    if (this.of(kind)) count(told, kind);
    giveUp.call(this, kind);
  });
});

const between = ([least, most]: readonly [number, number], draw: () => number): number =>
  least * (most / least) ** draw();

/** What the page starts with: files that take their time, and ears for what happens. */
function begin(draw: () => number, hasFaults: boolean): void {
  delayFiles(
    () => between(FILE, draw),
    () => hasFaults && draw() < FAILS,
  );
  openWorld();
  const press = stage.within;
  stage.within = (listeners) => press(() => within(++presses, listeners));
  const { sceneManager } = G;
  const load = sceneManager.loadSceneById.bind(sceneManager);
  sceneManager.loadSceneById = (id, come, isDestroyLast, hideLoadingView, failed) => {
    tell(`${now ? `press ${now}` : 'the game'} asks for map ${id}`);
    const leadBack = (): void => {
      tell(`map ${id} is lost`);
      aim = { press: presses, screen: M.Copy };
      failed!();
    };
    load(id, come, isDestroyLast, hideLoadingView, failed && leadBack);
  };
  const handlers = Network['handlers'];
  for (const [name, command] of Object.entries(outcomes)) {
    const hear = name.startsWith('CMD_COMPLETE') && handlers.get(command as never);
    if (hear)
      handlers.set(command as never, (record) => {
        hear(record);
        if (hasFaults && draw() < TWICE) hear(record);
      });
  }
  Dispatcher.on(LocalEventName.SceneLoaded, told, (isAgain) => {
    const { gameScene, sceneId } = sceneManager;
    if (!isAgain && Number(gameScene.scene3D?.name) !== sceneId) strays.push('a map comes that nobody wants any more');
  });
  Dispatcher.on(LocalEventName.CopyComplete, told, (_outcome, kind) => {
    tell(`a battle is over: ${CopyType[kind]}`);
    count(told, kind);
    // it may lead home from any screen
    if (kind === CopyType.Duel) aim = { press: presses, screen: M.Copy };
  });
  // whoever is there already stays, also before the boss, and what was on its way doesn't come
  Dispatcher.on(LocalEventName.EnterHandUp, told, () => {
    const isAtBoss = ViewManager.ground === M.Copy && FightLogic.ins.fight?.info.copyType === CopyType.MainLine;
    const screen = isAtBoss ? M.Copy : M.Handup;
    if (now && now >= aim.press && ViewManager.isShow(screen)) aim = { press: now, screen };
  });
  Dispatcher.on(LocalEventName.ModuleShowed, told, (key, index) => {
    if (index === ViewIndex.One) tell(`${nameOf(key)} is there`);
  });
}

/** Ways into battles, as pressing their entrances would open them. */
function entrancesOf(player: Caller): (readonly [name: string, enter: () => void])[] {
  const enter = (kind: CopyType, params: unknown) => (): void => {
    const copy = CopyConfig.getCfgByCopyType(kind)!;
    Cache.copy.enterCopy(copy.id, copy.mapId, params, { showFormat: kind !== CopyType.CrossArena });
  };
  const known = KINDS.flatMap(([kind, before]): typeof OTHERS => unlessRefused(() => [[kind, before(player)]]));
  const ways = [...known, ...OTHERS].map(([kind, params]) => [CopyType[kind]!, enter(kind, params)] as const);
  const [rival] = unlessRefused(() => player.call('RPC_CrossArena_Proxy.async_getCrossArenaInfo')[1] as SRivalInfo[]);
  if (!rival) return ways;
  const match = (): void => {
    Cache.crossArena.enemyFightInfo ??= rival;
    enter(CopyType.CrossArena, { entityId: rival.entityId, isSkip: false })();
  };
  return [...ways, ['a match', match], ['a match', match]];
}
/** Not everything is open to this player on this day. */
function unlessRefused<T>(ask: () => readonly T[]): readonly T[] {
  try {
    return ask();
  } catch {
    return [];
  }
}

/** One press, mostly on what leads on. */
function press(draw: () => number, entrances: ReturnType<typeof entrancesOf>): void {
  const pick = <T>(list: readonly T[]): T => list[Math.floor(draw() * list.length)]!;
  const kind = draw();
  const say = (what: string): unknown => tell(`press ${presses + 1}: ${what}`);
  if (kind < 0.3 && !stage.isShaded) {
    const [module, panel] = pick(HALLS.filter((hall) => ModuleUtil.isModuleOpen(...hall, false)));
    const [name, enter] = pick(entrances);
    say(kind < 0.15 ? nameOf(module) : name);
    stage.within(() => (kind < 0.15 ? ViewManager.showView(module, panel) : enter()));
    return;
  }
  // layers only hear of presses beside their windows
  const all = findPressables([]).filter(({ path }) => !/^\/UI_\w+$/.test(path));
  const wish = kind < 0.45 ? BAR : kind < 0.8 ? ONWARDS : kind < 0.88 ? BACK : /./;
  const fitting = all.filter(({ path }) => wish.test(path));
  const part = pick(fitting.length ? fitting : all);
  // a press beside closes what explains something
  const isBeside = !part || (stage.isShaded && draw() < 0.15);
  say(isBeside ? 'beside' : part.path);
  const { x, y } = isBeside ? { x: 5, y: stage.height / 2 } : stage.fromPage(part.x, part.y);
  for (const type of ['down', 'up'] as const) stage.pointer(type, x, y);
}

/** Maps may be lost on their way. */
const isFault = (error: unknown): boolean => (error as unknown[])[0] !== '不存在这个场景：';
const wordsOf = (error: unknown): string => String((error as Error).stack ?? error);
/** Whether the bar of a climb lies over another battle: its button would give up the climb. */
const isStray = (): boolean => {
  const kind = FightLogic.ins.fight?.info.copyType ?? CopyType.Trail;
  const bars = LayerManager.UI_Copy.children as unknown as BaseGUIView[];
  return kind !== CopyType.Trail && bars.some((bar) => bar instanceof TrailCopyView && bar.isShow);
};
/** Whether the player stands on the field of a battle that is over, without a result to close. */
const isLeft = (): boolean =>
  ViewManager.ground === M.Copy && !Fights.ins.battles.has(Cache.copy.copyType) && !BaseGUIView.popupList.length;
const isAny = (at: Stage): boolean => [...Fights.ins.battles.values()].some(({ stage }) => stage === at);
/** What is wrong when everything has arrived. */
function faultsOf({ session }: Caller): string[] {
  const { ground } = ViewManager;
  const { copy } = Cache;
  const views = (root.children as GComponent[]).flatMap(({ children = [] }) => children as GObject[]);
  const left = views.filter((view) => view instanceof BaseGUIView && !view.isShow);
  const shades = [...BaseGUIView['shaded']].filter((view) => !view.isShow || !view.parent);
  const faults: [string, unknown][] = [
    ['the picture of a map stays', LayerManager.Loading.numChildren],
    ['no screen is open', ground === undefined],
    ['a screen never comes', isComing()],
    ['the page still connects', ViewManager.isShow(M.ReConnect)],
    ['the page stays dark', stage.isShaded !== BaseGUIView['shaded'].size > 0 || shades.length],
    ['something closed stays', left.length],
    ['a button stays deaf', shownIn(root).some((part) => (part as GButton).isDeaf)],
    ['a battle can never be asked for again', isAny(Stage.Asked)],
    ['a battle is over, and nothing leads back', isLeft()],
    ['no plot can come any more', !Cache.story.isPlayStory && ground !== M.Copy],
    ['the party stands still', ground === M.Handup && HandupLogic.ins.isStop],
    [`the map is behind ${nameOf(ground)}`, G.sceneManager.gameScene.visible && !OPEN.includes(ground!)],
    ['the party is gone', ground === M.Handup && !G.sceneManager.gameScene.getEntity(Cache.role.entityId!)],
    [`${nameOf(ground)} is open, not ${nameOf(aim.screen)}`, aim.screen !== M.Copy && ground !== aim.screen],
  ];
  for (const { id, type } of copyTable.all()) {
    const isOn = Fights.ins.of(type)?.copyId === id;
    faults.push([`a battle is lost: ${CopyType[type]}`, isFighting(session, id) && !isOn]);
    faults.push([`nothing leads back into a battle: ${CopyType[type]}`, isOn && !copy.isInCopy(id)]);
  }
  for (const [kind, times] of fought) {
    const ended = times - Number(!!Fights.ins.of(kind));
    faults.push([`a battle was never told: ${CopyType[kind]}`, (told.get(kind) ?? 0) < ended]);
  }
  return faults.flatMap(([fault, isSo]) => (isSo ? fault : []));
}

test.each(SEEDS)('whatever arrives when, players end where their last press led: game %i', async (seed) => {
  const [files, line, luck, hand, fate] = lots(seed, 5);
  Math.random = luck;
  const level = LEVELS[Math.floor(fate() * LEVELS.length)]!;
  const day = Math.floor(fate() * SEASON);
  const hasFaults = fate() < 0.5;
  vi.setSystemTime(weekOf(Date.now()) + day * DAY + 14 * HOUR);
  const place = await testWorld();
  place.conditions.seed = seed;
  place.world.live(1);
  const player = place.join('anna');
  const entrances = place.world.act(() => {
    prepare(player, level);
    player.call('RPC_Game_Proxy.async_rename', 0, '晨星七号', 1);
    return entrancesOf(player);
  });
  [story, strays, begun, now, presses, aim] = [[], [], Date.now(), 0, 0, NOWHERE];
  tell(`level ${level}, day ${day}${hasFaults ? ', with faults' : ''}`);
  for (const each of [fought, told]) each.clear();
  slow(() => 0);
  await signIn(player, () => begin(files, hasFaults));
  for (let time = 0; !aim.screen && time < PATIENCE; time += 500) await pass(500);
  // everybody has marched before
  stage.within(() => Dispatcher.raise(LocalEventName.EnterHandUp));
  await pass(MINUTE / 3);
  slow(() => between(hasFaults ? POOR : MESSAGE, line));
  let isPlaying = true;
  Dispatcher.on(LocalEventName.CopyComplete, fought, (_outcome, kind) => {
    const [name, enter] = entrances.find(([name]) => name === CopyType[kind]) ?? [];
    if (!enter || fate() > AGAIN) return;
    timer.once(between(PAUSE, fate), {}, () => {
      if (!isPlaying || stage.isShaded) return;
      tell(`press ${presses + 1}: ${name} again`);
      stage.within(enter);
    });
  });

  const faults: string[] = [];
  for (let round = 0; round < ROUNDS && !faults.length; round++) {
    isPlaying = true;
    for (let i = 0; i < PRESSES; i++) {
      // the picture of a map hides the screen, and takes all presses
      for (let time = 0; time < PATIENCE && LayerManager.Loading.numChildren; time += 500) await pass(500);
      press(hand, entrances);
      await pass(between(PAUSE, hand));
      if (isStray()) strays.push('the bar of a climb stays over another battle');
      if (fate() < GAINS) {
        tell('the player grows');
        place.world.act(() => gainExp(player.session, 10 ** (3 + 4 * fate())));
      }
      if (hand() > DROPS) continue;
      // what the server says shortly before may be lost, too
      if (fate() < 0.5) {
        tell('the server is no longer heard');
        silence();
        await pass(between(PAUSE, fate));
      }
      tell('the line drops');
      drop();
    }
    isPlaying = false;
    tell('all is calm');
    await pass(CALM);
    // a climb may just be between two floors
    for (let time = 0; (isAny(Stage.Asked) || isAny(Stage.Over)) && time < PATIENCE; time += 500) await pass(500);
    faults.push(...strays, ...faultsOf(player), ...news().errors.filter(isFault).map(wordsOf));
  }
  // nothing of this page comes in the next one
  Network.disconnect();
  closeAll();
  await pass(MINUTE);
  news();
  expect(faults, story.join('\n')).toEqual([]);
});

async function march(): Promise<void> {
  const place = await testWorld();
  place.world.live(1);
  slow(() => 0);
  await signIn(place.grown('ben', 45), () => begin(() => 0, false));
  Dispatcher.raise(LocalEventName.EnterHandUp);
  await pass(MINUTE);
}

test('the party marches on for whoever presses 战斗 while a boss on its own ground is on its way', async () => {
  await march();
  chooseParty();
  await pass(1000);
  slow(() => 500);
  stage.within(() => pressPart((ViewManager.getView(M.Formation) as FormationModule).view.btn_ok));
  for (let time = 0; !Fights.ins.front && time < MINUTE; time += 100) await pass(100);
  expect([G.sceneManager.sceneId, Fights.ins.front?.stage]).toEqual([Cache.handup.mapId, Stage.Asked]);
  // nor does anybody see an empty way before the battle is there
  expect(G.sceneManager.gameScene.player?.isFight).toBe(false);
  stage.within(() => pressPart((ViewManager.getView(M.Navbar) as NavbarModule).view.btn_zhandou));
  await pass(5000);
  expect([ViewManager.ground, HandupLogic.ins.isStop]).toEqual([M.Handup, false]);
  closeAll();
});

test('on a new line the party marches on once the server has told it again', async () => {
  await march();
  const { gameScene } = G.sceneManager;
  Dispatcher.event(LocalEventName.ConnectNetWorkSec);
  expect([gameScene.player, HandupLogic.ins.isStop]).toEqual([undefined, true]);
  Dispatcher.event(NetEventName.FormationUpdate);
  await pass(1000);
  expect(HandupLogic.ins.isStop).toBe(false);
  closeAll();
});

test('the party marches on when the line-up for another kind of battle is emptied', async () => {
  await march();
  Dispatcher.raise(NetEventName.FormationUpdate, CopyType.ShenJie);
  await pass(1000);
  expect([G.sceneManager.gameScene.player?.members.size, HandupLogic.ins.isStop]).toEqual([5, false]);
  closeAll();
});

test('the buff of a climb is chosen on its floor, and whoever closes the choice marches on', async () => {
  await march();
  const seen = (): unknown[] => {
    const { ground } = ViewManager;
    return [G.sceneManager.sceneId, nameOf(ground), HandupLogic.ins.isStop, ViewManager.isShow(M.Trail)];
  };
  ViewManager.showView(M.Trail);
  await pass(1000);
  Dispatcher.event(LocalEventName.TrailOpenFormation);
  await pass(1000);
  stage.within(() => pressPart((ViewManager.getView(M.Formation) as FormationModule).view.btn_ok));
  await pass(5000);
  expect(seen()).toEqual([Cache.trail.mapOf(1), 'Handup', true, false]);
  ViewManager.hideView(M.Trail, P.TrailSkillSelectWindow);
  await pass(5000);
  expect(seen()).toEqual([Cache.handup.mapId, 'Handup', false, false]);
  closeAll();
});

test('a lesson that is due comes over no battle that the player has called', async () => {
  await march();
  vi.spyOn(Cache.mission, 'getMissionById').mockReturnValue({ status: MissionStatus.Taken } as MissionRecord);
  for (const window of [...BaseGUIView.popupList]) window.hide();
  slow(() => 1500);
  const copy = CopyConfig.getCfgByCopyType(CopyType.MainLine)!;
  stage.within(() => Cache.copy.enterCopy(copy.id, Cache.handup.mapId, { type: 1, pos: 0 }, { showFormat: false }));
  Dispatcher.raise(LocalEventName.MissionTaken, ARENA_LESSON);
  await pass(1000);
  expect(ViewManager.isShow(M.Arena)).toBe(false);
  vi.mocked(Cache.mission.getMissionById).mockRestore();
  closeAll();
});

test('a battle on the ground of the march has its music, also for whoever comes from the home screen', async () => {
  await march();
  ViewManager.showView(M.Home);
  await pass(1000);
  expect(AudioManager.isPlayingDating).toBe(true);
  Cache.copy.enterCopy(Cache.trailTower.copy.id, Cache.handup.mapId, 1, { showFormat: false });
  await pass(1000);
  expect(AudioManager.isPlayingDating).toBe(false);
  closeAll();
});

test('whoever wants to see a replay whose map is lost marches on', async () => {
  await march();
  const side = sideOf({ name: '星海', force: [{ heroId: 10502, star: 5, level: 30, place: 1 }] });
  const { info, actions } = play({ copyType: CopyType.Arena, seed: 1, seconds: 60, sides: [side, side] });
  const load = vi.spyOn(WorldLoader, 'load').mockRejectedValueOnce(new Error('lost'));
  Cache.video.startVideo(info, actions as SFightAction[]);
  await pass(5000);
  expect([load.mock.calls[0]![0], ViewManager.ground, HandupLogic.ins.isStop]).toEqual([
    URLManager.getSceneUrl(103),
    M.Handup,
    false,
  ]);
  load.mockRestore();
  closeAll();
});

test('whoever presses 战斗 comes home when its map is lost before its screen is there', async () => {
  await march();
  ViewManager.showView(M.Pack);
  await pass(1000);
  PackageManager.destroyPackage(PackNameEnum.Fight);
  G.sceneManager.curSceneUrl = '';
  const load = vi.spyOn(WorldLoader, 'load').mockRejectedValueOnce(new Error('lost'));
  stage.within(() => pressPart((ViewManager.getView(M.Navbar) as NavbarModule).view.btn_zhandou));
  await pass(5000);
  expect([ViewManager.ground, isComing()]).toEqual([M.Home, false]);
  load.mockRestore();
  closeAll();
});

test('whoever is called to a battle while a replay ends comes there, and not back from the replay', async () => {
  await march();
  Dispatcher.raise(LocalEventName.EnterHandUp);
  const side = sideOf({ name: '星海', force: [{ heroId: 10502, star: 5, level: 30, place: 1 }] });
  const { info, actions } = play({ copyType: CopyType.Arena, seed: 1, seconds: 60, sides: [side, side] });
  Cache.video.startVideo(info, actions as SFightAction[]);
  for (let time = 0; !FightLogic.ins.isStart && time < MINUTE; time += 100) await pass(100);
  FightLogic.ins.skipCurFight();
  const { load } = WorldLoader;
  const late = vi.spyOn(WorldLoader, 'load').mockImplementationOnce(async (url, options) => {
    await new Promise((done) => setTimeout(done, 5000));
    return load(url, options) as never;
  });
  const { copy } = Cache.trailTower;
  Cache.copy.enterCopy(copy.id, copy.mapId, 1, { showFormat: false });
  const isThere = (): boolean => FightLogic.ins.fight?.info.copyType === copy.type;
  for (let time = 0; !isThere() && time < MINUTE / 4; time += 100) await pass(100);
  expect(isThere()).toBe(true);
  late.mockRestore();
  closeAll();
});
