import { beforeAll, expect, test, vi } from 'vitest';
import { notices } from '#core/device/notices';
import { GameProxy } from '#net/GameProxy';
import { openGame, press } from '../../../test/openWidgets';
import './screens';
import { SettingBugDetailWindow } from './views/SettingBugDetailWindow';

beforeAll(() => openGame(['Setting']));

test('a text that is taken late leaves the question that is open by then as it is', () => {
  const { setting } = GameProxy;
  const send = vi.spyOn(setting, 'feedback').mockReturnValue();
  const mark = vi.spyOn(setting, 'setFeedbackStatus').mockReturnValue();
  vi.spyOn(setting, 'getFeedbackData').mockReturnValue();
  vi.spyOn(notices, 'roll').mockReturnValue();
  const window = new SettingBugDetailWindow();
  window.show({ num: 1 } as never);
  const { input_followUp: input, btn_send } = window.view;
  input.text = '星图';
  press(btn_send);
  window.updateAll({ num: 2 });
  input.text = '罗盘';
  send.mock.lastCall![3](1);
  expect([mark.mock.lastCall![0], input.text]).toEqual([1, '罗盘']);
});
