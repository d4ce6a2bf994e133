/*
 * Checks that useProp asks before it uses idle cards whose energy wouldn't fit, and otherwise uses
 * them at once, with a maximum of 2200 and three amounts already held.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { GameProxy } from '#net/GameProxy';
import { ENERGY } from '#rules/copies/voyages';
import { ItemData } from '#rules/items/ItemData';
import { Alert, AlertType } from '#ui/views/Alert';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { openWidgets, owned } from '../../../test/openWidgets';
import { useProp } from './useProp';

const CARD = 356001;

beforeAll(openWidgets);

test.each([
  ['all its energy', 1000, 1, 0],
  ['the energy of one, but not of ten', 1001, 10, 1],
  ['nothing more', 2200, 1, 1],
])('cards are used at once, or after a question: the tank has room for %s', (_, energy, count, questions) => {
  // A rate of 1 makes each card bring exactly its effectEx in energy.
  const handup = { handupRewards: [new ItemData(ENERGY, 1)] };
  Object.assign(Cache, { handup, voyage: { maxEnergy: 2200 } });
  Cache.role.money.sMoney = { [ENERGY]: energy };
  vi.spyOn(ModuleUtil, 'isModuleOpen').mockReturnValue(true);
  const use = vi.fn();
  Object.assign(GameProxy, { pack: { use } });
  const asked = vi
    .spyOn(Alert, 'show')
    .mockReset()
    .mockReturnValue(undefined as never);
  useProp(owned(CARD, 20), count);
  // A case either asks or uses at this point: one question means no use so far.
  expect([asked.mock.calls.length, use.mock.calls.length]).toEqual([questions, 1 - questions]);
  // Without a question there is no last call, and this line does nothing.
  asked.mock.lastCall?.[1]?.callBack?.(AlertType.YES);
  expect(use).toHaveBeenCalledTimes(1);
});
