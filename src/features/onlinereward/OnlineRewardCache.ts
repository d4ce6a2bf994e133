/*
 * Keeps what the server said about time in the game and derives from it which rewards are due. The
 * tiered rewards count on from the server's last number with the local clock, while the diamonds
 * use the clock's own online time. The screens and the red dot read these values and claim
 * elsewhere; a new server message is what moves the state on.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { type OnlineRewardRow, onlineRewardTable } from '#core/tables/t_online_reward';
import { ClockManager } from '#core/time/ClockManager';
import type { SOnlineDiamond } from '#protocol/fund';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';

export interface TierReward {
  item: ItemData;
  tier: number;
}

/** Rewards for time spent in the game: the time, and the last reward that was claimed. */
export class OnlineRewardCache extends CacheBase {
  id = 0;
  private seconds = 0;
  /** When the server sent the time. */
  private told = 0;
  private items?: TierReward[];

  /**
   * The time and the moment of its arrival must be set together, or the seconds in between would
   * be counted twice or lost.
   */
  update(seconds: number, tier: number): void {
    this.seconds = seconds;
    this.told = ClockManager.inst.nowMillisecond;
    this.id = tier;
  }
  /** Seconds in the game: the server's number, and the seconds since it arrived. */
  get time(): number {
    // If the server said 100 and 2500 ms have passed since, this gives 100 + 2 = 102.
    return this.seconds + Math.floor((ClockManager.inst.nowMillisecond - this.told) / 1000);
  }
  get rewardItems(): TierReward[] {
    // Parsed once and kept, since the table gives the same rewards each time.
    this.items ??= onlineRewardTable
      .all()
      .flatMap(({ id, rewards }) => RewardUtil.parseConsumeToItemDatas(rewards).map((item) => ({ item, tier: id })));
    return this.items;
  }
  get isAllClaimed(): boolean {
    // Compares a tier with a number of items, which relies on one item per tier and on ids that
    // run from 1.
    return this.id >= this.rewardItems.length;
  }
  get next(): OnlineRewardRow | undefined {
    return onlineRewardTable.get(this.id + 1);
  }
  getNextItemData(): ItemData | undefined {
    // The list starts at 0 and tiers at 1, so the last claimed tier is also the index of the next
    // reward.
    return this.rewardItems[this.id]?.item;
  }
  isCanGetOnlineReward(tier: number): boolean {
    const row = onlineRewardTable.get(tier);
    // Looks at the time alone: a claimed tier passes too, and an unknown one never does.
    return !!row && this.time >= row.seconds;
  }
  isGet(tier: number): boolean {
    return this.id >= tier;
  }
}

/** Diamonds for time spent in the game today. */
export class OnlineDiamondRewardCache extends CacheBase {
  onlineDiamondInfo?: SOnlineDiamond;

  get isGet(): boolean {
    return !!this.onlineDiamondInfo?.isGet;
  }
  get isLastDay(): boolean {
    const run = Cache.activeTemplate.getActivityInfoByType(ActivityType.OnlineDiamonds);
    return ActiveTemplateUtil.getDaysAfterToday(run) <= 0;
  }
  /** Seconds needed for the reward. */
  get needed(): number {
    return ConstConfig.getValue('OnlineDiamond');
  }
  get secondsLeft(): number {
    // Never below 0, so a plain truth test tells whether waiting is over. With 1800 needed and
    // 1,500,000 ms online, 300 are left.
    return Math.max(0, this.needed - ClockManager.inst.onlineTime / 1000);
  }
  get reward(): ItemData {
    return new ItemData(ConstConfig.getValue3('OnlineDiamond'), ConstConfig.getValue2('OnlineDiamond'));
  }
  rewardRed(): boolean {
    return !Cache.onlineDiamond.isGet && !Cache.onlineDiamond.secondsLeft;
  }
}
