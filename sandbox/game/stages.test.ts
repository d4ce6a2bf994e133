import { afterAll, beforeAll, expect, test } from 'vitest';
import { activeTemplateTable } from '#core/tables/t_active_template';
import { CMD_ACTIVE_TEMPLATE_LIST, CMD_ACTIVE_TEMPLATE_UPDATE } from '#protocol/activity';
import { CMD_COMPLETE_CHECKPOINT } from '#protocol/copyresult';
import { type Caller, type TestWorld, testWorld } from '../testWorld';
import { running } from './goods/activities';
import { owned } from './goods/bag';
import { heroes } from './people/heroes';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

/** Somebody who has played up to a level, ready to call the rules. */
function grown(level: number): Caller {
  return place.grown(`level ${level}`, level);
}

test('players of every stage have a party that fits it, and can win against the bosses before them', () => {
  const levels = [6, 8, 16, 20, 45, 60, 100];
  const all = levels.map(grown);
  const powers = all.map(({ session }) => heroes.power(session));
  expect(powers.toSorted((a, b) => a - b)).toEqual(powers);
  expect(all.every(({ session }) => session.of(heroes).arranges.length === 5)).toBe(true);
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
  const idle = activeTemplateTable.all().find(({ activeId, days }) => days < 100 && !plan.includes(activeId))!.activeId;
  const runs = (): boolean => running(ben.session).some(({ config_id }) => config_id === idle);
  place.current(CMD_ACTIVE_TEMPLATE_LIST, ben.session);
  const send = (key: string, activeId: number): number =>
    anna.refusal('RPC_Test_Proxy.async_test', key, JSON.stringify({ activeId }));
  expect([send('add_active', idle), runs()]).toEqual([0, true]);
  expect(ben.last(CMD_ACTIVE_TEMPLATE_UPDATE)).toMatchObject({ updateType: 1, updateList: [{ config_id: idle }] });
  expect([send('close_active', idle), runs()]).toEqual([0, false]);
  expect(ben.last(CMD_ACTIVE_TEMPLATE_UPDATE)).toMatchObject({ updateType: 3, updateList: [{ config_id: idle }] });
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
  expect(owned(anna.session, alloy)).toBe(5);
  expect(send('change_player_data', { level: 45 })).toBe(0);
  expect(anna.session.player.level).toBe(45);
  place.conditions.commands = false;
  expect(send('clear_bag', {})).toBe(1005);
});
