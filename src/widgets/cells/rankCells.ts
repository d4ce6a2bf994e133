/*
 * Shows the first three places of a ranking, whichever of three record classes it uses. The panel
 * gives its list the type as extra data and the rows as data; an item passes both to `placeOf`,
 * which reduces them to a name, a detail and a rank.
 */
import { Lang } from '#core/config/Lang';
import { StringUtil } from '#core/values/StringUtil';
import { SPlayerRankInfo } from '#protocol/pvp';
import { TToplist } from '#protocol/toplist';
import { SPlayerTowerPass } from '#protocol/tower';
import { Toplist } from '#rules/ranks/Toplist';
import type { Rank3Panel as Fields, Rank3Item as ItemFields } from '#ui/fields/Common';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';

type Ranked = TToplist | SPlayerTowerPass | SPlayerRankInfo | null | undefined;
interface Place {
  name: string;
  detail: string;
  rank: number;
}

/** Each ranking has records of its own. */
function placeOf(type: number, row: Ranked, index: number): Place {
  // Type and record class must both fit. A row that matches no pair, an absent one included, ends
  // as the vacant place at the bottom.
  if (type === Toplist.Trail && row instanceof TToplist)
    return { name: row.property1, detail: row.value + Lang.get('关'), rank: row.rank };
  // The rank comes from the position here, so the rows must arrive in order: index 2 becomes place
  // 3.
  if (type === Toplist.TrialTower && row instanceof SPlayerTowerPass)
    return { name: row.name, detail: String(row.pass), rank: index + 1 };
  if (type === Toplist.Guild && row instanceof SPlayerRankInfo) {
    const { miniPlayer, extra, rank } = row;
    return { name: miniPlayer.name, detail: Lang.get('伤害:<br>{0}', StringUtil.formatNumber3(extra)), rank };
  }
  return { name: Lang.get('虚位以待'), detail: '', rank: index + 1 };
}

export class Rank3Item extends ListRenderer<Ranked, ItemFields> {
  override setData(row: Ranked, index = 0, _length = 0, type = 0): void {
    super.setData(row);
    const { name, detail, rank } = placeOf(type, row, index);
    this.title = name;
    this.view.txt_ext.text = detail;
    this.view.c_rank.selectedIndex = rank;
  }
}

/** The best three of a ranking, and the way to all others. */
export class Rank3Panel extends BaseComponent<Fields> {
  updateRanks(type: Toplist, rows: readonly Ranked[]): void {
    this.view.list_rank.extData = type;
    // There are three entries however short the ranking is. With a single record the other two are
    // undefined and appear as vacant places 2 and 3.
    this.view.list_rank.data = [0, 1, 2].map((place) => rows[place]);
  }
  onClick(caller: unknown, opened: () => void): void {
    this.view.btn_view.onClick(caller, opened);
    this.view.loader_click.on('click', caller, opened);
  }
}
