/*
 * Checks what players made at a given level start with: a line-up, power, towers and floors
 * already won, and heroes within their limits. Beside that it tries the commands for developers
 * and the strength of people from other servers. One world is built before the first test and
 * shared by all, so players, activities and settings changed in one test stay changed in the next.
 * Players come from grown or join and act through their Caller; welcome is called directly where
 * the towers are in question.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { activeTemplateTable } from '#core/tables/t_active_template';
import { copyTable } from '#core/tables/t_copy';
import { CMD_ACTIVE_TEMPLATE_LIST, CMD_ACTIVE_TEMPLATE_UPDATE } from '#protocol/activity';
import { CMD_COMPLETE_CHECKPOINT, CMD_PLAYER_COPY_DATA_LIST } from '#protocol/copyresult';
import { CopyType } from '#rules/copies/CopyType';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { type Caller, type TestWorld, testWorld } from '../testWorld';
import { running } from './goods/activities';
import { owned } from './goods/bag';
import { heroes } from './people/heroes';
import { foreigner, stranger } from './people/strangers';
import { trail } from './rules/trail';
import { trialtower } from './rules/trialtower';
import { welcome } from './stages';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

/** Somebody who has played up to a level, ready to call the rules. */
function grown(level: number): Caller {
  // The name is made from the level alone, so every test that asks for level 100 passes the same
  // name to the shared world.
  return place.grown(`level ${level}`, level);
}

test('players of every stage have a party that fits it, and can win against the bosses before them', () => {
  const levels = [6, 8, 16, 20, 41, 45, 60, 100];
  const all = levels.map(grown);
  const powers = all.map(({ session }) => heroes.power(session));
  // toSorted sorts a copy, so this holds only if power never falls from one level to the next;
  // equal neighbours would pass.
  expect(powers.toSorted((a, b) => a - b)).toEqual(powers);
  const party = ({ session }: Caller): unknown[] =>
    session.of(heroes).arranges.filter(({ copyType }) => copyType === CopyType.MainLine);
  // Growing arranges only the first team for the main line, one entry for each place in PARTY. The
  // entries of all teams for the cross arena are dropped by the filter.
  expect(all.every((each) => party(each).length === 5)).toBe(true);
  // Each player gets five tries and needs one victory. Growing leaves the checkpoint at 0.9 of the
  // possible one, rounded up, so the tries begin below what that level is thought to reach.
  const wins = all.map((somebody) => {
    let won = 0;
    for (let i = 0; i < 5; i++) {
      somebody.call('RPC_Checkpoint_Proxy.async_challangeCheckpoint', 0, 0, 0);
      somebody.call('RPC_Copy_Proxy.async_finishCopy', 101);
      won += Number(!somebody.last(CMD_COMPLETE_CHECKPOINT)!.failed);
    }
    return won;
  });
  expect(wins.every((won) => won > 0)).toBe(true);
});

test('developers begin and end activities for everybody, and open pages hear of it', () => {
  const [anna, ben] = [place.join('anna on'), place.join('ben on')];
  const plan = running(ben.session).map(({ config_id }) => config_id);
  // Has to be outside the plan, or adding it would make no difference that runs could show.
  const idle = activeTemplateTable.all().find(({ activeId, days }) => days < 100 && !plan.includes(activeId))!.activeId;
  const runs = (): boolean => running(ben.session).some(({ config_id }) => config_id === idle);
  place.current(CMD_ACTIVE_TEMPLATE_LIST, ben.session);
  const send = (key: string, activeId: number): number =>
    anna.refusal('RPC_Test_Proxy.async_test', key, JSON.stringify({ activeId }));
  // Anna commands and Ben's session is looked at, which shows that the change isn't hers alone.
  // The array is evaluated from left to right, so runs sees the state after the command.
  expect([send('add_active', idle), runs()]).toEqual([0, true]);
  expect(ben.last(CMD_ACTIVE_TEMPLATE_UPDATE)).toMatchObject({ updateType: 1, updateList: [{ config_id: idle }] });
  expect([send('close_active', idle), runs()]).toEqual([0, false]);
  expect(ben.last(CMD_ACTIVE_TEMPLATE_UPDATE)).toMatchObject({ updateType: 3, updateList: [{ config_id: idle }] });
  // One less than the plan is right only because the added activity has been closed again by now.
  expect([send('close_active', plan[0]!), running(ben.session).length]).toEqual([0, plan.length - 1]);
  expect(send('add_active', 7)).toBe(1011);
});

test('a command is carried out whole, or refused and nothing has changed', () => {
  const anna = place.join('anna');
  const alloy = 304201;
  const send = (key: string, values: object): number =>
    anna.refusal('RPC_Test_Proxy.async_test', key, JSON.stringify(values));
  expect(send('add_item', { itemId: alloy, itemNum: 5 })).toBe(0);
  expect(send('add_item', { itemId: alloy, itemNum: -5 })).toBe(1010);
  expect(send('add_item', { itemId: 1, itemNum: 1 })).toBe(1011);
  expect(send('clear_item', { itemId: 'many' })).toBe(1010);
  // Had the refused -5 or the refused clearing left a trace, this would no longer be 5.
  expect(owned(anna.session, alloy)).toBe(5);
  expect(send('change_player_data', { level: 45 })).toBe(0);
  expect(anna.session.player.level).toBe(45);
  // Nothing switches this on again, so a test that sends commands has to stand before this one.
  place.conditions.commands = false;
  expect(send('clear_bag', {})).toBe(1005);
});

test('whoever begins late has the towers and floors behind him that his party can win', () => {
  const { world } = place;
  const passed = (level: number): number[] => {
    welcome(world, `from ${level}`, level);
    // welcome returns nothing, so the new player is found by the account.
    const session = world.session(world.players.of(`from ${level}`)[0]!.id);
    // what the player is told of them
    const { copyDatas } = place.current(CMD_PLAYER_COPY_DATA_LIST, session);
    const floors = copyDatas.map(({ extra }) => Object.keys(JSON.parse(extra).extend).length);
    expect(floors).toHaveLength(copyTable.where({ type: CopyType.Daily }).length);
    // Both calls build the list in the same order, which lets the last check compare young and old
    // index by index.
    return [session.of(trialtower).floor, session.of(trail).best, ...floors];
  };
  const [young, old] = [passed(20), passed(80)];
  expect(young.every((floors) => floors > 0)).toBe(true);
  expect(old.every((floors, i) => floors > (young[i] ?? 0))).toBe(true);
});

test('other servers have a match for everybody, and not the same for all', () => {
  const best = Array.from({ length: 200 }, (_, number) => foreigner(place.world, number).card.combat).toSorted(
    (a, b) => b - a,
  );
  expect(best[0]).toBeGreaterThan(heroes.power(grown(100).session));
  // A set drops duplicates, so its size is 5 only if the five strongest all differ in power.
  expect(new Set(best.slice(0, 5)).size).toBe(5);
});

test('nobody has heroes of a stage or level that they can never reach', () => {
  const { world } = place;
  const others = [...Array(200).keys()].flatMap((number) => [foreigner(world, number), stranger(world, 1, number)]);
  const teams = others.flatMap(({ team }) => [0, 1, 2].flatMap((index) => team(CopyType.MainLine, index)));
  const own = [60, 100, 150].flatMap((level) => grown(level).session.of(heroes).heroes);
  // The highest level depends on star and stage, so each hero is measured by its own. The player's
  // heroes outside the line-up are included.
  const strange = [...teams, ...own].filter(
    ({ heroId, star, stage, level }) =>
      stage > HeroConfig.getMaxStage(heroId) || level > HeroConfig.getMaxLevel(star, stage),
  );
  // Compared as text with an empty list, so that a failure names the heroes concerned.
  expect(strange.map(({ heroId, star, stage, level }) => `${heroId} ${star} ${stage} ${level}`)).toEqual([]);
});
