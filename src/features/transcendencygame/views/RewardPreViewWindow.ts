/*
 * Shows the grade rewards on two tabs that share one list. The window turns the tab number into a
 * filtered, sorted set of grade rows and a flag in extData, and each row uses that flag to choose
 * between the two reward columns of its grade.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type GradematchGradeRow, gradematchGradeTable } from '#core/tables/t_gradematch_grade';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { RewardPreViewWindow as Fields, RewardProviewItem as RowFields } from '#ui/fields/TranscendencyGame';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { gradePicture } from '../TranscendencyGameCache';

/**
 * Label and explanation of each tab. The place in this array is the tab number, and showTab treats
 * 0 as the first-time rewards, so the order matters.
 */
const TABS = [
  ['首达奖励', '每个赛季首次提升对应段位可手动领取'],
  ['段位奖励', '分别在上、下结束后通过邮件发放'],
] as const;

/** A grade with its rewards: once for reaching it, or after each half of the season. */
export class RewardProviewItem extends ListRenderer<GradematchGradeRow, RowFields> {
  override setData(row: GradematchGradeRow, _index?: number, _length?: number, isFirst?: unknown): void {
    super.setData(row);
    const { list_reward, loader_rank, txt_rank } = this.view;
    list_reward.data = RewardUtil.parseConsumeToItemDatas(isFirst ? row.firstReward : row.reward);
    loader_rank.url = gradePicture(row);
    txt_rank.text = row.name;
  }
}

/** The rewards of all grades. */
export class RewardPreViewWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.TranscendencyGame, 'RewardPreViewWindow');
  }
  override initOptUI(): void {
    const { list_tab } = this.view;
    list_tab.data = TABS.map(([text]) => ({ text: Lang.get(text) }));
    list_tab.on('clickItem', this, () => this.showTab(list_tab.selectedIndex));
  }
  override updateAll(): void {
    // Marking the tab and filling the page are separate steps, since showTab otherwise runs on
    // clickItem.
    this.view.list_tab.setSelectedIndex(0);
    this.showTab(0);
    const row = Cache.transcendencyGame.gradeCfg;
    this.view.txt_myGrade.text = row ? `${Lang.get('当前你的段位为：')}${row.name}` : '';
  }
  private showTab(tab: number): void {
    const { txt_tabTitle, list_reward } = this.view;
    txt_tabTitle.text = Lang.get(TABS[tab]![1]);
    list_reward.extData = tab === 0;
    // On tab 0 only grades with a first reward pass; on tab 1 the number itself is truthy and lets
    // all through. The highest id comes first, and toSorted leaves the array it is called on in
    // its order.
    list_reward.setVirtualData(
      gradematchGradeTable
        .all()
        .filter(({ firstReward }) => tab || firstReward)
        .toSorted((a, b) => b.id - a.id),
    );
    // Both tabs use this list, so the place scrolled to on the former tab is dropped.
    list_reward.scrollToView(0);
  }
}
