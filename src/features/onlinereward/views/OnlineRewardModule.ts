/*
 * Lists the tiered rewards with a countdown to the next one and lets the player claim them in
 * order. Opening and closing both send the last claimed tier, which makes the server answer with
 * the present state. That answer, like a real claim, updates the cache and redraws the cells. In
 * between, a timer moves the countdown and redraws the list when a reward falls due.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { onlineRewardTable } from '#core/tables/t_online_reward';
import { DateUtil } from '#core/time/DateUtil';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { OnlineRewardItem as CellFields, RewardPanel } from '#ui/fields/OnlineReward';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { type UIMovieClip, UIMovieManager } from '#ui/parts/UIMovieClip';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { TierReward } from '../OnlineRewardCache';

export class OnlineRewardItem extends ListRenderer<TierReward, CellFields> {
  private glow?: UIMovieClip;

  override initOptUI(): void {
    this.onClick(this, this.claim);
  }
  override setData(reward: TierReward): void {
    super.setData(reward);
    const { view } = this;
    const { item, tier } = reward;
    const cache = Cache.onlineReward;
    // Just the tier after the last claimed one can be marked. With tier 2 claimed, tier 4 stays
    // plain even if its time has come.
    const isWaiting = tier === cache.id + 1 && cache.isCanGetOnlineReward(tier);
    view.select.visible = isWaiting;
    view.png_canget.visible = isWaiting;
    // The item's tooltip is off while the reward can be taken, since a tap on the cell then means
    // a claim.
    view.baseItem.enableToolTip = !isWaiting;
    view.baseItem.itemData = item;
    view.hasget.visible = cache.isGet(tier);
    view.grayed = cache.isGet(tier);
    // A claimed reward gets clip 0, which means no glow.
    this.showGlow(cache.isGet(tier) ? 0 : onlineRewardTable.get(tier)!.clip);
  }
  private showGlow(clip: number): void {
    // The cell is filled again on each redraw, so the old clip has to go first or they would pile
    // up.
    this.glow?.removeFromParent();
    this.glow = clip ? UIMovieManager.get(PackNameEnum.MCItem, -21, -21, 1, 1, `MCItem${clip}`) : undefined;
    if (this.glow) this.view.baseItem.addChild(this.glow);
  }
  private claim(): void {
    const { tier } = this.getData()!;
    const cache = Cache.onlineReward;
    // The checks run from the plainest answer to the rarest. With tier 2 claimed and time enough
    // for 4, a tap on 4 asks for the earlier reward, and a tap on 3 sends the claim.
    if (cache.isGet(tier)) notices.roll(Lang.get('您已经领取过了哦'));
    else if (!cache.isCanGetOnlineReward(tier)) notices.roll(Lang.get('未到领取时间'));
    else if (tier > cache.id + 1) notices.roll(Lang.get('先领取前一个档次'));
    else GameProxy.onlineReward.onlineReward(tier);
  }
}

/** The rewards for time spent in the game. */
export class OnlineRewardModule extends BaseWindow<RewardPanel> {
  constructor() {
    super(PackNameEnum.OnlineReward, 'RewardPanel', ModuleType.OnlineReward);
  }
  override initOptUI(): void {
    this.view.rewardList.animateType = ListAnimation.FadeIn;
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.OnlineRewardLevelUpdate, this, () => this.view.rewardList.redraw());
    this.addAutoLocalEvent(LocalEventName.allOnline, this, this.close);
  }
  override updateAll(): void {
    // Sends a tier that was already claimed, so this asks for the state and takes nothing.
    GameProxy.onlineReward.onlineReward(Cache.onlineReward.id);
    this.view.rewardList.data = Cache.onlineReward.rewardItems;
    this.view.rewardList.doAnimateShow();
    timer.loop(1000, this, this.updateOnlineTime);
    this.updateOnlineTime();
  }
  private updateOnlineTime(): void {
    const { next, time } = Cache.onlineReward;
    // After the last tier there is no next row, and the text stays as it is.
    if (!next) return;
    const { nextRewardTime, rewardList } = this.view;
    const text = time >= next.seconds ? Lang.get('可领取') : DateUtil.formatTime(next.seconds - time);
    // Stops here while the text is unchanged, so the redraw below runs once as a tier falls due
    // and not on every tick. With 600 needed, 590 shows ten seconds, 600 changes the text and
    // redraws, and 601 does nothing.
    if (text === nextRewardTime.text) return;
    nextRewardTime.text = text;
    if (time >= next.seconds) rewardList.redraw();
  }
  override onHide(): void {
    GameProxy.onlineReward.onlineReward(Cache.onlineReward.id);
    timer.clear(this, this.updateOnlineTime);
    super.onHide();
  }
}
