/*
 * Signs the player in through the publisher's runtime, or passes straight on when the account is
 * already known. The steps follow each other by callbacks: `init`, `initCallBack`, the device
 * query where there is one, `login` and `loginBack`, which stores the account and announces
 * `SignedIn`. The parameters `QNSDKHasInit` and `QNSDKHasLogin` record how far this has come, so
 * repeated or late callbacks do no harm. Failures lead through `changeCount` or `refleshWeb` to
 * `recover`.
 */
import { CommonUtil } from '#core/device/CommonUtil';
import { type PublisherEvent, page } from '#core/run/globals';
import { Paramas } from '#core/run/Paramas';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { runtime, signOut } from '#core/run/publisher';
import { settings } from '#core/run/settings';
import { LoaderEvent, loaderEvents } from '#loader/page/loaderEvents';
import { pageAlert } from '#loader/page/pageAlert';
import { patience } from '#loader/page/patience';
import { recover } from '#loader/page/recover';

/**
 * Used twice: for the report of a slow publisher and for the pause before the page starts anew.
 */
const PATIENCE = 10_000;
/** Operator whose host page handles logouts itself. */
const KEEPS_PAGE = '39';
const TELLS_FIRST_VISIT = '10';
const FIRST_VISIT = 'deviceIsFirst';

/** What the publisher is asked about the device. */
const DEVICE = [
  ...['device_name', 'os_type', 'net_type', 'os_ver', 'ios_idfa', 'android_imei'],
  ...['package_name', 'screen_width', 'screen_height'],
];

const tell = (text: string): boolean => loaderEvents.event(LoaderEvent.Tips, text);

/** Signs the player in through the publisher's runtime. After any failure the page is reloaded. */
export class SdkMgr {
  static readonly instance = new SdkMgr();
  /**
   * Must be kept, because `findFirst` leaves its mark in the storage and would answer false the
   * second time.
   */
  private static isFirst?: boolean;
  private overtime?: ReturnType<typeof setTimeout>;
  private hasSendExit = false;

  init(): void {
    const sdk = runtime();
    // A publisher's page whose runtime is missing cannot sign anybody in, so it is loaded again;
    // debug pages go on.
    if (!sdk?.quarn_init && !Paramas.isDebug && Paramas.text('VA_VUD_URL')) {
      this.refleshWeb();
      return;
    }
    // An account that came with the page needs no publisher, unless the channel insists on its own
    // login.
    if (Paramas.text('accid')) {
      if (Paramas.getParam('onlySDKLogin')) pageAlert.show('渠道不允许从网页自行登陆');
      else loaderEvents.event(LoaderEvent.SignedIn);
      return;
    }
    if (!sdk?.quarn_init) {
      // without a publisher the account is typed into the test form
      loaderEvents.event(LoaderEvent.SignedIn);
      return;
    }
    // The runtime is already initialised, so the chain goes on as if it had just answered with
    // success.
    if (Paramas.getParam('QNSDKHasInit')) {
      this.initCallBack({ ret: 1 });
      return;
    }
    tell('真正初始化sdk');
    // Only reports and cancels nothing. It is cleared in `loginBack`, so it also covers the device
    // query and the time the player takes to log in.
    this.overtime = setTimeout(() => this.initSDKOvertime(), PATIENCE);
    const share = Paramas.getParam<Record<string, string>>('initSDKParam') ?? {};
    sdk.quarn_init((answer) => this.initCallBack(answer), {
      shareinfo: {
        title: share.shareTitle,
        message: share.shareContent,
        img_url: share.img_url,
        qzone_img_url: share.qzone_img_url,
      },
      agent_domain: settings.agentDomain,
    });
  }

  private initSDKOvertime(): void {
    PhpPoint.send(Point.sendError, `注意：渠道登录SDK超过10秒${Paramas.text('qn_channel_id')}`);
  }

  /** One operator wants to know at once why a new player failed. */
  static get devicesIsFirstLogin(): boolean {
    SdkMgr.isFirst ??= SdkMgr.findFirst();
    return SdkMgr.isFirst;
  }
  private static findFirst(): boolean {
    // For other operators nothing is read or written.
    if (Paramas.text('kolt_pid') !== TELLS_FIRST_VISIT) return false;
    // Browsers may refuse access to the storage by throwing; the visit then does not count as the
    // first.
    try {
      const isFirst = localStorage.getItem(FIRST_VISIT) === null;
      localStorage.setItem(FIRST_VISIT, 'true');
      return isFirst;
    } catch {
      return false;
    }
  }

  private initCallBack({ ret }: { ret: number }): void {
    // An answer that comes after the login would otherwise start a second one.
    if (Paramas.getParam('QNSDKHasLogin')) return;
    if (ret !== 1) {
      const report = `收到 sdk quarn_init callback ，ret=${ret},浏览器:${navigator.userAgent}`;
      // On a first visit the logout waits for the report to be sent; everyone else sees the
      // message for ten seconds.
      if (SdkMgr.devicesIsFirstLogin) PhpPoint.send(Point.sendError, report, () => this.changeCount());
      else this.failed('初始化SDK失败,10秒后自动刷新');
      return;
    }
    Paramas.setParam('QNSDKHasInit', true);
    const sdk = runtime()!;
    this.h5PageLoadFinished();
    // The device query is optional in the runtime; without it the login follows at once.
    if (!sdk.h5_get_device) {
      this.login();
      return;
    }
    tell('获取玩家手机信息');
    sdk.h5_get_device((device) => this.getDeviceCallBack(device));
  }
  private h5PageLoadFinished(): void {
    const sdk = runtime();
    if (sdk?.check_h5_page_load_finished?.()) sdk.h5_page_load_finished?.();
  }
  private getDeviceCallBack(device: Record<string, unknown>): void {
    // Just the listed names are passed on. One that the device lacks is undefined, and
    // `JSON.stringify` leaves it out.
    const told = DEVICE.map((name) => [name, device[name]]);
    Paramas.setParam('sdkDeviceInfo', JSON.stringify({ ...Object.fromEntries(told), user_agent: '' }));
    this.login();
  }
  private login(): void {
    // Stays set while the publisher's login is open and is taken back by any answer, good or bad.
    patience.isTyping = true;
    tell('正在登陆SDK');
    runtime()!.h5_login?.((answer) => this.loginBack(answer));
  }

  private loginBack({ ret, content = {} }: { ret: number; content?: Record<string, unknown> }): void {
    patience.isTyping = false;
    if (Paramas.getParam('QNSDKHasLogin')) return;
    if (ret !== 1) {
      this.failed('登陆SDK失败,10秒后自动刷新');
      return;
    }
    const params = Paramas.all;
    Object.assign(params, {
      QNSDKHasLogin: true,
      QN_EventHandle: (event?: PublisherEvent) => this.QN_EventHander(event),
      qn_token: String(content.token),
      qn_game_id: String(content.game_id),
      qn_channel_id: String(content.channel_id),
      qn_game_channel_id: String(content.game_channel_id),
      qn_l_h5_sign: content.l_h5_sign,
    });
    // Account and time are stored as a pair: if an account is already set, its own `qn_time` must
    // stay with it.
    if (!params.accid) Object.assign(params, { accid: String(content.user_id), qn_time: content.time });
    clearTimeout(this.overtime);
    PhpPoint.send(Point.VA_VUD_Login);
    PhpPoint.loginInfo(1);
    loaderEvents.event(LoaderEvent.SignedIn);
  }

  private failed(text: string): void {
    tell(text);
    setTimeout(() => this.changeCount(), PATIENCE);
  }

  /** Logs out at the publisher, then starts the page anew. */
  changeCount(): void {
    // Logging out needs an initialised runtime that offers it and agrees; otherwise the page
    // restarts directly.
    if (!Paramas.getParam('QNSDKHasInit') || !runtime()?.check_h5_logout?.()) {
      this.refleshWeb();
      return;
    }
    signOut(Paramas.text('accid'), Paramas.text('qn_token'), () => this.refleshWeb());
  }
  refleshWeb(): void {
    page.logMsg?.('调用sdk失败！！！！！！！！！！');
    setTimeout(recover, 1000);
  }

  private QN_EventHander(event?: PublisherEvent): void {
    // With `KEEPS_PAGE` a logout matches neither branch, so nothing happens here.
    if (event?.action === 'logout' && Paramas.text('kolt_pid') !== KEEPS_PAGE) {
      PhpPoint.loginInfo(3);
      CommonUtil.reloadJS();
    } else if (event?.action === 'qbrowserVisibilityChange' && !this.hasSendExit) {
      // Only newcomers who leave before their role exists are reported. The flag is set after this
      // check, so an earlier event that does not qualify uses nothing up.
      if (!Paramas.number('isFirstLogin') || PhpPoint.sent[Point.createRoleSuccess]) return;
      this.hasSendExit = true;
      PhpPoint.send(Point.sendError, `玩家:${Paramas.text('accid')},点击了退出键`);
    }
  }
}
