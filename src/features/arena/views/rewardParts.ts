/*
 * Draws the parts of the arena page that deal with rewards: the items for the present place, the
 * chests for numbers of fights, and the bar beneath them. A chest takes its state from the arena
 * cache, and a click on it may send a claim before it opens the view of its contents. The bar
 * turns a number of fights into a width by way of SECTIONS, whose parts differ in how many fights
 * they cover.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { ArenaRewardRow } from '#core/tables/t_arena_reward';
import { Color } from '#core/values/Color';
import { root } from '#engine/interface/GRoot';
import { GameProxy } from '#net/GameProxy';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { ArenaProgressBar as BarFields, ArenaIndexCountRewardItem as CountFields } from '#ui/fields/Arena';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/** One item of the reward for the present place. */
export class ArenaIndexRankRewardItem extends ListRenderer<ItemData> {
  override setData(item: ItemData): void {
    super.setData(item);
    if (!item) return;
    this.icon = item.getIconRes();
    this.title = HtmlUtil.addColor(`+${item.itemAmount}`, Color.Green);
  }
}

/**
 * So many neighbouring chests share a picture before the next one is used.
 */
const CHESTS_ALIKE = 3;
const LEFT = 20;
/**
 * Distance from one chest's view to the next: the chest at index 4 opens its view at x = 20 + 80 *
 * 4 = 340.
 */
const STEP = 80;
const FROM_BOTTOM = 380;

/** The chest for a number of fights in the season. */
export class ArenaIndexCountRewardItem extends ListRenderer<ArenaRewardRow, CountFields> {
  override initOptUI(): void {
    this.onClick(this, this.open);
  }
  override setData(row: ArenaRewardRow, index = 0): void {
    super.setData(row, index);
    if (!row) return;
    const { arena } = Cache;
    this.title = row.count + Lang.get('次');
    // The first item of the reward stands for the whole chest; without one the icon is cleared.
    this.icon = RewardUtil.parseConsumeToItemDatas(row.reward)[0]?.getIconRes() ?? '';
    this.view.c_get.selectedPage = arena.isGetedCountReward(row.count) ? 'claimed' : 'open';
    // Indexes 0 to 2 give picture 1, 3 to 5 give 2, and from 6 on it stays at 3, because min caps
    // the step at 2.
    this.view.c_icon.selectedIndex = 1 + Math.min(2, Math.floor(index / CHESTS_ALIKE));
    RedTipUtil.setCompRedTip(this, arena.isCanGetCountReward(row.count));
  }
  private open(): void {
    const { count, reward } = this.getData()!;
    // The claim is sent only for a reward that is ready. The view opens in either case, so a click
    // on another chest just shows what is in it.
    if (Cache.arena.isCanGetCountReward(count)) GameProxy.arena.getChallengeCountReward(count);
    ViewManager.showView(ModuleType.Arena, PanelType.ArenaCountRewardView, {
      x: LEFT + STEP * this.itemIndex,
      y: root.height - FROM_BOTTOM,
      rewards: RewardUtil.parseConsumeToItemDatas(reward),
    });
  }
}

/** The number of fights at which each part of the bar ends, and the length of that part. */
const SECTIONS = [
  [10, 30],
  [20, 100],
  [35, 100],
  [50, 100],
  [70, 100],
  [90, 100],
  [120, 100],
] as const;

/** The number of fights in the season, as a bar under the chests. */
export class ArenaProgressBar extends BaseComponent<BarFields> {
  /**
   * Adds up the full parts before the one reached, then a share of that part. For 25 fights the
   * part ending at 35 is reached: 30 + 100 lie before it, and (25 - 20) / (35 - 20) of 100 adds
   * about 33, so the mask is about 163 wide.
   */
  set value(value: number) {
    this.title = String(value);
    const reached = SECTIONS.findIndex(([end]) => value <= end);
    // Beyond the last end findIndex gives -1, and the last part is used.
    const at = reached < 0 ? SECTIONS.length - 1 : reached;
    const [end, width] = SECTIONS[at]!;
    // The first part has none before it and starts at 0.
    const start = SECTIONS[at - 1]?.[0] ?? 0;
    const before = SECTIONS.slice(0, at).reduce((sum, [, each]) => sum + each, 0);
    this.view.com_bar.mask.width = before + ((value - start) / (end - start)) * width;
  }
}

export class TabArenaItem extends ListRenderer {}
export class TabChampionItem extends ListRenderer {}
