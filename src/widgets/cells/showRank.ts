import { Lang } from '#core/config/Lang';
import { dressShowTable } from '#core/tables/t_dress_show';
import type { GComponent } from '#engine/interface/GComponent';
import type { GTextField } from '#engine/interface/GTextField';
import type { SMiniPlayer } from '#protocol/cards';
import { DressType } from '#rules/player/DressType';
import type { HeroModel } from './HeroModel';

/** Pages for places. Panels have them in different orders, and some have one page for all numbers. */
const PAGES = ['none', 'first', 'second', 'third', 'number'];
const FIRST_NUMBER = 4;
/** What tells the player's own row from others is named differently, too. */
const OWN = ['c_my', 'c_isMyself', 'c_dark'];

/** Places that bring the same reward. */
interface Band {
  firstRank: number;
  lastRank: number;
}
export const bandText = ({ firstRank, lastRank }: Band): string => `${firstRank}-${lastRank}`;

/** Place of a row in a ranking, 0 for none, and whether it is the player's own. */
export function showRank(row: GComponent, rank: number, isOwn = false, text = String(rank)): void {
  const pages = row.getController('c_rank');
  if (pages) pages.selectedPage = PAGES[Math.min(rank, FIRST_NUMBER)]!;
  const place = row.getChild<GTextField>('txt_rank') ?? row.getChild<GTextField>('txt_place');
  if (place) place.text = rank ? text : Lang.get('未上榜');
  for (const name of OWN) {
    const own = row.getController(name);
    if (own) own.selectedIndex = isOwn ? 1 : 0;
  }
  // the player's own row stands below the ranking, hidden until the answer has come
  if (isOwn) row.visible = true;
}
/** Medals are for single places. */
export function showBand(row: GComponent, band: Band): void {
  if (band.firstRank < band.lastRank) showRank(row, FIRST_NUMBER, false, bandText(band));
  else showRank(row, band.firstRank);
}

/** Somebody on a podium. */
export type Figure = Pick<SMiniPlayer, 'name' | 'dressShows'>;

/** The first three of a ranking in full length: `heroModel1` to `heroModel3` with their names. Nothing while unknown. */
export function showPodium(view: GComponent, ranking?: readonly (Figure | undefined)[]): void {
  const members = [...view.members()];
  for (const place of [1, 2, 3]) {
    const who = ranking?.[place - 1];
    const figure = view.getChild<HeroModel>(`heroModel${place}`);
    const heroId = heroOfFace(who?.dressShows);
    if (figure) figure.heroId = heroId;
    const name = members.find((each) => each.name.endsWith(`ame${place}`)) as GTextField | undefined;
    // nobody's name stands there without a figure
    if (name && who) name.text = heroId ? who.name : '';
    else if (name) name.text = ranking ? Lang.get('虚位以待') : '';
    for (const part of [view, view.getChild<GComponent>('podium')]) {
      const pages = part?.getController(`c_rank${place}`);
      if (pages) pages.selectedPage = who || !ranking ? 'taken' : 'empty';
    }
  }
}
/** The hero on a player's avatar; 0 if it shows none. */
export const heroOfFace = (dressShows: Figure['dressShows'] = {}): number =>
  dressShowTable.get(dressShows[DressType.Avatar] ?? 0)?.heroId || 0;
