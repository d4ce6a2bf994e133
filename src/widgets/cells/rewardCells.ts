import type { GComponent } from '#engine/interface/GComponent';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import { GButton } from '#ui/parts/GButton';
import { GList } from '#ui/parts/GList';

export type RewardState = 'locked' | 'claimable' | 'claimed';

/** Sets the controllers that show a reward's state. Panels use the same page names in different orders. */
function showRewardState(row: GComponent, state: RewardState): void {
  const pages = row.controllers.find(({ pageNames }) => pageNames.includes(state));
  if (pages) pages.selectedPage = state;
}
/** What a row brings, in its first list, and whether it was claimed. */
export function showReward(row: GComponent, rewards: string | readonly ItemData[], state?: RewardState): void {
  const list = [...row.members()].find((each) => each instanceof GList);
  if (list) list.data = typeof rewards === 'string' ? RewardUtil.parseConsumeToItemDatas(rewards) : rewards;
  if (state) showRewardState(row, state);
}

/** Can only be pressed while there is something to claim. */
export class ClaimButton extends GButton {
  set rewardState(state: RewardState) {
    showRewardState(this, state);
    this.touchable = state === 'claimable';
  }
}
