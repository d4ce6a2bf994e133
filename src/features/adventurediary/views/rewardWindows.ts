/*
 * Lists the diary's level rewards and recharge rewards in two windows that share one base class.
 * Each subclass names its list and turns its cache rows into Reward objects; the base fills the
 * list, scrolls it and repeats this whenever diary info arrives. Rows are drawn from the Reward
 * alone, and a click runs the claim function it carries, which sends the request.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  AdventureDiaryRewardItem as CellFields,
  AdventureDiaryLevelRewardWindow as LevelFields,
  AdventureDiaryRechargeRewardWindow as RechargeFields,
} from '#ui/fields/AdventureDiary';
import type { GList } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { RewardState } from '#widgets/cells/rewardCells';

/**
 * Common shape for both kinds of reward. The claim closure holds the right request and id, so the
 * row class needn't know which kind it shows.
 */
interface Reward {
  text: string;
  rewards: string;
  state: RewardState;
  claim: () => void;
}

export class AdventureDiaryRewardItem extends ListRenderer<Reward, CellFields> {
  override initOptUI(): void {
    this.view.receiveBtn.onClick(this, () => this.getData()!.claim());
  }
  override setData(reward: Reward): void {
    super.setData(reward);
    const { view } = this;
    view.intrTxt.text = reward.text;
    view.itemlist.data = RewardUtil.parseConsumeToItemDatas(reward.rewards);
    view.c_state.selectedPage = reward.state;
    // The button reacts only while the reward can be claimed, so a locked or claimed row can't
    // send a request.
    view.receiveBtn.touchable = reward.state === 'claimable';
  }
}

/** All rewards of a kind, scrolled to the first one that wasn't claimed. */
abstract class RewardListWindow<Fields extends object> extends BaseWindow<Fields> {
  protected abstract readonly list: GList;
  protected abstract rewards(): Reward[];

  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.AdventureDiaryInfo, this, this.updateAll);
  }
  override updateAll(): void {
    const rewards = this.rewards();
    // Gives -1 when everything is claimed, and the scroll below then goes to the last row. For
    // claimed, claimed, claimable, locked the result is 2.
    const left = rewards.findIndex(({ state }) => state !== 'claimed');
    this.list.setVirtualData(rewards);
    // The list has to hold the new data before it can scroll to a row. An empty list is skipped,
    // since its last index would be -1.
    if (rewards.length) this.list.scrollToView(left < 0 ? rewards.length - 1 : left, false, true);
  }
}

export class AdventureDiaryLevelRewardWindow extends RewardListWindow<LevelFields> {
  constructor() {
    super(PackNameEnum.AdventureDiary, 'AdventureDiaryLevelRewardWindow');
  }
  /**
   * A getter, so the view is looked up at the time of use and not during construction.
   */
  protected get list(): GList {
    return this.view.list_levelRewards;
  }
  protected rewards(): Reward[] {
    const diary = Cache.adventureDiary;
    return diary.levelRows.map((row) => ({
      text: Lang.get('冒险日记达到{0}级', row.level),
      rewards: row.rewards,
      state: diary.levelState(row),
      // activeId is read from the cache on click, not when the row was built, so the request
      // carries the current activity.
      claim: () => GameProxy.adventureDiary.getLevelReward(diary.activeId, row.id),
    }));
  }
}

export class AdventureDiaryRechargeRewardWindow extends RewardListWindow<RechargeFields> {
  constructor() {
    super(PackNameEnum.AdventureDiary, 'AdventureDiaryRechargeRewardWindow');
  }
  protected get list(): GList {
    return this.view.list_rechargeRewards;
  }
  protected rewards(): Reward[] {
    const diary = Cache.adventureDiary;
    return diary.rechargeRows.map((row) => ({
      text: row.title,
      rewards: row.rewards,
      state: diary.rechargeState(row),
      // Recharge rewards are claimed by giftId, whereas level rewards use the row's id.
      claim: () => GameProxy.adventureDiary.getRechargeReward(diary.activeId, row.giftId),
    }));
  }
}
