/*
 * Registers the growth gift's tab, its lazily loaded screens and a controller that exists for the
 * red dots. Both dots use isGrowUpGiftRewardRed and are judged again on the same events.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { RedTip } from '#widgets/reddots/RedTip';
import { isGrowUpGiftRewardRed } from './isGrowUpGiftRewardRed';

/**
 * The result depends on the purchase and claims, the stored mark, the running activities and the
 * goals' progress; a source without its event here would leave a stale dot.
 */
const CHANGES = [
  LocalEventName.GrowUpGiftUpdate,
  LocalEventName.SettingUpdate,
  LocalEventName.DateUpdate,
  NetEventName.TrailTowerInfoUpdate,
  NetEventName.ActiveTemplateListSets,
  NetEventName.AddActivity,
  NetEventName.DelActivity,
];

class GrowUpGiftController extends BaseController {
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.NewServerExclusiveGrowUpView]: [{ caller: null, judge: isGrowUpGiftRewardRed }, CHANGES],
    // the page is only shown among the limited activities when the funds have moved there
    [PanelType.NewServerExclusiveGrowUpView]: [
      { caller: null, judge: () => (Cache.limitActicitie.isSupfundOpen ? isGrowUpGiftRewardRed() : 0) },
      CHANGES,
    ],
  };
}

contribute({
  screenless: [GrowUpGiftController],
  screens: { NewServerExclusive: () => import('./screens') },
  tabs: { NewServerExclusiveGrowUpView: 'NewServerExclusive' },
});
