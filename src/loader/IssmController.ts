/*
 * Asks the publisher's SDK or the operator's server whether the player's real name is confirmed,
 * and decides whether loading goes on. Both sources end in an Answer, which is turned into the
 * public state before the next step is chosen: go on, show a notice, or ask for name and card. The
 * first check goes on through the function handed to it, while a registration from the form sends
 * the LoadGame event. The form and the SDK report back through loaderEvents, to which the
 * constructor subscribes.
 */
import { CommonUtil } from '#core/device/CommonUtil';
import { Paramas } from '#core/run/Paramas';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { addPackage } from './addPackage';
import { asJson, askOffice } from './askOffice';
import { IssmCache } from './IssmCache';
import { issmAlert, issmAlertView, issmNameView } from './issmViews';
import { LoaderEvent, loaderEvents } from './loaderEvents';
import { type Certification, runtime } from './publisher';
import { sign } from './sign';

export enum EIDCardStatus {
  EIDCardStatus_Unknow = 0,
  EIDCardStatus_Adult = 1,
  EIDCardStatus_NotAdult = 2,
  Under8 = 3,
  Under16 = 4,
  Under18 = 5,
}

/**
 * Code 1 means a confirmed name, and data is read just then. Code -8 is a player without one.
 */
interface Answer {
  code: number;
  data?: { issm: number };
}

/**
 * The value of Paramas.openIssm at which a name is demanded. At 0 the check is skipped; other
 * values ask, but let unconfirmed players go on.
 */
const STRICT = 3;
/**
 * The SDK may send booleans as text, and the text "false" would count as true in a plain
 * condition.
 */
const isTrue = (value: boolean | string): boolean => value === true || value === 'true';
const MINOR =
  "根据您的实名认证信息，您未满18周岁，将被纳入防沉迷机制，请合理安排游戏时间！！<br/><span style='color:#ff5a5a'>未满18周岁用户的游戏时长受国家规定限制</span>";

/** Finds out where the player stands in the national real-name scheme before the game loads. */
export class IssmController {
  private static instance?: IssmController;
  /**
   * Shared, because each instance subscribes to the events: a second one would send each form
   * twice.
   */
  static get ins(): IssmController {
    IssmController.instance ??= new IssmController();
    return IssmController.instance;
  }

  /**
   * Stays at -1 until the first answer; afterwards it holds a value of EIDCardStatus.
   */
  issmStatus = -1;
  isAdult = true;
  /** The last answer confirmed a real name. */
  isRenZheng = false;
  /** The game's own rules wait for a successful registration here. */
  adultCB?: () => void;
  private goOn?: () => void;

  constructor() {
    loaderEvents.on(LoaderEvent.RealName, this, this.sendNameAndIdToServer);
    loaderEvents.on(LoaderEvent.RealNameClosed, this, this.closeIssmNameView);
    loaderEvents.on(LoaderEvent.CertificationChange, this, this.sdkCallBack);
  }

  private get isStrict(): boolean {
    return Paramas.openIssm === STRICT;
  }

  async checkShowIssm(goOn: () => void): Promise<void> {
    if (!Paramas.openIssm) {
      goOn();
      return;
    }
    this.goOn = goOn;
    // The package is loaded before the status is asked, so that an answer can bring up the form at
    // once.
    if (!UIPackage.getByName('Issm')) await addPackage('assets/fui/ui/', 'Issm');
    this.getStatus();
  }
  private continue(): void {
    // Taken out before it is called, so a second answer can't start the loading again.
    const { goOn } = this;
    this.goOn = undefined;
    goOn?.();
  }

  private getStatus(): void {
    const sdk = runtime();
    // The test parameter passes over the SDK and asks the server, even where the SDK is there.
    if (!Paramas.get('testIssm') && sdk?.h5_get_certification_info)
      sdk.h5_get_certification_info((answer) => this.sdkCallBack(answer));
    else void this.getStatusByPhp();
  }
  private sdkCallBack(answer?: Certification): void {
    // No answer leaves the login button usable, so the player can try again. Code 3 hands the
    // question to the server.
    if (!answer) this.cutOff('无法连接防沉迷系统！');
    else if (answer.code === 3) void this.getStatusByPhp();
    else if (answer.code === 1 && answer.data) {
      const { is_authentication, is_adult, age } = answer.data;
      if (isTrue(is_authentication)) {
        const years = Number(age);
        // An age of 7 gives 3, 15 gives 4 and 17 gives 5. An age that is no number fails both
        // comparisons and also gives 5.
        const issm = isTrue(is_adult) ? 1 : years < 8 ? 3 : years < 16 ? 4 : 5;
        this.getStatusScessus({ code: 1, data: { issm } });
      } else if (Paramas.get('QNSDKHasInit') && runtime()?.check_h5_certification?.()) {
        IssmCache.authorByPlatformSdk = true;
        this.getStatusScessus({ code: -8 });
      }
    }
  }

  private async ask(address: string, values: Record<string, string>): Promise<Answer | null> {
    const ts = String(Date.now());
    // The time and its signature come after the given values, so these can't replace them, and
    // both use the same ts.
    const all = {
      game_channel_id: Paramas.text('qn_game_channel_id'),
      user_id: Paramas.text('accid'),
      ...values,
      ts,
      sign: sign(ts),
      ...(this.isStrict ? { strict: '2' } : {}),
    };
    const query = Object.entries(all).map(([key, value]) => `${key}=${encodeURIComponent(value)}`);
    return askOffice(`${address}?${query.join('&')}`, asJson<Answer>);
  }
  private async getStatusByPhp(): Promise<void> {
    const answer = await this.ask(Paramas.text('getFCM'), {});
    if (answer) this.getStatusScessus(answer);
    else this.cutOff('无法连接防沉迷系统！！！');
  }
  /** The way in is closed for now, but the player may press the button again. */
  private cutOff(text: string): void {
    issmAlert(text);
    loaderEvents.event(LoaderEvent.EnableLogin, true);
  }

  private take({ code, data }: Answer): void {
    this.isRenZheng = code === 1;
    // A confirmed answer with issm 4 gives 4, one without data gives 0. Code -8 gives 2, and other
    // codes give 0.
    this.issmStatus = code === 1 ? Number(data?.issm ?? 0) : code === -8 ? 2 : 0;
    // Holds for minors from eight years on as well (4 and 5), not just for adults.
    this.isAdult = this.isRenZheng && [1, 4, 5].includes(this.issmStatus);
    if (this.isRenZheng) timer.clear(this, this.checkAlertAgain);
  }
  private getStatusScessus(answer: Answer): void {
    this.take(answer);
    if (this.isRenZheng) {
      if (this.issmStatus) this.continue();
      else if (this.isStrict) issmNameView();
      else this.continue();
    } else if (answer.code === -8 && this.isStrict) {
      issmAlertView();
      // A visitor with time left is looked at each second; when it has run out, the form appears.
      // A confirmed name stops this timer in take.
      if (IssmCache.visitorSecondsLeft > 0) timer.loop(1000, this, this.checkAlertAgain);
    } else this.continue();
  }
  private checkAlertAgain(): void {
    if (!this.isStrict || this.isRenZheng || IssmCache.visitorSecondsLeft > 0) return;
    timer.clear(this, this.checkAlertAgain);
    issmNameView();
  }

  private async sendNameAndIdToServer(name: string, card: string): Promise<void> {
    const answer = await this.ask(Paramas.text('checkFCM'), {
      channel_id: Paramas.text('qn_channel_id'),
      id_card: card,
      real_name: name,
    });
    // Without an answer the state stays as it was, and the form comes back after the notice.
    if (!answer) {
      issmAlert('实名认证失败', issmNameView);
      return;
    }
    this.take(answer);
    // Negative keys need brackets in an object literal. Codes that aren't listed get the general
    // text.
    const again: Record<number, string> = {
      [-1]: '该身份证号不合法，请重新认证！',
      [-8]: '玩家不存在,请重新认证！',
      [-7]: '该帐号已认证，无需重新认证！',
    };
    if (answer.code !== 1) issmAlert(again[answer.code] ?? '未知错误,请重新认证！', issmNameView);
    else this.registered();
  }
  private registered(): void {
    const enter = (): void => void loaderEvents.event(LoaderEvent.LoadGame);
    if (this.issmStatus === 0) issmAlert('issm=0,认证失败！', issmNameView);
    else if (this.issmStatus === EIDCardStatus.Under8)
      issmAlert('登录失败！<br/>根据您的实名认证信息，您未满8周岁，无法登录游戏！！', CommonUtil.reloadJS);
    else {
      // An adult enters through the callback of the notice; for a minor, the notice appears and
      // loading begins at once.
      if (this.issmStatus === 1)
        issmAlert('验证成功，根据您的实名认证信息，您将不被纳入防沉迷机制，可正常体验游戏！！', enter);
      else {
        issmAlert(MINOR);
        enter();
      }
      const { adultCB } = this;
      // Cleared first, so the waiting rules run once per registration.
      this.adultCB = undefined;
      adultCB?.();
    }
  }
  private closeIssmNameView(): void {
    // Closing the form without a fitting status starts the page anew, unless visitor time is left.
    // Written as a negation, the check also covers a value that is no number.
    if (this.isStrict && !this.isAdult && !(IssmCache.visitorMinutesLeft > 0)) CommonUtil.reloadJS();
  }
}
