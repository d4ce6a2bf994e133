/*
 * Checks which words a refused request puts on screen: text sent along is worked into the message,
 * an empty text leaves the table's wording, and an unknown code gets a general word. `Tip.roll` is
 * replaced by a spy, so nothing is really shown.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { ModuleType } from '#core/screens/ModuleType';
import { requestFail } from '#net/requestFail';
import { openWidgets } from '../../test/openWidgets';
import { Tip } from './Tip';
import { TipController } from './TipController';

beforeAll(async () => {
  await openWidgets();
  new TipController(ModuleType.Tip).start();
});

test.each([
  ['what the server sent along', 1505, '3小时', '3小时后可以加入联盟'],
  ['the table', 1505, '', '刚离开联盟，需要等一等'],
  ['the family, where nobody knows the code', 987_654, '', '失败'],
])('a refusal reads as %s has it', (_who, code, text, words) => {
  const roll = vi.spyOn(Tip, 'roll').mockReturnValue();
  requestFail(code, text);
  expect(roll.mock.lastCall).toEqual([words]);
});
