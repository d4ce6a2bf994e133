import { FIRST_OF_FINAL, ROOM } from '#rules/cups/cups';
import type { ChampionKnockoutPanel as Fields } from '#ui/fields/Champion';
import { BaseTabView } from '#ui/views/BaseTabView';
import { type Cup, champion } from '../cups';
import type { Champion4Panel, Champion32Panel } from './brackets';
import { arrange } from './ChampionMyPanel';

/** The bracket: rooms of eight, then the final one. */
export class ChampionKnockoutPanel extends BaseTabView<Fields> {
  constructor(readonly cup: Cup = champion) {
    super(cup.pkg);
  }
  override initOptUI(): void {
    this.loadBg('knockout_bg.jpg');
    this.loadBg('my_bg.jpg', 'loader_bg1');
    this.view.btn_formation.onClick(this, () => arrange(this.cup));
    this.view.c_stage.on('changed', this, this.refresh);
  }
  override updateAll(data?: { index?: number } | null): void {
    const { view } = this;
    const { status, round } = this.cup.cache;
    view.c_status.selectedIndex = status;
    view.c_stage.selectedIndex = data?.index ?? (round >= FIRST_OF_FINAL ? 1 : 0);
    this.refresh();
  }
  private refresh(): void {
    const { size } = this.cup.facts;
    const panel = `panel${this.view.c_stage.selectedIndex ? size / ROOM : size}`;
    this.view.getChild<Champion4Panel | Champion32Panel>(panel)!.updateAll();
  }
}
