import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ChampionKnockoutPanel as Fields } from '#ui/fields/Champion';
import { BaseTabView } from '#ui/views/BaseTabView';
import type { Champion4Panel, Champion32Panel } from './brackets';
import { arrange } from './ChampionMyPanel';

const FINAL_ROUND = 9;

/** The bracket: four rooms, then the final one. */
export class ChampionKnockoutPanel extends BaseTabView<Fields> {
  constructor() {
    super(PackNameEnum.Champion);
  }
  override initOptUI(): void {
    this.loadBg('knockout_bg.jpg');
    this.loadBg('my_bg.jpg', 'loader_bg1');
    this.view.btn_formation.onClick(this, arrange);
    this.view.c_stage.on('changed', this, this.refresh);
  }
  override updateAll(data?: { index?: number } | null): void {
    const { view } = this;
    const { status, round } = Cache.champion;
    view.c_status.selectedIndex = status;
    view.c_stage.selectedIndex = data?.index ?? (round >= FINAL_ROUND ? 1 : 0);
    this.refresh();
  }
  private refresh(): void {
    const { view } = this;
    const panel = view.c_stage.selectedIndex ? view.panel4 : view.panel32;
    (panel as unknown as Champion4Panel | Champion32Panel).updateAll();
  }
}
