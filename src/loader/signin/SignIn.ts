import { Paramas } from '#core/run/Paramas';
import { korvaSdk } from '#core/run/publisher';
import { settings } from '#core/run/settings';
import { LoaderEvent, loaderEvents } from '#loader/page/loaderEvents';
import { GongGaoController } from './GongGaoController';
import { LoginCache } from './LoginCache';
import { LoginView } from './LoginView';
import { SdkMgr } from './SdkMgr';
import { ServerList, ServerListCache } from './ServerList';
import { UserLogivView } from './UserLogivView';

/** From the publisher's account to a role on a server. It ends with `LoaderEvent.LoadGame`. */
export class SignIn {
  private login?: LoginView;

  /** `ready` runs when the login screen is there. */
  constructor(private readonly ready: () => void) {
    loaderEvents.on(LoaderEvent.SignedIn, this, this.enterServerList);
  }
  start(): void {
    SdkMgr.instance.init();
  }

  private async enterServerList(): Promise<void> {
    korvaSdk()?.loadingProgress?.(100);
    const list = await ServerList.startGetPhp();
    // the loading screen stays, with the reason on it
    if (!list) return;
    loaderEvents.event(LoaderEvent.Tips, '正在加载登录界面');
    this.login = new LoginView();
    ServerListCache.data = list;
    LoginCache.phpData = list;
    if (this.asksAccount) this.askAccount(this.login);
    this.ready();
  }

  /** In review and test builds any account can be typed in. */
  private get asksAccount(): boolean {
    return (
      !!settings.test && !!(Paramas.getParam('isBanShu') || Paramas.getParam('gameIsTest') || !Paramas.text('accid'))
    );
  }
  private askAccount({ view }: LoginView): void {
    view.group.visible = false;
    new UserLogivView(() => {
      view.group.visible = true;
    });
  }

  shine(): void {
    this.login?.shine();
  }
  set visible(visible: boolean) {
    if (this.login) this.login.visible = visible;
  }
  dispose(): void {
    loaderEvents.offAllCaller(this);
    this.login?.dispose();
    GongGaoController.dispose();
  }
}
