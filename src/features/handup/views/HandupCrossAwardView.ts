/*
 * Lists the campaign's clear rewards and lets the player claim one or go and fight for it. The
 * window joins every configured reward with the claimed ids in Cache.handup and a shared goFight
 * callback, and the cells turn that into text, items and a page. A claim only sends a request; the
 * rows change when HandupPassRewardInfo arrives and updateAll builds the list again.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { type ClearReward, getCrossAwardList } from '#rules/campaign/CheckpointConfig';
import { CopyType } from '#rules/copies/CopyType';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { CrossAwardCell as CellFields, Main as Fields, CrossAwardItem as ItemFields } from '#ui/fields/CrossAward';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { fightBoss } from '../fightBoss';

interface Entry extends ClearReward {
  isGet: boolean;
  goFight(): void;
}

export class CrossAwardItem extends ListRenderer<ItemData, ItemFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    const { baseItem } = this.view;
    baseItem.itemData = item;
  }
}

export class CrossAwardCell extends ListRenderer<Entry, CellFields> {
  override initOptUI(): void {
    const { btn_getReward, btn_alreadyTaken, btn_goFight } = this.view;
    btn_getReward.onClick(this, () => GameProxy.handup.getPassReward(this.getData()!.id));
    btn_alreadyTaken.onClick(this, () => notices.roll(Lang.get('您已经获得过此奖励')));
    btn_goFight.onClick(this, () => {
      const { id, goFight } = this.getData()!;
      // Only the checkpoint the party is at can be fought from here; any other id just gets a
      // notice.
      if (id === Cache.handup.id) goFight();
      else notices.roll(Lang.get('您还不能挑战此关卡'));
    });
  }
  override setData(entry: Entry): void {
    super.setData(entry);
    const { view } = this;
    // The party stands at the first checkpoint it has not cleared: at id 21 the count is 20, so a
    // reward for 20 can be claimed, while one for 25 shows 20/25 and stays locked.
    const cleared = Cache.handup.id - 1;
    view.txt_progress.text = `${Lang.get('通关')}${entry.id} (${cleared}/${entry.id})`;
    view.list_rewardItems.data = RewardUtil.parseConsumeToItemDatas(entry.reward);
    // The claimed test has to come first, since a claimed reward also meets cleared >= entry.id
    // and would be offered again.
    view.c.selectedPage = entry.isGet ? 'claimed' : cleared >= entry.id ? 'claimable' : 'locked';
  }
}

/** Rewards for reaching checkpoints of the campaign, each given once. */
export class HandupCrossAwardView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.CrossAward, 'Main');
  }
  override initOptUI(): void {
    this.loadBg('banner.jpg', 'loader_banner');
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.HandupPassRewardInfo, this, this.updateAll);
  }
  override updateAll(): void {
    const goFight = (): void => {
      this.close();
      if (Cache.copy.isInCopyByType(CopyType.MainLine)) notices.roll(Lang.get('已经在当前副本'));
      else fightBoss();
    };
    const { passRewardInfo } = Cache.handup;
    const entries = getCrossAwardList().map((each) => ({ ...each, goFight, isGet: passRewardInfo.includes(each.id) }));
    const { list_clearRewards: list } = this.view;
    // Unclaimed rewards come first; within both groups the order of the configuration is kept.
    list.setVirtualData([...entries.filter(({ isGet }) => !isGet), ...entries.filter(({ isGet }) => isGet)]);
    list.scrollToView(0);
    this.keepStill(list);
  }
}
