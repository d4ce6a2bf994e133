/*
 * Describes one chapter by its name, banner, text and a page chosen with chapterState, and offers
 * a button that leaves the maps. The caller says through playPlot whether the chapter was just
 * opened; updateAll keeps this for go, which may show the plot before it hides both maps and
 * closes the window.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { CheckpointStoryRow } from '#core/tables/t_checkpoint_story';
import type { WorldMapInfoView as Fields } from '#ui/fields/WorldMap';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { chapterState } from './WorldMapView';

const CLOSES_AFTER = 10;

export interface ChapterInfo {
  cfg: CheckpointStoryRow;
  /** The chapter was just opened, so its plot is shown first. */
  playPlot: boolean;
}

/** What the party will find in a chapter. */
export class WorldMapInfoView extends BaseWindow<Fields> {
  /**
   * Kept from the latest updateAll, because go runs on a later press and gets no arguments from
   * it.
   */
  private playPlot = false;

  constructor() {
    super(PackNameEnum.WorldMap, 'WorldMapInfoView');
    this.autoCloseSec = CLOSES_AFTER;
  }
  override initOptUI(): void {
    this.view.goBtn.onClick(this, this.go);
  }
  override updateAll({ cfg, playPlot }: ChapterInfo): void {
    const { view } = this;
    const picture = (name: string): string => URLManager.getImgUrl(name, PackNameEnum.WorldMap);
    this.playPlot = playPlot;
    view.c.selectedPage = chapterState(cfg);
    view.chapterName.url = picture(`chapterName/${cfg.area}_${cfg.chapter}.png`);
    view.banner.url = picture(`bg_pic/${cfg.banner}.png`);
    view.content.text = cfg.desc;
  }
  private go(): void {
    if (this.playPlot && Cache.handup.isPlayChapterPlot())
      ViewManager.showView(ModuleType.HeroPlot, PanelType.HeroPlotChapterView, { open: true });
    // Hiding the world map also runs WorldMapView's onHide, which raises EnterHandUp if a chapter
    // was opened there.
    ViewManager.hideView(ModuleType.Handup, PanelType.WorldMap);
    ViewManager.hideView(ModuleType.Handup, PanelType.MapChapterView);
    this.close();
  }
}
