/*
 * Lets simulated players use the real page against a sandbox server and checks that the two agree:
 * what the page offers is not refused, red dots match what they would be if judged now, and
 * windows follow heroes who leave. The world and its main player are built once, and each test
 * begins with that player signed in; tests that need another state grow and sign in their own. The
 * usual course is to change the world in act, let time pass so that the page hears of it, and then
 * read the page or the refusals gathered by news. What a test does to the shared player or the
 * clock stays for the tests after it.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ConfigMgr } from '#core/config/ConfigMgr';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { heroTable } from '#core/tables/t_hero';
import { itemTable } from '#core/tables/t_item';
import { xingHangMissionTable } from '#core/tables/t_xing_hang_mission';
import { GComboBox } from '#engine/interface/GComboBox';
import type { GComponent } from '#engine/interface/GComponent';
import { root } from '#engine/interface/GRoot';
import { GameProxy } from '#net/GameProxy';
import { Network } from '#net/Network';
import { record } from '#net/records';
import { CMD_PLAYER_HANGUP_TIME } from '#protocol/campaign';
import type { SFriend } from '#protocol/friend';
import { CMD_GET_GUILD_REALM_COPY_INFO, SGuildRealmOpenCopyInfo } from '#protocol/guildbattle';
import { TPlayerRole } from '#protocol/playerrows';
import { CMD_GET_SHEN_JIE_EXPLORE_DATA } from '#protocol/shenjie';
import { CMD_STELE_SLOTS } from '#protocol/stele';
import { CMD_XING_HANG_INFO } from '#protocol/voyage';
import { CopyType } from '#rules/copies/CopyType';
import type { Reward } from '#rules/items/rewardText';
import { FriendOper } from '#rules/player/FriendOper';
import { MoneyId } from '#rules/player/MoneyId';
import type { GButton } from '#ui/parts/GButton';
import type { GList } from '#ui/parts/GList';
import type { Samples } from '#ui/samples';
import { ViewManager } from '#ui/ViewManager';
import { Alert } from '#ui/views/Alert';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { IconResId } from '#widgets/IconResId';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipManager } from '#widgets/reddots/RedTipManager';
import { give, isSingle, owned as ownedOf, pay } from '../../sandbox/game/goods/bag';
import { giveHero, type Hero, heroes } from '../../sandbox/game/people/heroes';
import { setVip } from '../../sandbox/game/people/player';
import { settleInGuild } from '../../sandbox/game/rules/guild/neighbourGuilds';
import { handup } from '../../sandbox/game/rules/handup';
import { leave } from '../../sandbox/game/rules/hero/equip';
import { prophetpalace } from '../../sandbox/game/rules/prophetpalace';
import { stele } from '../../sandbox/game/rules/stele';
import { voyage } from '../../sandbox/game/rules/voyage';
import type { Session } from '../../sandbox/game/Session';
import { DAY } from '../../sandbox/game/time/calendar';
import { type Caller, type TestWorld, testWorld } from '../../sandbox/testWorld';
import { shownIn } from '../../test/openWidgets';
import { closeAll, loadPage, news, pass, SEED, signIn } from '../../test/page';
import { allSamples, choose, doors, hearerAt, tap } from '../../test/presses';
import { screenOf } from '../../tools/show/screens';
import heroSamples from '../features/hero/samples';
import shenjieSamples from '../features/shenjieexplore/samples';

/** Presses on each screen; `npm run soak week` tries more. */
const PRESSES = Number(process.env.PRESSES) || 20;
/** A trial that finds something to press on fewer screens proves nothing. */
const LEAST = 50;
/**
 * Milliseconds granted for a press and its answer. The invented refusal further down arrives after
 * the same time, so that test has to wait longer than this.
 */
const MOMENT = 250;
/**
 * What only the server knows: closed boards, heroes whom others don't have any more, gift codes, names that are taken,
 * who has just left, whether a shop may be refreshed again today, and when guilds are at war. It also says who can't pay
 * for one more attempt at the guild's boss, and who has liked a replay already. Nobody presses as fast as this trial. And
 * dots that say that something can be chosen or that many levels can be paid, and prices that stand beside their button
 * in red.
 */
const FAIR = new RegExp(
  [
    'leaveMessages is refused: 1410',
    'showPlayerRoleInfo is refused: 1101',
    'getActivationCodeReward is refused: 1601',
    'rename is refused: 109',
    'requestCompareNotes is refused: 1408',
    'is refused: 1009',
    'IntegrationShopPanel/group_refresh/resetBtn .* is refused: 1008',
    'GuildBattle_Proxy.async_getInfo is refused: 1015',
    'buyGuildCopyNum is refused: 1002',
    'upvoteVideo is refused: 1305',
    'recastRune is refused: 1002',
    'btn_fsion 材料不足',
    'btn_advance 请选择',
    'btn_upLevelOnekey (意识网络中|限时英雄)无法升级',
  ].join('|'),
);

/**
 * Assigned in beforeAll, so rows of test.each may reach them only through functions.
 */
let place: TestWorld;
let player: Caller;
/**
 * The last rolling notice, kept by the spy in beforeAll and emptied by press before each tap, so
 * that a message belongs to the tap that caused it.
 */
let told = '';
const goods = (): Reward[] => itemTable.all().map(({ id }) => ({ id, count: 20 }));
const owned = (): Hero[] => player.session.of(heroes).heroes;
/**
 * The first mission will do, as only the absence of the sailors matters. The voyage ends a day
 * from now, and its length is that same day in seconds: DAY / 1000 = 86400.
 */
const voyageOf = ({ now }: Session, sailors: Hero[]) => ({
  id: xingHangMissionTable.all()[0]!.id,
  ends: now + DAY,
  heroes: sailors.map(({ roleId }) => roleId),
  seconds: DAY / 1000,
});

// The seed is set before anybody is grown, so that a failing run can be repeated. Money and goods
// are given in plenty, because a refusal for want of them would hide the mistakes that are looked
// for.
beforeAll(async () => {
  await loadPage();
  place = await testWorld();
  place.conditions.seed = SEED;
  player = place.grown('anna', 100);
  const { session } = player;
  place.world.act(() => {
    for (const family of place.world.families) family.grown?.(session, 1e5);
    for (const id of Object.values(MoneyId)) give(session, [{ id, count: 1e5 }]);
    give(session, goods(), true);
    // most players pay nothing
    setVip(session, 0);
    // one hero in each place where heroes can be
    const [locked, sent, awaited, lifted, guest] = owned().slice(-5) as [Hero, Hero, Hero, Hero, Hero];
    // The last five heroes are each tied up in a different way: locked, on a voyage, part of a
    // proposal, seated in the stele and entered among its guests. The test of material heroes
    // relies on this, for it demands that each family able to hold heroes does hold one.
    locked.locked = 1;
    session.of(voyage).sent.push(voyageOf(session, [sent]));
    session.of(prophetpalace).proposal = { roleId: awaited.roleId, heroId: awaited.heroId };
    session.of(stele).seats[1] = { roleId: lifted.roleId, oldLevel: 1, cool: 0 };
    session.of(stele).guests[guest.roleId] = session.now + DAY;
  });
  // The text is kept and not shown.
  vi.spyOn(notices, 'roll').mockImplementation((text) => {
    told = String(text);
  });
});
// Signing in again gives each test a fresh page, though the state of the player on the server
// carries over.
beforeEach(() => signIn(player));

test('heroes whom the page offers as material are free for the server, too', () => {
  const { session } = player;
  const holders = place.world.families.filter(({ holds }) => holds);
  // Checked first, because a family that holds nobody would make the comparison below pass without
  // having tried it.
  expect(holders.filter(({ holds }) => !owned().some((hero) => holds!(session, hero)))).toEqual([]);
  const { arranges } = session.of(heroes);
  // The server's view of a free hero: not locked, held by no family and in no arrangement.
  const isFree = (hero: Hero): boolean =>
    !hero.locked && !place.world.heldBy(session, hero) && !arranges.some(({ roleId }) => roleId === hero.roleId);
  const offered = new Set(Cache.player.getRolesByHeroIdAndStar().map(({ roleId }) => roleId));
  // The comparison goes both ways: a hero who is free but not offered is as much a fault as one
  // who is offered and then refused.
  const faults = owned().flatMap((hero) => {
    if (offered.has(hero.roleId) === isFree(hero)) return [];
    return isFree(hero)
      ? "a free hero isn't offered"
      : `a hero is offered and refused: ${place.world.heldBy(session, hero)}`;
  });
  expect(faults).toEqual([]);
});

test('the march reminds nobody of a chest that was emptied in the meantime', async () => {
  const { session } = player;
  closeAll();
  // Setting the start back by a day fills the chest without waiting for it; the page learns of it
  // by asking.
  place.world.act(() => Object.assign(session.of(handup), { since: session.now - DAY }));
  player.ask(CMD_PLAYER_HANGUP_TIME);
  await pass(MOMENT);
  // Reading the news also empties it, so the refusals at the end come from what follows here.
  news();
  GameProxy.handup.getHangupAward(true);
  ViewManager.showView(ModuleType.Handup);
  // other news come first
  for (let i = 0; i < 9; i++) {
    // Closing and waiting a second at a time gives a reminder nine chances to appear. One that
    // still believed in the full chest would ask for the award again and be refused.
    ViewManager.closeWindows(ModuleType.Handup);
    await pass(1000);
  }
  expect(news().refusals).toEqual([]);
});

test.each([
  [ModuleType.Home, true],
  [ModuleType.Handup, false],
])('a full chest calls players to the march, unless they are there (%i)', async (screen, isCalled) => {
  const { session } = player;
  closeAll();
  ViewManager.showView(screen);
  place.world.act(() => Object.assign(session.of(handup), { since: session.now - DAY }));
  player.ask(CMD_PLAYER_HANGUP_TIME);
  await pass(5000);
  expect(!!Alert.instance?.isShow).toBe(isCalled);
  // The alert would otherwise lie over the screen of the next case.
  Alert.instance?.close();
});

test.each([
  ['ShenJieExploreChallengeWindow', 'cb_continuousFight'],
  ['HeroGodEquipRefineWindow', 'btn_lock'],
  ['GuildBeforeEnterGuildView', 'onlyNoFullCheck'],
  ['PlayerZoneMsgWindow', 'combo_type'],
])('the box on %s shows what holds when the server refuses to change it', async (name, field) => {
  closeAll();
  // One of the windows is for players who have no guild, so the page has to forget the guild
  // first.
  Cache.guild.setMyGuildInfo(undefined);
  const { module, panel } = screenOf(name);
  const sample = ({ ...heroSamples, ...shenjieSamples } as Samples)[name as keyof Samples];
  ViewManager.showView(module, panel, sample?.({ Cache, ConfigMgr }) as never);
  await pass(900);
  const box = shownIn(root).find((part) => part.name === field) as GButton | GComboBox;
  // A combo box is judged by its chosen index, any other box by whether it is ticked.
  const shown = (): unknown => (box instanceof GComboBox ? box.selectedIndex : box.selected);
  const before = shown();
  const { send } = Network;
  let refused = 0;
  let times = 0;
  // The first method sent after this point is the one to be refused, and it gets error 1 after a
  // moment. Other methods go through to the sandbox. The count in times reveals whether setting
  // the box back sends the change a second time.
  Network.send = (method, args, reply, lost) => {
    refused ||= method;
    if (method !== refused) send(method, args, reply, lost);
    else {
      times++;
      setTimeout(() => reply(1, null), MOMENT);
    }
  };
  // Changing the index from code is followed by the event by hand, so that the page takes it for
  // the player's choice.
  if (box instanceof GComboBox) {
    box.selectedIndex++;
    box.event('changed');
  } else box.event('click', {});
  await pass(4 * MOMENT);
  // Put back before the check, so that a failing expectation doesn't leave the other tests with a
  // server that refuses.
  Network.send = send;
  expect([shown(), times]).toEqual([before, 1]);
});

test('another province begins without a city, which is still to be chosen', async () => {
  closeAll();
  Object.assign(Cache.chat, { provinceInfo: { provinceId: 1, cityId: 101 } });
  ViewManager.showView(ModuleType.PlayerZone);
  await pass(900);
  const [province, city] = ['combo_provinceChooser', 'combo_cityChooser'].map(
    (field) => shownIn(root).find(({ name }) => name === field) as GComboBox,
  );
  // Moves the choice of province by some places and returns what the city box then shows. One step
  // on has to give the bare word for city, and one step back the city the player has stored, 101.
  const turn = (by: number): string => {
    province!.selectedIndex += by;
    province!.event('changed');
    return city!.title;
  };
  expect([turn(1), turn(-1)]).toEqual(['城市', '北京市']);
});

/**
 * Has to run inside a test, when the world exists. The clock it moves belongs to the whole world,
 * so the tests after it also take place a day later.
 */
function loner(): Caller {
  const ben = place.grown('ben', 60);
  ben.refusal('RPC_Guild_Proxy.async_leaveGuild');
  // until another guild may take him
  place.conditions.clockAhead += DAY;
  place.world.act(() => {
    give(ben.session, goods(), true);
    setVip(ben.session, 9);
  });
  return ben;
}

/** Presses something; returns what is wrong, or nothing when there is nothing to press. */
async function press(): Promise<{ path: string; faults: string[] } | undefined> {
  // The world's own dice choose the place, so the same seed leads to the same presses.
  const next = choose((limit) => place.world.roll(limit));
  if (!next) return undefined;
  const { path, x, y } = next;
  // Read before the tap, which may close the screen or put out the dot.
  const isLit = !!(hearerAt(x, y) as GComponent | null)?.getChild?.('__redPoint__');
  told = '';
  tap(x, y);
  await pass(MOMENT);
  const { calls, refusals, errors } = news();
  // A refusal or an error is always a fault. A mere message is one only if the button carried a
  // dot and nothing was sent: then the dot called the player to something he can't do.
  const faults = [...refusals, ...errors.map((error) => String((error as Error).stack ?? error))];
  // a dot promises more than a message
  if (isLit && told && !calls.length) faults.push(told);
  return { path, faults: faults.map((fault) => `${path} ${fault}`) };
}

/**
 * Numeric enums also map each number back to its name. Those entries have a string as their value,
 * and the filter drops them, so each id is left with its name.
 */
const DOTS = [ModuleType, PanelType, RedTip, IconResId]
  .flatMap((ids) => Object.entries(ids))
  .filter((entry): entry is [string, number] => typeof entry[1] === 'number')
  // its time may come in the very second of the check
  .filter(([, id]) => id !== RedTip.OnlineDiamond);
/** Red dots that would be different if they were judged now. */
function stale(): string[] {
  // All dots are read before the first is judged again, since one update may change others. Only
  // lit or unlit counts: a dot that goes from 3 to 5 is not stale, one that goes from 0 to 1 is.
  // The updates remain, so a second call right after this one finds the dots already corrected.
  const dots = RedTipManager.instance;
  const isLit = (id: number): boolean => dots.getNum(id) > 0;
  const before = DOTS.map(([, id]) => isLit(id));
  for (const [, id] of DOTS) dots.updateByUuid(id);
  return DOTS.filter(([, id], i) => isLit(id) !== before[i]).map(([name]) => `the dot of ${name} is out of date`);
}

// The second player is made by a function that runs only when the case begins, after the shared
// world is ready.
test.each([
  ['a member who pays nothing', () => player],
  ['a good customer without a guild', loner],
])('whatever %s can press works: the server refuses nothing that the page offers', async (_, playerOf) => {
  await signIn(playerOf());
  const faults = new Map<string, string>();
  let tried = 0;
  for (const [module, tab] of await doors()) {
    if (!ModuleUtil.isModuleOpen(module, tab, false)) continue;
    // Brings the screen back to its beginning. It is needed again whenever the presses have led to
    // a place with nothing left to press.
    const open = async (): Promise<void> => {
      closeAll();
      ViewManager.showView(module, tab, null as never);
      await pass(900);
      // some windows belong to a screen that brings their data
      news();
    };
    await open();
    const trail = [`${ModuleType[module]} ${PanelType[tab!] ?? ''}`];
    // A turn that finds nothing to press is used up but not counted in tried.
    for (let i = 0; i < PRESSES; i++) {
      const pressed = await press();
      if (!pressed) {
        await open();
        continue;
      }
      tried++;
      trail.push(pressed.path.replace(/.*\/\//, ''));
      // The map keeps each fault once, with the last six steps that led to it, enough to repeat it
      // by hand.
      for (const fault of pressed.faults) if (!FAIR.test(fault)) faults.set(fault, trail.slice(-6).join(' > '));
    }
    // some dots follow a second later
    await pass(1000);
    // Dots are checked once for each screen, after all its presses, so here the whole trail is
    // given.
    for (const fault of stale()) faults.set(fault, trail.join(' > '));
  }
  expect([...faults].map((fault) => fault.join(': '))).toEqual([]);
  // With 20 presses on each screen this asks for more than 1000 in all; fewer would mean that most
  // screens didn't open.
  expect(tried).toBeGreaterThan(LEAST * PRESSES);
});

test('red dots follow heroes who leave on a voyage', async () => {
  const { session } = player;
  closeAll();
  place.world.act(() => {
    // All heroes leave at once, so any dot that counts on a hero at home has to change.
    session.of(voyage).sent = [voyageOf(session, owned())];
  });
  player.ask(CMD_XING_HANG_INFO);
  await pass(900);
  expect(stale()).toEqual([]);
});

test('red dots follow heroes who enter and leave the stele', async () => {
  const { session } = player;
  closeAll();
  // At level 1 and with a million coins the main heroes can surely be levelled, so the dot is lit
  // before anybody enters the stele. Without that the rest would prove nothing.
  const party = [...Cache.formation.getMainRoles().values()].map((role) => Object.assign(role, { level: 1 }).roleId);
  place.world.act(() => give(session, [{ id: MoneyId.coin, count: 1e6 }]));
  await pass(900);
  expect(RedTipManager.instance.getNum(RedTip.HeroUpLevelBtn)).toBe(1);
  // First the whole party sits down, then the seats are emptied. Seats are numbered from 1, so the
  // first hero has key 1 and the second key 2.
  for (const sitters of [party, []]) {
    place.world.act(() => {
      session.of(stele).seats = Object.fromEntries(
        sitters.map((roleId, i) => [i + 1, { roleId, oldLevel: 1, cool: 0 }]),
      );
    });
    player.ask(CMD_STELE_SLOTS);
    await pass(900);
    // Other dots may change with the stele too; here only those for raising heroes count.
    expect(stale().filter((fault) => /HeroUp/.test(fault))).toEqual([]);
  }
});

test('red dots follow the end of a realm that was opened in the middle of an hour', async () => {
  const member = place.grown('mia', 60);
  const { session } = member;
  place.world.act(() => settleInGuild(session, 1));
  await signIn(member);
  const { secureArea } = Cache;
  // The length of an opening is taken from the one the page knows. Starting the new one at now +
  // 5000 - length makes it end 5 seconds from now: with a length of an hour it would have begun 59
  // minutes and 55 seconds ago.
  const length = secureArea.opensUntil - secureArea.guildRealmCopyInfo!.openTimestamp;
  const run = { type: 1, layer: 1, openTimestamp: place.world.now + 5000 - length };
  session.push(CMD_GET_GUILD_REALM_COPY_INFO, record(SGuildRealmOpenCopyInfo, run));
  await pass(900);
  const isLit = (): boolean => RedTipManager.instance.getNum(RedTip.GuildRealmRed) > 0;
  // Less than a second has passed, so the realm is still open. After 6 seconds more its end at 5
  // is behind, with a second to spare for the clock.
  expect(isLit()).toBe(true);
  // the clock is looked at once a second
  await pass(6000);
  expect([isLit(), stale()]).toEqual([false, []]);
});

test('red dots follow what the player can pay', async () => {
  const payer = place.grown('paula', 12);
  const { session } = payer;
  place.world.act(() => {
    give(session, goods(), true);
    for (const id of Object.values(MoneyId)) give(session, [{ id, count: 1e7 }]);
    // whatever the growth of heroes asks for beside money
    for (const { id } of heroTable.all()) for (let star = 1; star < 10; star++) giveHero(session, id, star);
  });
  await signIn(payer);
  const faults: string[] = [];
  // Items that are kept singly are left out, and so are those the player has none of, as paying
  // nothing changes nothing.
  const stacks = itemTable.all().filter((row) => !isSingle(row) && ownedOf(session, row.id));
  for (const id of [...Object.values(MoneyId), ...stacks.map((row) => row.id)]) {
    const count = ownedOf(session, id);
    // The whole stack goes and then comes back, so dots have to go out and light up again, and the
    // next item finds the player as rich as before.
    for (const change of [() => pay(session, [{ id, count }]), () => give(session, [{ id, count }], true)]) {
      place.world.act(change);
      await pass(900);
      faults.push(...stale().map((fault) => `${id}: ${fault}`));
    }
  }
  expect(faults).toEqual([]);
});

test('whoever looks at a hero who leaves for good finds nothing that the server refuses', async () => {
  const faults: string[] = [];
  // whoever is in the stele doesn't leave
  player.session.of(stele).seats = {};
  for (const [name, sample] of Object.entries(heroSamples)) {
    closeAll();
    const data = sample({ Cache, ConfigMgr });
    // Samples without a hero of their own get the strongest one, so that there is somebody to send
    // away in each round.
    const { role = Cache.player.getMaxFightRole()! } = data as { role?: TPlayerRole };
    ViewManager.showView(ModuleType.Hero, PanelType.HeroUpgrade, { role });
    ViewManager.showView(ModuleType.Hero, PanelType[name as keyof typeof PanelType], data as never);
    await pass(900);
    place.world.act(() => leave(player.session, [role.roleId]));
    await pass(900);
    // What went wrong while the window opened or the hero left is not the matter here; only the
    // presses afterwards count.
    news();
    for (let i = 0; i < 10; i++) faults.push(...((await press())?.faults ?? []));
  }
  expect(faults).toEqual([]);
});

test('what is about a hero closes when he leaves for good', async () => {
  const clara = place.grown('clara', 100);
  place.world.act(() => give(clara.session, goods(), true));
  await signIn(clara);
  // Kept as a function, because heroes leave in the course of the test and a sample drawn early
  // could name one who has gone.
  const samples = Object.entries(await allSamples()).map(([name, sample]) => {
    const draw = () => sample!({ Cache, ConfigMgr }) as { role?: unknown; 0?: unknown } | null | undefined;
    return { name, draw };
  });
  // A hero may be the data itself, its role or the first of a list; samples with none of these are
  // not about a hero.
  const heroIn = (data: ReturnType<(typeof samples)[0]['draw']>): TPlayerRole | undefined =>
    [data, data?.role, data?.[0]].find((each) => each instanceof TPlayerRole);
  const about = samples.filter(({ name, draw }) => heroIn(draw()) && !name.startsWith('LimitSerialLottery'));
  const faults: string[] = [];
  for (const { name, draw } of about) {
    closeAll();
    const data = draw();
    const { module, panel } = screenOf(name);
    ViewManager.showView(module, panel, data as never);
    await pass(MOMENT);
    // A window that didn't open would also count as closed afterwards, so this is reported on its
    // own.
    if (!ViewManager.isShow((panel ?? module)!)) faults.push(`${name} doesn't open`);
    place.world.act(() => leave(clara.session, [heroIn(data)!.roleId]));
    await pass(MOMENT);
    if (ViewManager.isShow((panel ?? module)!)) faults.push(`${name} stays open`);
  }
  expect(faults).toEqual([]);
});

test('the arrows on the page of a hero lead to nobody who has left', async () => {
  closeAll();
  // The last but one is shown, so the right arrow can lead to just one hero, and it has to vanish
  // when he leaves.
  const [role, next] = Cache.player.getRolesByPhyle().slice(-2);
  ViewManager.showView(ModuleType.Hero, PanelType.HeroUpgrade, { role: role! });
  await pass(900);
  const { btn_right } = (ViewManager.getView(ModuleType.Hero) as unknown as { view: { btn_right: GComponent } }).view;
  expect(btn_right.visible).toBe(true);
  place.world.act(() => leave(player.session, [next!.roleId]));
  await pass(900);
  expect(btn_right.visible).toBe(false);
});

test('whoever has just fallen behind the screen is not sent against the next guard', async () => {
  const nora = place.grown('nora', 30);
  const [weak, other] = nora.session.of(heroes).heroes as [Hero, Hero];
  // At level 1 he is sure to fall in his first fight.
  weak.level = 1;
  place.current(CMD_GET_SHEN_JIE_EXPLORE_DATA, nora.session);
  nora.call('RPC_Role_Proxy.async_setArrange', CopyType.ShenJie, 1, { 0: { [weak.roleId]: 1, [other.roleId]: 2 } });
  nora.call('RPC_ShenJieExplore_Proxy.async_setContinuousFightFlag', true);
  await signIn(nora);
  news();
  // Both fights name the same hero. The second press is made on a window opened after he fell, and
  // it must not reach the server.
  const fight = async (pos: number): Promise<void> => {
    const duel = { pos, roleId: weak.roleId };
    ViewManager.showView(ModuleType.ShenJieExplore, PanelType.ShenJieExploreChallengeWindow, duel);
    await pass(MOMENT);
    shownIn(root)
      .find(({ name }) => name === 'btn_fight')!
      .event('click', {});
    await pass(MOMENT);
  };
  await fight(7);
  await fight(9);
  const { calls, refusals } = news();
  expect(refusals).toEqual([]);
  // One call for two presses: the page itself has to see that he has no blood left.
  expect(calls.filter((name) => name.endsWith('challengeShenJieExplore'))).toHaveLength(1);
  expect(Cache.shenjieExplore.shenjieInfo!.roleBloods[weak.roleId]).toBe(0);
});

test('whoever has just been blocked is not asked to be a friend', async () => {
  await signIn(place.grown('olga', 60));
  ViewManager.showView(ModuleType.Friend, PanelType.AddFriend);
  await pass(MOMENT);
  const shown = (name: string) => shownIn(root).find((part) => part.name === name)!;
  const suggested = (): SFriend[] => (shown('suggestFriendList') as GList).data as SFriend[];
  // The first suggestion is blocked, and the others must stay in their order. The button that asks
  // all of them at once would otherwise include the blocked player and be refused.
  const [first, ...others] = suggested();
  news();
  GameProxy.friend.oper(FriendOper.Blacken, first!.miniPlayer.entityId);
  await pass(MOMENT);
  expect(suggested()).toEqual(others);
  shown('oneKeyAddBtn').event('click', {});
  await pass(MOMENT);
  expect(news().refusals).toEqual([]);
});
