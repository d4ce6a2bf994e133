/*
 * Plays the beginning of the game through the same calls for several fresh players and checks how
 * it goes: where the first defeat comes, whether earlier deeds count for missions, and which hero
 * is not to be had by summoning. The helpers take turns: goOn works through missions until one is
 * refused, fight places a team and tries the next checkpoint, and raise levels heroes in between.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { heroTable } from '#core/tables/t_hero';
import { missionTable } from '#core/tables/t_mission';
import { CMD_COMPLETE_CHECKPOINT } from '#protocol/copyresult';
import { getHeroIndexes } from '#rules/formation/grid';
import { Deed } from '#rules/missions/Deed';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MissionType } from '#rules/missions/MissionType';
import { type Caller, type TestWorld, testWorld } from '../testWorld';
import { give } from './goods/bag';
import { heroes } from './people/heroes';
import { handup } from './rules/handup';
import { mission, statusOf } from './rules/mission';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
  place.conditions.settled = false;
});
afterAll(() => place.close());

const ADVANCED = 200;
const FREE = 1;
const TEN = 3;
const checkpointOf = ({ session }: Caller): number => session.of(handup).checkpoint;

/** The hero who joins after the fifth boss. */
const BOXER = 10301;

/** Nobody tells a newcomer to place the boxer before the first defeat. */
function fight(player: Caller, isBoxerPlaced = false): boolean {
  const cells: Record<number, number> = {};
  const party = player.session.of(heroes).heroes.filter(({ heroId }) => isBoxerPlaced || heroId !== BOXER);
  for (const { roleId, heroId } of party.slice(0, 5)) {
    // Takes the first cell suited to the career that no earlier hero of the party holds; a hero
    // who finds none stays out of the fight.
    const free = getHeroIndexes(heroTable.get(heroId)?.career).find((cell) => !Object.values(cells).includes(cell));
    if (free) cells[roleId] = free;
  }
  player.call('RPC_Role_Proxy.async_setArrange', 2, 1, { 0: cells });
  player.call('RPC_Checkpoint_Proxy.async_challangeCheckpoint', 0, 0, 0);
  player.call('RPC_Copy_Proxy.async_finishCopy', 101);
  return !player.last(CMD_COMPLETE_CHECKPOINT)!.failed;
}
function raise(player: Caller, level: number, who = player.session.of(heroes).heroes): void {
  // Asks again until the hero's own record shows the level, so heroes who are already there cost
  // no call.
  for (const hero of who) while (hero.level < level) player.call('RPC_Role_Proxy.async_upgradeRole', hero.roleId, 1);
}
/** The page asks for the next mission by itself, plays its plot and takes its reward. */
function goOn(player: Caller): void {
  for (const { id, conditions } of missionTable.where({ type: 1 }).toSorted((a, b) => a.step - b.step)) {
    if (statusOf(player.session, id) === MissionStatus.Committed) continue;
    // A refusal here or at the commit ends the round. The next goOn skips what is committed and
    // takes up the same mission again.
    if (player.refusal('RPC_Mission_Proxy.async_request', id)) return;
    // Only the first two parts are read: `1#12` gives kind 1 and number 12, and a condition
    // without a number gets 0.
    const [kind, num = 0] = conditions.split('#').map(Number);
    if (kind === 1) player.call('RPC_Mission_Proxy.async_drama', num);
    if (kind === Deed.Guide) player.call('RPC_Mission_Proxy.async_compelteGuide', num);
    if (kind === 7) player.call('RPC_Game_Proxy.async_rename', 0, `${player.session.player.name}一`, 1);
    if (player.refusal('RPC_Mission_Proxy.async_commit', id)) return;
  }
}

test('who does as the story teaches loses for the first time at the seventh or eighth boss, and wins after one change', () => {
  const walls: number[] = [];
  let won = 0;
  for (const name of ['安', '本', '辰', '丁', '戈']) {
    const player = place.join(name);
    goOn(player);
    expect(fight(player)).toBe(true);
    goOn(player);
    player.call('RPC_Summon_Proxy.async_lottery', ADVANCED, FREE);
    goOn(player);
    raise(player, 5, player.session.of(heroes).heroes.slice(0, 1));
    // Runs until the first defeat, claiming missions after each victory, since their rewards may
    // strengthen the next fight.
    while (fight(player)) goOn(player);
    walls.push(checkpointOf(player));
    // The weakest by level comes first, and among equals the one with more stars. Only this hero
    // is raised, and the boxer may now be placed, before the lost fight is tried again.
    const low = player.session.of(heroes).heroes.toSorted((a, b) => a.level - b.level || b.star - a.star);
    raise(player, 11, low.slice(0, 1));
    if (fight(player, true)) won++;
  }
  // the first summons may be lucky or not
  expect(won).toBeGreaterThanOrEqual(4);
  // One of the five players may meet the wall elsewhere; the list of walls is shown when the check
  // fails.
  expect(walls.filter((at) => at === 7 || at === 8).length, String(walls)).toBeGreaterThanOrEqual(4);
});

test('what was done before a mission was taken counts for it', () => {
  const player = place.join('早');
  // These fights come before the first goOn, so the missions are requested only after the deeds
  // they ask for.
  for (let i = 0; i < 3; i++) fight(player);
  goOn(player);
  const told = player.session
    .of(mission)
    .missions.filter(({ id }) => missionTable.get(id)?.type === MissionType.MainLine);
  expect(told.map(({ id }) => id)).toEqual([10001, 10002, 10003]);
});

test('whoever joins in the story answers no call before', () => {
  const player = place.join('急');
  place.world.act(() => give(player.session, '110010001#30000'));
  for (let i = 0; i < 10; i++) player.call('RPC_Summon_Proxy.async_lottery', ADVANCED, TEN);
  const called = player.session.of(heroes).heroes.map(({ heroId }) => heroId);
  // Makes sure the sample is large enough for the absence of the boxer to mean something.
  expect(called.length).toBeGreaterThan(100);
  expect(called).not.toContain(BOXER);
});
