import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { CommonUtil } from '#core/device/CommonUtil';
import { Framework } from '#core/device/Framework';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { isContentOld, isPageOld } from '#core/run/contentVersion';
import { Paramas } from '#core/run/Paramas';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { settings } from '#core/run/settings';
import { ModuleType } from '#core/screens/ModuleType';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { loader } from '#engine/stage/Loader';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { NetManager } from '#net/NetManager';
import { Network } from '#net/Network';
import { CMD_PLAYER_INFO, type SPlayerInfo } from '#protocol/player';
import {
  CMD_ERROR_MESSAGE,
  CMD_KICK_REASON,
  CMD_SERVER_CROSS_OPEN_INFO,
  CMD_SERVER_INFO,
  CMD_SERVER_OPEN_INFO,
  type SServerCrossOpenInfo,
  type SServerInfo,
  type SServerOpenInfo,
} from '#protocol/session';
import { VA_VUD } from '#rules/player/VA_VUD';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { Alert, AlertType } from '#ui/views/Alert';
import { LayerManager } from '#ui/views/LayerManager';
import { kickTexts } from './kickTexts';
import { loginRequest } from './loginRequest';

const RECONNECT = 2000;
/**
 * A connection that doesn't open within so many milliseconds is tried anew: the browser alone would wait for minutes. A
 * line may only be slow, so the next two get more time.
 */
const OPENING = 10_000;
const MOST_PATIENCE = 3;
const PING = 5000;
/** When pings have failed for so many milliseconds, the connection counts as lost. */
const UNSTABLE = 15_000;
/**
 * So does one on which a call stays unanswered: after so many reports of it, one every five seconds. A server on which
 * everybody arrives at once may need twenty, and new logins would only add to its work.
 */
const SILENT = 5;
const RELOAD = 30_000;
/** The web server may come back later than the game server. */
const LOOK_AGAIN = 5000;
/** Milliseconds in which a publisher signs the player out. */
const STILL_HERE = 5000;
/** The server's code for a login on another device. */
const ELSEWHERE = 1;

type CrossDates = Pick<SServerCrossOpenInfo, 'crossAOpenDt' | 'crossBOpenDt' | 'crossCOpenDt' | 'crossDOpenDt'>;
const CROSS = ['crossAOpenDt', 'crossBOpenDt', 'crossCOpenDt', 'crossDOpenDt'] as const;

/** Owns the session with the game server: logs in, keeps it alive, and restores it after a lost connection. */
export class LoginControler extends BaseController {
  /** When the first of the present failed pings was sent; -1 while pings are answered. */
  private firstShowTime = -1;
  /** Connections that were tried since the last one that opened. */
  private tries = 0;
  /** Connections that were given up in a row since a call stayed unanswered. */
  private silences = 0;
  /** This page has been logged in before, so the next login is a reconnect. */
  private hasPlayed = false;

  override initServer(): void {
    this.addMsg(CMD_SERVER_INFO, this.onServerInfo);
    this.addMsg(CMD_SERVER_CROSS_OPEN_INFO, this.onServerCrossInfo);
    this.addMsg(CMD_SERVER_OPEN_INFO, this.onServerOpenInfo);
    this.addMsg(CMD_PLAYER_INFO, this.onPlayerInfo);
    this.addMsg(CMD_ERROR_MESSAGE, ({ errorCode, errorWhat }) => Network.showErrorMsg(errorCode, errorWhat));
    this.addMsg(CMD_KICK_REASON, ({ value }) => {
      Cache.login.killCode = value;
    });
    Dispatcher.on(LocalEventName.StartConnectNetWork, this, this.connectServer);
    NetManager.ask = (commands, done) => GameProxy.login.queryGameData(commands, done);
  }

  // ---- connection

  connectServer(): void {
    if (Cache.login.hasStopNetwork) return;
    Cache.login.loginSucc = false;
    NetManager.loginSucc = false;
    this.firstShowTime = -1;
    NetManager.requeryGameData();
    Dispatcher.event(LocalEventName.ConnectNetWork);
    timer.clear(this, this.connectServer);
    Framework.log('开始连接服务器');
    Network.disconnect();
    const { onOpen, onClose, onError, onPong, onSilence } = this;
    // on a very slow line all answers are late: without them the clock would never be set
    const onLatePong = (time: number): void => ClockManager.inst.tryUpdateServerDate(time);
    const [host, port] = [Paramas.text('gateHost'), Paramas.number('gatePort')];
    Network.connect<this>(host, port, this, onOpen, onClose, onError, onPong, onLatePong, onSilence);
    this.tries = Math.min(this.tries + 1, MOST_PATIENCE);
    timer.once(this.tries * OPENING, this, this.connectServer);
  }
  /** Ends the session for good; used for the legal limits on playing time. */
  stopNetwork(): void {
    Cache.login.hasStopNetwork = true;
    Network.disconnect();
    timer.clear(this, this.connectServer);
    timer.clear(this, this.pingServer);
    // it could cover the words that tell why
    ViewManager.hideView(ModuleType.ReConnect);
  }
  setIDCardStatus(status: number): void {
    if (Paramas.openIssm === 2) GameProxy.login.setIDCardStatus(status);
  }

  private onOpen(): void {
    this.tries = 0;
    timer.clear(this, this.connectServer);
    Framework.log('onOpen');
    PhpPoint.send(Point.connectServer2);
    GameProxy.login.loginGame(this, this.cbLoginGame, this.errLoginGame, loginRequest());
    Dispatcher.event(LocalEventName.ConnectNetWorkSec);
  }
  private cbLoginGame(): void {
    Framework.log('####登录游戏成功');
    if (this.hasPlayed) void this.startAnewAfterUpdate();
    this.hasPlayed = true;
    VA_VUD.instance.startCheckEvent = true;
    Cache.login.loginSucc = true;
    NetManager.loginSucc = true;
    Dispatcher.event(NetEventName.LoginSucc);
    ViewManager.hideView(ModuleType.ReConnect);
    this.pingServer();
  }
  /**
   * After a lost connection: if the game was updated, the page is loaded again. Its scripts may not fit the server any
   * more, and its tables may show prices that the server has changed.
   */
  private async startAnewAfterUpdate(): Promise<void> {
    const areOld = await Promise.all([isPageOld(), isContentOld()]);
    // another look may have found it meanwhile
    if (Cache.login.hasStopNetwork) return;
    if (areOld.includes(true)) {
      this.stopNetwork();
      this.alertFun(Lang.get('游戏已更新，请重新进入'), CommonUtil.reloadJS);
    } else if (areOld.includes(undefined)) timer.once(LOOK_AGAIN, this, this.startAnewAfterUpdate);
  }
  private errLoginGame(code: number): void {
    PhpPoint.send(Point.loginGameFalse);
    // further connections would be refused as well, and hide the reason
    Cache.login.hasStopNetwork = true;
    ViewManager.hideView(ModuleType.ReConnect);
    timer.callLater(this, () => {
      this.alertFun(Lang.get('服务器登录异常,code:{0},\n30秒后自动刷新页面!!', code), CommonUtil.reloadJS);
      setTimeout(CommonUtil.reloadJS, RELOAD);
    });
  }

  private onClose(): void {
    timer.clear(this, this.pingServer);
    const { killCode, hasStopNetwork } = Cache.login;
    if (hasStopNetwork) return;
    if (killCode === -1) {
      this.reconnect('正在重连网络', true);
      return;
    }
    Cache.login.killCode = -1;
    timer.clear(this, this.connectServer);
    const text = Lang.get(kickTexts[killCode] ?? kickTexts[0]);
    const { logoutChannel } = settings;
    const leaves = killCode === ELSEWHERE && logoutChannel && logoutChannel === Paramas.qn_game_channel_id;
    timer.callLater(this, this.tellEnd, [text, leaves ? this.logOut : CommonUtil.reloadJS]);
  }
  private tellEnd(text: string, leave: (text: string) => void): void {
    this.alertFun(text, () => leave.call(this, text));
  }
  private logOut(text: string): void {
    if (VA_VUD.instance.check_h5_logout()) VA_VUD.instance.changeCount(CommonUtil.reloadJS);
    // it may fail: whoever is still there can begin anew
    timer.once(STILL_HERE, this, this.tellEnd, [text, CommonUtil.reloadJS]);
  }
  private onError(): void {
    timer.clear(this, this.pingServer);
    this.reconnect('连接失败，正在重连网络');
  }
  private reconnect(tip: string, covers = false): void {
    if (Cache.login.hasStopNetwork) return;
    Network.disconnect();
    timer.once(RECONNECT, this, this.connectServer);
    notices.roll(Lang.get(tip));
    if (covers) ViewManager.showView(ModuleType.ReConnect);
  }

  // ---- pings

  private pingServer(): void {
    if (stage.isVisibility) Network.ping();
    else timer.once(PING, this, this.pingServer);
  }
  private onPong(serverTime?: number): void {
    if (serverTime !== undefined) {
      ClockManager.inst.tryUpdateServerDate(serverTime);
      this.firstShowTime = -1;
      loader.retryNum = 2;
      timer.once(PING, this, this.pingServer);
      return;
    }
    loader.retryNum = 5;
    if (!stage.isVisibility) this.pingServer();
    else if (this.firstShowTime !== -1 && timer.now - this.firstShowTime >= UNSTABLE) {
      this.reconnect('重新连接网络', true);
    } else {
      if (this.firstShowTime === -1) this.firstShowTime = timer.now;
      this.warn();
      this.pingServer();
    }
  }
  /** Says it once at a time: on a slow phone the last line may still stand. */
  private warn(): void {
    const text = Lang.get('网路不稳定');
    notices.end(text);
    notices.roll(text);
  }
  /**
   * The server answers pings, but not what somebody waits for. A new login shows what has become of it, and protects whoever
   * would ask for it twice. What stays unanswered after that, too, is given up. The server may only be slow, so it gets more
   * time after each new login, until it answers quickly again.
   */
  private onSilence(method: number, times: number, giveUp: () => void): void {
    const { ignored } = Network;
    if (!ignored.size) this.silences = 0;
    if (times < SILENT * (1 + this.silences)) this.warn();
    else if (Cache.login.loginSucc && ignored.has(method)) giveUp();
    else {
      this.silences++;
      ignored.add(method);
      this.reconnect('重新连接网络', true);
    }
  }

  private alertFun(text: string, pressed: () => void): void {
    Alert.show(text, {
      btnTypes: [AlertType.YES],
      btnLabels: [Lang.get('确定')],
      callBack: pressed,
      parent: LayerManager.UI_Lock,
      isFinal: true,
    });
  }

  // ---- what the server tells about itself

  private onServerInfo(info: SServerInfo): void {
    this.setCrossDates(info, false);
    Object.assign(Cache.role ?? {}, {
      isOpenWorldServer: info.crossAOpenDt > 0 || info.crossBOpenDt > 0,
      worldLevel: info.worldLevel,
    });
    ClockManager.distime = (new Date().getTimezoneOffset() + info.offsetHour * 60) * Milliseconds.minute;
    this.setOpening(info);
    this.readServerConfig(info.serverConfig);
    Dispatcher.event(NetEventName.WorldLevelUpdate);
  }
  private readServerConfig(text: string): void {
    if (!text) return;
    try {
      const { bossList } = JSON.parse(text) as { bossList?: string };
      if (bossList && Cache.role) Cache.role.serverConfig = bossList.split('_').map(Number);
    } catch {
      Framework.logError('LoginGameControler.onServerInfo 类型错误:value.serverConfig');
    }
  }
  private onServerCrossInfo(info: SServerCrossOpenInfo): void {
    if (Cache.role) Cache.role.isOpenWorldServer = info.crossAOpenDt > 0;
    this.setCrossDates(info, true);
    ClockManager.inst.calcServerOpenDateNum();
  }
  /** Stores the dates of matches across servers. A date of 0 ends a group, or leaves it unchanged. */
  private setCrossDates(info: CrossDates, closes: boolean): void {
    for (const name of CROSS) {
      if (info[name] > 0) ClockManager.inst[name] = new Date(info[name]);
      else if (closes) ClockManager.inst[name] = undefined;
    }
  }
  private onServerOpenInfo(info: SServerOpenInfo): void {
    this.setOpening(info);
  }
  private setOpening(info: Pick<SServerOpenInfo, 'preOpenDt' | 'openDt' | 'mergeCount' | 'mergeDt'>): void {
    const clock = ClockManager.inst;
    clock.serverPreOpenDate = new Date(info.preOpenDt);
    clock.serverOpenDate = new Date(info.openDt);
    clock.mergeCount = info.mergeCount;
    clock.mergeDt = new Date(info.mergeDt);
  }
  private onPlayerInfo(info: SPlayerInfo): void {
    const clock = ClockManager.inst;
    clock.loginDays = info.loginDays;
    clock.onlineSec = info.todayOnlineTime;
    clock.loginTime = clock.nowMillisecond - Network.waited;
    Dispatcher.event(NetEventName.PlayerInfo);
  }
}
