/*
 * Puts the question with its terms, keeps the weapon's id from updateAll, and sends the request
 * when the second button is clicked; the first button just closes.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import type { HeroAlert as Fields } from '#ui/fields/Common';
import { BaseWindow } from '#ui/views/BaseWindow';
import { LayerManager } from '#ui/views/LayerManager';
import { ToolTipManager } from '../tooltips/ToolTipManager';

const COST =
  '您是否要重铸该魔能武器，重铸后返还所有已使用的50%升级材料，其中升星道具只返还对应的专属魔能武器，不返还百变武器';

/** Asks before a MoNeng weapon loses its levels. */
export class HeroAlert extends BaseWindow<Fields> {
  private weapon = 0;

  constructor() {
    super(PackNameEnum.Common, 'HeroAlert', null, LayerManager.UI_Tips);
  }
  override initOptUI(): void {
    this.view.btn_1.onClick(this, this.close);
    this.view.btn_2.onClick(this, this.recast);
  }
  override updateAll(weapon: number): void {
    this.weapon = weapon;
    this.view.txt_tip.text = Lang.get(COST);
  }
  private recast(): void {
    // The request goes out without waiting for an answer here. An open tooltip is hidden along
    // with this window.
    GameProxy.hero.resetMoNengEquip(this.weapon);
    ToolTipManager.hide();
    this.close();
  }
}
