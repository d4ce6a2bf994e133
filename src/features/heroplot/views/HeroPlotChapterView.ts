/*
 * Plays the lines of a plot with the name and picture of its hero, then counts down and closes by
 * itself. updateAll chooses the plot and starts PlotLines, whose callback turns the page and
 * finally calls end, which starts the countdown. A click speeds up the lines and the skip button
 * closes at once. Timer, lines and tween outlive a single call, so onHide has to stop all three.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type { HeroPlotChapterView as Fields } from '#ui/fields/HeroPlot';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';
import { drawNearer } from '#widgets/drawNearer';
import { PlotLines } from './PlotLines';

/**
 * Fade time of a line until clicks shorten it.
 */
const LINE_TIME = 1500;
/**
 * In seconds, counted from the end of the last line.
 */
const CLOSES_AFTER = 3;
/** After so many lines the panel turns to its second page. */
const ENOUGH = 3;

/** A few lines spoken by a crew member when a chapter begins or a checkpoint was won. */
export class HeroPlotChapterView extends BaseModule<Fields> {
  private lines!: PlotLines;
  private secondsLeft = 0;

  constructor() {
    super(null, PackNameEnum.HeroPlot, 'HeroPlotChapterView', LayerManager.UI_Special);
  }
  override initOptUI(): void {
    const { view } = this;
    // The pivot is the middle of the lower edge, so that point stays put when the picture is
    // scaled.
    view.picture.setPivot(0.5, 1);
    this.lines = new PlotLines(view.txtList, (shown, isOver) => {
      if (shown >= ENOUGH || isOver) view.c_show.selectedIndex = 1;
      if (isOver) this.end();
    });
    view.on('click', this, () => this.lines.hurry());
    view.btn_skip.onClick(this, this.close);
  }
  override updateAll({ open }: { open: boolean }): void {
    const { view } = this;
    // After a victory the plot belongs to the checkpoint before the current one: with id 12 it is
    // that of 11.
    const plot = Cache.handup.getPlayPlot(open ? undefined : Cache.handup.id - 1);
    if (!plot) return;
    const hero = HeroConfig.getById(Number(plot.supportHero));
    view.load_name.url = URLManager.getImgUrl(`${plot.nameImage}.png`, PackNameEnum.HeroPlot);
    view.picture.url = hero ? URLManager.getHeroPictureUrl(hero.picture) : '';
    // An earlier showing may have left another scale, so each one starts from 1.
    view.picture.scale = 1;
    drawNearer(view.picture);
    // Both pages go back before play, whose callback may turn them again.
    view.c_show.selectedIndex = 0;
    view.c_time.selectedIndex = 0;
    // words without a speaker aren't told
    if (hero) this.lines.play(plot.text, LINE_TIME);
    else view.txtList.data = [];
  }
  private close(): void {
    ViewManager.hideView(ModuleType.HeroPlot, PanelType.HeroPlotChapterView);
  }
  private end(): void {
    this.view.c_time.selectedIndex = 1;
    this.secondsLeft = CLOSES_AFTER;
    timer.loop(1000, this, this.countDown);
    // Called at once so that 3 appears without a second's delay. The loop then shows 2 and 1, and
    // closes the view on the tick that finds 0.
    this.countDown();
  }
  private countDown(): void {
    if (this.secondsLeft) this.view.timeTxt.text = String(this.secondsLeft--);
    else this.close();
  }
  override onHide(): void {
    timer.clear(this, this.countDown);
    this.lines.stop();
    Tween.clearAll(this.view.picture);
    super.onHide();
  }
}
