/*
 * Draws the trail's panel over a running battle from what Cache.trail holds. A show fills in the
 * buff, the rewards that the climb would pay out so far and the next first reward; later cache
 * updates refresh just the first reward. The view changes no climb state itself: a claim goes to
 * the proxy, and a confirmed exit is raised as an event that the controller acts on.
 */
import { CopyBaseView } from '#battle/views/CopyBaseView';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NEXT_FLOOR } from '#rules/copies/trail';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { TrailCopyView as Fields } from '#ui/fields/Trail';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { lockWhile } from '#ui/parts/lockWhile';
import { ask } from '#ui/views/ask';
import { TrailConfig } from '../TrailConfig';

/** Shown over the battle: the floor, the buff, and the climb's rewards so far. */
export class TrailCopyView extends CopyBaseView<Fields> {
  constructor() {
    super(PackNameEnum.Trail, 'TrailCopyView');
  }
  override initOptUI(): void {
    const { list_firstReward, txt_num } = this.view;
    // Shared by the item and the text below. It does nothing while floors are still missing or
    // when no first reward is left.
    const claim = (): void => {
      const { floorsToFirst, nearestFirstFloor } = Cache.trail;
      if (floorsToFirst || !nearestFirstFloor) return;
      lockWhile(list_firstReward, () => GameProxy.trail.getFirstReward(nearestFirstFloor));
    };
    list_firstReward.on('clickItem', this, claim);
    // it says 点击领取
    txt_num.on('click', this, claim);
  }
  override addListenerOnShow(): void {
    // The controller raises this after it has stored new copy data, so a reward that was claimed
    // gives way to the next one.
    this.addAutoLocalEvent(LocalEventName.TrailCopyInfoUpdated, this, this.updateFirstReward);
  }
  override updateAll(): void {
    const { currentFloor, selectedSkill } = Cache.trail;
    const { txt_tip1, txt_tip2 } = this.view;
    // Without a buff the line keeps the text it had.
    if (selectedSkill) {
      const triggered = selectedSkill.trigger === NEXT_FLOOR ? Lang.get('【已触发】') : '';
      txt_tip1.text = `${Lang.get('第{0}关 增益效果：', currentFloor)}${selectedSkill.name}${triggered}`;
    }
    txt_tip2.text = `${Lang.get('已累计奖励：')}${this.sum}`;
    this.updateFirstReward();
  }
  /**
   * Only floors above the highest one paid today count. At floor 54 with 53 paid, one more win
   * starts the payout; with 54 paid, this floor brings nothing; with 63 paid, it starts again at
   * 64. With 40 paid, the rewards of floors 41 to 53 are added up.
   */
  private get sum(): string {
    const { todayRewardMaxFloor: paid, currentFloor: floor } = Cache.trail;
    if (paid + 1 === floor) return Lang.get('再通一关开始结算');
    if (paid === floor) return Lang.get('该关奖励已领取');
    if (paid > floor)
      return Cache.trail.isPaidOut ? Lang.get('当天已达上限，无法再结算奖励') : Lang.get('第{0}关起继续结算', paid + 1);
    // The current floor is still being fought, so the sum stops one below it.
    const rewards = TrailConfig.getAccFloorRewards(paid + 1, floor - 1);
    return rewards.map((item) => RewardUtil.getHtmlImgTag(item)).join(' ');
  }
  private updateFirstReward(): void {
    const { list_firstReward, txt_num, c_first } = this.view;
    const { floorsToFirst, nearestFirstFloor, nearestFirstItemData } = Cache.trail;
    // Exactly 0 floors to go; an undefined distance doesn't count as claimable.
    const isClaimable = floorsToFirst === 0;
    // the press that claims the item doesn't describe it, too
    list_firstReward.extData = { enableToolTip: !isClaimable };
    list_firstReward.data = nearestFirstItemData;
    txt_num.text = isClaimable
      ? HtmlUtil.color(Lang.get('点击领取'), Color.Color_12)
      : `${HtmlUtil.color(nearestFirstFloor ?? 0, Color.Color_17)}${Lang.get('关领取')}`;
    // Without a next floor the page switches to `taken`, whatever the text above says.
    c_first.selectedPage = nearestFirstFloor ? 'waits' : 'taken';
  }
  /**
   * Leaving ends the whole climb and counts this floor as lost, so nothing happens before the
   * player agrees.
   */
  override clickExit(): void {
    ask(
      Lang.get('退出后本场战斗将判定为失败，且结束本次挑战并结算奖励，是否确认退出挑战？'),
      () => Dispatcher.event(LocalEventName.TrailExitCopy),
      { yesLabel: Lang.get('我要退出'), noLabel: Lang.get('继续挑战'), until: LocalEventName.CopyViewHided },
    );
  }
}
