/*
 * Checks two behaviours of the settings windows with requests and notices replaced by mocks: a
 * late answer must not disturb another question, and a locked screen must not close the settings.
 * The widgets are real and are opened once for both tests.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { notices } from '#core/device/notices';
import { GameProxy } from '#net/GameProxy';
import { openGame, press } from '../../../test/openWidgets';
import './screens';
import { SettingBugDetailWindow } from './views/SettingBugDetailWindow';
import { SettingModule } from './views/SettingModule';

beforeAll(() => openGame(['Setting']));

test('a text that is taken late leaves the question that is open by then as it is', () => {
  const { setting } = GameProxy;
  // The mock never answers by itself, so the test can choose when the callback runs.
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
  // The fourth argument is the callback of the text sent for question 1; it runs while question 2
  // is open.
  send.mock.lastCall![3](1);
  // The status goes to question 1, and the text typed for question 2 is not cleared.
  expect([mark.mock.lastCall![0], input.text]).toEqual([1, '罗盘']);
});

test('a button that leads to a screen that is still locked says so, and the settings stay open', () => {
  const told = vi.spyOn(notices, 'roll').mockReturnValue();
  vi.spyOn(GameProxy.playerPk, 'getPkConfirm').mockReturnValue();
  const window = new SettingModule();
  window.show();
  press(window.view.btn_share);
  expect([told.mock.lastCall, window.isShow]).toEqual([['5级开启'], true]);
  window.hide();
});
