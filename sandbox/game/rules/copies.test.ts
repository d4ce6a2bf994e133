/*
 * Plays the side copies of a game world through the same remote calls that a page makes, and
 * checks the answers, the pushed messages and the refusal codes. The usual path is to enter a
 * copy, let `finish` bring the fight to its end and return the completion message, then read the
 * latest pushed data. The tests share one world and run in order, and several move its clock
 * forward for good, so each has players of its own and must not count on the starting date. Where
 * a state would take long to reach, the session's family data is written directly.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { heroTable } from '#core/tables/t_hero';
import { Identity } from '#net/Identity';
import {
  CMD_COMPLETE_DAILYCOPY,
  CMD_COMPLETE_ELEMENT_PALACE,
  CMD_COMPLETE_ENDLESS,
  CMD_COMPLETE_TOWER,
  CMD_PLAYER_COPY_DATA_UPDATE,
} from '#protocol/copyresult';
import { CMD_FIGHT_INFO, type SFightSide, type SMapFightEntity } from '#protocol/fight';
import { CMD_PLAYER_PALACE_INFO } from '#protocol/palace';
import { CMD_PLAYER_TOWER_INFO } from '#protocol/tower';
import { CopyType } from '#rules/copies/CopyType';
import { enter } from '#rules/formation/grid';
import { MoneyId } from '#rules/player/MoneyId';
import { PayType } from '#rules/recharge/PayType';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { owned } from '../goods/bag';
import { giveHero, type Hero, heroes } from '../people/heroes';
import { neighboursOf, settle } from '../people/neighbours';
import { DAY, weekOf } from '../time/calendar';
import { elementtemple } from './elementtemple';
import { friend } from './friend';
import { leave } from './hero/equip';
import { mail } from './mail';
import { trail } from './trail';

/**
 * Shared by the tests below. Whatever one of them changes in `conditions` stays changed for the
 * next, so switches such as `lose` have to be put back.
 */
let place: TestWorld;
beforeAll(async () => {
  // the next Monday at noon
  place = await testWorld(weekOf(Date.now()) + 7.5 * DAY);
  place.world.act(() => settle(place.world, 1));
});
afterAll(() => place.close());

const grown = (name: string, level: number): Caller => place.grown(name, level);
/**
 * Reads the latest copy data pushed to the player, whose `extra` is JSON text. The meaning of the
 * two maps depends on the copy: a daily copy puts its sweeps of the day into `extendEx`, while a
 * climb uses the keys 1 to 3 of `extend`.
 */
const extraOf = (caller: Caller): { extend: Record<number, number>; extendEx: Record<number, number> } =>
  JSON.parse(caller.last(CMD_PLAYER_COPY_DATA_UPDATE)!.extra) as never;
const coins = ({ session }: Caller): number => owned(session, MoneyId.coin);

test('a floor of a daily copy is won once and swept from then on, as often as the day allows', () => {
  const anna = grown('anna', 24);
  const enter = (floor: number, code = 201): number => anna.refusal('RPC_Copy_Proxy.async_enterDailyCopy', code, floor);
  // Floor 2 is locked (1203) while floor 1 has not been won, and copy 205 is closed on this
  // weekday (1204). Both refusals come before any fight begins, so the next entry starts from a
  // clean state.
  expect([enter(2), enter(1, 205)]).toEqual([1203, 1204]);
  expect(enter(1)).toBe(0);
  const before = coins(anna);
  // The first entry only starts a fight. The floor counts as won, and its reward is paid, when
  // that fight is finished.
  const { failed, rewards, layer } = anna.finish(201, CMD_COMPLETE_DAILYCOPY);
  expect([failed, layer, coins(anna) - before]).toEqual([false, 1, rewards[MoneyId.coin]]);
  // Two sweeps are allowed and the third is refused with 1008. The win before them did not use up
  // a sweep.
  expect([enter(1), enter(1), enter(1)]).toEqual([0, 0, 1008]);
  // One win and two sweeps, each paying the same coins, make three rewards.
  expect(coins(anna) - before).toBe(3 * rewards[MoneyId.coin]!);
  // The second number of `extendEx` is the count of sweeps made today, here 2.
  expect(extraOf(anna)).toMatchObject({ extendEx: [0, 2] });
  // The count of sweeps belongs to a day, so a day later the same floor can be swept again.
  place.conditions.clockAhead += DAY;
  place.world.pass(1);
  expect(enter(1)).toBe(0);
});

test('the tower leads on floor by floor; far weaker ones pass without a battle, and neighbours show how', () => {
  const ben = grown('ben', 45);
  expect(ben.refusal('RPC_CopyTower_Proxy.async_challengeTowerCopy', 1201, 2)).toBe(1203);
  // The first value returned tells whether the floor was settled at once, without a battle. If it
  // is false, the floor has to be fought through `async_challengeTowerCopy`.
  const [isSettled] = ben.call('RPC_CopyTower_Proxy.async_tryChallengeTowerCopy', 1201, 1);
  expect(isSettled).toBe(true);
  expect(ben.last(CMD_COMPLETE_TOWER)).toMatchObject({ skip: true, layer: 1, failed: false });
  // the time that counts in the ranking
  expect(ben.call('RPC_CopyTower_Proxy.async_enterCopy', 1201, 1)[2].passTime).toBe(180_000);
  // Climbs for as long as floors are settled without a battle. Afterwards `floor` is the first one
  // that needs a real fight, whatever number that is with the present tables.
  let floor = 2;
  while (ben.call('RPC_CopyTower_Proxy.async_tryChallengeTowerCopy', 1201, floor)[0]) floor++;
  ben.call('RPC_CopyTower_Proxy.async_challengeTowerCopy', 1201, floor);
  const { failed, videoId } = ben.finish(1201, CMD_COMPLETE_TOWER);
  // A floor that was really fought has a recording, so its video id is above 0.
  expect([failed, videoId > 0]).toEqual([false, true]);
  expect(ben.last(CMD_PLAYER_TOWER_INFO)).toMatchObject({ passLayer: floor, challenge: 5, challBuy: 5 });
  // Three records come back in fixed order: the fastest, the one with the least power, and the
  // player's own. The player may hold the first two as well, hence the comparisons below allow
  // equality.
  const [fastest, weakest, own] = ben.call('RPC_CopyTower_Proxy.async_enterCopy', 1201, floor);
  expect([own.vedioId, own.layer]).toEqual([videoId, floor]);
  expect(fastest.passTime).toBeLessThanOrEqual(own.passTime);
  expect(weakest.combat).toBeLessThanOrEqual(own.combat);

  // Uses up the five challenges that the tower info showed above; the sixth sweep is refused with
  // 1008.
  for (let i = 0; i < 5; i++) ben.call('RPC_CopyTower_Proxy.async_sweepTowerCopy', 1201, 1);
  expect(ben.refusal('RPC_CopyTower_Proxy.async_sweepTowerCopy', 1201, 1)).toBe(1008);
  // One challenge bought: 1 is now left to use, and the purchases still open fall from 5 to 4.
  expect(ben.call('RPC_CopyTower_Proxy.async_buyChallenge', 1)).toEqual([1, 4]);
  expect(ben.refusal('RPC_CopyTower_Proxy.async_sweepTowerCopy', 1201, 1)).toBe(0);
  // How far the skipping led depends on the tables, so the reward for floor 5 is tried only if
  // that floor was reached. A second claim is refused with 1006.
  if (floor >= 5) {
    ben.call('RPC_CopyTower_Proxy.async_getTargetReward', 5);
    expect(ben.refusal('RPC_CopyTower_Proxy.async_getTargetReward', 5)).toBe(1006);
  }
});

test('a climb keeps its wounds and ends with the first lost floor; what it won is paid once', () => {
  const cora = grown('cora', 24);
  const lender = neighboursOf(place.world, 1)[0]!;
  // The friendship is entered on both sides by hand, so that the neighbour's hero is on offer to
  // cora.
  place.world.act(() => {
    cora.session.of(friend).friends.push(lender.player.id);
    lender.of(friend).friends.push(cora.session.player.id);
    cora.session.touch();
  });
  const [[hero]] = cora.call('RPC_Endless_Proxy.async_getFriendSupport');
  expect(hero?.name).toBe(lender.player.name);

  // One floor of the climb: enter with the chosen buff, or 0 for none, and finish the fight. The
  // returned `layer` is the floor just fought, also when it was lost.
  const climb = (skill: number): { layer: number; failed: boolean } => {
    cora.call('RPC_Endless_Proxy.async_enterCopy', skill, 0);
    return cora.finish(301, CMD_COMPLETE_ENDLESS);
  };
  let last = climb(220011);
  expect(last).toMatchObject({ layer: 1, failed: false });
  // The bound keeps the loop finite: with the first floor, at most 120 are fought. A loss is
  // expected well before that.
  for (let i = 0; i < 119 && !last.failed; i++) last = climb(0);
  // The last floor was lost, so the one below it is the highest passed: a loss on floor 9 gives 8.
  const best = last.layer - 1;
  expect(best).toBeGreaterThan(4);
  // Key 1 is the best floor ever, key 2 the floors passed in this climb, and key 3 those already
  // paid for. On a first climb the first two are equal.
  expect(extraOf(cora).extend).toEqual({ 1: best, 2: best, 3: 0 });
  const before = coins(cora);
  cora.call('RPC_Endless_Proxy.async_getLayerReward', false);
  const paid = coins(cora) - before;
  // Asking a second time must add nothing. Both differences are taken from the same `before`, so a
  // double payment would show as a larger sum.
  cora.call('RPC_Endless_Proxy.async_getLayerReward', false);
  expect([paid > 0, coins(cora) - before]).toEqual([true, paid]);
  expect(extraOf(cora).extend[3]).toBe(best);

  // Needs floor 5 to have been passed, which the check for more than 4 above makes certain. The
  // repeated claim gives 1006.
  cora.call('RPC_Endless_Proxy.async_getFirstReward', 5);
  expect(cora.refusal('RPC_Endless_Proxy.async_getFirstReward', 5)).toBe(1006);

  // the next day's climb begins further up: the floors below are paid, even if it ends at once
  cora.wait(DAY);
  // A best floor of 40 is set directly, in place of fighting up to it, to give the new climb a
  // higher start.
  place.world.act(() => {
    cora.session.of(trail).best = 40;
  });
  // Forces the fight to be lost and is reset right after, because the later tests use the same
  // world and expect to win.
  place.conditions.lose = true;
  const { layer, failed } = climb(220011);
  place.conditions.lose = false;
  expect([layer > 1, failed]).toEqual([true, true]);
  // The best floor stays 40, the floors below the lost one count as passed today, and none of them
  // is paid yet.
  expect(extraOf(cora).extend).toEqual({ 1: 40, 2: layer - 1, 3: 0 });
});

test('whoever was unhurt on a floor has more life on the next one, if that is the chosen buff', () => {
  const gwen = grown('gwen', 60);
  // Life of the player's own units at the start of the latest fight, in the order in which they
  // were sent. The comparison below pairs two fights by this order.
  const lives = (): number[] => {
    const [own] = gwen.last(CMD_FIGHT_INFO)!.sides as SFightSide[];
    return (own!.entities as SMapFightEntity[]).map(({ curLife }) => curLife);
  };
  gwen.call('RPC_Endless_Proxy.async_enterCopy', 220011, 0);
  const before = lives();
  gwen.finish(301, CMD_COMPLETE_ENDLESS);
  gwen.call('RPC_Endless_Proxy.async_enterCopy', 220031, 0);
  // Only units that came through the first floor unhurt gain life, so it is enough that one of
  // them starts with over 1.1 times its earlier value.
  expect(Math.max(...lives().map((life, i) => life / before[i]!))).toBeGreaterThan(1.1);
});

test('a climb goes on when the friend who lent a hero has used that hero up', () => {
  const [hal, ida] = [grown('hal', 60), grown('ida', 60)];
  const spare = place.world.act(() => {
    hal.session.of(friend).friends.push(ida.session.player.id);
    return giveHero(ida.session, 10505, 5).roleId;
  });
  ida.call('RPC_Endless_Proxy.async_support', spare);
  hal.call('RPC_Endless_Proxy.async_employ', new Identity(1, 1, 1, ida.session.player.id));
  hal.call('RPC_Endless_Proxy.async_enterCopy', 0, 2);
  expect(hal.finish(301, CMD_COMPLETE_ENDLESS).failed).toBe(false);
  // Takes the lent hero away from ida while hal's climb is running. The next floor must still
  // open, since the climb has already begun with that hero.
  place.world.act(() => leave(ida.session, [spare]));
  expect(hal.refusal('RPC_Endless_Proxy.async_enterCopy', 0, 2)).toBe(0);
  // a new one would begin with four: the player is told, and no longer offered that hero
  hal.call('RPC_Endless_Proxy.async_getLayerReward', true);
  // After the climb was given up, a new one needs the hero again and is refused with 1212. The id
  // 0 below shows that no hired hero is left.
  expect(hal.refusal('RPC_Endless_Proxy.async_enterCopy', 0, 2)).toBe(1212);
  expect(hal.call('RPC_Endless_Proxy.async_getFriendSupport')[1].id).toBe(0);
});

test('floors of a climb that nobody ended come by letter at midnight; one that was given up doesn’t count, but those below it do', () => {
  const dora = grown('dora', 24);
  dora.call('RPC_Endless_Proxy.async_enterCopy', 220011, 0);
  dora.finish(301, CMD_COMPLETE_ENDLESS);
  place.conditions.clockAhead += DAY;
  place.world.pass(1);
  place.world.act(() => dora.call('RPC_Endless_Proxy.async_getMySupport'));
  // The letter is recognised by its title, so this text has to match the one that the game sends.
  expect(dora.session.of(mail).letters.some(({ title }) => title === '路上的收获')).toBe(true);

  const emil = grown('emil', 24);
  place.world.act(() => {
    // With a best floor of 40 the climb starts above floor 1, so there are floors to be paid
    // although emil wins no fight.
    emil.session.of(trail).best = 40;
  });
  emil.call('RPC_Endless_Proxy.async_enterCopy', 220011, 0);
  emil.call('RPC_Endless_Proxy.async_getLayerReward', true);
  const { 2: passed = 0, 3: paid } = extraOf(emil).extend;
  // The floor being fought is left out, while those below it are counted and paid in full. Without
  // the default of 0, a missing key 2 would make the comparison meaningless.
  expect([passed > 0, paid]).toEqual([true, passed]);
  // Giving up also ends the fight, so there is nothing left to finish (1206).
  expect(emil.refusal('RPC_Copy_Proxy.async_finishCopy', 301)).toBe(1206);
});

test('a new line-up ends a climb and pays its floors; nobody goes on from there, but a fight is watched to its end', () => {
  const jane = grown('jane', 24);
  // Sets the main line's team as the climb's line-up, turning the stored places into a map from
  // role id to position. It returns the climb's counts, which the change itself may have altered.
  const arrange = (): Record<number, number> => {
    const places = jane.session.of(heroes).arranges.filter(({ copyType }) => copyType === CopyType.MainLine);
    const team = Object.fromEntries(places.map(({ roleId, pos }) => [roleId, pos]));
    jane.call('RPC_Role_Proxy.async_setArrange', CopyType.Trail, 1, { 0: team });
    return extraOf(jane).extend;
  };
  const watch = (): number => jane.refusal('RPC_Copy_Proxy.async_finishCopy', 301);
  jane.call('RPC_Endless_Proxy.async_enterCopy', 220011, 0);
  // the page goes during the fight, and hasn't heard of its end
  jane.leave();
  jane.come();
  // The fight was decided when jane left. Floor 1 therefore counts as best and passed, and the new
  // line-up has paid it.
  expect(arrange()).toEqual({ 1: 1, 2: 1, 3: 1 });
  expect(watch()).toBe(1206);

  jane.call('RPC_Endless_Proxy.async_enterCopy', 220011, 0);
  arrange();
  // Here the page stayed, so the fight on screen may still be finished although the line-up has
  // changed.
  expect(watch()).toBe(0);
});

test('a temple is open on its days only, asks for its race, and goes on where the last opening ended', () => {
  const fred = grown('fred', 45);
  const monday = weekOf(place.world.now);
  // Earlier tests have moved the clock by differing amounts, so it is set to the next Monday noon
  // from wherever it stands. On a Wednesday noon, 2.5 days into the week, this adds 5 days.
  place.conditions.clockAhead += monday + 7.5 * DAY - place.world.now;
  place.world.pass(1);
  const challenge = (race: number, floor: number): number =>
    fred.refusal('RPC_ElementPalace_Proxy.async_challengePalaceCopy', 1501, race, floor);
  // Temple 2 is closed on a Monday (1204); temple 1 is open, but its second floor is still locked
  // (1203).
  expect([challenge(2, 1), challenge(1, 2)]).toEqual([1204, 1203]);
  const [human] = fred.session.of(heroes).heroes.filter(({ heroId }) => heroTable.get(heroId)?.phyle === 1);
  const others = fred.session.of(heroes).heroes.filter(({ heroId }) => heroTable.get(heroId)?.phyle !== 1);
  // `enter` gives each hero a cell on the grid. The call wants the reverse, a map from role id to
  // cell, so the pairs are turned round.
  const party = (roles: Hero[]): void => {
    const placed = new Map<number, Hero>();
    for (const role of roles) enter(placed, role);
    const cells = Object.fromEntries([...placed].map(([cell, { roleId }]) => [roleId, cell]));
    fred.call('RPC_Role_Proxy.async_setArrange', 16, 1, { 0: cells });
  };
  party(others);
  // A party without a hero of race 1 is refused with 1123; adding one human is enough to get in.
  expect(challenge(1, 1)).toBe(1123);
  party([human!, ...others]);
  expect(challenge(1, 1)).toBe(0);
  expect(fred.finish(1501, CMD_COMPLETE_ELEMENT_PALACE)).toMatchObject({ layer: 1, elementType: 1, failed: false });
  const info = fred.last(CMD_PLAYER_PALACE_INFO)!;
  expect([info.challenge, info.challBuy, info.type_palaceInfo[1]!.passLayer]).toEqual([2, 6, 1]);
  // The info lists just the temples that are open today.
  expect(Object.keys(info.type_palaceInfo)).toEqual(['1']);
  fred.call('RPC_ElementPalace_Proxy.async_sweepPalaceCopy', 1501, 1, 1);
  // The sweep lowered the challenges from 2 to 1 and the purchase brings them back to 2. The
  // purchases left fall from 6 to 5, and the privilege bought next raises them to 7.
  expect(fred.call('RPC_ElementPalace_Proxy.async_buyChallenge', 1)).toEqual([2, 5]);
  // a page that is open hears of the further ones that a privilege brings
  fred.buy(PayType.PrivilegeShop, 300, 0, 2);
  expect(fred.last(CMD_PLAYER_PALACE_INFO)!.challBuy).toBe(7);

  // three floors below the highest one, also after an opening in which fewer were passed again
  const { last } = fred.session.of(elementtemple);
  // A highest floor of 4 is set for each temple known so far, so the next opening should start
  // with 4 - 3 = 1 floor passed.
  for (const group in last) last[group] = 4;
  const passed = (time: number): number => {
    place.conditions.clockAhead += time;
    place.world.pass(1);
    return place.current(CMD_PLAYER_PALACE_INFO, fred.session).type_palaceInfo[1]!.passLayer;
  };
  // Five days after Monday is a Saturday, on which temple 1 is open again.
  expect(passed(5 * DAY)).toBe(1);
  // strong enough to win in any case
  for (const hero of fred.session.of(heroes).heroes) hero.level += 50;
  expect(challenge(1, 2)).toBe(0);
  expect(fred.finish(1501, CMD_COMPLETE_ELEMENT_PALACE).failed).toBe(false);
  // Only floor 2 was passed in the opening before. The result is still 1, because the start is
  // reckoned from the highest floor ever, 4, and not from the latest one.
  expect(passed(7 * DAY)).toBe(1);
});
