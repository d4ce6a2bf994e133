/*
 * Lists the floors that carry a target reward, with progress and a button to claim each. The state
 * from the cache decides a row's colour, caption, button and place in the list. A claim only sends
 * the request; the rows change when the server's reward update makes the window draw itself again.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { CopyTowerRow } from '#core/tables/t_copy_tower';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { TrialTowerTargetWindow as Fields, TrialTowerTargetItem as ItemFields } from '#ui/fields/TrialTower';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/**
 * The keys have to match the states that stateOf returns.
 */
const CAPTIONS = { claimable: '领 取', pending: '未达成', claimed: '已领取' };
/**
 * Claimable rewards come first and claimed ones last. A state missing here would get index -1 and
 * move to the very top.
 */
const ORDER = ['claimable', 'pending', 'claimed'];

export class TrialTowerTargetItem extends ListRenderer<CopyTowerRow, ItemFields> {
  override initOptUI(): void {
    this.view.btn_get.onClick(this, () => GameProxy.trailTower.getTargetReward(this.getData()!.floor));
  }
  override setData(row: CopyTowerRow): void {
    super.setData(row);
    const { txt_floor, rewardList, btn_get } = this.view;
    const { trailTower } = Cache;
    const state = trailTower.stateOf(row);
    const color = state === 'pending' ? Color.Red : Color.Color_12;
    // With 12 floors passed and a target of 20 this reads 12/20, with the 12 in red until the
    // target is reached.
    const done = `<font color='${color}'>${trailTower.passLayer}</font>/${row.floor}`;
    txt_floor.text = `${Lang.get('通关')}${row.floor}${Lang.get('层')}<br>(${done})`;
    rewardList.data = RewardUtil.parseConsumeToItemDatas(row.targetRewards);
    btn_get.enabled = state === 'claimable';
    btn_get.title = Lang.get(CAPTIONS[state]);
    RedTipUtil.setCompRedTip(btn_get, state === 'claimable');
  }
}

/** Rewards for reaching certain floors. */
export class TrialTowerTargetWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.TrialTower, 'TrialTowerTargetWindow');
  }
  override initOptUI(): void {
    this.loadBg('targetBg.jpg', 'targetBg');
    this.view.rewardList.animateType = ListAnimation.FadeIn;
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.TrailTowerTargetRewardUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    const { trailTower } = Cache;
    // Without both pieces of information the states are not known yet, so the list stays as it is.
    if (!trailTower.baseInfo || !trailTower.targetRewardInfo) return;
    const place = (row: CopyTowerRow): number => ORDER.indexOf(trailTower.stateOf(row));
    // toSorted works on a copy, which matters because TrialTowerModule takes the last entry of
    // targets as the final goal. The sort is stable, so rows of equal state keep their order from
    // the cache.
    this.view.rewardList.setVirtualData(trailTower.targets.toSorted((a, b) => place(a) - place(b)));
    this.view.rewardList.doAnimateShow();
  }
}
