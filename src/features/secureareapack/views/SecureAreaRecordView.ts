/*
 * Turns the guild store's log into lines of text for a virtual list. The window flattens the
 * cached entries with linesOf, hands the lines to list_log and scrolls to the last one, and it
 * does so again on each updateGuildPackItem event. The cell then writes a line as a head, an item
 * or both, so how entries are split is decided before any cell sees them.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import { NetEventName } from '#net/NetEventName';
import type { SGuildItemRecord } from '#protocol/guild';
import { StoreDeed } from '#rules/guild/guildStore';
import type { ItemData } from '#rules/items/ItemData';
import type { SecureAreaRecordCell as CellFields, SecureAreaRecordView as Fields } from '#ui/fields/SecureAreaCopy';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { sumsOf } from './sumsOf';

/** An entry of the log with its first item; further items have lines of their own. */
interface Line {
  move?: SGuildItemRecord;
  item?: ItemData;
}
const INDENT = '&nbsp;'.repeat(16);

/**
 * The raw records are counted here, not the summed items. Three records of the items 7, 7 and 9
 * give a head alone and then two item lines, while a single record shares its line with the head.
 */
function linesOf(move: SGuildItemRecord): Line[] {
  const items = sumsOf(move);
  return move.records.length === 1 ? [{ move, item: items[0] }] : [{ move }, ...items.map((item) => ({ item }))];
}
function headOf({ recordDt, playerName, oper }: SGuildItemRecord): string {
  const time = DateUtil.format('MM-dd HH:mm', recordDt);
  const name = HtmlUtil.color(HtmlUtil.toHtml(playerName), Color.Color_12);
  return `${time} ${name}${Lang.get(oper === StoreDeed.Donation ? '捐献了' : '兑换了')}`;
}

export class SecureAreaRecordCell extends ListRenderer<Line, CellFields> {
  override setData(line: Line): void {
    super.setData(line);
    if (!line) return;
    const { move, item } = line;
    // Stays undefined for a head without an item, and the text then ends after the head.
    const what =
      item && HtmlUtil.color(`${item.name}×${item.itemAmount}`, Color.getItemColor2(item.color) ?? '#ffffff');
    this.view.txt_time.text = (move ? headOf(move) : INDENT) + (what ?? '');
  }
}

/** The log of the guild's warehouse. */
export class SecureAreaRecordView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.SecureAreaCopy, 'SecureAreaRecordView');
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.updateGuildPackItem, this, this.updateAll);
  }
  override updateAll(): void {
    const lines = Cache.secureAreaPack.record.flatMap(linesOf);
    this.view.list_log.setVirtualData(lines);
    // An empty log would ask for line -1.
    if (lines.length) this.view.list_log.scrollToView(lines.length - 1);
  }
}
