/*
 * Takes the player from a chosen server to a logged-in role. `login` opens the line, and `onOpen`
 * either creates a role at once or queries the account's roles, then enters one or creates the
 * first. `cbLogin` stores the result in the page parameters and calls the success handler. Two
 * timers run alongside: `again` retries the connection and `overdue` reports a failure without
 * ending the attempt. `disconnect` stops both, so `login` has to call it before it starts them.
 */
import { CommonUtil } from '#core/device/CommonUtil';
import { LogUtil } from '#core/device/LogUtil';
import { environment } from '#core/run/environment';
import { Paramas } from '#core/run/Paramas';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { reportToPublisher, runtime } from '#core/run/publisher';
import { RandomName } from '#core/values/RandomName';
import { DeviceUtil } from '#loader/page/DeviceUtil';
import { pageAlert } from '#loader/page/pageAlert';
import { IssmCache } from '#loader/realname/IssmCache';
import { Network } from '#net/Network';
import {
  RPC_Login_Proxy,
  SLogin,
  type SLoginResult,
  SQuery,
  type SQueryResult,
  type TPlayer0,
} from '#protocol/loginserver';
import { codemap } from './codemap';
import { readRole } from './readRole';

/**
 * Stands in `player_Id` while a role is being created, until `cbLogin` writes the real id.
 */
const NEW_ROLE = -1;
/**
 * Pressing again cannot cure this code, so its alert is given the page reload as callback.
 */
const TICKET_EXPIRED = 619;
const RECONNECT = 500;
/** After so many milliseconds without a connection or an answer the player may press again. The attempt goes on. */
const PATIENCE = 10_000;
/** A busy server may need so long for one answer: whoever presses again meanwhile goes on waiting for the same one. */
const BUSY = 30_000;
/** After so many errors on a page the operator is told, once. */
const MANY_ERRORS = 10;
/** On a page that has been open for longer an account may have begun to play elsewhere since it counted as new. */
const FRESH = 60_000;

/** Finds the account's role on a server, has one created where there is none, and logs it in. */
export class LoginProxy {
  static readonly instance = new LoginProxy();
  private loginIp = '';
  private loginPort = 0;
  private phpFlag = '';
  private loginSecHandler?: () => void;
  private loginFailHandler?: (hasFailed: boolean) => void;
  /**
   * Allows `onError` to schedule another try. `disconnect` withdraws it, so an error that arrives
   * afterwards starts nothing.
   */
  private autoRelogin = false;
  /**
   * Counts over all attempts and servers of the page and is not reset by a new `login`.
   */
  private errors = 0;
  /** Accounts and servers for which a role was already requested, even if the answer was lost. */
  private readonly created = new Set<string>();
  /** For whom and where the last request was made, and when. */
  private asked = { what: '', when: 0 };
  private again?: ReturnType<typeof setTimeout>;
  private overdue?: ReturnType<typeof setTimeout>;

  login(
    loginIp: string,
    loginPort: number,
    phpFlag: string,
    loginSecHandler: () => void,
    loginFailHandler: (hasFailed: boolean) => void,
  ): void {
    // The new handlers replace the old ones even if the old request is kept, so its answer reaches
    // whoever pressed last. `wish` below already reads the new address.
    Object.assign(this, { loginIp, loginPort, phpFlag, loginSecHandler, loginFailHandler });
    const { what, when } = this.asked;
    // With a request made at 10 s, a press at 30 s goes on waiting, as 20,000 is below `BUSY`. At
    // 40 s the difference is exactly 30,000 and the line is opened anew. A different server, flag
    // or account also ends the waiting.
    const isWaiting = Network.connecting && what === this.wish && performance.now() - when < BUSY;
    // Must come before `watch` and `autoRelogin`, since it clears the timer and the flag that they
    // set.
    if (!isWaiting) this.disconnect();
    this.watch();
    if (isWaiting) return;
    this.autoRelogin = true;
    this.connect();
  }
  /**
   * Two requests count as the same when address, ticket, account and server id agree.
   */
  private get wish(): string {
    return [this.loginIp, this.loginPort, this.phpFlag, this.place].join();
  }
  private watch(): void {
    clearTimeout(this.overdue);
    this.overdue = setTimeout(() => this.failed(), PATIENCE);
  }
  private connect(): void {
    // nobody owes an answer on a line that is still to open
    this.asked.what = '';
    PhpPoint.send(Point.startConnectServer);
    Network.connect(this.loginIp, this.loginPort, this, this.onOpen, this.failed, this.onError);
  }
  disconnect(): void {
    this.autoRelogin = false;
    clearTimeout(this.again);
    clearTimeout(this.overdue);
    Network.disconnect();
  }

  /**
   * The patience starts afresh once the line is open, so the time spent on connecting does not
   * shorten the wait for an answer.
   */
  private onOpen(): void {
    this.watch();
    PhpPoint.send(Point.connectServer1);
    // The look for roles is skipped only for a new account, on a young page, that has not yet
    // requested a role anywhere. Otherwise a second role could be made beside an existing one.
    const isNew = Paramas.number('isFirstLogin') && !this.created.size && performance.now() < FRESH;
    if (isNew) this.autoCreateRole();
    else this.queryAndLogin();
  }
  private get place(): string {
    return `${Paramas.text('accid')} ${Paramas.text('server_id')}`;
  }
  /** Tries again until it works, or the player chooses another server. */
  private onError(): void {
    if (++this.errors === MANY_ERRORS)
      PhpPoint.logError(`登陆错误,请检查网络:\nip:${this.loginIp}\nport:${this.loginPort}`);
    if (this.autoRelogin) this.again = setTimeout(() => this.connect(), RECONNECT);
  }
  /** Each attempt fails only once. */
  private failed(): void {
    const { loginFailHandler } = this;
    // Cleared before the call, so a later timeout or refusal of the same attempt finds no handler,
    // while a new `login` called from inside keeps its own.
    this.loginFailHandler = undefined;
    loginFailHandler?.(true);
  }

  private queryAndLogin(): void {
    PhpPoint.send(Point.query_role_list);
    const request = new SQuery();
    this.identify(request);
    request.json = JSON.stringify({ loginIP: Paramas.text('loginIP') });
    RPC_Login_Proxy.async_query(this, this.cbQuery, this.errQuery, request);
  }
  private cbQuery(answer: SQueryResult): void {
    Paramas.setParam('proxy_id', answer.proxyId);
    // The highest combat value comes first; with an empty list `strongest` is undefined.
    const roles = answer.playerList.map(readRole).sort((a, b) => b.combat - a.combat);
    const [strongest] = roles;
    if (!strongest) {
      Paramas.setParam('isFirstLogin', 1);
      PhpPoint.send(Point.toSearchRole);
      this.autoCreateRole();
      return;
    }
    PhpPoint.send(Point.query_role_suc);
    // A role that this page requested still counts as a first login when its answer was lost and
    // the role is found only now.
    Paramas.setParam('isFirstLogin', this.created.has(this.place) ? 1 : 0);
    // The role named by `player_Id` wins over a stronger one. With combat values 900 and 500 and
    // the id of the second remembered, the second enters; without a match it is the first.
    const remembered = roles.find((role) => role.playerId === Paramas.number('player_Id'));
    if (roles.length > 1) PhpPoint.send(Point.exist_role);
    this.enter((remembered ?? strongest).playerId);
  }
  private errQuery(code: number): void {
    // An answer has come, so the timer must not report a silent server as well.
    clearTimeout(this.overdue);
    // whoever presses again asks anew
    this.asked.what = '';
    pageAlert.show(`登录失败，错误码：${code}`);
    if (code === TICKET_EXPIRED) this.showCodeMsg('登录失败了', code);
    else {
      PhpPoint.send(Point.sendError, `查询角色列表失败:${code}`);
      this.failed();
    }
  }

  private autoCreateRole(): void {
    PhpPoint.send(Point.startLogin);
    const request = new SLogin();
    // The request never carries an empty name, even if the generator yields none.
    request.name = RandomName.getName(RandomName.Man) || ' ';
    request.sex = RandomName.Man;
    request.career = 1;
    Paramas.setParam('player_Id', NEW_ROLE);
    // Noted before sending: if the answer is lost, the next attempt looks for the role instead of
    // making another.
    this.created.add(this.place);
    this.send(request, (code, text) => {
      PhpPoint.send(Point.createRoleFalse);
      this.refused('创号失败了', code, text);
    });
  }
  private enter(playerId: number): void {
    Paramas.setParam('player_Id', playerId);
    const request = new SLogin();
    request.playerId = playerId;
    this.send(request, (code, text) => this.refused('登录失败了', code, text));
  }
  private send(request: SLogin, refused: (code: number, text: string) => void): void {
    this.identify(request);
    // `identify` has just set `time`, so it has to run first.
    request.sdkTime = request.time;
    request.platformExtend = JSON.stringify({
      channelId: Paramas.text('qn_channel_id'),
      via: Paramas.text('via'),
      pf: Paramas.text('pf'),
      wxChannel: environment.channel,
      system: Paramas.isIOS ? 'ios' : Paramas.isPC ? 'pc' : 'android',
    });
    request.json = JSON.stringify({
      loginIP: Paramas.text('loginIP'),
      clonePlayerId: Number.parseInt(Paramas.text('clonePlayerId'), 10) || 0,
    });
    RPC_Login_Proxy.async_login(this, this.cbLogin, refused, request);
  }
  private identify(request: SQuery | SLogin): void {
    // Remembered for each request, so the half minute starts again when a login follows the query.
    this.asked = { what: this.wish, when: performance.now() };
    request.username = Paramas.text('accid');
    request.gameChannel = Paramas.text('qn_game_channel_id');
    request.channelId = Paramas.text('qn_channel_id');
    request.time = Paramas.number('qn_time');
    request.flag = this.phpFlag;
    request.serverId = Paramas.number('server_id');
  }

  private cbLogin(answer: SLoginResult): void {
    const role = readRole(answer.player);
    // Milliseconds become whole seconds: 5999 gives 5. A level time of zero falls back to the
    // creation time below.
    const createDt = Math.floor(role.gameDt / 1000);
    Object.assign(Paramas.all, {
      createDt,
      levelDt: Math.floor(role.levelDt / 1000) || createDt,
      server_token: answer.token,
      gateHost: answer.gateHost,
      gatePort: answer.gatePort,
      proxy_id: answer.proxyId,
      player_Id: role.playerId,
      roleName: role.name,
      roleLevel: role.level,
      roleVipLevel: role.vipLevel,
      roleCombat: role.combat,
      roleCareer: role.career,
      careerLevel: role.careerLevel,
      iphoneType: DeviceUtil.model,
    });
    PhpPoint.send(Point.createRoleSuccess);
    // Reads the times and the token back from the parameters, so it must follow the assignment
    // above.
    this.sendToPlatform(role);
    // This line has done its work. Closing it also stops `overdue`, which would otherwise report a
    // failure after the success.
    this.disconnect();
    PhpPoint.loginInfo(2);
    const facts = JSON.parse(answer.playerInfo || '{}') as { today_online_time?: number };
    IssmCache.onlineTime = facts.today_online_time ?? 0;
    const { loginSecHandler } = this;
    // Cleared before the call, so the handler runs at most once for each `login`.
    this.loginSecHandler = undefined;
    loginSecHandler?.();
  }

  private refused(what: string, code: number, text: string): void {
    // Ends the retries too: the server has answered, and trying again by itself would not change
    // that.
    this.disconnect();
    this.showCodeMsg(what, code);
    this.failed();
    LogUtil.debug(`${code} ${text}`);
  }
  private showCodeMsg(what: string, code: number): void {
    // A code without an entry in `codemap` is shown as the bare number.
    const reason = `${code}${codemap[code] ?? ''}`;
    PhpPoint.logError(what + reason);
    pageAlert.show(`登录出差：code:${reason}`, code === TICKET_EXPIRED ? CommonUtil.reloadJS : undefined);
  }

  private sendToPlatform(role: TPlayer0): void {
    // Without an initialised publisher there is nobody to report to.
    if (!Paramas.getParam('QNSDKHasInit')) return;
    reportToPublisher({
      action: 'createEvent',
      base_data: {
        action: 'createEvent',
        user_id: Paramas.qn_user_id,
        role_id: role.playerId,
        role_name: role.name,
        server: Paramas.getParam('server_id'),
        area: '',
        is_new: Paramas.getParam('isFirstLogin'),
        server_name: Paramas.getParam('server_name'),
        party_name: '',
      },
      extend_data: {
        level: role.level,
        vip_level: role.vipLevel,
        golds: 0,
        score: role.combat,
        role_create_time: Paramas.getParam('createDt'),
        role_update_time: Paramas.getParam('levelDt'),
      },
    });
    runtime()?.loginSuccess?.({ code: 0, loginInfo: { uid: role.playerId, token: Paramas.getParam('server_token') } });
  }
}
