/*
 * Shows the pack's purchase button and its list of rewards, and sends the requests to buy and to
 * claim. The cells read the purchase state from the shared cache and don't keep it themselves.
 * After a request nothing is changed locally: the server's news updates the cache, an event calls
 * updateAll, and the list is filled again from there.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { MissionRow } from '#core/tables/t_mission';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MissionUtil } from '#rules/missions/MissionUtil';
import type { OneRMBSnappedItem as ItemFields, Main } from '#ui/fields/OneRMBSnapped';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

/** The reward of a day: the first one comes with the purchase, the others are missions. */
type Tier = MissionRow | 'first';

export class OneRMBSnappedItem extends ListRenderer<Tier, ItemFields> {
  override initOptUI(): void {
    this.view.btn.onClick(this, () => {
      // The tier is read at the time of the tap, because setData can give the cell another one
      // after this handler was attached.
      const tier = this.getData()!;
      if (tier === 'first') GameProxy.oneRMBSnapped.getReward();
      else GameProxy.mission.commitMission(tier.id);
    });
  }
  override setData(tier: Tier): void {
    super.setData(tier);
    if (!tier) return;
    const { view } = this;
    const { isBuy, rewardGet } = Cache.oneRMBSnapped;
    const isFirst = tier === 'first';
    const rewards = isFirst ? ActiveTemplateConfig.getContent1(ActivityType.Snapped) : tier.rewards;
    const isClaimed = isFirst ? rewardGet : MissionUtil.hasCommited(tier.id);
    // The first reward has no mission behind it, so the purchase alone makes it reachable.
    const isReached = isFirst || MissionUtil.canCommit(tier.id);
    // A cell has room for one item, so just the first parsed reward is shown, and null when there
    // is none.
    view.baseItem.setData(RewardUtil.parseConsumeToItemDatas(rewards)[0] ?? null);
    view.txt_desc.text = isFirst ? Lang.get('第一档奖励') : tier.text;
    // The order matters: without the purchase even a finished mission stays locked, and a claimed
    // reward must be recognised before a reachable one. Bought, unclaimed and committable gives
    // 'claimable'.
    view.c1.selectedPage = !isBuy ? 'locked' : isClaimed ? 'claimed' : isReached ? 'claimable' : 'locked';
  }
}

/** A pack that is paid once and claimed on three days. */
export class OneRMBSnappedWindow extends BaseWindow<Main> {
  constructor() {
    super(PackNameEnum.OneRMBSnapped, 'Main', ModuleType.OneRMBSnapped);
    this.isAnimateShow = false;
  }
  override initOptUI(): void {
    this.loadBg('bg.png');
    this.view.btn_ok.onClick(this, () => GameProxy.recharge.buyOneRMBSnapped());
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.OneRMBSnapped, this, this.updateAll);
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    const { isBuy, missions } = Cache.oneRMBSnapped;
    // Without mission rows there are no later days to list, so the window closes.
    if (!missions.length) {
      this.close();
      return;
    }
    this.view.c1.selectedPage = isBuy ? 'bought' : 'onSale';
    this.view.list.data = ['first', ...missions];
  }
}
