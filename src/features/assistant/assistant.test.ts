/*
 * Opens the gift window with one gift claimed, once without and once with a payment today, and
 * looks whether the recharge button is shown.
 */
import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { record } from '#net/records';
import { SRechargeInfo } from '#protocol/recharge';
import { openGame, shownIn } from '../../../test/openWidgets';
import './screens';
import { AssistantRewardWindow } from './views/AssistantRewardWindow';

beforeAll(() => openGame(['Assistant']));

test('only whoever has not paid today is led to pay for a second gift', () => {
  // Both values matter: without a row for the gift, or with all gifts claimed, updateAll returns
  // before it sets the button.
  Object.assign(Cache.assistant, { rewardId: 1, curRewardState: 1 });
  const isLed = [0, 60].map((todayRecharge) => {
    Cache.recharge.sRechargeInfo = record(SRechargeInfo, { todayRecharge });
    const window = new AssistantRewardWindow();
    window.show();
    return shownIn(window).includes(window.view.btnRecharge);
  });
  expect(isLed).toEqual([true, false]);
});
