import { Paramas } from '#core/run/Paramas';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { showBesides } from '#scene/besides';
import type { LoadingView as Fields } from '#ui/fields/Login';
import { host3d, type UI3DHost } from '#ui/hooks/host3d';
import { LoaderEvent, loaderEvents } from './loaderEvents';
import { openScreen, raisePanels } from './panels';
import { patience } from './patience';
import { showFigures } from './showFigures';

/** Stands in for the advice when nothing goes on. */
const HANGS = '长时间没有响应，点击屏幕重新加载';
const HANGS_BELOW = '登录没有响应？点击这里重新加载';
/** Milliseconds in which the bar moves: it is there with the next frame. */
const AT_ONCE = 0.3;

/** What the player sees while something loads: what it is, a bar, and some advice. */
export class LoadingView {
  static get background(): string {
    return `${Paramas.text('preloadUrl')}login/unpack/selectServerBg.jpg`;
  }
  /** The game's name stays where it is while the sign-in screen comes and goes. */
  static get logo(): string {
    return Paramas.getParam('noLogo') ? '' : `${Paramas.text('preloadUrl')}login/unpack/logo.png`;
  }
  readonly view = openScreen<Fields>('LoadingView');
  private ui3dEffect?: UI3DHost;
  private tempTips = '';
  private said = '';
  private advice = this.view.hint.text;
  private hangs = false;

  constructor() {
    const picture = Paramas.loadingbg || LoadingView.background;
    this.view.bg.url = picture;
    this.view.logo.url = LoadingView.logo;
    showBesides(picture);
    this.view.bar.value = 0;
    this.view.tips.text = '';
    showFigures(this.view);
    loaderEvents.on(LoaderEvent.Tips, this, this.showTips);
    loaderEvents.on(LoaderEvent.Hint, this, this.showHint);
    loaderEvents.on(LoaderEvent.Progress, this, this.updateBar);
  }
  set visible(visible: boolean) {
    this.view.visible = visible;
    // it is still full from what the sign-in screen has loaded
    if (visible) this.view.bar.value = 0;
    else patience.end();
  }
  /** Lights come with the 3D library. */
  shine(): void {
    this.ui3dEffect = host3d.create(this.view, true);
    this.ui3dEffect.addEffect3d('dljm', this.view.effect);
  }
  /** Puts it above layers that the game has added. What the player may still be reading stays above it. */
  toFront(): void {
    this.view.parent?.addChild(this.view);
    raisePanels();
  }

  private showTips(tips = ''): void {
    this.tempTips = tips;
    this.say(tips, true);
  }
  private say(text: string, isAnswer = false): void {
    if (text === this.said) return;
    this.said = text;
    this.view.tips.text = text;
    this.offerRestart(false);
    if (this.view.visible) patience.begin(() => this.offerRestart(true), isAnswer);
  }
  private showHint(hint: string): void {
    this.advice = hint;
    this.offerRestart(this.hangs);
  }
  /** Stands in for the advice, so that the player still reads what the game waits for. */
  private offerRestart(hangs: boolean): void {
    this.hangs = hangs;
    const offer = patience.isTyping ? HANGS_BELOW : HANGS;
    this.view.hint.text = hangs ? offer : this.advice;
  }
  private updateBar(loaded: number, total: number): void {
    const share = total > 0 ? (loaded / total) * 100 : 0;
    Tween.clearAll(this.view.bar);
    Tween.to(this.view.bar, { value: share }, AT_ONCE);
    this.say(`${this.tempTips}...${share.toFixed(2)}%`);
  }

  dispose(): void {
    patience.end();
    loaderEvents.offAllCaller(this);
    timer.clearAll(this.view);
    Tween.clearAll(this.view.bar);
    this.ui3dEffect?.dispose();
    this.view.dispose();
  }
}
