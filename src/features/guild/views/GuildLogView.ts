/*
 * Shows the guild's log, newest entry first, with a date line above each day and a combo box that
 * narrows it by kind. `updateAll` requests the log, the reply is kept in `entries`, and `list`
 * rebuilds the rows from it, so changing the filter needs no new request. Date lines and entries
 * share one list and one cell class, which tells them apart by type.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SGuildRecord } from '#protocol/guild';
import { LogKind } from '#rules/guild/LogKind';
import type { GuildLogCell as CellFields, GuildLogViewUI as Fields } from '#ui/fields/Guild';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { checkTagList } from '#widgets/chat/markup';

/** An entry of the log, or the date above the entries of a day. */
type Row = SGuildRecord | string;
/**
 * Each filter names the one kind it hides, not the kind it shows. `null` equals no entry's type,
 * so that filter keeps them all.
 */
const FILTERS: [label: string, leavesOut: number | null][] = [
  ['所有消息', null],
  ['联盟活跃记录', LogKind.Members],
  ['人员管理信息', LogKind.Work],
];

/** The entries, newest first, with the date above each day. */
function withDays(entries: readonly SGuildRecord[]): Row[] {
  // The date of the entry handled before. It works because the entries are already sorted: times
  // on 05-02, 05-02 and 05-01 give the rows 05-02, entry, entry, 05-01, entry.
  let last = '';
  return entries
    .toSorted((a, b) => b.updateTime - a.updateTime)
    .flatMap((entry) => {
      const day = DateUtil.format('MM-dd', entry.updateTime);
      const isNew = day !== last;
      last = day;
      return isNew ? [day, entry] : [entry];
    });
}

export class GuildLogCell extends ListRenderer<Row, CellFields> {
  override setData(row: Row): void {
    super.setData(row);
    const { c_isDate, timeTxt, contentTxt } = this.view;
    // A string row is a date line: it goes into `timeTxt` as it is, and the content is emptied
    // because the cell may have shown an entry before.
    const isDay = typeof row === 'string';
    c_isDate.selectedPage = isDay ? 'yes' : 'no';
    timeTxt.text = isDay ? row : DateUtil.format('HH:mm', row.updateTime);
    // links in these texts can't be pressed
    contentTxt.text = isDay ? '' : checkTagList(row.content).replace(/href='[^']*'/g, '');
  }
}

export class GuildLogView extends BaseWindow<Fields> {
  private entries: SGuildRecord[] = [];

  constructor() {
    super(PackNameEnum.Guild, 'GuildLogViewUI');
  }
  override initOptUI(): void {
    this.view.comboBox.items = FILTERS.map(([label]) => Lang.get(label));
    this.view.comboBox.selectedIndex = 0;
    this.view.comboBox.on('changed', this, this.list);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.GetGuildLogSuccess, this, (entries) => {
      this.entries = entries;
      this.view.comboBox.selectedIndex = 0;
      this.list();
    });
  }
  override updateAll(): void {
    GameProxy.guild.getGuildLog();
  }
  private list(): void {
    const leavesOut = FILTERS[this.view.comboBox.selectedIndex]?.[1];
    // Filtering comes before the dates are added, so a day whose entries are all hidden gets no
    // date line.
    this.view.list_log.setVirtualData(withDays(this.entries.filter(({ type }) => type !== leavesOut)));
  }
}
