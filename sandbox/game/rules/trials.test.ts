/*
 * Plays battle and expedition features as a client would: a Caller sends requests, and the checks
 * look at replies, refusal codes, the latest pushes and what the player owns. The tests up to the
 * one with voyages share one world and one clock, so hours added in one are still there in the
 * next and their order matters. Each uses players of its own, which keeps goods and progress
 * apart. The last test builds a second world with its own clock. Where a battle or a draw decides
 * the outcome, the expectation is derived from it or the step is repeated.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { copyTianJieTable } from '#core/tables/t_copy_tian_jie';
import { copyValhallaTable } from '#core/tables/t_copy_valhalla';
import { xingHangMissionTable } from '#core/tables/t_xing_hang_mission';
import {
  CMD_COMPLETE_MAGICFIELD,
  CMD_COMPLETE_TIANJIECOPY,
  CMD_COMPLETE_VALHALLA,
  type SCompleteValhalla,
} from '#protocol/copyresult';
import { CMD_FIGHT_INFO } from '#protocol/fight';
import { CMD_GET_MAGIC_FIELD_DATA } from '#protocol/magicfield';
import { CMD_PLAYER_VALHALLA_INFO, type SPlayerValhallaInfos } from '#protocol/misc';
import { CMD_SERVER_INFO } from '#protocol/session';
import { CMD_GET_TIAN_JIE_COPY_DATA } from '#protocol/tianjie';
import { CMD_XING_HANG_ENERGY_OVERFLOW, CMD_XING_HANG_INFO, type SXingHangInfo } from '#protocol/voyage';
import { STARS } from '#rules/copies/tianjie';
import { ENERGY, MAX_ENERGY, MORE_REWARDS } from '#rules/copies/voyages';
import { readRewards } from '#rules/items/rewardText';
import { MoneyId } from '#rules/player/MoneyId';
import { Caller, type TestWorld, testWorld } from '../../testWorld';
import { give, owned, pay } from '../goods/bag';
import { heroes } from '../people/heroes';
import { settle } from '../people/neighbours';
import { growTo } from '../stages';
import { DAY, dayNumber, dayOf, HOUR, weekOf } from '../time/calendar';
import { lastRun } from '../time/periods';
import { mail } from './mail';
import { recharge } from './recharge/recharge';

/**
 * Prayers use up this item before they touch diamonds: ten prayers below take fifty, five for
 * each.
 */
const FEATHER = 110420001;

let place: TestWorld;
beforeAll(async () => {
  // clockAhead is an offset in milliseconds and not a moment, hence the present time is subtracted
  // at the end. With a fixed weekday and hour, the steps to night and midnight below come out the
  // same whenever the suite runs.
  place = await testWorld();
  // the next Monday at noon
  place.conditions.clockAhead = weekOf(Date.now()) + 7.5 * DAY - Date.now();
  place.world.act(() => settle(place.world, 1));
  place.world.pass(1);
});
afterAll(() => place.close());

const grown = (name: string, level: number): Caller => place.grown(name, level);

test('a section of the sky gives a star for each task that the battle shows, and is swept with three', () => {
  // Comparing the odd rows with an empty list, instead of counting them, makes a failure print the
  // rows themselves.
  expect(copyTianJieTable.all().filter(({ starTasksList }) => starTasksList.length !== STARS)).toEqual([]);
  const anna = grown('anna', 45);
  const challenge = 'RPC_TianJie_Proxy.async_challengeTianJieCopy';
  // Has to be asked before section 1 is won, because that victory opens section 2.
  expect(anna.refusal(challenge, 1, 2)).toBe(1201);
  anna.call(challenge, 1, 1);
  const { failed, starTaskIds } = anna.finish(1601, CMD_COMPLETE_TIANJIECOPY);
  expect([failed, starTaskIds[0]]).toEqual([false, 1]);
  expect(anna.last(CMD_GET_TIAN_JIE_COPY_DATA)).toMatchObject({
    chapter: 1,
    section: 2,
    starMap: { 1: { 1: starTaskIds } },
  });
  // The battle decides how many stars there are, so both outcomes are covered: three allow the
  // sweep (0), fewer must be refused with 1205.
  expect(anna.refusal('RPC_TianJie_Proxy.async_sweepTianJieCopy', 1, 1)).toBe(starTaskIds.length === 3 ? 0 : 1205);
  expect(anna.refusal('RPC_TianJie_Proxy.async_getStarReward', 11)).toBe(1007);
});

test('prayers take feathers while there are enough, and the last of each cycle is good', () => {
  const ben = grown('ben', 45);
  const has = (id: number): number => owned(ben.session, id);
  // Tops the feathers up to exactly 50, whatever the new player came with. The checks for none
  // left and for untouched diamonds rest on that number.
  place.world.act(() => give(ben.session, `${MoneyId.diamond}#5000&${FEATHER}#${50 - has(FEATHER)}`));
  const diamonds = has(MoneyId.diamond);
  const [{ prayerIds }] = ben.call('RPC_TianJie_Proxy.async_prayer', 1, 10);
  // Index 7 in the next check is the eighth prayer, the one that ends a cycle.
  expect([has(FEATHER), has(MoneyId.diamond), prayerIds.length]).toEqual([0, diamonds, 10]);
  // a refined piece
  expect([102, 103, 105, 106]).toContain(prayerIds[7]);
  // Without feathers the same request falls back on diamonds, 150 for a single prayer.
  ben.call('RPC_TianJie_Proxy.async_prayer', 1, 1);
  expect(has(MoneyId.diamond)).toBe(diamonds - 150);
  const [records] = ben.call('RPC_TianJie_Proxy.async_getPrayerRecord', 2);
  expect(records[0]!.content).toContain('获得了');
  expect(ben.refusal('RPC_TianJie_Proxy.async_prayer', 2, 1)).toBe(1007);
});

test('bosses are hurt from noon to night; the best damage of the day is ranked and paid by letter', () => {
  const [carl, dora] = [grown('carl', 30), grown('dora', 30)];
  const challenge = 'RPC_MagicField_Proxy.async_challengeMagicField';
  const diamonds = owned(carl.session, MoneyId.diamond);
  // The second boss is entered twice, and still the three entries together cost the fee just once.
  for (const type of [1, 2, 2]) carl.call(challenge, type);
  // three VIP levels at 20 diamonds, once a day
  expect(diamonds - owned(carl.session, MoneyId.diamond)).toBe(60);
  // The copy number is 900 plus the type of the boss: 902 belongs to the type 2 entered last, 903
  // and 901 further down to types 3 and 1.
  const { totalHurt, highHurt } = carl.finish(902, CMD_COMPLETE_MAGICFIELD);
  expect([totalHurt > 0, highHurt > 0]).toEqual([true, true]);
  // pages lead to the third boss once matches across servers have begun
  expect(place.current(CMD_SERVER_INFO, carl.session).crossAOpenDt).toBeGreaterThan(0);
  // it costs more than the player has, and no battle may be left behind
  place.world.act(() => pay(carl.session, [{ id: MoneyId.diamond, count: owned(carl.session, MoneyId.diamond) }]));
  // The list is evaluated from left to right: first the entry fails for lack of diamonds, then
  // finishing 903 fails too, which shows that the refused entry opened no battle.
  expect([carl.refusal(challenge, 3), carl.refusal('RPC_Copy_Proxy.async_finishCopy', 903)]).toEqual([1002, 1206]);
  const [{ rank }] = carl.call('RPC_MagicField_Proxy.async_getMagicFieldTypeRankInfo', 2, 0);
  expect(rank.map(({ playerId }) => playerId)).toContain(carl.session.player.id);

  expect(dora.refusal('RPC_MagicField_Proxy.async_setAutoChallenge', 2, true)).toBe(1004);
  dora.call('RPC_MagicField_Proxy.async_setAutoChallenge', 1, true);
  const letters = (caller: Caller): number =>
    caller.session.of(mail).letters.filter(({ sender }) => sender === '魔能首领').length;
  // Compared as a difference later, so letters that arrived earlier don't disturb the count.
  const before = letters(carl);
  // Noon plus half a day is midnight, when the fighting hours are over and the ranking is paid.
  place.conditions.clockAhead += DAY / 2;
  // on another server, where the night is over already, somebody looks at the ranking of all
  const { players, now } = place.world;
  const far = new Caller(place.world.session(players.create('far', 2, 'far', 1, 1, now).id));
  far.call('RPC_MagicField_Proxy.async_getMagicFieldTypeRankInfo', 2, 0);
  place.world.pass(1);
  expect([letters(carl) - before, carl.refusal(challenge, 1)]).toEqual([2, 1204]);
  // Another half day leads to the next noon, when the bosses are back and the automatic challenge
  // that dora switched on for type 1 has been fought.
  place.conditions.clockAhead += DAY / 2;
  place.world.pass(1);
  expect(place.current(CMD_GET_MAGIC_FIELD_DATA, dora.session).autoChallenged).toEqual({ 1: true });
});

test('whoever fights a boss late can hurt it by more than others have left of it', () => {
  const strong = grown('strong', 90);
  // Waits until 23:00 of the following day. Starting at noon that is 12 hours to midnight plus 23,
  // so 35 hours.
  strong.wait(dayOf(place.world.now) + DAY + 23 * HOUR - place.world.now);
  // Read before the challenge, since the fight itself would lower what is left of the boss.
  const { blood } = place.current(CMD_GET_MAGIC_FIELD_DATA, strong.session);
  strong.call('RPC_MagicField_Proxy.async_challengeMagicField', 1);
  expect(strong.finish(901, CMD_COMPLETE_MAGICFIELD).totalHurt).toBeGreaterThan(blood[1]!);
});

test('heroes go out for hours, once each, and bring home what was promised', () => {
  const eve = grown('eve', 20);
  const info = (): SXingHangInfo => place.current(CMD_XING_HANG_INFO, eve.session);
  const has = (id: number): number => owned(eve.session, id);
  // Fills the tank to the brim, so that the energy taken by a voyage can be checked as an exact
  // difference from MAX_ENERGY. The diamonds pay for refreshes beyond the free ones.
  place.world.act(() => give(eve.session, `${ENERGY}#${MAX_ENERGY - has(ENERGY)}&${MoneyId.diamond}#5000`));
  eve.call('RPC_XingHang_Proxy.async_refresh');
  const { refreshMission, todayRefresh } = info();
  expect([new Set(refreshMission).size, todayRefresh]).toEqual([6, 1]);
  // a mission that any hero with enough stars can do
  const indexOfAny = (): number =>
    info().refreshMission.findIndex((id) => xingHangMissionTable.get(id)!.phyles === '0');
  // Offers are drawn at random, so they are redrawn until one without a demand on race turns up.
  while (indexOfAny() < 0) eve.call('RPC_XingHang_Proxy.async_refresh');
  const index = indexOfAny();
  const row = xingHangMissionTable.get(info().refreshMission[index]!)!;
  const best = eve.session.of(heroes).heroes[0]!;
  best.star = row.star;
  const send = 'RPC_XingHang_Proxy.async_request';
  const [reward] = readRewards(row.rewards);
  // who was sent on the last day of the privilege brings home as much as it promised
  const doubled = eve.whatIf(() => {
    // What happens inside whatIf is undone afterwards, which is why the same hero and the same
    // offer can be sent again below. After the jump of a day the privilege is over, so the double
    // reward must come from the mark stored when the hero left.
    eve.session.of(recharge).privileges[MORE_REWARDS] = dayNumber(place.world.now) + 1;
    eve.call(send, index, [best.roleId]);
    place.conditions.clockAhead += DAY;
    return eve.changeBy(() => eve.call('RPC_XingHang_Proxy.async_complete', [0]));
  });
  expect(doubled[reward!.id]).toBe(2 * reward!.count);
  eve.call(send, index, [best.roleId]);
  expect(has(ENERGY)).toBe(MAX_ENERGY - 2000);
  // The first offer is a valid one, so this refusal is about the hero who is away (1110). The
  // second is about a voyage that hasn't ended (1209).
  expect([eve.refusal(send, 0, [best.roleId]), eve.refusal('RPC_XingHang_Proxy.async_complete', [0])]).toEqual([
    1110, 1209,
  ]);
  const before = has(reward!.id);
  place.conditions.clockAhead += row.duration * 1000;
  eve.call('RPC_XingHang_Proxy.async_complete', [0]);
  expect([has(reward!.id) - before, info().requestList]).toEqual([reward!.count, []]);

  // a full tank asks first, and loses what has no room
  place.conditions.clockAhead += DAY;
  // The voyage left room for 2000 energy and a day of idling earns more, so the request answers
  // true: a question was asked and nothing was paid out yet.
  expect(eve.call('RPC_Checkpoint_Proxy.async_getHangupAward', false)[0]).toBe(true);
  expect(eve.last(CMD_XING_HANG_ENERGY_OVERFLOW)!.interfaceName).toBe('async_getHangupAward');
  eve.call('RPC_Checkpoint_Proxy.async_getHangupAward', true);
  expect(has(ENERGY)).toBe(MAX_ENERGY);
  // whoever has agreed knows it for that day, until there is room again
  const quick = 'RPC_Checkpoint_Proxy.async_quickFinishHangup';
  expect(eve.call(quick, false)[0]).toBe(false);
  expect(
    eve.whatIf(() => {
      // A single unit of room is enough to bring the question back, although the player agreed
      // earlier that day.
      pay(eve.session, [{ id: ENERGY, count: 1 }]);
      return eve.call(quick, false)[0];
    }),
  ).toBe(true);
  // The agreement is kept with the counters of the day, so the next day asks again even though the
  // tank is full.
  place.conditions.clockAhead += DAY;
  expect(eve.call(quick, false)[0]).toBe(true);
});

test('a guardian of Valhalla keeps his wounds; a lost fight can be fought again from where it began', async () => {
  const young = await testWorld();
  const { world } = young;
  // the second server is in its eleventh day, and the gates are open from the tenth to the fourteenth
  const { id } = world.players.create('finn', 2, 'finn', 1, 1, world.now);
  const finn = new Caller(world.session(id));
  world.act(() => {
    growTo(finn.session, 24);
    // else the climb ends before the last floor
    for (const hero of finn.session.of(heroes).heroes) hero.worn = {};
  });
  const info = (): SPlayerValhallaInfos => young.current(CMD_PLAYER_VALHALLA_INFO, finn.session);
  const challenge = 'RPC_Valhalla_Proxy.async_challengeCopy';
  let lost: SCompleteValhalla | undefined;
  // Climbs until a battle is lost, buying a challenge whenever none is left. The loop relies on
  // the floors growing harder than this team can manage.
  while (!lost) {
    if (!info().challengeNum) finn.call('RPC_Valhalla_Proxy.async_buyChallenge', 1);
    finn.call(challenge, info().floor, 1);
    const result = finn.finish(1901, CMD_COMPLETE_VALHALLA);
    if (result.failed) lost = result;
  }
  const { layer: floor, monsterBlood } = lost;
  const { bossHp } = copyValhallaTable.where({ floor })[0]!;
  // The lost floor stays the current one with the boss as wounded as the battle left him, and
  // losing alone takes none of the three repeats.
  expect(info()).toMatchObject({ floor, blood: monsterBlood, reChallengeNum: 3 });
  expect(monsterBlood).toBeLessThan(bossHp);
  // With true the repeat is merely prepared: the count stays at 3 and the boss stands at full life
  // again. It drops to 2 with the false further down, after which a repeat is refused.
  finn.call('RPC_Valhalla_Proxy.async_reChallenge', floor, true);
  expect(info().reChallengeNum).toBe(3);
  finn.call(challenge, floor, 2);
  expect(finn.last(CMD_FIGHT_INFO)!.sides[1]).toMatchObject({ entities: [{ curLife: bossHp }] });
  finn.finish(1901, CMD_COMPLETE_VALHALLA);
  finn.call('RPC_Valhalla_Proxy.async_reChallenge', floor, false);
  expect([info().reChallengeNum, finn.refusal(challenge, info().floor, 2)]).toEqual([2, 1007]);

  // a bought challenge stays beside those that midnight adds
  finn.wait(DAY);
  const left = info().challengeNum;
  // Two purchases lead from 3 to 5, and the following midnight to 7.
  for (let n = left; n < 5; n++) finn.call('RPC_Valhalla_Proxy.async_buyChallenge', 1);
  finn.wait(DAY);
  expect([left, info().challengeNum]).toEqual([3, 7]);

  // some heal themselves as fast as they are hurt
  world.act(() => growTo(finn.session, 30));
  // Writes into the stored run itself, which puts the player on floor 15 without climbing there.
  world.act(() => Object.assign(lastRun<object>(finn.session, 'valhalla')!, { floor: 15, blood: 250_000 }));
  finn.call(challenge, 15, 1);
  expect(finn.finish(1901, CMD_COMPLETE_VALHALLA).monsterBlood).toBeLessThan(125_000);

  const letters = (): number => finn.session.of(mail).letters.filter(({ sender }) => sender === '英灵神殿').length;
  // Two waits have led from the eleventh day to the thirteenth. Five more make it the eighteenth,
  // past the closing on the fourteenth.
  young.conditions.clockAhead += 5 * DAY;
  // another server may have got there first
  world.live(1);
  world.pass(2);
  expect([letters(), info(), finn.refusal(challenge, 1, 1)]).toEqual([1, null, 1016]);
  // The shared afterAll closes the other world, so this one has to be closed here.
  young.close();
});
