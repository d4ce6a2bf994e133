/*
 * Drives the campaign march through the remote calls that handup registers, and checks the
 * refusals, the pushed records and the state left behind. The tests share one world, opened before
 * the first and closed after the last. Players are put straight at a checkpoint by writing their
 * state, so no test has to win its way there, and tests about days move the clock with wait.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { checkpointTable } from '#core/tables/t_checkpoint';
import { summonLotteryTable } from '#core/tables/t_summon_lottery';
import { CMD_PLAYER_PASS_REWARD_INFO } from '#protocol/campaign';
import { CMD_COMPLETE_CHECKPOINT } from '#protocol/copyresult';
import { CMD_FIGHT_INFO, type SFightSide, type SMapFightEntity } from '#protocol/fight';
import { MoneyId } from '#rules/player/MoneyId';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { owned } from '../goods/bag';
import { heroes, presentHeroes } from '../people/heroes';
import { growTo } from '../stages';
import { DAY, HOUR } from '../time/calendar';
import { handup, quick } from './handup';

/** The pool from which the story has everybody summon first. */
const ADVANCED = 200;

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

/**
 * The level is written too, because a challenge is refused while it is below the one in the
 * checkpoint's row.
 */
const at = (name: string, checkpoint: number): Caller => {
  const player = place.join(name);
  player.session.player.level = 10;
  player.session.of(handup).checkpoint = checkpoint;
  return player;
};

test('a checkpoint is rewarded once, and only after it was won', () => {
  const player = at('甲', 5);
  const before = owned(player.session, MoneyId.diamond);
  // Each claim ends in another branch. Reward 3 is due at checkpoint 5 and then lies in passed; 5
  // has a reward, but id >= checkpoint holds it back until that boss is beaten; 4 has none, which
  // is checked before anything else.
  const claim = (id: number): number => player.refusal('RPC_Checkpoint_Proxy.async_getPassReward', id);
  expect([claim(3), claim(3), claim(5), claim(4)]).toEqual(
    (['', 'RewardTaken', 'ConditionNotMet', 'RowMissing'] as const)
      .map((name) => name && ErrorCodeConfig.getErrorId(name))
      .map(Number),
  );
  expect(owned(player.session, MoneyId.diamond) - before).toBe(30);
  expect(player.last(CMD_PLAYER_PASS_REWARD_INFO)?.getReward).toEqual([3]);
});

test('whom the story lends fights where the player wants it, for this boss only', () => {
  const player = at('乙', 8);
  const { arranges } = player.session.of(heroes);
  const [first] = arranges;
  // Type 2 asks for the lent hero, the last argument for his place. The first own fighter stands
  // there and has to move to a free one, on a copy, so the saved line-up stays as it was.
  player.call('RPC_Checkpoint_Proxy.async_challangeCheckpoint', 101, 2, first!.pos);
  const [own] = player.last(CMD_FIGHT_INFO)!.sides as SFightSide[];
  const fighters = own!.entities as SMapFightEntity[];
  expect(fighters).toHaveLength(arranges.length + 1);
  expect(new Set(fighters.map(({ posIndex }) => posIndex)).size).toBe(arranges.length + 1);
  expect(fighters.find(({ posIndex }) => posIndex === first!.pos)?.entityShows[1]).toBe(10510);
  expect(player.session.of(heroes).arranges).toEqual(arranges);
  player.session.of(handup).checkpoint = 9;
  expect(player.refusal('RPC_Checkpoint_Proxy.async_challangeCheckpoint', 101, 2, 4)).toBeGreaterThan(0);
});

test('quick battles are new at midnight, and only then', async () => {
  // 23:00 where the servers are
  const night = await testWorld(Date.UTC(2031, 0, 6, 15));
  const player = night.join('子');
  const fight = (): number => {
    // The true agrees beforehand to what asksAboutEnergy may ask; a call that stops at the
    // question returns before used is raised.
    player.call('RPC_Checkpoint_Proxy.async_quickFinishHangup', true);
    return quick(player.session).used;
  };
  expect([fight(), fight()]).toEqual([1, 2]);
  // From 23:00 this leads to 00:30, a new day with a fresh count. The 8 hours after it end at
  // 08:30 on the same day, so the count goes on to 2.
  player.wait(1.5 * HOUR);
  expect(fight()).toBe(1);
  player.wait(8 * HOUR);
  expect(fight()).toBe(2);
});

test('the further somebody is, the more are behind; later foes are stronger', () => {
  const rank = (checkpoint: number): number =>
    at(`丙${checkpoint}`, checkpoint).call('RPC_Checkpoint_Proxy.async_getRank')[0];
  expect(rank(1)).toBe(0);
  expect(rank(300)).toBeGreaterThan(90);
  const power = (lineUp: number): number =>
    Number(at(`丁${lineUp}`, 1).call('RPC_Checkpoint_Proxy.async_getCopyMonsterInfo', lineUp)[0]);
  expect(power(101020)).toBeGreaterThan(power(101005));
  // both have foes of the highest level
  expect(power(101300)).toBeGreaterThan(power(101220) * 1.3);
});

test('a boss who holds somebody is weaker each morning, for him and up to a fifth; the next one is as strong as ever', () => {
  const [held, other] = [at('戊', 20), at('己', 20)];
  const boss = (player: Caller, checkpoint: number): number => {
    const lineUp = checkpointTable.get(checkpoint)!.copyMonsterId;
    return Number(player.call('RPC_Checkpoint_Proxy.async_getCopyMonsterInfo', lineUp)[0]);
  };
  const [first, next] = [boss(held, 20), boss(held, 21)];
  held.call('RPC_Checkpoint_Proxy.async_challangeCheckpoint', 101, 1, 0);
  expect(held.finish(101, CMD_COMPLETE_CHECKPOINT).failed).toBe(true);
  // The waits add up to 0, 1, 4 and 12 days since the loss. At 2 percent a day that makes 0, 2, 8
  // and 24, the last cut to 20, hence 100, 98, 92 and 80.
  const shares = [0, 1, 3, 8].map((days) => {
    held.wait(days * DAY);
    return Math.round((boss(held, 20) * 100) / first);
  });
  expect(shares).toEqual([100, 98, 92, 80]);
  // The loss is kept per player and weakens only the line-up of his present checkpoint.
  expect([boss(other, 20), boss(held, 21)]).toEqual([first, next]);
  // nor is the one to whom the console brings him
  place.world.act(() => growTo(held.session, 30));
  const { checkpoint } = held.session.of(handup);
  expect(boss(held, checkpoint)).toBe(boss(other, checkpoint));
});

test('the first great boss falls to all who do what defeats teach them, whichever hero they summon first', () => {
  const gear = [212001, 222001, 232001, 242001];
  const worn = Object.fromEntries(gear.map((id, i) => [i + 1, { uid: i + 1, id }]));
  const player = at('戊', 10);
  const { session } = player;
  const own = session.of(heroes);
  place.world.act(() => {
    presentHeroes(session, 1, () => 20301);
    Object.assign(own.heroes[0]!, { level: 11, worn });
    Object.assign(own.heroes[3]!, { level: 5, worn });
    own.arranges.push({ ...own.arranges[0]!, roleId: own.heroes[3]!.roleId, pos: 4 });
  });
  /** How many of ten fights are won; each victory is taken back. */
  const wins = (heroId: number, star: number): number => {
    place.world.act(() => Object.assign(own.heroes[3]!, { heroId, star }));
    return Array.from({ length: 10 }, () => {
      player.call('RPC_Checkpoint_Proxy.async_challangeCheckpoint', 101, 1, 0);
      player.finish(101, CMD_COMPLETE_CHECKPOINT);
      // A victory moves the checkpoint to 11; without the step back to 10 the next round would
      // meet another boss.
      const isWon = session.of(handup).checkpoint > 10;
      place.world.act(() => Object.assign(session.of(handup), { checkpoint: 10 }));
      return isWon;
    }).filter(Boolean).length;
  };
  const rates = summonLotteryTable.where({ poolId: ADVANCED }).map((row) => [row.heroId, wins(row.heroId, row.star)]);
  expect(rates.filter(([, won = 0]) => won < 3)).toEqual([]);
});

test('whom an earlier version let further than his level allows now comes back with the levels, and what they bring, once', () => {
  const player = at('戊', 212);
  Object.assign(player.session.player, { level: 54 });
  const before = owned(player.session, MoneyId.diamond);
  player.come();
  const { level } = player.session.player;
  const next = checkpointTable.get(212)!.level;
  // catchUp goes by boss 211, the last one passed, while this level belongs to 212, so one may
  // still be lacking.
  expect(next - level).toBeLessThanOrEqual(1);
  expect(owned(player.session, MoneyId.diamond) - before).toBeGreaterThan((level - 54) * 19);
  // By now no level is missing, so a second arrival gives nothing.
  player.come();
  expect(player.session.player.level).toBe(level);
});
