import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SZhanJianInfo } from '#protocol/warship';
import { openGame, press } from '../../../test/openWidgets';
import './screens';
import { ZhanJianSkinWindow } from './views/ZhanJianSkinWindow';

beforeAll(() => openGame(['ZhanJian']));

test('the button below a skin puts on that skin, not the one that was pressed before', () => {
  const change = vi.spyOn(GameProxy.zhanjian, 'changeZhanJianFashion').mockReturnValue();
  Cache.zhanjian.zhanjianInfo = record(SZhanJianInfo, { fashionStarMap: { 7: 1, 8: 1 }, equipFashion: 7 });
  const window = new ZhanJianSkinWindow();
  window.show();
  const { btnRight, btnChange } = window.view;
  press(btnRight);
  expect(btnChange.title).toBe('取消幻化');
  press(btnRight);
  press(btnChange);
  expect([btnChange.title, change.mock.lastCall?.[0]]).toEqual(['幻 化', 8]);
});
