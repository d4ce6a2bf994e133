/*
 * Checks that the moment a battle is finished changes nothing that is kept for the player. One
 * player is taken to the last minute before each of several ends in a week. From there the same
 * battles are begun twice, finished once before the end and once only after it, and the two
 * resulting states must be equal. The watcher leaves its battles open until it is told to finish
 * them. A set shared by all rounds makes sure that each kind of battle that can settle was begun
 * at least once.
 */
import { expect, test, vi } from 'vitest';
import { copyTable } from '#core/tables/t_copy';
import type { Command } from '#net/records';
import { SRivalPlayerInfo } from '#protocol/pvp';
import type { Calls } from '#protocol/servercalls';
import { CopyType } from '#rules/copies/CopyType';
import { playDaily, playRest } from '../../../test/soak/player/modes';
import { Habit, SensiblePlayer } from '../../../test/soak/player/SensiblePlayer';
import { type Caller, currentOf, testWorld } from '../../testWorld';
import { heroes } from '../people/heroes';
import { joinArena } from '../ranks/arenaRanks';
import { addActivity } from '../rules/guild/life';
import { growTo } from '../stages';
import { DAY, HOUR, MINUTE, weekOf } from '../time/calendar';
import { canSettle, isFighting } from './copies';

/** Practice and the campaign, which never ends. */
const ENDLESS = [CopyType.MainLine, CopyType.SkinTrial, CopyType.Training, CopyType.Duel];
/** When days, runs, contests and seasons end, by the day of the week. */
const ENDS = [
  [1, 23.5],
  [1, 24],
  [2, 24],
  [5, 20],
  [6, 23],
  [7, 23],
  [7, 24],
] as const;

/** Begins battles, and watches them later. */
class Watcher extends SensiblePlayer {
  readonly begun = new Set<number>();

  constructor(private readonly one: Caller) {
    super(one, Habit.Free);
  }
  override knows<R>(command: Command<R>): R {
    return currentOf(command, this.session);
  }
  /**
   * Ignores the end it is handed and returns undefined, so a battle asked for through it stays
   * open until `watch`.
   */
  override fights(copyId: number, _end: unknown, name: keyof Calls, ...args: unknown[]): undefined {
    this.begin(copyId, name, ...args);
  }
  private begin(copyId: number, name: keyof Calls, ...args: unknown[]): void {
    this.one.tries(name, ...args);
    // The session decides, not the answer to the call: a begin that led to no battle is neither
    // finished later nor struck off `missed`.
    if (isFighting(this.session, copyId)) this.begun.add(copyId);
  }
  /** Begins each kind of battle that can begin now. */
  fightAll(): void {
    // others end their climb at once
    this.isNew('trail');
    this.begin(301, 'RPC_Endless_Proxy.async_enterCopy', 0, 0);
    playDaily(this);
    playRest(this);
    this.begin(601, 'RPC_Copy_Proxy.async_challengeStarWar', 4, 1);
    // others have taken the first strongholds by the evening
    this.begin(1401, 'RPC_GuildBattle_Proxy.async_challenge', 6, 1);
    // Without an answer or a rival this gives undefined instead of throwing, and the challenge
    // below is still tried.
    const [, [rival] = []] = this.asks('RPC_CrossArena_Proxy.async_getCrossArenaInfo') ?? [];
    this.begin(2201, 'RPC_CrossArena_Proxy.async_challenge', rival?.entityId, false);
    this.asks('RPC_GradeMatch_Proxy.async_challenge', 2301);
    this.begin(2301, 'RPC_GradeMatch_Proxy.async_enterCopy', 2301, new SRivalPlayerInfo());
    this.asks('RPC_Team_Proxy.async_createTeam');
    this.begin(2501, 'RPC_StarConquer_Proxy.async_challengeCopy');
    const party = this.session.of(heroes).heroes.slice(0, 5);
    const cells = Object.fromEntries(party.map(({ roleId }, i) => [roleId, i + 1]));
    this.asks('RPC_Role_Proxy.async_setArrange', CopyType.ShenJie, 1, { 0: cells });
    this.begin(1301, 'RPC_ShenJieExplore_Proxy.async_challengeShenJieExplore', party[0]!.roleId, 7);
  }
  watch(): void {
    // `begun` is not emptied, so the timely run asks twice for each finish; the second must add
    // nothing, or the states would differ.
    for (const id of this.begun) this.one.tries('RPC_Copy_Proxy.async_finishCopy', id);
  }
}

test('a battle counts for the contest, the run and the day in which it was fought, however long it is watched', async () => {
  const begin = weekOf(Date.now()) + 7 * DAY;
  vi.spyOn(Date, 'now').mockReturnValue(begin);
  const { world, conditions, join } = await testWorld(begin);
  // Valhalla closes on this Sunday
  world.act(() => Object.assign(world.server(1), { opened: begin - 61 * DAY }));
  world.live(1);
  const anna = join('anna');
  const { session } = anna;
  world.act(() => {
    joinArena(session, 2000);
    growTo(session, 80);
    addActivity(session, 700);
  });
  const missed = new Set(
    copyTable
      .all()
      .map(({ type }) => type)
      .filter((type) => canSettle(type) && !ENDLESS.includes(type)),
  );
  /** All that is kept for the player, without the moments of the deeds. */
  const kept = (): object =>
    JSON.parse(JSON.stringify(session.player.families, (_, value) => (value > begin - DAY ? 'a time' : value)));
  let [end, last] = [0, 0];
  // Bound before `world.random` is replaced; otherwise the wrapper would call itself.
  const random = world.random.bind(world);
  // from the end on chance no longer depends on what was drawn before
  world.random = () => {
    if (world.now >= end && world.now !== last) conditions.seed = 1;
    last = world.now;
    return random();
  };
  for (const [day, hour] of ENDS) {
    // Day 1 at 23.5 is 23 hours 30 minutes after `begin`, day 7 at 24 exactly seven days after it.
    // `ENDS` must rise, since the player can only wait forwards.
    end = begin + (day - 1) * DAY + hour * HOUR;
    anna.wait(end - MINUTE - world.now);
    const [inTime, late] = [true, false].map((isShort) =>
      anna.whatIf(() => {
        const watcher = new Watcher(anna);
        watcher.fightAll();
        for (const id of watcher.begun) missed.delete(copyTable.get(id)!.type);
        if (isShort) watcher.watch();
        anna.wait(end + MINUTE - world.now);
        watcher.watch();
        return kept();
      }),
    );
    // Numbers above `begin - DAY` were blanked in both states, so differing moments of finishing
    // do not count, while smaller numbers such as amounts must match exactly.
    expect(late, `on day ${day} at ${hour}`).toEqual(inTime);
  }
  expect([...missed].map((type) => CopyType[type])).toEqual([]);
});
