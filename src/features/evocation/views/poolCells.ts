/*
 * Draws two kinds of list cells: tabs for pools and chests for numbers of draws. A tab shares one
 * text field between the dates of a dated pool and the countdown to the next free draw, so setData
 * settles which of them owns it. A chest passes its whole data on to the reward window when
 * clicked. Both kinds get their red dot anew with each setData.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { SummonPoolRow } from '#core/tables/t_summon_pool';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import type { ItemData } from '#rules/items/ItemData';
import { isDated } from '#rules/summon/draws';
import { EvocationUtil } from '#rules/summon/EvocationUtil';
import type { RewardBox as BoxFields, EvocationTabCell as CellFields } from '#ui/fields/Evocation';
import { countDown, stopCount } from '#ui/parts/countDown';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/** Month and day of a date. */
const dayOf = (text: string): string => Lang.get('{0}月{1}日', text.slice(5, 7), text.slice(8, 10));

export class EvocationTabCell extends ListRenderer<SummonPoolRow, CellFields> {
  override setData(pool: SummonPoolRow): void {
    super.setData(pool);
    const { view } = this;
    const part = (name: string): string => URLManager.getPkgResUrl(PackNameEnum.Evocation, `${name}_${pool.kind}`);
    view.back_img.url = part('back_icon');
    view.poolName.url = part('title_top');
    RedTipUtil.setCompRedTip(this, Cache.evocation.isListItemHaveRed(pool.id), { x: 270, y: 0 });
    const { txt_dates: text } = view;
    // A cell can be given another pool, and a countdown left running would write over the new
    // pool's text.
    stopCount(text);
    view.c_state.selectedPage = isDated(pool) ? 'timeLimit' : 'noTime';
    text.text = isDated(pool) ? `${dayOf(pool.openTime)}-${dayOf(pool.closeTime)}` : '';
    // Dated pools are left out, as their dates already fill the text. The others count down only
    // if they have free draws and the used check is true.
    const isUsed = !isDated(pool) && pool.freeDraws > 0 && EvocationUtil.getPoolFreeNumUsed(pool.id);
    view.loader_freeDrawStrip.url = isUsed ? part('dispart') : '';
    if (!isUsed) return;
    // The present time plus what remains of today is the moment the countdown runs to; when
    // nothing is left, the text is emptied.
    const midnight = ClockManager.inst.nowMillisecond + ClockManager.inst.todayRemainMillisecond;
    countDown(text, midnight, (left) => {
      text.text = left ? `${DateUtil.formatTime(left)}${Lang.get('后免费')}` : '';
    });
  }
}

export interface Chest {
  /** The pool. */
  id: number;
  /** The place in the list, from 1 for the highest. */
  index: number;
  /** The draws that it takes. */
  stage: number;
  item: ItemData;
}
/**
 * Places and numbers run in opposite directions: place 1 is number 5, and place 5 is number 1.
 * Another count of chests has to be changed here, or every number shifts.
 */
const CHESTS = 5;
/** The number of a chest, from 1 for the lowest. */
export const numberOf = ({ index }: Chest): number => CHESTS + 1 - index;

/** A chest for a number of draws. */
export class RewardBox extends ListRenderer<Chest, BoxFields> {
  override initOptUI(): void {
    this.on('click', this, () => {
      const chest = this.getData();
      if (chest) ViewManager.showView(ModuleType.EvocationMainView, PanelType.EvocationRewardBoxView, chest);
    });
  }
  override setData(chest: Chest): void {
    super.setData(chest);
    const { id, stage } = chest;
    const number = numberOf(chest);
    this.view.txt_count.text = String(stage);
    // The same check serves twice: with false as its last argument it decides the mark on the
    // chest, and with its default the red dot.
    this.view.img_got.visible = EvocationUtil.getCanGetRewardByTypeAndIndex(id, number, stage, false);
    RedTipUtil.setCompRedTip(this, EvocationUtil.getCanGetRewardByTypeAndIndex(id, number, stage));
  }
}
