/*
 * Counts down to today's diamonds and swaps the countdown for a claim button at zero. The
 * remaining time is worked out from the clock on each tick, so a late or skipped tick doesn't
 * distort it. The timer stops itself when the waiting ends and is started again by updateAll,
 * which also answers the diamond event.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Language } from '#core/config/Language';
import { Framework } from '#core/device/Framework';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { DateUtil } from '#core/time/DateUtil';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import type { Main } from '#ui/fields/OnlineDiamondReward';
import { UIMovieManager } from '#ui/parts/UIMovieClip';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Shows the diamonds for today's time in the game, and how long they still take. */
export class OnlineDiamondRewardWindow extends BaseWindow<Main> {
  constructor() {
    super(PackNameEnum.OnlineDiamondReward, 'Main', ModuleType.OnlineDiamondReward);
  }
  override initOptUI(): void {
    const { view } = this;
    const { needed, reward } = Cache.onlineDiamond;
    view.rewardBaseItem.itemData = reward;
    // The label's own text is the template and is overwritten by the result, so this works once
    // per window. The seconds become minutes: 1800 reads as 30.
    view.txt_desc.text = Language.format(view.txt_desc.text, needed / 60, reward.itemAmount);
    view.rewardBaseItem.addChild(UIMovieManager.get(PackNameEnum.MCItem, -21, -21, 1, 1, 'MCItem5'));
    view.btn_claim.onClick(this, this.claim);
  }
  override addListenerOnShow(): void {
    // the time begins anew at midnight
    this.addAutoLocalEvent(LocalEventName.OnlineDiamond, this, this.updateAll);
  }
  override updateAll(): void {
    // Started even if no time is left; the direct call below then clears it at once and also
    // spares the player a second of stale text.
    timer.loop(1000, this, this.showTime);
    this.showTime();
  }
  private showTime(): void {
    const { view } = this;
    const { secondsLeft } = Cache.onlineDiamond;
    // The two are exact opposites, because secondsLeft is never negative.
    view.group_timeLeft.visible = secondsLeft > 0;
    view.btn_claim.visible = !secondsLeft;
    if (!secondsLeft) timer.clear(this, this.showTime);
    view.txt_timeVariable.setVar('time', DateUtil.formatTime8(secondsLeft));
  }
  /** The window closes with the one that shows the diamonds. */
  private claim(): void {
    const activeId = ActiveTemplateConfig.getIdBy(ActivityType.OnlineDiamonds);
    // Without a configured activity there is no id to send, so the tap is just logged.
    if (activeId) GameProxy.onlineDiamond.getDiamond(activeId);
    else Framework.log(Lang.get('在线钻石奖励无法找到配置'));
  }
  override onHide(): void {
    // The loop may still be running when the window is closed early, and it would go on writing to
    // a hidden view.
    timer.clear(this, this.showTime);
    super.onHide();
  }
}
