import { Paramas } from '#core/run/Paramas';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { timer } from '#engine/stage/Timer';
import { LoadingView } from '#loader/page/LoadingView';
import { LoaderEvent, loaderEvents } from '#loader/page/loaderEvents';
import { pageAlert } from '#loader/page/pageAlert';
import { openScreen } from '#loader/page/panels';
import { showFigures } from '#loader/page/showFigures';
import { IssmController } from '#loader/realname/IssmController';
import { UI3DEffect } from '#scene/effects/UI3DEffect';
import type { LoginView as Fields } from '#ui/fields/Login';
import { ChosenServer } from './ChosenServer';
import { GongGaoController } from './GongGaoController';
import { LoginProxy } from './LoginProxy';
import { statusOf } from './ServerList';
import { ServerListView } from './ServerListView';

/** The first screen that answers: it shows the chosen server and lets the player in. */
export class LoginView {
  readonly view = openScreen<Fields>('LoginView');
  /** Over the game's name, and behind the figures. */
  private readonly lights = [new UI3DEffect(this.view.logoLight), new UI3DEffect(this.view)] as const;
  private readonly invitation = this.view.loginBtn.title;
  private chooser?: ServerListView;
  /** The number of the present attempt: choosing another server cancels the last one. */
  private attempt = 0;

  constructor() {
    const { view } = this;
    view.bg.url = LoadingView.background;
    if (!Paramas.get('noLogo')) {
      view.logo.url = `${Paramas.text('preloadUrl')}login/unpack/logo.png`;
      if (!Paramas.get('noLogoEffect')) this.lights[0].addEffect3d('UI_logo', view.logo);
      this.lights[1].addEffect3d('dljm', view.effect);
    }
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

  private updateServerName(): void {
    const server = ChosenServer.selectData;
    if (!server) return;
    this.attempt++;
    LoginProxy.instance.disconnect();
    this.enableLogin(true);
    this.view.serverName.text = server.name;
    this.view.status.selectedIndex = statusOf(server);
  }
  private enableLogin(enabled: boolean): void {
    const { loginBtn } = this.view;
    loginBtn.touchable = enabled;
    loginBtn.title = enabled ? this.invitation : '正在连接';
  }
  private changeServer(): void {
    this.chooser ??= new ServerListView();
    this.chooser.view.visible = true;
  }

  private login(): void {
    const server = ChosenServer.selectData;
    PhpPoint.send(Point.startGame);
    if (!server) return;
    if (ChosenServer.isFixing) {
      pageAlert.show('服务器维护中，请稍后再试或选择其他服务器');
      return;
    }
    this.enableLogin(false);
    const attempt = ++this.attempt;
    const enter = (): void => {
      if (attempt === this.attempt) this.enter();
    };
    LoginProxy.instance.login(
      server.loginIP,
      Number(server.loginPort),
      server.flag,
      () => IssmController.ins.checkShowIssm(enter),
      () => {
        this.enableLogin(true);
        pageAlert.show('登录失败，请检查网络');
      },
    );
  }
  private enter(): void {
    loaderEvents.event(LoaderEvent.LoadGame);
    this.enableLogin(true);
  }

  dispose(): void {
    loaderEvents.offAllCaller(this);
    timer.clearAll(this.view);
    for (const light of this.lights) light.dispose();
    this.chooser?.view.dispose();
    this.view.dispose();
  }
}
