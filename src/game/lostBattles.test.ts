import { beforeAll, expect, test, vi } from 'vitest';
import { Fights } from '#battle/Fights';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { GameProxy } from '#net/GameProxy';
import { Network } from '#net/Network';
import type { SCompleteStarConquerCopy } from '#protocol/copyresult';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { FIRST } from '#rules/copies/valhalla';
import type { FormationSelectInfo } from '#rules/formation/FormationSelectInfo';
import { GuildPosition } from '#rules/guild/GuildPosition';
import { MoneyId } from '#rules/player/MoneyId';
import { Draw } from '#rules/summon/draws';
import { ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { switchActivity } from '../../sandbox/game/goods/activities';
import { give } from '../../sandbox/game/goods/bag';
import { guildOf } from '../../sandbox/game/people/guilds';
import { type Hero, heroes } from '../../sandbox/game/people/heroes';
import { lineUpOf } from '../../sandbox/game/people/lineUps';
import { joinArena } from '../../sandbox/game/ranks/arenaRanks';
import { state as expedition } from '../../sandbox/game/rules/crossteam/state';
import { addActivity } from '../../sandbox/game/rules/guild/life';
import { secureareacopy } from '../../sandbox/game/rules/secureareacopy';
import { growTo } from '../../sandbox/game/stages';
import { DAY, HOUR, MINUTE, weekOf } from '../../sandbox/game/time/calendar';
import { type Caller, type TestWorld, testWorld } from '../../sandbox/testWorld';
import { loadPage, pass, reconnect, signIn, silence } from '../../test/page';
import { start } from '../features/evocation/draw';
import { chooseParty, fillParty } from '../features/handup/fightBoss';

const LEVEL = 45;
/** Enough points in the arena for the god seats and the ladder, and for a guild to open a realm. */
const [POINTS, ACTIVITY] = [2000, 2000];
/** The activity that opens its floors. */
const VALHALLA = 22601;
/** A floor on which several members of a team fall. */
const HARD = { diff: 3, layer: 9 };
/** What each kind is entered with, and what has to be done before. */
const KINDS: [CopyType, enter: (player: Caller) => unknown][] = [
  [CopyType.MainLine, () => ({ type: 1, pos: 0 })],
  [CopyType.Daily, () => 1],
  [CopyType.Trail, () => ({ skillId: 0, employRolePos: 0 })],
  [CopyType.TrialTower, () => 1],
  [CopyType.TianJie, () => ({ chapter: 1, section: 1 })],
  [CopyType.Temple, () => ({ pos: 4, count: 1 })],
  [
    CopyType.SkyLadder,
    (player) => {
      const [{ players }] = player.call('RPC_SkyLadder_Proxy.async_getSkyLadderInfo');
      return players.find(({ playerId }) => playerId.id)!.rank;
    },
  ],
  [
    CopyType.Valhalla,
    ({ session }) => {
      switchActivity(session, VALHALLA, true);
      return { floor: 1, challengerType: FIRST };
    },
  ],
  [
    CopyType.GuildRealm,
    (player) => {
      const { session } = player;
      addActivity(session, ACTIVITY);
      guildOf(session)!.members[session.player.id]!.position = GuildPosition.President;
      session.shared(secureareacopy).realms = {};
      player.call('RPC_GuildRealm_Proxy.async_openGuildRealmCopy', 1);
    },
  ],
  [
    CopyType.ShenJie,
    (player) => {
      const [{ roleId }] = player.session.of(heroes).heroes as [Hero];
      player.call('RPC_Role_Proxy.async_setArrange', CopyType.ShenJie, 1, { 0: { [roleId]: 1 } });
      return { roleId, pos: 7 };
    },
  ],
  [
    CopyType.TeamExpedition,
    (player) => {
      player.call('RPC_Team_Proxy.async_createTeam');
      Object.assign(player.session.of(expedition), HARD);
    },
  ],
];
/** The line carries so many messages after the player has pressed, and drops so many minutes later. */
const CUTS = [
  [0, 0],
  [1, 0],
  [3, 0],
  [8, 3],
  [11, 3],
];

vi.mock('#scene/summonFilm', async (load) => ({ ...(await load<object>()), summonFilm: async () => {} }));
let place: TestWorld;
beforeAll(async () => {
  await loadPage();
  vi.spyOn(ViewManager, 'showView').mockReturnValue();
  vi.spyOn(BaseGUIView.prototype, 'show').mockReturnValue();
  // on a Saturday afternoon most features are open
  place = await testWorld(weekOf(Date.now()) + 12 * DAY + 14 * HOUR);
  place.world.live(1);
  place.conditions.still = true;
});

test.each(KINDS)('wherever the line drops, the player is told how a battle of kind %i ended', async (kind, enter) => {
  const begun = Date.now();
  const copyCode = CopyConfig.getCfgByCopyType(kind)!.id;
  for (const [messages, minutes] of CUTS as [number, number][]) {
    vi.setSystemTime(begun);
    const player = place.join(`${kind} ${messages}`);
    const params = place.world.act(() => {
      joinArena(player.session, POINTS);
      growTo(player.session, LEVEL);
      return enter(player);
    });
    await signIn(player);
    const told: Partial<SCompleteStarConquerCopy>[] = [];
    Dispatcher.on(LocalEventName.CopyComplete, told, (outcome) => void told.push(outcome));
    silence(messages);
    Cache.copy.enterCopy(copyCode, 1, params, { backgrond: true });
    await pass(minutes * MINUTE);
    await reconnect();
    await pass(10 * MINUTE);
    const when = `after ${messages} messages`;
    const end = { [CopyType.Trail]: { layer: 5 }, [CopyType.TeamExpedition]: { settle: true } }[kind as number];
    expect([Fights.ins.of(kind), Cache.copy.unsettled.size, Cache.copy.copyIds.size], when).toEqual([undefined, 0, 0]);
    // a climb has come to its first choice of a buff, an expedition to its last member
    expect(told.at(-1), when).toMatchObject({ copyCode, ...end });
  }
});

test('heroes whose summoning was lost with the line are presented when it is back', async () => {
  const player = place.grown('caller', LEVEL);
  place.world.act(() => give(player.session, [{ id: MoneyId.diamond, count: 100_000 }]));
  await signIn(player);
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  silence();
  start(Cache.evocation.pools[0]!, Draw.Ten);
  await reconnect();
  await pass(MINUTE);
  const shown = show.mock.calls.filter(([module]) => module === ModuleType.EvocationMainView);
  expect(shown).toMatchObject([[ModuleType.EvocationMainView, expect.anything(), { heroes: { length: 10 } }]]);
});

test('the hero who made room for a lent one comes back, though the line was lost meanwhile', async () => {
  const player = place.grown('host', LEVEL);
  const party = (): number => lineUpOf(player.session, CopyType.MainLine).length;
  await signIn(player);
  const full = party();
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  vi.spyOn(Cache.copy, 'enterCopy').mockReturnValue();
  chooseParty();
  const [, , chosen] = show.mock.calls.find(([module]) => module === ModuleType.Formation)!;
  const [, ...others] = [...Cache.formation.getMainRoles()].map(([cell, { roleId }]) => [roleId, cell]);
  GameProxy.formation.updateFormation(CopyType.MainLine, 1, { 0: Object.fromEntries(others) });
  await pass(1000);
  (chosen as unknown as FormationSelectInfo).afterSave!(1, {}, new Map(), true, 1);
  expect(party()).toBe(full - 1);
  Network.disconnect(true);
  fillParty();
  await pass(MINUTE);
  // the march opens
  fillParty();
  expect(party()).toBe(full);
});
