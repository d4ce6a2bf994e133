/*
 * Shows the day's gift and sends the claim for it. The number of gifts claimed and today's payment
 * decide together: the first gift is free, the second needs a payment, and after the last one the
 * window closes. Claiming changes nothing here by itself; the push that follows updates the cache
 * and runs updateAll.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { assistantDailyRewardsTable } from '#core/tables/t_assistant_daily_rewards';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import { GIFTS_A_DAY } from '#rules/player/assistants';
import type { AssistantReward as Fields } from '#ui/fields/Assistant';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';

/** The daily gift, and a second one for players who have paid. */
export class AssistantRewardWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Assistant, 'AssistantReward');
  }
  override initOptUI(): void {
    this.loadBg('bgReward.png');
    this.view.btn.onClick(this, this.claim);
    this.view.btnRecharge.onClick(this, () => {
      this.close();
      ViewManager.showView(ModuleType.Recharge);
    });
  }
  override addListenerOnShow(): void {
    // A payment matters as much as a claim: it hides the recharge button and lets the second gift
    // through.
    for (const event of [NetEventName.AssistantSysInfo, NetEventName.RechargeInfo])
      this.addAutoNetEvent(event, this, this.updateAll);
  }
  private get isPaid(): boolean {
    return (Cache.recharge.sRechargeInfo?.todayRecharge ?? 0) > 0;
  }
  override updateAll(): void {
    const { rewardId = 0, curRewardState = 0 } = Cache.assistant;
    const row = assistantDailyRewardsTable.get(rewardId);
    // Also reached while the window is open, when a push reports the last gift as claimed.
    // Returning here keeps the lines below from reading a missing row.
    if (!row || curRewardState >= GIFTS_A_DAY) {
      if (this.isShow) this.close();
      return;
    }
    // Turns a backslash and an "n" spelled out in the text into a real line break.
    this.view.tDesc.text = row.desc.replace('\\n', '\n');
    // whoever has paid today gets the second gift for nothing more
    this.view.btnRecharge.visible = !this.isPaid;
    this.view.itemList.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
  }
  private claim(): void {
    const { rewardId = 0, curRewardState } = Cache.assistant;
    // With 0 or no count yet, the claim goes out whether or not anything was paid; with 1 it needs
    // a payment today.
    if (curRewardState && !this.isPaid) notices.roll(Lang.get('今日首充可再次领取奖励'));
    else GameProxy.assistant.getDailyRewards(rewardId);
  }
}
