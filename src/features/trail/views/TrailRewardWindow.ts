/*
 * Shows three kinds of trail rewards in one list. TABS pairs a label with a function that builds
 * the entries, and showTab calls that function on a click, so the rows follow the state of
 * Cache.trail at that moment. All three functions yield the same Entry shape, which lets
 * TrailRewardItem draw them without knowing the tab.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Color } from '#core/values/Color';
import { RewardUtil } from '#rules/items/RewardUtil';
import { Toplist } from '#rules/ranks/Toplist';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import type { TrailRewardWindow as Fields, TrailRewardItem as ItemFields } from '#ui/fields/Trail';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { TrailConfig } from '../TrailConfig';

interface Entry {
  title: string;
  note?: string;
  rewards: string;
}
/** Floors above the first one that is shown. */
const MORE = 10;

export class TrailRewardItem extends ListRenderer<Entry, ItemFields> {
  override setData(entry: Entry): void {
    super.setData(entry);
    this.title = entry.title;
    // Entries of the first two tabs have no note. Writing an empty text clears what the row may
    // still show from the third.
    this.view.txt_tip.text = entry.note ?? '';
    this.view.list_rewardItems.data = RewardUtil.parseConsumeToItemDatas(entry.rewards);
  }
}

const floorEntries = (): Entry[] => {
  const { nextFloor } = Cache.trail;
  return TrailConfig.getCfgsByFrom(nextFloor, MORE).map(({ floor, floorReward: rewards }) => ({
    title: floor === nextFloor ? Lang.get('当前关卡') : Lang.get('通关（第{0}关）', floor),
    rewards,
  }));
};
/**
 * Places 1 to 3 are named by firstRank alone. From 4 on both ends are named, so firstRank 4 with
 * lastRank 10 gives 第4-10名.
 */
const rankEntries = (): Entry[] =>
  ToplistConfig.getRewardCfgs(Toplist.Trail).map(({ firstRank, lastRank, rewards }) => ({
    title: firstRank <= 3 ? Lang.get('第{0}名', firstRank) : Lang.get('第{0}-{1}名', firstRank, lastRank),
    rewards,
  }));
const firstEntries = (): Entry[] => {
  const { trail } = Cache;
  // Floors above the record show the distance: with a record of 12, floor 20 says 8. A floor at or
  // below the record is reached, and the list of claimed floors tells taken from claimable.
  const noteOf = (floor: number): string => {
    if (floor > trail.currentMaxFloor)
      return Lang.get("<font color='{0}'>{1}关</font>后领取", Color.Green, floor - trail.currentMaxFloor);
    return Lang.get(trail.getGetedFirstRewardFloors().includes(floor) ? '已领取' : '可领取');
  };
  return TrailConfig.getFirstCfgsByFrom(trail.currentMaxFloor, MORE).map(({ floor, firstReward: rewards }) => ({
    title: Lang.get('首通奖励（第{0}关）', floor),
    note: noteOf(floor),
    rewards,
  }));
};
const TABS = [
  { text: '关卡奖励', entries: floorEntries },
  { text: '排名奖励', entries: rankEntries },
  { text: '首通奖励', entries: firstEntries },
];

/** The rewards of the next floors, by place in the ranking, and for new records. */
export class TrailRewardWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Trail, 'TrailRewardWindow');
  }
  override initOptUI(): void {
    const { list_type, list_reward } = this.view;
    list_reward.animateType = ListAnimation.ScaleIn;
    list_type.data = TABS.map(({ text }) => ({ text: Lang.get(text) }));
    list_type.on('clickItem', this, this.showTab);
  }
  override updateAll(): void {
    this.view.list_type.selectedIndex = 0;
  }
  private showTab(): void {
    const { list_type, list_reward, group_tip, c_reward } = this.view;
    const tab = TABS[list_type.selectedIndex];
    // Without a selection the index is -1, which finds no tab, and the list stays as it is.
    if (!tab) return;
    list_reward.data = tab.entries();
    c_reward.selectedIndex = 1;
    // The tabs share one list, so it goes back to the top; otherwise a new tab could open at the
    // old scroll position.
    list_reward.scrollToView(0);
    list_reward.doAnimateShow();
    // The tip belongs to the floor rewards, the tab at index 0.
    group_tip.visible = list_type.selectedIndex === 0;
  }
}
