/*
 * Draws the TianJie chapter list, two chapters to a row. The list item splits its pair between two
 * chapter items, and each of those reads its progress from Cache.tianJie when it gets its data. A
 * click then either raises the event that opens a section or rolls a notice saying what is still
 * lacking.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { CopyTianJieRow } from '#core/tables/t_copy_tian_jie';
import { StringUtil } from '#core/values/StringUtil';
import type { PointerEvent2D } from '#engine/stage/Stage';
import type { TianJieChapterItem as Fields, TianJieChapterListItem as RowFields } from '#ui/fields/TianJie';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import type { ChapterPair } from '../TianJieCache';

/** The last chapter: no line leads on from it. */
const END = 25;
/**
 * Also the length of PATHS, since both are picked by the chapter modulo this number.
 */
const PICTURES = 4;
/** The line to the next chapter, by the chapter's place in the winding path. */
const PATHS = ['pathLine2', 'pathLine', 'pathLine2', 'pathLine3'] as const;

export class TianJieChapterItem extends ListRenderer<CopyTianJieRow, Fields> {
  get chapter(): number {
    return this.getData()?.chapter ?? 0;
  }
  override initOptUI(): void {
    this.on('click', this, this.open);
    this.view.btn_reward.on('click', this, (event: PointerEvent2D) => {
      // Keeps the click from also reaching the item's own handler, which would open the chapter.
      event.stopped = true;
      ViewManager.showView(ModuleType.TianJie, PanelType.TianJieChapterRewardWindow, this.getData()!);
    });
  }
  /**
   * Undefined hides the item and makes it untouchable, so open can rely on having data.
   */
  override setData(first: CopyTianJieRow | undefined): void {
    super.setData(first);
    this.visible = this.touchable = !!first;
    if (!first) return;
    const { chapter } = first;
    const { view } = this;
    view.c_enable.selectedPage = Cache.tianJie.isChapterEnable(chapter) ? 'unlocked' : 'locked';
    // The end is checked first, because 25 % 4 is 1 and would otherwise draw pathLine.
    view.c_line.selectedPage = chapter === END ? 'endPath' : PATHS[chapter % PICTURES]!;
    view.txt_name.text = Lang.get('第{0}章', StringUtil.getChineseNum(chapter));
    view.txt_star.text = `x${Cache.tianJie.getChapterStar(chapter)}`;
    // Pictures count from 1, so a remainder of 0 becomes 4: chapter 4 shows chapter_4.png, chapter
    // 5 shows chapter_1.png.
    const picture = chapter % PICTURES || PICTURES;
    view.loader_chapter.url = URLManager.getImgUrl(`chapter_${picture}.png`, PackNameEnum.TianJie);
  }
  private open(): void {
    const { chapter } = this;
    const { tianJie } = Cache;
    if (tianJie.isChapterEnable(chapter)) {
      // The chapter in progress opens at its current section, any other enabled one at section 1.
      const section = chapter === tianJie.chapter ? tianJie.section : 1;
      Dispatcher.raise(LocalEventName.TianJieOpenSectionView, chapter, section);
      return;
    }
    // with enough stars it still waits for the last section
    const asked = this.getData()!.openConditionList.find((each) => tianJie.getChapterStar(each.chapter) < each.stars);
    notices.roll(
      asked
        ? Lang.get('第{0}章达到{1}星后开启', StringUtil.getChineseNum(asked.chapter), asked.stars)
        : Lang.get('请先通过前一个章'),
    );
  }
}

export class TianJieChapterListItem extends ListRenderer<ChapterPair, RowFields> {
  override setData(pair: ChapterPair): void {
    super.setData(pair);
    const { item_1, item_2 } = this.view;
    item_1.setData(pair[0]);
    item_2.setData(pair[1]);
  }
}
