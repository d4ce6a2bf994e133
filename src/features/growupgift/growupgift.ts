import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { PanelType } from '#core/screens/PanelType';
import { growUpGiftRewardTable } from '#core/tables/t_grow_up_gift_reward';
import { NetEventName } from '#net/NetEventName';
import { readConditions } from '#rules/missions/conditions';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';

function isWaiting(): number {
  const { recharge } = Cache;
  if (!recharge.sGrowUpGift?.isBuy) return 0;
  const waits = growUpGiftRewardTable.all().some(({ id, goal }) => {
    const [condition] = readConditions(goal);
    const isMet = MissionUtil.getCurCompleteCount(0, condition) >= MissionUtil.getTargetCompleteCount(0, condition);
    return isMet && !recharge.isGetGrowUpGiftReward(id);
  });
  return Number(waits);
}

class GrowUpGiftController extends BaseController {
  protected override redRegList: BaseController['redRegList'] = {
    [PanelType.NewServerExclusiveGrowUpView]: [
      { caller: null, judge: isWaiting },
      [LocalEventName.GrowUpGiftUpdate, NetEventName.TrailTowerInfoUpdate],
    ],
  };
}

contribute({
  screenless: [GrowUpGiftController],
  screens: { NewServerExclusive: () => import('./screens') },
  tabs: { NewServerExclusiveGrowUpView: 'NewServerExclusive' },
});
