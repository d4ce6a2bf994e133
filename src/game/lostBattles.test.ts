/*
 * Cuts the line or leaves the page in the middle of battles, climbs and summonings, and checks
 * that the player still gets what the server has settled meanwhile. A test makes a player in the
 * shared world, signs in, starts something, loses the line with silence, disconnect or a new
 * signIn, and lets time pass. Then it reads what was told through CopyComplete, what showView was
 * called with, or who stands in the line-up. All tests share one world and its clock, so each
 * takes a player with a name of its own.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Fights } from '#battle/Fights';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import type { SCompleteStarConquerCopy } from '#protocol/copyresult';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import type { FormationSelectInfo } from '#rules/formation/FormationSelectInfo';
import { MoneyId } from '#rules/player/MoneyId';
import { Draw } from '#rules/summon/draws';
import { ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { give } from '../../sandbox/game/goods/bag';
import { heroOf } from '../../sandbox/game/people/heroes';
import { lineUpOf } from '../../sandbox/game/people/lineUps';
import { DAY, HOUR, MINUTE, weekOf } from '../../sandbox/game/time/calendar';
import { type TestWorld, testWorld } from '../../sandbox/testWorld';
import { KINDS, LEVEL, prepare } from '../../test/battles';
import { loadPage, pass, reconnect, signIn, silence } from '../../test/page';
import { start } from '../features/evocation/draw';
import { EvocationRewardEndShowView } from '../features/evocation/views/resultViews';
import { chooseParty, fillParty } from '../features/handup/fightBoss';

/** The line carries so many messages after the player has pressed, and drops so many minutes later. */
const CUTS = [
  [0, 0],
  [1, 0],
  [3, 0],
  [8, 3],
  [11, 3],
];

// Only summonFilm is replaced, by one that ends at once; the rest of the module stays real, so a
// draw goes on to its result without waiting for a film.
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
    // Each cut lets more than ten minutes pass, so the clock is set back to keep every round at
    // the same hour of the same day.
    vi.setSystemTime(begun);
    // The name holds the kind and the number of messages, so each cut has a fresh player on whom
    // no earlier battle has left a trace.
    const player = place.join(`${kind} ${messages}`);
    const params = place.world.act(() => {
      prepare(player);
      return enter(player);
    });
    await signIn(player);
    const told: Partial<SCompleteStarConquerCopy>[] = [];
    // The listener is there before the battle is entered, so an outcome that comes at once is not
    // missed. The array serves both as the owner of the listener and as the place where outcomes
    // are kept.
    Dispatcher.on(LocalEventName.CopyComplete, told, (outcome) => void told.push(outcome));
    // Set before entering, so that the messages which entering itself brings are part of the
    // count.
    silence(messages);
    Cache.copy.enterCopy(copyCode, 1, params, { backgrond: true });
    await pass(minutes * MINUTE);
    await reconnect();
    await pass(10 * MINUTE);
    const when = `after ${messages} messages`;
    // Just two kinds expect more than the copyCode. For the others the lookup gives undefined, and
    // spreading that adds nothing.
    const end = { [CopyType.Trail]: { layer: 5 }, [CopyType.TeamExpedition]: { settle: true } }[kind as number];
    // Nothing may be left over: no battle of this kind, no other battle, and no copy still marked
    // as entered. The label tells which cut has failed.
    expect([Fights.ins.of(kind), Fights.ins.battles.size, Cache.copy.copyIds.size], when).toEqual([undefined, 0, 0]);
    // a climb has come to its first choice of a buff, an expedition to its last member
    expect(told.at(-1), when).toMatchObject({ copyCode, ...end });
  }
});

test('a battle whose outcome was lost with the line is told, also if the next of its kind begins first', async () => {
  const player = place.join('hasty');
  const copy = CopyConfig.getCfgByCopyType(CopyType.TianJie)!;
  const [, enter] = KINDS.find(([kind]) => kind === CopyType.TianJie)!;
  const params = place.world.act(() => {
    prepare(player);
    return enter(player);
  });
  await signIn(player);
  const told = vi.fn();
  Dispatcher.on(LocalEventName.CopyComplete, told, told);
  // A mock, so that its calls can be counted: it runs once by hand and once as the listener below.
  const fight = vi.fn(() => Cache.copy.enterCopy(copy.id, 1, params, { backgrond: true }));
  fight();
  await pass(1000);
  // Brings the first battle close to its end, all but 2000 of what its clock still shows, so that
  // the outcome falls into the silence that follows.
  await pass(Fights.ins.of(copy.type)!.end!.clock - 2000);
  silence();
  // Registered only now, so that the mission list which arrives after the loss starts the second
  // battle, and not one that came while signing in.
  Dispatcher.on(NetEventName.PlayerMissionList, told, fight);
  await pass(10 * MINUTE);
  // Two battles begun and two outcomes told: a lost first outcome would give one telling, and a
  // first outcome told twice would give three.
  expect([fight, told].map(({ mock }) => mock.calls.length)).toEqual([2, 2]);
});

test('a climb goes on where an earlier page has left it, up to the choice of the next buff', async () => {
  const player = place.grown('climber', LEVEL);
  await signIn(player);
  const { startFloor, copyCfg } = Cache.trail;
  Cache.trail.currentFloor = startFloor;
  Cache.copy.enterCopy(copyCfg.id, 1, { skillId: 0, employRolePos: 0 }, { backgrond: true });
  await pass(1000);
  const won: number[] = [];
  const told: number[] = [];
  // Nine rounds are only a bound in case the choice of a buff never comes; five are expected. Each
  // round signs in anew and so has to learn from the server how far the climb is.
  while (won.length < 9 && !Cache.trail.isWaitingSelectSkill) {
    await signIn(player);
    // Read before the formation is opened, while won is read after the fight. Both lists must
    // agree, so the floor announced is the one then won: in the first round nextFloor is
    // startFloor + 1, and currentFloor gets there a second later.
    told.push(Cache.trail.nextFloor - startFloor);
    Dispatcher.event(LocalEventName.TrailOpenFormation);
    await pass(1000);
    won.push(Cache.trail.currentFloor - startFloor);
  }
  expect(won).toEqual([1, 2, 3, 4, 5]);
  expect(told).toEqual(won);
});

test('heroes whose summoning was lost with the line are presented when it is back', async () => {
  const player = place.grown('caller', LEVEL);
  place.world.act(() => give(player.session, [{ id: MoneyId.diamond, count: 100_000 }]));
  await signIn(player);
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // The line goes silent before the draw is asked for, so its answer can't arrive until the
  // reconnect.
  silence();
  start(Cache.evocation.pools[0]!, Draw.Ten);
  await reconnect();
  await pass(MINUTE);
  const shown = show.mock.calls.filter(([module]) => module === ModuleType.EvocationMainView);
  // The lists must be equally long, so a second presentation of the same ten heroes would fail as
  // well.
  expect(shown).toMatchObject([[ModuleType.EvocationMainView, expect.anything(), { heroes: { length: 10 } }]]);
});

test('heroes whose film has ended with the page are presented at the next visit, until the player has seen them', async () => {
  const player = place.grown('dreamer', LEVEL);
  place.world.act(() => give(player.session, [{ id: MoneyId.diamond, count: 100_000 }]));
  vi.spyOn(ViewManager, 'ground', 'get').mockReturnValue(ModuleType.Home);
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  const visit = async (): Promise<unknown[]> => {
    await signIn(player);
    // Cleared after signing in, so that only what the home screen brings up is counted.
    show.mockClear();
    Dispatcher.event(LocalEventName.HomeInitComplete);
    await pass(MINUTE);
    return show.mock.calls.filter(([module]) => module === ModuleType.EvocationMainView).map(([, , shown]) => shown);
  };
  const before = await visit();
  start(Cache.evocation.pools[0]!, Draw.Ten);
  await pass(1000);
  const after = await visit();
  // Closing the result view is what marks the heroes as seen; the visit after it, made inside the
  // expectation, presents nothing more.
  new EvocationRewardEndShowView().close();
  expect([before, after, await visit()]).toMatchObject([[], [{ heroes: { length: 10 } }], []]);
  // who comes in the tutorial is in the party when it ends
  vi.spyOn(Cache.mission, 'isCompleteGuide', 'get').mockReturnValue(false);
  // The same course with an unfinished guide: a hero is drawn and the page is left, but the next
  // visit presents nobody.
  start(Cache.evocation.pools[0]!, Draw.Once);
  await pass(1000);
  expect(await visit()).toEqual([]);
});

test('the stronger of two who made room for a lent hero comes back, though the line was lost meanwhile', async () => {
  const player = place.grown('host', LEVEL);
  const party = (): number[] => lineUpOf(player.session, CopyType.MainLine).map(({ roleId }) => roleId);
  const [weak, strong, ...others] = party();
  // At level 1 the first of the party is surely the weaker of the two who make room, which decides
  // who has to come back.
  heroOf(player.session, weak!).level = 1;
  await signIn(player);
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  vi.spyOn(Cache.copy, 'enterCopy').mockReturnValue();
  chooseParty();
  const [, , chosen] = show.mock.calls.find(([module]) => module === ModuleType.Formation)!;
  // The two who leave get no cell. The others are numbered from 3 on, so with a party of five the
  // remaining three stand in cells 3, 4 and 5.
  const cells = Object.fromEntries(others.map((roleId, i) => [roleId, i + 3]));
  GameProxy.formation.updateFormation(CopyType.MainLine, 1, { 0: cells });
  await pass(1000);
  // The formation screen is only a stub, so the handler it was given is called by hand, as if the
  // player had saved there.
  (chosen as unknown as FormationSelectInfo).afterSaveHandler!(1, {}, new Map(), true, 1);
  expect(party().sort()).toEqual(others.toSorted());
  Network.disconnect(true);
  // Asked without a line. The second call, a minute later, has to bring back the strong one alone.
  fillParty();
  await pass(MINUTE);
  // the march opens
  fillParty();
  expect(party().sort()).toEqual([strong, ...others].sort());
});
