import type { Controller } from '#engine/interface/Controller';
import type { GObject } from '#engine/interface/GObject';
import type { GTextField } from '#engine/interface/GTextField';

type Row = GObject & { getController(name: string): Controller | null; getChild(name: string): GObject | null };
/** Panels name the pages of a place; their order differs. */
const PAGES = ['none', 'first', 'second', 'third', 'number'];

/** Place of a row in a ranking, 0 for none, and whether it is the player's own. */
export function showRank(row: Row, rank: number, isOwn = false, text = String(rank)): void {
  const pages = row.getController('c_rank');
  if (pages) pages.selectedPage = PAGES[Math.min(rank, 4)]!;
  const place = (row.getChild('txt_rank') ?? row.getChild('txt_place')) as GTextField | null;
  if (place) place.text = rank ? text : '未上榜';
  const own = row.getController('c_my') ?? row.getController('c_isMyself');
  if (own) own.selectedIndex = isOwn ? 1 : 0;
}
