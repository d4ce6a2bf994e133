/*
 * Presents the hero who supports the current plot, and plays its lines. isTold decides what a
 * click does: while lines are still coming it hurries them, afterwards it closes the window. The
 * callback of PlotLines sets it at the end, and updateAll sets it at once when there is nothing to
 * tell. Every hiding ends with HeroPlotClose.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { Tween } from '#engine/stage/Tween';
import { supportOf } from '#rules/campaign/CheckpointConfig';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import type { HeroPlotRecommendView as Fields } from '#ui/fields/HeroPlot';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';
import { drawNearer } from '#widgets/drawNearer';
import { PlotLines } from './PlotLines';

/**
 * Fade time of the first line; each click halves it for those that follow.
 */
const LINE_TIME = 1000;

/** A hero offers to help against the next boss; then the line-up opens. */
export class HeroPlotRecommendView extends BaseModule<Fields> {
  private lines!: PlotLines;
  /**
   * Reset by each updateAll, so a second showing doesn't start out closable while its lines still
   * run.
   */
  private isTold = false;

  constructor() {
    super(null, PackNameEnum.HeroPlot, 'HeroPlotRecommendView', LayerManager.UI_Popup);
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('heroPlotBg.png', 'load_bg');
    // Scaling then works from the centre of the scene, not from a corner.
    view.scene.setPivot(0.5, 0.5);
    // The number of lines shown doesn't matter here; only the end changes anything.
    this.lines = new PlotLines(view.txtList, (_shown, isOver) => {
      if (!isOver) return;
      this.isTold = true;
      view.comp_closeTip.text = Lang.get('点击空白区域关闭窗口');
    });
    view.on('click', this, () => {
      if (this.isTold) ViewManager.hideView(ModuleType.HeroPlot, PanelType.HeroPlotRecommendView);
      else this.lines.hurry();
    });
  }
  override updateAll(): void {
    const { view } = this;
    const plot = Cache.handup.getPlayPlot();
    const { heroId, star } = supportOf(plot);
    const hero = HeroConfig.getById(heroId);
    // if there are no lines, the window can be closed at once
    this.isTold = !plot || !hero;
    // Nothing is drawn in this case, but the click handler still works, because isTold is already
    // true.
    if (!plot || !hero) return;
    const picture = (name: string): string => URLManager.getImgUrl(`${name}.png`, PackNameEnum.HeroPlot);
    view.load_name.url = picture(plot.nameImage);
    view.picture.url = picture(plot.picture);
    view.loader_phyle.url = HeroUtil.getPhyleIconUrl(hero.phyle, false);
    view.loader_career.url = HeroUtil.getCareerIconUrl(hero.career);
    view.recommendTxt.text = hero.positioning;
    view.starList.star = star;
    // Replaced by the closing hint once the last line has appeared.
    view.comp_closeTip.text = Lang.get('点击界面可加速显示剧情');
    // The scale may still be that of an earlier showing, perhaps one stopped halfway.
    view.scene.scale = 1;
    drawNearer(view.scene);
    // Has to be set before play fills the list, since the lines take their alignment as they
    // receive their data.
    view.txtList.extData = true;
    this.lines.play(plot.text, LINE_TIME);
  }
  override onHide(): void {
    this.lines.stop();
    Tween.clearAll(this.view.scene);
    super.onHide();
    // Sent last, when lines and tween are stopped. It also goes out if no line was played, so
    // whoever waits for it isn't left hanging.
    Dispatcher.event(LocalEventName.HeroPlotClose);
  }
}
