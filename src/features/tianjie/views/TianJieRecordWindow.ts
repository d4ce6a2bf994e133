/*
 * Shows all prayer records, the newest first. The window sets extData on its list, and the row
 * takes that as isDated, which decides whether the date shows and how wide the row is.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import type { SSinglePrayerRecord } from '#protocol/tianjie';
import type { TianJieRecordWindow as Fields, TianJieRecordItem as ItemFields } from '#ui/fields/TianJie';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

const WIDTH = 400;
const WIDTH_WITH_DATE = 490;

/** What a player got for a prayer; some lists show the date, too. */
export class TianJieRecordItem extends ListRenderer<SSinglePrayerRecord, ItemFields> {
  override setData(prayer: SSinglePrayerRecord, _index?: number, _length?: number, isDated?: boolean): void {
    super.setData(prayer);
    this.view.txt_desc.text = prayer.content;
    this.view.txt_date.text = DateUtil.format('yyyy-MM-dd HH:mm:ss', prayer.time);
    this.view.c_date.selectedPage = isDated ? 'yes' : 'no';
    // Sets the width in both cases, so a row that was wide before doesn't stay so when it is
    // filled without a date.
    this.width = isDated ? WIDTH_WITH_DATE : WIDTH;
  }
}

export class TianJieRecordWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.TianJie, 'TianJieRecordWindow');
  }
  override initOptUI(): void {
    // Set once, ahead of the data, so that the rows of this list are dated.
    this.view.list_record.extData = true;
  }
  override updateAll(): void {
    GameProxy.tianJie.getPrayerRecord(0, (records) => {
      if (!this.isShow) return;
      const { list_record, txt_tip } = this.view;
      // toSorted leaves the received array as it was; times 5, 9, 7 are shown as 9, 7, 5.
      list_record.data = records.toSorted((a, b) => b.time - a.time);
      // An empty list has no first row to scroll to.
      if (records.length) list_record.scrollToView(0);
      txt_tip.visible = !records.length;
    });
  }
}
