/*
 * Runs the sign-in screen: it shows the chosen server, starts the login and announces `LoadGame`
 * when the player may enter. A press goes through `LoginCache.loginGame` to `LoginProxy`, and
 * after success through the check of `IssmController`. The counter `attempt` ties that last step
 * to the press that began it. A choice in the server list comes back as the event `ServerChosen`,
 * which cancels whatever is under way.
 */
import { Paramas } from '#core/run/Paramas';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { timer } from '#engine/stage/Timer';
import { LoadingView } from '#loader/page/LoadingView';
import { LoaderEvent, loaderEvents } from '#loader/page/loaderEvents';
import { pageAlert } from '#loader/page/pageAlert';
import { openScreen } from '#loader/page/panels';
import { showFigures } from '#loader/page/showFigures';
import { IssmController } from '#loader/realname/IssmController';
import type { LoginView as Fields } from '#ui/fields/Login';
import { host3d, type UI3DHost } from '#ui/hooks/host3d';
import { GongGaoController } from './GongGaoController';
import { LoginCache } from './LoginCache';
import { LoginProxy } from './LoginProxy';
import { statusOf } from './ServerList';
import { ServerListView } from './ServerListView';

/** The first screen that answers: it shows the chosen server and lets the player in. */
export class LoginView {
  readonly view = openScreen<Fields>('LoginView');
  private ui3dEffect?: UI3DHost;
  private ui3dEffect2?: UI3DHost;
  /**
   * Kept because `enableLogin` overwrites the title; it is read as soon as `view` exists, so it
   * must stay declared after it.
   */
  private readonly invitation = this.view.loginBtn.title;
  private serverListView?: ServerListView;
  /** The number of the present attempt: choosing another server cancels the last one. */
  private attempt = 0;
  /** Takes back that it has failed: it may succeed after all. */
  private forgive = (): void => {};

  constructor() {
    const { view } = this;
    view.bg.url = LoadingView.background;
    view.logo.url = LoadingView.logo;
    view.serverBtn.on('click', this, this.changeServer);
    view.loginBtn.on('click', this, this.login);
    view.gongGaoBtn.on('click', GongGaoController, GongGaoController.showNotice);
    showFigures(view);
    loaderEvents.on(LoaderEvent.ServerChosen, this, this.updateServerName);
    loaderEvents.on(LoaderEvent.EnableLogin, this, this.enableLogin);
  }
  set visible(visible: boolean) {
    this.view.visible = visible;
  }

  /** Lights over the game's name and behind the figures come with the 3D library. */
  shine(): void {
    if (Paramas.getParam('noLogo')) return;
    const { view } = this;
    this.ui3dEffect = host3d.create(view.logoLight, true);
    if (!Paramas.getParam('noLogoEffect')) this.ui3dEffect.addEffect3d('UI_logo', view.logo);
    this.ui3dEffect2 = host3d.create(view, true);
    this.ui3dEffect2.addEffect3d('dljm', view.effect);
  }

  private updateServerName(): void {
    const server = LoginCache.selectData;
    if (!server) return;
    // An `enter` that still waits in the `IssmController` check now carries an old number and does
    // nothing.
    this.attempt++;
    // Also stops the timer behind the failure alert, so the former server cannot raise it after
    // the change.
    LoginProxy.instance.disconnect();
    this.enableLogin(true);
    this.view.serverName.text = server.name;
    // State 4 selects page 2, a missing state counts as 3 and selects page 1, and anything below 2
    // is held at page 0.
    this.view.status.selectedIndex = Math.max(0, statusOf(server));
  }
  private enableLogin(enabled: boolean): void {
    const { loginBtn } = this.view;
    loginBtn.touchable = enabled;
    loginBtn.title = enabled ? this.invitation : '正在连接';
  }
  private changeServer(): void {
    if (Paramas.isWXAuditting) return;
    this.serverListView ??= new ServerListView();
    this.serverListView.view.visible = true;
  }

  private login(): void {
    PhpPoint.send(Point.startGame);
    // `loginGame` would return without calling back, and the button would stay locked.
    if (LoginCache.isFixing) {
      // the list is asked for once a page
      pageAlert.show('服务器维护中，请稍后重新打开游戏，或选择其他服务器');
      return;
    }
    this.enableLogin(false);
    const attempt = ++this.attempt;
    const enter = (): void => {
      // The check may take long. If another server was chosen or another press made meanwhile,
      // only the newest attempt may enter.
      if (attempt === this.attempt) this.onRealEnterGame();
    };
    LoginCache.loginGame(
      () => {
        // Success can come after the failure was reported, since the proxy goes on trying; the
        // alert then has to go.
        this.forgive();
        void IssmController.ins.checkShowIssm(enter);
      },
      () => {
        // Failure here can just mean that the patience ran out. The player may press again while
        // the attempt continues.
        this.enableLogin(true);
        this.forgive = pageAlert.show('登录失败，请检查网络');
      },
    );
  }
  private onRealEnterGame(): void {
    loaderEvents.event(LoaderEvent.LoadGame);
    this.enableLogin(true);
  }

  dispose(): void {
    // The events outlive this view; without this they would go on calling methods that touch
    // disposed parts.
    loaderEvents.offAllCaller(this);
    timer.clearAll(this.view);
    this.ui3dEffect?.dispose();
    this.ui3dEffect2?.dispose();
    this.serverListView?.view.dispose();
    this.view.dispose();
  }
}
