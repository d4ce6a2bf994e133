/*
 * Shows one chest and claims it. The chest comes in through updateAll and is kept, and both the
 * button's title and its press ask isReady about it. numberOf turns the chest's place in the list
 * into the number that the rules and the request use.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { EvocationUtil } from '#rules/summon/EvocationUtil';
import type { EvocationRewardBoxView as Fields } from '#ui/fields/Evocation';
import { BaseWindow } from '#ui/views/BaseWindow';
import { type Chest, numberOf } from './poolCells';

/** The contents of a chest, with a button to open it. */
export class EvocationRewardBoxView extends BaseWindow<Fields> {
  private chest!: Chest;

  constructor() {
    super(PackNameEnum.Evocation, 'EvocationRewardBoxView');
  }
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, () => {
      // Readiness is asked again at the press, so the title set earlier doesn't decide. A chest
      // that isn't ready sends nothing and the window just closes.
      if (this.isReady) GameProxy.evocation.getEliteSummonReward(this.chest.id, numberOf(this.chest));
      this.close();
    });
  }
  private get isReady(): boolean {
    const { id, stage } = this.chest;
    return EvocationUtil.getCanGetRewardByTypeAndIndex(id, numberOf(this.chest), stage);
  }
  override updateAll(chest: Chest): void {
    this.chest = chest;
    this.view.txt_title.text = chest.stage + Lang.get('抽宝箱');
    this.view.rewardBaseItem.itemData = chest.item;
    this.view.btn_ok.title = Lang.get(this.isReady ? '领取' : '确定');
  }
}
