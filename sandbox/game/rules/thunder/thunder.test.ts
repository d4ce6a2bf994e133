/*
 * Plays the thunder copy through its remote calls and checks the rules of steps, healing, guards
 * and the end of a run. Most tests grow a player of their own and write the wanted state straight
 * into the run before calling. The world is shared, so a clock that was moved ahead stays ahead
 * for the tests that follow; they reckon from the world's present time. The walker from the setup
 * is kept for the last test, which crosses all floors.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { copyThunderEventTable } from '#core/tables/t_copy_thunder_event';
import { skillTable } from '#core/tables/t_skill';
import { CMD_COMPLETE_THUNDER } from '#protocol/copyresult';
import {
  CMD_FIGHT_ACTION_LIST,
  CMD_FIGHT_INFO,
  SFightActionUpdateSkills,
  type SFightSide,
  type SMapFightEntity,
} from '#protocol/fight';
import { canStepTo, Lasting, shareOf, shopPrice, ThunderEvent } from '#rules/copies/thunder';
import { ShopConfig } from '#rules/shops/ShopConfig';
import { type Caller, type TestWorld, testWorld } from '../../../testWorld';
import { give } from '../../goods/bag';
import { type Hero, heroes } from '../../people/heroes';
import { DAY, lastOf } from '../../time/calendar';
import { guardAt } from './guards';
import { partyOf } from './party';
import { EVERY, rowsOf, runOf } from './state';

let place: TestWorld;
let player: Caller;
beforeAll(async () => {
  place = await testWorld();
  place.world.live(1);
  player = place.grown('walker', 60);
  place.world.act(() => give(player.session, '315001#500&110010001#99999'));
});
afterAll(() => place.close());

const info = () => player.call('RPC_Thunder_Proxy.async_getThunderInfo')[0];

// The pair holds the widths of rows 4 and 5. In these cases index 2 leads to 2 and 3 when the next
// row is wider or equally wide, and index 3 leads to 2 and 3 when it is narrower. With status 1 no
// way is open.
test.each([
  [{ point: 4, index: 2, status: 2 }, [3, 4], [2, 3]],
  [{ point: 4, index: 3, status: 2 }, [4, 3], [2, 3]],
  [{ point: 4, index: 2, status: 2 }, [3, 3], [2, 3]],
  [{ point: 4, index: 2, status: 1 }, [3, 4], []],
])('from %o with rows of %o places the way leads to %o', (at, [here, next], wanted) => {
  const width = (row: number): number => (row === at.point ? here! : next!);
  // Indexes beyond both ends of the row are tried as well, so a step off the map would show up in
  // the result.
  const open = [0, 1, 2, 3, 4, 5].filter((index) => canStepTo(at, { point: 5, index }, width));
  expect(open).toEqual(wanted);
});

test('of skills that make shops cheaper the best one counts', () => {
  expect(shopPrice(90, [])).toBe(90);
  expect(shopPrice(90, [230121, 230122, 230031])).toBe(76);
});

test.each([Lasting.Rain, Lasting.Luck])('skill %i helps outside of fights as much as its text tells', (series) => {
  // A share of 0.1 must appear in the text as 10%, so a change of either the table's text or the
  // share breaks the test.
  for (const { id, desc } of skillTable.where({ series })) expect(desc).toContain(`${shareOf([id], series) * 100}%`);
});

test('a revival gives half a life to one of the fallen', () => {
  const fallen = place.grown('fallen', 60);
  const { session } = fallen;
  place.world.act(() => {
    const run = runOf(session);
    // a place with a revival
    run.at = { point: 7, index: 4, status: 0 };
    for (const { roleId } of partyOf(session, run)) run.lives[roleId] = { blood: 0, max: 1000 };
  });
  fallen.call('RPC_Thunder_Proxy.async_recover', 7, 4);
  const [lives] = fallen.call('RPC_Thunder_Proxy.async_getHeroLife');
  // The lives are sorted because it does not matter which of the five is revived. Half of the max
  // of 1000 is 500.
  expect(lives.map(({ blood }) => blood).toSorted((a, b) => a - b)).toEqual([0, 0, 0, 0, 500]);
});

test('a spring heals wounds, and takes nothing from those who have not fought yet', () => {
  const thirsty = place.grown('thirsty', 60);
  const { session } = thirsty;
  // The defaults satisfy the type checker in case the party is empty; the test needs its first
  // hero.
  const [{ roleId = 0 } = {}] = partyOf(session, runOf(session));
  place.world.act(() => {
    const run = runOf(session);
    run.at = { point: 3, index: 1, status: 2 };
    run.lives[roleId] = { blood: 100, max: 1000 };
  });
  thirsty.call('RPC_Thunder_Proxy.async_spring', 4, 1);
  // The spring adds 0.3 of the max: 100 + 300 = 400. Comparing the whole record also proves that
  // the unhurt heroes got no entry.
  expect(runOf(session).lives).toEqual({ [roleId]: { blood: 400, max: 1000 } });
});

test('whoever has grown since the last battle begins the next one with the same part of his life', () => {
  const growing = place.grown('growing', 60);
  const parts = [1, 0.5, 0.5, 1, 1];
  place.world.act(() => {
    const run = runOf(growing.session);
    for (const [i, { roleId }] of partyOf(growing.session, run).entries())
      run.lives[roleId] = { blood: 100 * parts[i]!, max: 100 };
  });
  growing.call('RPC_Thunder_Proxy.async_fightRival', 2, 2);
  const [{ entities }] = growing.last(CMD_FIGHT_INFO)!.sides as [SFightSide];
  const begun = (entities as SMapFightEntity[]).map(({ curLife, maxLife }) => curLife / maxLife);
  // Life may be rounded to whole points, so the parts are compared to two decimals.
  expect(begun.map((part) => Math.round(part * 100) / 100)).toEqual(parts);
});

test('after an injection the party begins one battle with most of its energy', () => {
  const tired = place.grown('tired', 60);
  const { session } = tired;
  place.world.act(() => {
    give(session, '315001#1');
    const run = runOf(session);
    for (const { roleId } of partyOf(session, run)) run.lives[roleId] = { blood: 1, max: 1000 };
  });
  tired.call('RPC_Thunder_Proxy.async_propRecover');
  // Two battles follow one injection: the first should have its energy, the second should not.
  const waits = [1, 2].map(() => {
    // The same seed before both battles leaves the injection as the difference between them.
    place.conditions.seed = 7;
    tired.call('RPC_Thunder_Proxy.async_fightRival', 2, 2);
    const { actions } = tired.last(CMD_FIGHT_ACTION_LIST)!;
    // Updates without a clock, or with a clock of 0, belong to the very beginning, before the
    // fight itself has charged anything.
    const charges = actions.filter((each) => each instanceof SFightActionUpdateSkills && !each.clock);
    tired.finish(801, CMD_COMPLETE_THUNDER);
    // The player is put back at the start, because the step to the same guard is possible just
    // from the row before it.
    place.world.act(() => Object.assign(runOf(session).at, { point: 1, index: 1, status: 2 }));
    // The shortest wait of any skill stands for the energy: the more of it at the start, the
    // sooner the first skill is ready.
    return Math.min(
      ...(charges as SFightActionUpdateSkills[]).flatMap(({ skills }) => skills.map((one) => one.second)),
    );
  });
  expect(waits[0]).toBeLessThan(waits[1]!);
});

test('guards are no stronger for a gun that adds only critical damage', () => {
  const { session } = place.grown('armed', 60);
  const strengthOf = (worn: Hero['mech']): number =>
    place.world.act(() => {
      for (const hero of session.of(heroes).heroes) hero.mech = worn;
      const run = runOf(session);
      // A kept guard would be returned unchanged, so the second measurement would compare the
      // first one with itself.
      run.guards = {};
      // Gear depends on who is rolled, so both draws must begin from the same seed.
      place.conditions.seed = 7;
      return guardAt(session, run, { point: 2, index: 2 }).gear;
    });
  expect(strengthOf({ 3: { uid: 1, id: 630011 } })).toBe(strengthOf({}));
});

test('guards of a grade are told to be harder by the same percents', () => {
  const wary = place.grown('wary', 60);
  const told = rowsOf(runOf(wary.session)).flatMap(({ point, index, eventId }) => {
    const grade = copyThunderEventTable.get(eventId)!.kind - ThunderEvent.Guard;
    // Kinds below Guard are other events and have no rival to ask about.
    if (grade < 0) return [];
    const [{ publicPlayer }, , plain] = wary.call('RPC_Thunder_Proxy.async_getRivalInfo', point, index);
    // Cuts the percents off as the page does: 1105 against 1004 is 10.06, told as 10, and a first
    // grade guard leaves 10 - 10 = 0.
    return [Math.trunc(((publicPlayer.combat - plain) * 100) / plain) - 10 * grade];
  });
  // The set must hold exactly one 0, so a floor without guards would fail as well.
  expect(new Set(told)).toEqual(new Set([0]));
});

test('a battle that outlasts its run brings nothing', () => {
  const late = place.grown('late', 60);
  late.call('RPC_Thunder_Proxy.async_fightRival', 2, 2);
  // The run ends while the battle is still open, and the call to finish it then meets a new run.
  place.conditions.clockAhead += 2 * DAY;
  late.call('RPC_Copy_Proxy.async_finishCopy', 801);
  expect(late.last(CMD_COMPLETE_THUNDER)!.eventId).toBe(0);
  // The new run stands at its first place.
  expect(late.call('RPC_Thunder_Proxy.async_getThunderInfo')[0]).toMatchObject({ point: { point: 1 }, rewards: {} });
});

test('whoever has beaten all guards on the first day of a run can still do the task of the second', () => {
  const TASK = 214;
  // Moves the clock to the start of the next run. If 30 hours of the present one have passed, it
  // adds the remaining 18.
  place.conditions.clockAhead += lastOf(place.world.now, EVERY) + EVERY - place.world.now;
  const early = place.grown('early', 60);
  place.world.act(() => Object.assign(runOf(early.session), { layer: 3, beaten: 20 }));
  const claims = [1, 2].map(() => {
    // The first pass is the second day of the same run, where the beaten guards still count. The
    // second pass is two days after the start, so a new run has begun without them and the task is
    // refused.
    place.conditions.clockAhead += DAY;
    place.world.wake(early.session);
    early.call('RPC_Mission_Proxy.async_request', TASK);
    return early.refusal('RPC_Mission_Proxy.async_commit', TASK);
  });
  expect(claims).toEqual([0, 1007]);
});

test('three floors are crossed step by step, each guard once, and every place can be reached', () => {
  const met = new Set<number>();
  // The limit of 400 steps ends the loop if the player gets stuck; the check of the layer after it
  // then fails.
  for (let steps = 0; steps < 400 && info().layer < 3; steps++) {
    const { layerInfo, point: at } = info();
    const width = (row: number): number => layerInfo.points.filter(({ point }) => point === row).length;
    const kindOf = (eventId: number): number => copyThunderEventTable.get(eventId)!.kind;
    const next = layerInfo.points.filter((each) => canStepTo(at, each, width));
    // Status 1 means that something is still to be done at the present place, so the player stays
    // there. Otherwise the step count picks among the open ways: step 7 with two ways takes the
    // second, which varies the path.
    const { point, index, eventId } = at.status === 1 ? at : next[steps % next.length]!;
    const kind = kindOf(eventId);
    met.add(kind);
    if (kind === ThunderEvent.Portal) {
      // A portal takes two turns of the loop: its reward comes first and leaves status 1, then the
      // transfer leads on.
      player.call(`RPC_Thunder_Proxy.async_${at.status === 1 ? 'transfer' : 'getTransferReward'}`, point, index);
    } else if (at.status === 1 && kind === ThunderEvent.Shop) {
      const [goods] = player.call('RPC_Thunder_Proxy.async_getShopInfo', point, index);
      expect(ShopConfig.getShopSellById(goods[0]!.shopSellId)).toBeDefined();
      expect(player.refusal('RPC_Thunder_Proxy.async_shopBuy', 1)).toBe(0);
      // The same goods cannot be bought twice, so the second attempt must be refused.
      expect(player.refusal('RPC_Thunder_Proxy.async_shopBuy', 1)).toBeGreaterThan(0);
      player.call('RPC_Thunder_Proxy.async_shopEnd');
    } else if (at.status === 1) {
      const [offered] = player.call('RPC_Thunder_Proxy.async_getRandomSkills');
      expect(new Set(offered).size).toBe(3);
      player.call('RPC_Thunder_Proxy.async_chooseSkill', offered[0]!);
    } else if (kind === ThunderEvent.Hire) {
      const [heroes] = player.call('RPC_Thunder_Proxy.async_getEmployInfo', point, index);
      for (const { skills } of heroes) expect(skills).not.toEqual([]);
      expect(new Set(heroes.map(({ heroId }) => heroId)).size).toBe(3);
      // Asking again must bring the same offers, since they are drawn once for the place.
      expect(player.call('RPC_Thunder_Proxy.async_getEmployInfo', point, index)[0]).toEqual(heroes);
      player.call('RPC_Thunder_Proxy.async_employ', point, index, heroes[0]!.entityKey);
    } else if (kind === ThunderEvent.Spring) player.call('RPC_Thunder_Proxy.async_spring', point, index);
    else if (kind === ThunderEvent.Revival) player.call('RPC_Thunder_Proxy.async_recover', point, index);
    else if (kind === ThunderEvent.Shop) player.call('RPC_Thunder_Proxy.async_goToShop', point, index);
    else {
      // An injection may be refused here, for instance when none is left, and the walk goes on
      // either way.
      player.refusal('RPC_Thunder_Proxy.async_propRecover');
      player.call('RPC_Thunder_Proxy.async_fightRival', point, index);
      player.call('RPC_Copy_Proxy.async_finishCopy', 801);
      expect(player.last(CMD_COMPLETE_THUNDER)!.eventId).toBe(eventId);
    }
  }
  expect(info().layer).toBe(3);
  // At least seven different kinds of events must have been met, so a path that misses most of
  // them does not pass.
  expect(met.size).toBeGreaterThan(6);
  expect(info().rewards[110130001]).toBeGreaterThan(100);
});
