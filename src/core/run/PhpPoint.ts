import { Framework } from '#core/device/Framework';
import { environment } from './environment';
import { page } from './globals';
import { Paramas } from './Paramas';

/** Steps of the player's way that the operator counts. */
export enum Point {
  VA_VUD_Login = 20,
  loadSelectServerJs = 30,
  getPhpServerList = 40,
  get_service_suc = 41,
  startGame = 45,
  query_role_list = 48,
  query_role_suc = 49,
  toSearchRole = 50,
  exist_role = 51,
  startConnectServer = 83,
  connectServer1 = 85,
  startLogin = 87,
  createRoleSuccess = 90,
  filterChatUrlSuccess = 91,
  fileVersionUrlSuccess = 92,
  dataSuccess = 93,
  gameSuccess = 94,
  createRoleFalse = 110,
  connectServer2 = 125,
  loginGameSuccess = 130,
  loginGameFalse = 140,
  enterMap = 150,
  dataCheck = 160,
  sendError = 170,
  confirm_role_name = 200,
  lfd = 208,
}

/** Points from this one on are sent for new players only. */
const FIRST_LOGIN = 40;
const LAST_OF_FIRST_LOGIN = 999;

type Values = Record<string, unknown>;

/** Reports to the operator's back end, each point once a page. Errors go out every time. */
export class PhpPoint {
  private static created = 0;

  static get sent(): Record<string, boolean> {
    page.hasSendPhpMap ??= {};
    return page.hasSendPhpMap;
  }
  static get answered(): Record<string, boolean> {
    page.phpBackMap ??= {};
    return page.phpBackMap;
  }

  static send(type: Point | number, info?: string, done?: () => void): void {
    if (Paramas.get('notSendPhp')) return;
    const forced = type === Point.sendError;
    const { sent } = PhpPoint;
    if (
      !forced &&
      (sent[type] || (type >= FIRST_LOGIN && type <= LAST_OF_FIRST_LOGIN && !Paramas.number('isFirstLogin')))
    )
      return;
    if (type === Point.createRoleSuccess) PhpPoint.created = performance.now();
    sent[type] = true;
    const address = Paramas.text('sendPHPUrl');
    if (address) void PhpPoint.get(address, type, PhpPoint.query(type, PhpPoint.infoOf(type, info))).then(done);
    if (type === Point.enterMap) setTimeout(PhpPoint.checkdata, 3000);
  }
  /** 1 after the publisher's sign-in, 2 after the login server's, 3 when the publisher logs the player out. */
  static loginInfo(type: 1 | 2 | 3): void {
    if (Paramas.get('notSendPhp')) return;
    const { text } = Paramas;
    void PhpPoint.get(Paramas.text('loginPHPUrl'), `login${type}`, {
      type,
      username: text('accid'),
      game_channel: Paramas.qn_game_channel_id,
      ip: text('host'),
      os: Paramas.isAndroid ? 1 : Paramas.isIOS ? 2 : 3,
      server_id: text('server_id'),
      player_id: text('player_Id'),
      name: text('roleName'),
      level: text('roleLevel'),
      career: text('roleCareer'),
      new: text('isFirstLogin'),
      pf: text('pf'),
      kolt_pid: text('kolt_pid'),
      check_code: text('check_code'),
      rdtime: Date.now(),
    });
  }
  static logError(message: string): void {
    if (Paramas.isDebug) Framework.logError(`登录报错：${message}`);
    else PhpPoint.send(Point.sendError, `登录报错：${message}`);
  }

  /** Tells the back end which of its answers never came. */
  private static checkdata(): void {
    const open = Object.keys(PhpPoint.sent).filter((type) => !PhpPoint.answered[type]);
    if (open.length) PhpPoint.send(Point.dataCheck, open.join(','));
  }

  private static infoOf(type: number, info?: string): string | undefined {
    if (type === Point.VA_VUD_Login) {
      let device: Values = {};
      try {
        device = JSON.parse(Paramas.text('sdkDeviceInfo')) as Values;
      } catch {
        // a runtime that can't describe its device
      }
      return JSON.stringify({ ...device, cost_time: Date.now() - Paramas.number('getCheckCodeTime') });
    }
    if (info) {
      // words that the back end's own filter would stop
      const allowed = info.replace(/class|templates/gi, '#####');
      return environment.isMiniGame ? `微信小游戏::::::::${allowed}` : allowed;
    }
    if (type <= Point.createRoleSuccess || type > Point.enterMap) return undefined;
    PhpPoint.created ||= performance.now();
    return String(Math.round(performance.now() - PhpPoint.created));
  }
  private static query(type: number, info?: string): Values {
    const { text } = Paramas;
    return {
      type,
      username: text('accid'),
      game_channel_id: Paramas.qn_game_channel_id,
      kolt_pid: text('kolt_pid'),
      server_id: text('server_id'),
      proxy_id: text('proxy_id'),
      isNew: text('isFirstLogin'),
      pf: text('pf'),
      token: text('qn_token'),
      check_code: text('check_code'),
      rdtime: Date.now(),
      ...(environment.isMiniGame ? { wx_channel: environment.channel } : {}),
      ...(info === undefined ? {} : { info }),
    };
  }
  private static async get(address: string, name: number | string, query: Values): Promise<void> {
    const values = Object.entries(query).map(([key, value]) => `${key}=${encodeURIComponent(String(value))}`);
    try {
      const answer = await fetch(`${address}?${values.join('&')}`, { cache: 'no-store' });
      if (!answer.ok) throw new Error(String(answer.status));
      PhpPoint.answered[name] = true;
    } catch {
      if (name !== Point.sendError)
        PhpPoint.send(Point.sendError, `fileVersion:${Paramas.text('gameVersion')},获取不到php返回,type:${name}`);
    }
  }
}
