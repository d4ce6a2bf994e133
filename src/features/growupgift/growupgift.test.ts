/*
 * Checks two promises of the growth gift: buyers keep their red dot for reached goals after the
 * activity has ended, and the title names the diamonds that the purchase really brings. The first
 * test replaces the activity, opening and progress checks with fixed answers. The second builds
 * the page and then buys in a sandbox world, so the text from the table is compared with the
 * player's actual gain.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { record } from '#net/records';
import { SGrowUpGift } from '#protocol/giftpack';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { PayType } from '#rules/recharge/PayType';
import { DAY } from '../../../sandbox/game/time/calendar';
import { testWorld } from '../../../sandbox/testWorld';
import { openGame } from '../../../test/openWidgets';
import { isGrowUpGiftRewardRed } from './isGrowUpGiftRewardRed';
import { NewServerExclusiveGrowUpView } from './NewServerExclusiveGrowUpView';

beforeAll(() => openGame(['NewServerExclusive']));

test.each([0, 1])('after its end a reached goal is shown to whoever bought the gift: %i', (isBuy) => {
  vi.spyOn(ActiveTemplateUtil, 'isOpenActiveTemplate').mockReturnValue(false);
  vi.spyOn(OpenConfig, 'isOpen').mockReturnValue(true);
  // The page counts as seen; otherwise its mark alone would give 1 to anyone for whom the gift is
  // there.
  vi.spyOn(Cache.setting, 'getRedPointDone').mockReturnValue(true);
  vi.spyOn(MissionUtil, 'getCurCompleteCount').mockReturnValue(5);
  Cache.recharge.sGrowUpGift = record(SGrowUpGift, { isBuy, get: [] });
  // The buy flag doubles as the expected result: 1 shows the dot, 0 doesn't.
  expect(isGrowUpGiftRewardRed()).toBe(isBuy);
});

test('the gift says before it is bought what comes with the purchase', async () => {
  const player = (await testWorld()).join('anna');
  // Moves the server's opening ten days back before the player's clock goes on by one day.
  player.session.world.server(1).opened -= 10 * DAY;
  player.wait(DAY);
  Cache.recharge.sGrowUpGift = record(SGrowUpGift, { isBuy: 0, get: [] });
  const page = new NewServerExclusiveGrowUpView(PackNameEnum.NewServerExclusive);
  page.viewName = 'NewServerExclusiveGrowUpView';
  page.initUI();
  // The title is filled in before the purchase, as the player would read it.
  page.updateAll();
  const activity = ActiveTemplateConfig.getIdBy(ActivityType.GrowUpGift);
  const bought = player.changeBy(() => expect(player.buy(PayType.GrowUpGift, 1280, activity, 101)).toBe(0));
  expect(page.view.txt_title.text).toContain(`${bought[MoneyId.diamond]}钻石`);
});
