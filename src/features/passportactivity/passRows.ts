import { Cache } from '#core/cache/Cache';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { PassportBaseItem as ItemFields, PassportRewardItem as RowFields } from '#ui/fields/PassportActivity';
import { ListRenderer } from '#ui/parts/ListRenderer';

interface PassLevel {
  id: number;
  level: number;
  rewards: string;
  advancedRewards: string;
}
interface PassReward {
  item: ItemData;
  /** The level's row. Without it the reward never counts as claimed. */
  id?: number;
  isAdvanced: boolean;
}

/** A reward of a pass level, with a mark once it was claimed. */
export class PassportBaseItem extends ListRenderer<PassReward, ItemFields> {
  override setData(reward: PassReward): void {
    super.setData(reward);
    if (!reward) return;
    const { item, id, isAdvanced } = reward;
    const { getReward = [], getReEx = [] } = Cache.passportActivity.passportActivityInfo ?? {};
    this.view.baseItem.itemData = item;
    this.view.c_state.selectedPage = id && (isAdvanced ? getReEx : getReward)[id] ? 'yes' : 'no';
  }
}

/** A pass level: its rewards for everybody, and those for buyers of the pass. */
export class PassportRewardItem extends ListRenderer<PassLevel, RowFields> {
  override setData(row: PassLevel): void {
    super.setData(row);
    if (row) this.show(row, row.id);
  }
  /** Shows a summary in which nothing is marked as claimed. */
  set myRewardData(row: PassLevel) {
    this.show(row);
  }
  private show({ level, rewards, advancedRewards }: PassLevel, id?: number): void {
    const entries = (text: string, isAdvanced: boolean): PassReward[] =>
      RewardUtil.parseConsumeToItemDatas(text).map((item) => ({ item, id, isAdvanced }));
    this.view.txt_level.text = String(level);
    this.view.list_rewards.data = entries(rewards, false);
    this.view.list_advancedRewards.data = entries(advancedRewards, true);
  }
}
