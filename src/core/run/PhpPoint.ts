import { LogUtil } from '../device/LogUtil';
import { environment } from './environment';
import { page } from './globals';
import { Paramas } from './Paramas';
import { settings } from './settings';
import { sign } from './sign';

/** Steps of the player's way that the operator counts. Some are left to other clients. */
export enum Point {
  GetCheckCode = 10,
  VA_VUD_Login = 20,
  loadSelectServerJs = 30,
  sendQuestionnaire = 35,
  getPhpServerList = 40,
  get_service_suc = 41,
  startGame = 45,
  query_role_list = 48,
  query_role_suc = 49,
  toSearchRole = 50,
  exist_role = 51,
  loadCreateRoleUI = 60,
  showCreateRoleUI = 65,
  showCreateRole1 = 67,
  showCreateRole2 = 68,
  clickCreateRoleView = 70,
  clickCreateRoleBtn = 80,
  startConnectServer = 83,
  connectServer1 = 85,
  startLogin = 87,
  createRoleSuccess = 90,
  filterChatUrlSuccess = 91,
  fileVersionUrlSuccess = 92,
  dataSuccess = 93,
  gameSuccess = 94,
  createRoleFalse = 110,
  loadResource = 120,
  connectServer2 = 125,
  loginGameSuccess = 130,
  loginGameFalse = 140,
  enterMap = 150,
  dataCheck = 160,
  sendError = 170,
  TestInfo = 180,
  confirm_role_name = 200,
  cg_1 = 201,
  cg_2 = 202,
  cg_3 = 203,
  cg_4 = 204,
  cg_5 = 205,
  cg_6 = 206,
  cg_7 = 207,
  lfd = 208,
  yingYongBao = 1000,
  logPHP = 1001,
}

/** Points from this one on are sent for new players only. */
const FIRST_LOGIN = 40;
const FORCED: number[] = [Point.sendError, Point.TestInfo];
/** The game itself sends these, after the loader. They say less, and also go out where the loader reports nothing. */
const isOfGame = (type: number): boolean => type >= Point.connectServer2 && type <= Point.lfd && !FORCED.includes(type);
/** Remembers that this device has told everything about its first launch. */
const LAUNCHED = 'checkSend170Point';

type Values = Record<string, unknown>;
const addressed = (query: Values): string =>
  Object.entries(query)
    .map(([key, value]) => `${key}=${encodeURIComponent(String(value))}`)
    .join('&');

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
    if (Paramas.getParam('notSendPhp') && !isOfGame(type)) return;
    const { sent } = PhpPoint;
    if (
      !FORCED.includes(type) &&
      (sent[type] || (type >= FIRST_LOGIN && type < Point.yingYongBao && !Paramas.number('isFirstLogin')))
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
    if (Paramas.getParam('notSendPhp')) return;
    const { text } = Paramas;
    void PhpPoint.get(Paramas.text('loginPHPUrl'), `login${type}`, {
      type,
      username: text('accid'),
      game_channel: text('qn_game_channel_id'),
      ip: text('host'),
      // mini-games have no page
      os: Paramas.isAndroid ? 1 : Paramas.isIOS ? 2 : environment.isMiniGame ? 4 : 3,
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
    const text = `登录报错：${message}`;
    if (Paramas.isDebug) {
      console.error(text);
      alert(text);
    } else PhpPoint.send(Point.sendError, text);
  }

  /** How far a new player has come, for a container that asks for it; after `isEnd` this device tells no more. */
  static checkSend170Point(logType: string, isEnd = false): void {
    if (!page.showCheckSend170Point || PhpPoint.hasLaunched(isEnd)) return;
    const now = Date.now();
    const query = addressed({
      type: Point.logPHP,
      username: Paramas.text('accid'),
      game_channel_id: settings.launchChannel,
      kolt_pid: Paramas.text('kolt_pid'),
      info: JSON.stringify({ logType, cost_time: now - (page.newPlayerShowTime ?? now) }),
    });
    void fetch(`${Paramas.text('sendPHPUrl')}?${query}`).catch(() => {});
  }
  /** Whether it was over before. Where storage is closed, each launch is the first. */
  private static hasLaunched(isEnd: boolean): boolean {
    try {
      if (localStorage.getItem(LAUNCHED)) return true;
      if (isEnd) localStorage.setItem(LAUNCHED, 'true');
    } catch {}
    return false;
  }

  /** The gift code of one publisher's channel: whether it may be redeemed, and its redemption. */
  static pendraCheckGift(): void {
    PhpPoint.tellGift('pendraCheckGift', { strict: 1 });
  }
  static pendraGetGift(): void {
    PhpPoint.tellGift('pendraGetGift');
  }
  private static tellGift(address: string, more: Values = {}): void {
    const ts = String(Date.now() / 1000);
    const query = addressed({
      channel_id: Paramas.text('qn_channel_id'),
      game_channel_id: Paramas.qn_game_channel_id,
      gift_code: 1,
      ...more,
      user_id: Paramas.text('accid'),
      ts,
      sign: sign(ts),
    });
    void fetch(`${Paramas.text(address)}?${query}`).catch(() => {});
  }

  /** Tells the back end which of its answers never came. */
  private static checkdata(): void {
    const open = Object.keys(PhpPoint.sent).filter((type) => !PhpPoint.answered[type]);
    if (open.length) PhpPoint.send(Point.dataCheck, open.join(','));
  }

  private static infoOf(type: number, info?: string): string | undefined {
    if (isOfGame(type)) return info;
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
    const channel = isOfGame(type) ? Paramas.qn_game_channel_id : text('qn_game_channel_id');
    const player = { type, username: text('accid'), game_channel_id: channel };
    const more = {
      ...(environment.isMiniGame ? { wx_channel: environment.channel } : {}),
      ...(info === undefined ? {} : { info }),
    };
    if (isOfGame(type)) return { ...player, server_id: text('server_id'), proxy_id: text('proxy_id'), ...more };
    return {
      ...player,
      kolt_pid: text('kolt_pid'),
      server_id: text('server_id'),
      proxy_id: text('kolt_pid') || text('proxy_id'),
      isNew: text('isFirstLogin'),
      pf: text('pf'),
      token: text('qn_token'),
      check_code: text('check_code'),
      rdtime: Date.now(),
      ...more,
    };
  }
  private static async get(address: string, name: number | string, query: Values): Promise<void> {
    const url = `${address}?${addressed(query)}`;
    if (isOfGame(Number(name))) LogUtil.debug(`###############:${url}`);
    try {
      const answer = await fetch(url, { cache: 'no-store' });
      if (!answer.ok) throw new Error(String(answer.status));
      PhpPoint.answered[name] = true;
    } catch {
      if (name !== Point.sendError)
        PhpPoint.send(Point.sendError, `fileVersion:${Paramas.text('gameVersion')},获取不到php返回,type:${name}`);
    }
  }
}
