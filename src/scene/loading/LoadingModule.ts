import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { randomTextTable } from '#core/tables/t_random_text';
import { MathUitl } from '#core/values/MathUitl';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import type { Main } from '#ui/fields/Loading';
import { UIMovieManager } from '#ui/parts/UIMovieClip';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';

interface Data {
  sceneId: number;
  copyType: number;
}

const TIP_PAUSE = 4000;
const RUN = 5000;
const END = 1000;

/** Picture, progress and advice while a map loads. */
export class LoadingModule extends BaseModule<Main> {
  private tip = '';
  private tips: string[] = [];
  private tween?: Tween;
  /** What has arrived; the bar is still on its way there. */
  private percent = 0;
  private readonly progress = { value: 0 };
  private isDone = false;

  constructor() {
    super(ModuleType.Loading, PackNameEnum.Loading, 'Main', LayerManager.Loading);
  }
  override initOptUI(): void {
    const { cnt } = this.view.fc_bar;
    cnt.addChild(UIMovieManager.get(PackNameEnum.MCLogin, -48, -88));
    this.view.fc_bar.max = 100;
  }
  override updateAll(data?: unknown): void {
    const { sceneId, copyType } = data as Data;
    const { bg } = this.view;
    // nobody sees what a press on the picture would reach; windows about the line lie on this layer and stay in reach
    LayerManager.UI_Lock.opaque = true;
    // on wide pages the map would be seen at the sides
    bg.setSize(this.view.width * Math.max(1, stage.reach), bg.height);
    bg.x = (this.view.width - bg.width) / 2;
    this.loadBg(`${sceneId}.jpg`, 'bg');
    this.tips = randomTextTable.where({ copyType }).map((row) => row.text);
    this.tip = Lang.get('加载场景中...');
    this.tween?.stop();
    this.isDone = false;
    this.percent = this.progress.value = 0;
    this.showProgress();
    this.addAutoLocalEvent(LocalEventName.SceneProgress, this, this.onProgress);
    this.addAutoLocalEvent(LocalEventName.LoadingViewTips, this, (tip: string) => {
      this.tip = Lang.get(tip);
      this.showText(this.percent);
    });
    timer.loop(TIP_PAUSE, this, this.showTip);
    this.showTip();
  }
  private showTip(): void {
    this.view.tips.text = this.tips.length ? this.tips[MathUitl.random(0, this.tips.length - 1)]! : '';
  }
  private onProgress(share: number): void {
    // files of a map that the player has left still arrive
    if (this.isDone) return;
    this.percent = share * 100;
    this.run(this.percent, RUN);
  }
  private run(value: number, time: number, done?: () => void): void {
    this.tween?.stop();
    this.tween = Tween.to(this.progress, { value }, time, 'linear', done);
    this.tween.onUpdate = () => this.showProgress();
  }
  private showProgress(): void {
    this.view.fc_bar.value = this.progress.value;
    this.showText(this.progress.value);
  }
  private showText(percent: number): void {
    this.view.protxt.text = `${this.tip}${percent.toFixed(2)}%`;
  }

  get isOpen(): boolean {
    return this.isShow && !this.isDone;
  }
  /** Fills the bar, then shows the map. Returns in how many milliseconds that is seen. */
  finish(): number {
    this.isDone = true;
    if (!this.isShow) return 0;
    this.run(100, END, () => this.hide());
    return END;
  }
  override onHide(): void {
    timer.clear(this, this.showTip);
    this.tween?.stop();
    LayerManager.UI_Lock.opaque = false;
    super.onHide();
  }
}
