import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { record } from '#net/records';
import { SMagicSummonData } from '#protocol/summon';
import { openGame, press } from '../../../test/openWidgets';
import './screens';
import { FestivalEvocationWindow } from './views/FestivalEvocationWindow';

beforeAll(() => openGame(['Festival']));

test('nobody is led to buy diamonds for a draw that the day no longer allows', () => {
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  const short = vi.spyOn(notices, 'short').mockReturnValue();
  const page = new FestivalEvocationWindow(PackNameEnum.Festival);
  page.viewName = 'FestivalEvocationWindow';
  page.show();
  const said = [99, 100].map((todayUse) => {
    Cache.festival.magicSummon = record(SMagicSummonData, { UPHero: 1, todayUse });
    press(page.view.btn_once);
    return [short.mock.calls.length, roll.mock.lastCall![0]];
  });
  expect(said).toEqual([
    [1, '钻石不足请充值'],
    [1, '当天钻石召唤次数已满'],
  ]);
});
