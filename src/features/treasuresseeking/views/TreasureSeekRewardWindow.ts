/*
 * Shows what a draw has won and, in a second window, the chance of each prize. The first window
 * gets its items as an argument and repeats the last draw with the type and cost that the page
 * left in Cache.treasureSeek; the page hears the answer and opens the window anew. The second
 * takes no argument: it reads the box of the current page from the same cache and turns the
 * remaining counts into chances.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import type { SItems } from '#protocol/lottery';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import type {
  TreasureSeekRewardListWindow as OddsFields,
  TreasureSeekRewardListItem as RowFields,
  TreasureSeekRewardWindow as WonFields,
} from '#ui/fields/TreasuresSeeking';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { REST } from '#ui/parts/secondTap';
import { BaseWindow } from '#ui/views/BaseWindow';
import { enlargeFew } from '#widgets/cells/enlargeFew';
import { canPay } from '../canPay';

/** The prizes of a draw, with a button to draw the same number again. */
export class TreasureSeekRewardWindow extends BaseWindow<WonFields> {
  constructor() {
    super(PackNameEnum.TreasuresSeeking, 'TreasureSeekRewardWindow');
  }
  override initOptUI(): void {
    this.loadBg('get_items_bg.png', 'loader_bg', PackNameEnum.Common);
    this.ui3dEffect.addEffect3d('UI_hdwp_01', this.view.scene);
    this.view.list_item.animateType = ListAnimation.ScaleIn;
    this.view.btn_ok.onClick(this, () => this.close());
    // the next prizes take the place of these
    this.view.btn_again.pause = REST;
    this.view.btn_again.onClick(this, this.doAgain);
  }
  /** Pays as much as the last draw. The page shows the new prizes. */
  doAgain(): void {
    const { curDrawType, curDrawConsume } = Cache.treasureSeek;
    if (!curDrawType) return;
    const [id, count] = curDrawConsume;
    // When the item runs short the window closes first; canPay is still asked and decides whether
    // a request is sent.
    if (!ItemUtil.isEnough(id, count)) this.close();
    // The list holds the prizes and one entry of points, so 11 entries ask for 10 draws.
    if (canPay(id, count)) GameProxy.treasure.draw(curDrawType, this.view.list_item.numItems - 1);
  }
  /** Points come last. */
  override updateAll(items: readonly ItemData[]): void {
    const { list_item: list, btn_again } = this.view;
    btn_again.title = Lang.get('再来{0}次', items.length - 1);
    list.data = items;
    enlargeFew(list, items.length);
    list.scrollToView(0);
    list.doAnimateShow();
    AudioManager.playUISound('get_reward');
  }
}

interface Line {
  id: number;
  chance: number;
}
export class TreasureSeekRewardListItem extends ListRenderer<Line, RowFields> {
  override setData(line: Line): void {
    super.setData(line);
    this.view.itemName.text = new ItemData(line.id).name;
    this.view.rate.text = `${(line.chance * 100).toFixed(2)}%`;
  }
}
/** The chance of each prize with what is left in the box; equal items are listed once. */
export class TreasureSeekRewardListWindow extends BaseWindow<OddsFields> {
  constructor() {
    super(PackNameEnum.TreasuresSeeking, 'TreasureSeekRewardListWindow');
  }
  override updateAll(): void {
    const { curType: type, lotterItem } = Cache.treasureSeek;
    // Without a current type or its box the list stays as it is.
    const box = type && lotterItem[type];
    if (box) this.view.rewardList.data = this.mergeData(box);
  }
  private mergeData({ itemGroup, remainItemNum }: SItems): Line[] {
    const chances = new Map<number, number>();
    // Slots with the same item add up: with 50 left in the box, remains of 3 and 2 give 0.06 +
    // 0.04 = 0.1, shown as 10.00%. The lower bound of 1 avoids a division by zero when the box is
    // empty.
    for (const { id, remain } of Object.values(itemGroup))
      chances.set(id, (chances.get(id) ?? 0) + remain / Math.max(1, remainItemNum));
    return [...chances].sort(([a], [b]) => a - b).map(([id, chance]) => ({ id, chance }));
  }
}
