/*
 * Shows a cup's bracket and switches between the panel of the full field and that of the final
 * room. `updateAll` takes the page from the cache and picks the stage, then `refresh` redraws the
 * panel belonging to that stage. When the stage controller changes, `refresh` runs on its own.
 */
import { CLOSED, ROOM, RUNNING } from '#rules/cups/cups';
import type { ChampionKnockoutPanel as Fields } from '#ui/fields/Champion';
import { BaseTabView } from '#ui/views/BaseTabView';
import { type Cup, champion, weekChampion } from '../cups';
import type { Champion4Panel, Champion32Panel } from './brackets';

/** The bracket: rooms of eight players, then the final room. */
export class ChampionKnockoutPanel extends BaseTabView<Fields> {
  constructor(readonly cup: Cup = champion) {
    super(cup.pkg);
  }
  override initOptUI(): void {
    this.loadBg('knockout_bg.jpg');
    this.loadBg(this.cup === weekChampion ? 'weekChampionBg.jpg' : 'my_bg.jpg', 'loader_bg1');
    this.view.btn_formation.onClick(this, () => this.cup.openFormation());
    this.view.c_stage.on('changed', this, this.refresh);
  }
  override updateAll(data?: { index?: number } | null): void {
    const { view } = this;
    const { page } = this.cup.cache;
    view.c_status.selectedIndex = page;
    // the weekly cup always opens at its rooms, and has none to show before its first round
    if (this.cup === weekChampion) {
      if (page === CLOSED) return;
      view.c_stage.selectedIndex = 0;
    } else if (page === RUNNING) view.c_stage.selectedIndex = data?.index ?? 0;
    this.refresh();
  }
  private refresh(): void {
    const { size } = this.cup.facts;
    // Stage 0 picks the panel named after the full size, another stage the one named after the
    // number of rooms. A size of 32 with rooms of eight gives `panel32` and `panel4`.
    const panel = `panel${this.view.c_stage.selectedIndex ? size / ROOM : size}`;
    this.view.getChild<Champion4Panel | Champion32Panel>(panel)!.updateAll();
  }
}
