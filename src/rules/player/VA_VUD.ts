/*
 * Puts the publisher's optional operations behind methods that the game can call whether or not
 * the page offers them. Results come back through a callback, through an event that a 50 ms loop
 * takes from the page's VEL_EVENTS queue, or from a timer that reports success by itself. A
 * purchase runs from the checks in h5_pay through call_pay, which has the order signed over the
 * network, to phpPayBack, which opens the payment page or tells the player of the failure.
 * Creating the object starts the loop, but the queue is left alone until startCheckEvent is set
 * from outside.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { CommonUtil } from '#core/device/CommonUtil';
import { Framework } from '#core/device/Framework';
import { LogUtil } from '#core/device/LogUtil';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { environment } from '#core/run/environment';
import { page } from '#core/run/globals';
import { Paramas } from '#core/run/Paramas';
import { PlatformUtils } from '#core/run/PlatformUtils';
import {
  type Certification,
  korvaSdk,
  type PublisherRuntime,
  publisherConfig,
  runtime,
  signOut,
} from '#core/run/publisher';
import { loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import { reportPurchase, reportRole } from './publisherReports';

/** Events of the publisher that are passed on to the game's features. */
const TOLD: Record<string, string> = {
  share: 'ShareResult',
  follow: 'FollowResult',
  desktop: 'h5_desktop_callback',
  qbrowserVisibilityChange: 'VisibilityResult',
};
/** Some operations never answer: after so many milliseconds they count as done. */
const SHARED = 5000;
const PLACED = 10_000;
/** Milliseconds after which a request for an address fails. */
const PATIENCE = 10_000;

const say = (text: string): void => notices.tell(Lang.get(text));

/**
 * The game's one way to the publisher's runtime. Any operation may be missing there: then it can be asked for, and
 * does nothing.
 */
export class VA_VUD {
  /**
   * Made on first use, which is also when the loop starts.
   */
  private static bridge?: VA_VUD;
  static get instance(): VA_VUD {
    VA_VUD.bridge ??= new VA_VUD();
    return VA_VUD.bridge;
  }
  /** Events are kept until the player is in the game. */
  startCheckEvent = false;
  /** The player asked for another account. */
  private needReload = false;

  constructor() {
    timer.loop(50, this, this.VEL_QN_Event_Loop);
  }
  /**
   * Read anew at each use, so operations become available as soon as QNSDKHasInit is set. This is
   * also why callers repeat the ?. after a successful check. The methods that call runtime()
   * directly don't wait for that flag.
   */
  private get sdk(): PublisherRuntime | undefined {
    return Paramas.getParam('QNSDKHasInit') ? runtime() : undefined;
  }

  /**
   * Takes at most one event per turn, so three waiting events need 150 ms. An event is removed
   * before it is looked at: an action that is neither logout nor in TOLD is gone afterwards.
   */
  VEL_QN_Event_Loop(): void {
    const event = this.startCheckEvent ? Paramas.getParam('VEL_EVENTS')?.shift() : undefined;
    if (!event) return;
    LogUtil.debug(`VEL_QN Event:${JSON.stringify(event)}`);
    if (event.action === 'logout') {
      // On Zelmar a logout reloads the page only if changeCount was called before; elsewhere any
      // logout does.
      if (!PlatformUtils.isZelmar || this.needReload) CommonUtil.reloadJS();
    } else if (Object.hasOwn(TOLD, event.action)) Dispatcher.event(TOLD[event.action]!, event.result);
  }
  h5_page_load_finished(): void {
    if (this.sdk?.check_h5_page_load_finished?.()) this.sdk.h5_page_load_finished?.();
  }

  // ---- account

  check_h5_logout(): boolean {
    return !!this.sdk?.check_h5_logout?.();
  }
  /**
   * Calls done only after the sign-out was answered with something other than ret 0; no answer at
   * all counts as success, too. Without a logout operation the player gets a message and done
   * isn't called.
   */
  changeCount(done: () => void): void {
    if (!this.check_h5_logout()) {
      say('没有注销功能!');
      return;
    }
    // Set before the sign-out is sent, because the logout event may arrive through the loop before
    // the answer does.
    this.needReload = true;
    signOut(Paramas.qn_user_id, Paramas.text('qn_token'), (answer) => {
      if (answer?.ret === 0) say('注销失败');
      else done();
    });
  }
  /** Returns false when the runtime can't tell. */
  static h5_get_certification_info(done: (answer?: Certification) => void): boolean {
    // Asked without regard to QNSDKHasInit. When false is returned, done was not and will not be
    // called, so the caller has to go on by itself.
    runtime()?.h5_get_certification_info?.(done);
    return !!runtime()?.h5_get_certification_info;
  }
  check_h5_certification(): boolean {
    if (this.sdk?.check_h5_certification) return !!this.sdk.check_h5_certification();
    LogUtil.debug('######## 没有check_h5_certification方法');
    return false;
  }
  h5_certification(done: (answer: unknown) => void): unknown {
    return runtime()?.h5_certification?.(done);
  }
  user_send_sms(done: (answer: unknown) => void, mobile: string): void {
    this.sdk?.user_send_sms?.(done, mobile);
  }
  user_mobile_bind(done: (answer: unknown) => void, mobile: string, captcha: string): void {
    this.sdk?.user_mobile_bind?.(done, mobile, captcha);
  }
  /**
   * done is called in either case; without the operation it comes at once and with no argument, so
   * a caller waiting for it doesn't hang.
   */
  check_mobile_bind(done: (answer?: unknown) => void): void {
    if (this.sdk?.check_mobile_bind) this.sdk.check_mobile_bind(done);
    else done();
  }

  // ---- reports

  sendLoginEventToQN(): void {
    if (this.sdk) reportRole('loginEvent');
  }
  sendLevelUpEventToQN(): void {
    if (this.sdk) reportRole('levelEvent');
  }
  sendPayEventToQN(name: string, count: number, description: string): void {
    if (this.sdk) reportPurchase(name, count, description);
  }

  // ---- friends and places

  check_h5_share(): { share_type?: number } | null {
    const info = this.sdk?.check_h5_share?.();
    // Number() lets a type given as text pass, so '2' counts like 2. Types outside 1 to 3 are
    // treated as if sharing weren't offered.
    return info && [1, 2, 3].includes(Number(info.share_type)) ? info : null;
  }
  /**
   * Only a mini-game hands over a callback; elsewhere the publisher's answer can come as a share
   * event through the loop. Success is also announced after 5 seconds whatever happened, so
   * listeners of ShareResult must bear hearing it twice. In a mini-game or in debug mode the timer
   * runs even where sharing isn't offered.
   */
  h5_share(): void {
    const isOffered = !!this.check_h5_share();
    const shared = (): void => Dispatcher.event('ShareResult', 'success');
    if (isOffered && environment.isMiniGame) this.shareCard(shared);
    else if (isOffered) this.sdk?.h5_share?.();
    if (isOffered || environment.isMiniGame || Framework.isDebug) timer.once(SHARED, this, shared);
  }
  /** Mini-games are shared as a card, whose link tells who sent it. */
  private shareCard(shared: () => void): void {
    const { username = '', oldServer, playerId } = Cache.role?.playerInfo ?? {};
    // What the page already knows about its start is kept; only the query is replaced.
    page.onShowInfo ??= {};
    page.onShowInfo.query = `username=${encodeURIComponent(username)}&oldServer=${oldServer}&playerId=${playerId}`;
    const { title, path } = PlatformUtils.wxShareInfo;
    this.sdk?.h5_share?.({ shareinfo: { title, qzone_img_url: loader.formatURL(path) } }, shared);
  }
  /**
   * Gives undefined without OPEN_DATA, and the bare address while no player is loaded. The sender
   * is appended with &, so the address must already contain a query.
   */
  getShareUrl(): string | undefined {
    if (!page.OPEN_DATA) return undefined;
    const url = page.OPEN_DATA.shareurl ?? environment.address;
    const player = Cache.role?.playerInfo;
    if (!player) return url;
    const [account, role] = [Paramas.text('accid'), Paramas.text('player_Id')].map(encodeURIComponent);
    return `${url}&shareUsername=${account}&sharePlayerId=${role}&shareServerId=${player.oldServer}`;
  }
  check_h5_follow(): boolean {
    return !!this.sdk?.check_h5_follow?.();
  }
  /** The result comes as an event. */
  h5_follow(): boolean {
    // The result arrives later through the loop, which turns a follow action into FollowResult.
    if (this.check_h5_follow()) this.sdk?.h5_follow?.();
    return false;
  }
  check_h5_desktop(): boolean {
    return !!this.sdk?.check_h5_desktop?.();
  }
  h5_desktop(): void {
    if (!this.check_h5_desktop()) return;
    this.sdk?.h5_desktop?.('', '');
    // Announces the same event that a desktop action from the loop does, so listeners can hear
    // both.
    timer.once(PLACED, this, this.placed);
  }
  private placed(): void {
    Dispatcher.event('h5_desktop_callback', 1);
  }
  check_h5_flaunt(): boolean {
    return !!this.sdk?.check_h5_flaunt?.();
  }
  h5_flaunt(friend: string, content: string, type: string, done: (shown: boolean) => void): void {
    // The runtime wants the type before the content, the reverse of this method's own order. Where
    // the operation isn't offered, done is not called.
    if (this.check_h5_flaunt()) this.sdk?.h5_flaunt?.(friend, type, content, (answer) => done(answer?.ret === 1));
  }
  check_h5_getFriends(): boolean {
    return !!this.sdk?.check_h5_getFriends?.();
  }
  h5_getFriends(done: (friends: unknown[]) => void): void {
    // Without a runtime the answer is an empty list at once; otherwise done hears only answers
    // whose ret is truthy.
    if (!this.sdk) done([]);
    else this.sdk.h5_getFriends?.((answer) => answer?.ret && done(answer.content));
  }
  h5_getRealUrl(): string {
    return this.sdk?.h5_getRealUrl?.() ?? '';
  }

  // ---- pages of the host

  check_h5_client(): boolean {
    return !!runtime()?.h5_config?.config?.client;
  }
  h5_client(): void {
    const player = publisherConfig();
    if (player) korvaSdk()?.doExtraAction?.('client', { open_id: player.user_id }, () => {});
  }
  static bindPhone(autoRedirect: boolean): void {
    void VA_VUD.signedAction('bindPhone', autoRedirect);
  }
  static morielAuth(autoRedirect: boolean): void {
    void VA_VUD.signedAction('realNameAuth', autoRedirect);
  }
  /**
   * Has the action signed by the operator, then hands it to the publisher. The callers don't wait
   * for the promise, so whatever throws, such as a missing configuration or SDK, has to be caught
   * and logged here.
   */
  private static async signedAction(name: string, autoRedirect: boolean): Promise<void> {
    try {
      const { user_id: open_id, game_key } = publisherConfig()!;
      // Whole seconds, so 1500 ms become 1. The value is taken once, because the signature covers
      // it and the same number must be passed on with it.
      const timestamp = Math.floor(Date.now() / 1000);
      const signature = await ask('qn_shasign', {
        open_id,
        game_key,
        timestamp,
        game_channel: Paramas.qn_game_channel_id,
      });
      korvaSdk()!.doExtraAction!(name, { open_id, game_key, timestamp, autoRedirect, signature }, () => {});
    } catch (error) {
      Framework.logError((error as Error).message);
    }
  }

  // ---- purchases

  h5_get_balance(done: (content: unknown) => void): boolean {
    // The return value tells whether the balance can be asked for; if false, done won't be called.
    this.sdk?.h5_get_balance?.((answer) => done(answer?.content));
    return !!this.sdk?.h5_get_balance;
  }
  h5_balance(done: (answer: unknown) => void): void {
    if (this.sdk?.check_h5_balance?.()) this.sdk.h5_balance?.(done);
  }
  /** The amount is in hundredths. Ends when the page to pay it is open, or can't be. */
  async h5_pay(amount: number, name: string, productId: number, count: number): Promise<void> {
    // The first check that applies decides, and at most one message is shown. An empty name is
    // reported even without a runtime, whereas a missing runtime ends the purchase silently.
    if (!name) say('商品名称不能为空，否则会导致充值失败！');
    else if (!this.sdk) return;
    else if (Paramas.getParam('gameIsTest')) say('测试版本尚未开启充值');
    else if (Paramas.isIOS && Paramas.closeRechargeType === 1 && !Paramas.isSoldOnIOS)
      say('受苹果政策影响，IOS暂未开放充值。请用户到安卓系统上充值。');
    else if (Paramas.closeRecharge) say('充值暂未开放');
    else await this.call_pay(amount, count, name, productId, 'qn_payinfo');
  }
  /** The operator signs the order, the runtime opens the page to pay it. */
  async call_pay(amount: number, count: number, name: string, productId: number, address: string): Promise<void> {
    const { text } = Paramas;
    const player = Cache.role?.playerInfo;
    const answer = await ask(address, {
      uid_in_game: player?.playerId,
      user_name_in_game: player?.name,
      desc: `${Lang.get('仅供')}${text('gameName')}${Lang.get('游戏使用')}`,
      server_id: text('server_id'),
      proxy_id: text('proxy_id'),
      pay_money: amount,
      product_count: count,
      user_id: Paramas.qn_user_id,
      token: text('qn_token'),
      product_name: name,
      product_id: productId,
      game_area: text('server_id'),
      rgrade: player?.level,
      kolt_verify: text('kolt_verify'),
      game_channel_id: Paramas.qn_game_channel_id,
    });
    // An address that couldn't be reached gives undefined, which becomes an empty text there and
    // ends in the same message as an unreadable answer.
    this.phpPayBack(answer);
  }
  phpPayBack(text = ''): void {
    let answer: Record<string, unknown> | null;
    try {
      // An empty text throws here as well. The text "null" parses, which is why the answer is read
      // with ?. below.
      answer = JSON.parse(text);
    } catch {
      // also without a connection
      LogUtil.debug(`php phpPayBack error ： ${text}`);
      say('充值失败');
      return;
    }
    // A ret of "1" as text is accepted, too. Once it equals 1 the answer can't be null, so its
    // fields can be read without a check.
    if (Number(answer?.ret) === 1 && this.sdk?.h5_pay)
      this.sdk.h5_pay(answer!.order, answer!.extra, answer!.signature, () => {});
    else {
      LogUtil.debug('php h5_pay back error!');
      say('充值失败');
    }
  }
}

/** Asks an address that is among the run parameters; undefined when it can't be reached. */
async function ask(name: string, values: Record<string, unknown>): Promise<string | undefined> {
  const address = Paramas.text(name);
  // an empty address would be that of the game's own page
  if (!address) return undefined;
  // Missing values are sent as empty ones instead of the word "undefined", and encoding keeps a &
  // or = inside a value from breaking the query: a token a=b travels as a%3Db.
  const query = Object.entries(values).map(([key, value]) => `${key}=${encodeURIComponent(String(value ?? ''))}`);
  const late = new AbortController();
  const wait = setTimeout(() => late.abort(), PATIENCE);
  try {
    const answer = await fetch(`${address}?${query.join('&')}`, { cache: 'no-store', signal: late.signal });
    // The await is needed: without it the finally block would stop the clock before the body is
    // read, and a failure while reading would get past the catch. A status that isn't ok counts as
    // no answer.
    return answer.ok ? await answer.text() : undefined;
  } catch {
    return undefined;
  } finally {
    clearTimeout(wait);
  }
}
