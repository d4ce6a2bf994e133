/*
 * Sends the claims for activity chests and for finished tasks. A chest goes through the daily net
 * call, whose callback shows the items gained; a task goes through the shared mission proxy, whose
 * callback raises an event that the open lists use to refill.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { dailyActivityTable } from '#core/tables/t_daily_activity';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { NetProxy } from '#protocol/NetProxy';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ViewManager } from '#ui/ViewManager';

export class DailyTasksProxy {
  getActivityRewards(id: number): void {
    NetProxy.daily.async_getActivityRewards(this, () => this.getActivityRewardsSuc(id), null, id);
  }
  private getActivityRewardsSuc(id: number): void {
    const rewards = dailyActivityTable.get(id)?.rewards;
    // A chest without a row or rewards opens no window, though its claim has been sent by then.
    if (!rewards) return;
    const items = RewardUtil.parseToItemDatas(rewards);
    ViewManager.showView(ModuleType.Pack, PanelType.PackGetItemsWindow, items);
  }
  claimTask(id: number): void {
    GameProxy.mission.commitMission(id, () => Dispatcher.event(NetEventName.DailyTaskMissionComit));
  }
}
