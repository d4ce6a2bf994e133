import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { ItemData } from '#rules/items/ItemData';
import { EvocationUtil } from '#rules/summon/EvocationUtil';
import type { EvocationRewardBoxView as Fields } from '#ui/fields/Evocation';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { Chest } from './poolCells';

/** The contents of a chest, with a button to open it. */
export class EvocationRewardBoxView extends BaseWindow<Fields> {
  private chest!: Chest;

  constructor() {
    super(PackNameEnum.Evocation, 'EvocationRewardBoxView');
  }
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, () => {
      const { pool, stage } = this.chest;
      if (this.isReady) GameProxy.evocation.getEliteSummonReward(pool.id, stage);
      this.close();
    });
  }
  private get isReady(): boolean {
    const { pool, stage } = this.chest;
    return EvocationUtil.getCanGetRewardByTypeAndIndex(pool.id, stage, pool.stageRewardsList[stage - 1]!.draws);
  }
  override updateAll(chest: Chest): void {
    this.chest = chest;
    const row = chest.pool.stageRewardsList[chest.stage - 1]!;
    this.view.txt_title.text = `${row.draws}${Lang.get('抽宝箱')}`;
    this.view.rewardBaseItem.itemData = new ItemData(row.id, row.count);
    this.view.btn_ok.title = Lang.get(this.isReady ? '领取' : '确定');
  }
}
