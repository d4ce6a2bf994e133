import { Paramas } from '#core/run/Paramas';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import type { LoadingView as Fields } from '#ui/fields/Login';
import { LoaderEvent, loaderEvents } from './loaderEvents';
import { openScreen } from './panels';
import { showFigures } from './showFigures';

/** What the player sees while something loads: what it is, a bar, and some advice. */
export class LoadingView {
  static get background(): string {
    return `${Paramas.text('preloadUrl')}login/unpack/selectServerBg.jpg`;
  }
  readonly view = openScreen<Fields>('LoadingView');
  private tips = '';

  constructor() {
    this.view.bg.url = LoadingView.background;
    this.view.bar.value = 0;
    this.view.tips.text = '';
    showFigures(this.view);
    loaderEvents.on(LoaderEvent.Tips, this, this.showTips);
    loaderEvents.on(LoaderEvent.Hint, this, this.showHint);
    loaderEvents.on(LoaderEvent.Progress, this, this.updateBar);
  }
  set visible(visible: boolean) {
    this.view.visible = visible;
  }
  /** Above the layers that the game has opened meanwhile. */
  toFront(): void {
    this.view.parent?.addChild(this.view);
  }

  private showTips(tips = ''): void {
    this.tips = tips;
    this.view.tips.text = tips;
  }
  private showHint(hint: string): void {
    this.view.hint.text = hint;
  }
  private updateBar(loaded: number, total: number): void {
    const share = total > 0 ? (loaded / total) * 100 : 0;
    Tween.clearAll(this.view.bar);
    Tween.to(this.view.bar, { value: share }, 200);
    this.view.tips.text = `${this.tips}...${share.toFixed(2)}%`;
  }

  dispose(): void {
    loaderEvents.offAllCaller(this);
    timer.clearAll(this.view);
    Tween.clearAll(this.view.bar);
    this.view.dispose();
  }
}
