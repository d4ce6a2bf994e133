/*
 * Decides whether a player may enter the game, by what the publisher or the operator knows of his
 * real name. checkShowIssm keeps the callback that leads on, loads the package of windows and asks
 * the publisher; where there is none, or it stays silent, the operator is asked. Both answers end
 * in getStatusScessus, which writes the result to the shared realName and then continues, refuses
 * or opens a window. The form comes back as a RealName event, and a registration that succeeds is
 * announced by LoadGame, not by the kept callback.
 */
import { CommonUtil } from '#core/device/CommonUtil';
import { LogUtil } from '#core/device/LogUtil';
import { Paramas } from '#core/run/Paramas';
import { type Certification, runtime } from '#core/run/publisher';
import { realName } from '#core/run/realName';
import { sign } from '#core/run/sign';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { addPackage } from '#loader/files/addPackage';
import { asJson, askOffice } from '#loader/page/askOffice';
import { LoaderEvent, loaderEvents } from '#loader/page/loaderEvents';
import { pageAlert } from '#loader/page/pageAlert';
import { dailyLimit, limitsInWords } from '#rules/player/playTime';
import { IssmCache } from './IssmCache';
import { issmAlert, issmAlertView, issmNameView } from './issmViews';

/**
 * Compared with the issm number of an answer, which is kept in realName.issmStatus. The controller
 * itself sets NotAdult for a player whom the operator doesn't know.
 */
export enum EIDCardStatus {
  EIDCardStatus_Unknow = 0,
  EIDCardStatus_Adult = 1,
  EIDCardStatus_NotAdult = 2,
  Under8 = 3,
  Under16 = 4,
  Under18 = 5,
}

/** Milliseconds after which the operator is asked in the publisher's place, and those for the windows to come. */
const PUBLISHER = 5000;
const WINDOWS = 10_000;

/**
 * Code 1 means that the name is known, and issm then tells the age group. Of the others, -8 is an
 * unknown player, -7 one who is registered already and -1 an invalid card number.
 */
interface Answer {
  code: number;
  data?: { issm: number };
}

/**
 * The publisher's flags may come as text, and the text 'false' would count as true in a plain
 * condition.
 */
const isTrue = (value: boolean | string): boolean => value === true || value === 'true';
/** What the publisher knows of a player who has registered there. */
const certified = (answer?: Certification): Certification['data'] =>
  Number(answer?.code) === 1 && isTrue(answer!.data?.is_authentication ?? false) ? answer!.data : undefined;
const REFUSALS: Record<number, string> = {
  [-8]: '玩家不存在,请重新认证！',
  [-7]: '该帐号已认证，无需重新认证！',
};

/**
 * Whichever button closes the notice, the player leaves.
 */
const refuseChild = (): void =>
  issmAlert('登录失败！<br/>根据您的实名认证信息，您未满8周岁，无法登录游戏！！', CommonUtil.leave);

/** Text about the limits for minors. It is needed before the game's tables have loaded, which know the hours. */
function minorsNotice(): string {
  // While no limit is known, general words stand in; issmAlert calls this function again every
  // second, so the hours appear by themselves.
  const limits = dailyLimit(true) ? limitsInWords() : '游戏时长受国家规定限制';
  return `根据您的实名认证信息，您未满18周岁，将被纳入防沉迷机制，请合理安排游戏时间！！<br/><span style='color:#ff0000'>未满18周岁用户，${limits}</span>`;
}

/** Checks the player's real-name status before the game loads. */
export class IssmController {
  /**
   * One instance serves all: its constructor registers listeners, and a second one would answer
   * each event twice.
   */
  private static instance?: IssmController;
  static get ins(): IssmController {
    IssmController.instance ??= new IssmController();
    return IssmController.instance;
  }

  private goOn?: () => void;
  /** The publisher has told who the player is: an answer of the operator that comes later counts for nothing. */
  private isCertified = false;

  constructor() {
    loaderEvents.on(LoaderEvent.RealName, this, this.sendNameAndIdToServer);
    loaderEvents.on(LoaderEvent.RealNameClosed, this, this.closeIssmNameView);
    loaderEvents.on(LoaderEvent.CertificationChange, this, this.sdkCallBack);
  }

  async checkShowIssm(goOn: () => void): Promise<void> {
    if (!Paramas.openIssm) {
      goOn();
      return;
    }
    this.goOn = goOn;
    // This bounds only the waiting. It doesn't stop the download, so a later try may find the
    // package there.
    const late = new Promise<void>((over) => setTimeout(over, WINDOWS));
    if (!UIPackage.getByName('Issm')) await Promise.race([addPackage('assets/fui/ui/', 'Issm'), late]);
    // Looked up again because the race also ends when the time is over.
    if (!UIPackage.getByName('Issm')) {
      pageAlert.show('无法连接防沉迷系统！');
      loaderEvents.event(LoaderEvent.EnableLogin, true);
      return;
    }
    // Other code can open the form through realName from now on.
    realName.register = issmNameView;
    this.getStatus();
  }
  private continue(): void {
    // The callback is taken out before it is called, so a publisher's answer that arrives after
    // the operator's doesn't enter a second time.
    const { goOn } = this;
    this.goOn = undefined;
    goOn?.();
  }

  private getStatus(): void {
    // Each new round starts without the verdict of the last one.
    this.isCertified = false;
    const sdk = runtime();
    if (Paramas.getParam('testIssm') || !sdk?.h5_get_certification_info) {
      void this.getStatusByPhp();
      return;
    }
    let isLate = false;
    const late = setTimeout(() => {
      isLate = true;
      void this.getStatusByPhp();
    }, PUBLISHER);
    // An answer after 3 seconds stops the timer and is used whatever it says. After 6 seconds the
    // operator has been asked already, so only one that certifies the player still counts.
    sdk.h5_get_certification_info((answer) => {
      clearTimeout(late);
      // children may not play, whenever that is learnt
      if (!isLate || certified(answer)) this.sdkCallBack(answer);
    });
  }
  /**
   * Also runs on the CertificationChange event, not only as the reply to getStatus. A known player
   * is settled here; an unknown one is sent to the publisher's own page if it has a check, and
   * otherwise to the operator.
   */
  private sdkCallBack(answer?: Certification): void {
    const { data } = answer ?? {};
    const code = Number(answer?.code);
    const known = certified(answer);
    if (!answer) this.cutOff('无法连接防沉迷系统！');
    else if (known) {
      // Set before the status is handled, so that an operator's answer still on its way is
      // dropped.
      this.isCertified = true;
      const years = Number(known.age);
      // The adult flag goes before the age. Otherwise 7 gives 3, 15 gives 4 and 16 gives 5; an age
      // that is no number fails both comparisons and gives 5 as well.
      const issm = isTrue(known.is_adult) ? 1 : years < 8 ? 3 : years < 16 ? 4 : 5;
      this.getStatusScessus({ code: 1, data: { issm } });
    } else if (code === 1 && data && Paramas.getParam('QNSDKHasInit') && runtime()?.check_h5_certification?.()) {
      // Makes the register button of issmAlertView open the publisher's page instead of our form.
      // The code -8 then treats the player as unknown.
      IssmCache.authorByPlatformSdk = true;
      this.getStatusScessus({ code: -8 });
    }
    // the publisher can't certify players, so the operator is asked
    else void this.getStatusByPhp();
  }

  private async ask(address: string, channel = {}, card = {}): Promise<Answer | null> {
    // The same text is sent and signed; a second call of Date.now() could give a time that doesn't
    // match the signature.
    const ts = String(Date.now());
    const all: Record<string, string> = {
      ...channel,
      game_channel_id: Paramas.text('qn_game_channel_id'),
      user_id: Paramas.text('accid'),
      ...card,
      ts,
      sign: sign(ts),
      ...(Paramas.isIssmStrict ? { strict: '2' } : {}),
    };
    const query = Object.entries(all).map(([key, value]) => `${key}=${encodeURIComponent(value)}`);
    // without the signed values, which would work a second time
    LogUtil.debug(`####### ${'id_card' in card ? '开始实名认证' : '请求实名认证信息'}：${address}`);
    return askOffice(`${address}?${query.join('&')}`, asJson<Answer>);
  }
  private async getStatusByPhp(): Promise<void> {
    const answer = await this.ask(Paramas.text('getFCM'));
    LogUtil.debug(`####### 实名认证信息返回：${JSON.stringify(answer)}`);
    // The publisher may have answered while this request was under way, and its word goes first.
    if (this.isCertified) return;
    if (answer) this.getStatusScessus(answer);
    else this.cutOff('无法连接防沉迷系统！！！');
  }
  /** Tells why the player can't enter now; the button can be pressed again. */
  private cutOff(text: string): void {
    issmAlert(text);
    loaderEvents.event(LoaderEvent.EnableLogin, true);
  }

  /**
   * Writes an answer to realName without opening anything. Any code but 1 gives status 0, and so
   * does code 1 without data.
   */
  private take({ code, data }: Answer): void {
    const isRenZheng = Number(code) === 1;
    const issmStatus = isRenZheng ? Number(data?.issm ?? 0) : EIDCardStatus.EIDCardStatus_Unknow;
    // isAdult holds for 4 and 5 too, so minors from 8 years on have it as well as adults.
    Object.assign(realName, { isRenZheng, issmStatus, isAdult: isRenZheng && [1, 4, 5].includes(issmStatus) });
    // A known player needs no countdown of visitor time.
    if (isRenZheng) timer.clear(this, this.checkAlertAgain);
  }
  private getStatusScessus(answer: Answer): void {
    this.take(answer);
    const isStranger = Number(answer.code) === -8;
    // Replaces the 0 that take has just written for every code but 1.
    if (isStranger) realName.issmStatus = EIDCardStatus.EIDCardStatus_NotAdult;
    if (realName.isRenZheng) {
      // Stands before the strict conditions, so children under 8 are refused in either mode.
      if (realName.issmStatus === EIDCardStatus.Under8) refuseChild();
      else if (!realName.issmStatus && Paramas.isIssmStrict) issmNameView();
      else this.continue();
    } else if (isStranger && Paramas.isIssmStrict) {
      issmAlertView();
      // With 3000 of 3600 seconds played, the form opens about 600 seconds from now unless the
      // player registers before.
      if (IssmCache.visitorSecondsLeft > 0) timer.loop(1000, this, this.checkAlertAgain);
    }
    // such as a request that was signed with a wrong key
    else if (Paramas.isIssmStrict) this.cutOff('无法连接防沉迷系统！');
    else this.continue();
  }
  private checkAlertAgain(): void {
    if (!Paramas.isIssmStrict || realName.isRenZheng || IssmCache.visitorSecondsLeft > 0) return;
    // The loop ends before the form opens, or it would ask for the form every second.
    timer.clear(this, this.checkAlertAgain);
    issmNameView();
  }

  private async sendNameAndIdToServer(name: string, card: string): Promise<void> {
    const channel = { channel_id: Paramas.text('qn_channel_id') };
    const answer = await this.ask(Paramas.text('checkFCM'), channel, { id_card: card, real_name: name });
    LogUtil.debug(`####### 请求实名认证结果：${JSON.stringify(answer)}`);
    if (!answer) {
      issmAlert('实名认证失败', issmNameView);
      return;
    }
    // Must come first: registered() reads the status from realName, not from the answer.
    this.take(answer);
    const code = Number(answer.code);
    if (code === 1) this.registered();
    else if (code === -1) issmAlert('该身份证号不合法，请重新认证！', issmNameView);
    else {
      // registered before, perhaps a moment ago: a request whose answer was lost is sent again
      const goOn = code === -7 ? () => void this.getStatusByPhp() : issmNameView;
      // Code -7 asks for the status again when the notice is closed; the other codes lead back to
      // the form.
      issmAlert(REFUSALS[code] ?? '未知错误,请重新认证！', goOn, '防沉迷认证提示');
    }
  }
  private registered(): void {
    const enter = (): void => void loaderEvents.event(LoaderEvent.LoadGame);
    const { issmStatus, adultCB } = realName;
    if (issmStatus === 0) issmAlert('issm=0,认证失败！', issmNameView);
    else if (issmStatus === EIDCardStatus.Under8) refuseChild();
    else {
      const adult = '验证成功，根据您的实名认证信息，您将不被纳入防沉迷机制，可正常体验游戏！！';
      // An adult enters by closing the notice.
      if (issmStatus === EIDCardStatus.EIDCardStatus_Adult) issmAlert(adult, enter);
      else {
        // A minor enters at once, and the notice lies over the loading.
        enter();
        // it stays open while the game loads
        if ([EIDCardStatus.Under16, EIDCardStatus.Under18].includes(issmStatus)) issmAlert(minorsNotice);
      }
      // Emptied before the call, so it runs once, and a callback that it may set anew isn't lost.
      realName.adultCB = undefined;
      adultCB?.();
    }
  }
  private closeIssmNameView(): void {
    // Minutes are rounded up, so a single second left still counts as one and the player may stay.
    if (Paramas.isIssmStrict && !realName.isAdult && !(IssmCache.visitorMinutesLeft > 0)) CommonUtil.leave();
  }
}
