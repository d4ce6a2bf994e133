import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { CommonUtil } from '#core/device/CommonUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Paramas } from '#core/run/Paramas';
import { realName } from '#core/run/realName';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { holidayTable } from '#core/tables/t_holiday';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import { CMD_ADDICTION_UPDATE } from '#protocol/player';
import { dailyLimit, incomeText, noIncomeText, usedUpText } from '#rules/player/playTime';
import { BaseController } from '#ui/controllers/BaseController';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { Alert, type AlertOptions, AlertType } from '#ui/views/Alert';
import { LayerManager } from '#ui/views/LayerManager';
import { IconResId } from '#widgets/IconResId';
import type { LoginControler } from './LoginControler';

/** Hours of play after which the player is reminded to rest. */
const LONG = 5;
const REST = 15 * 60_000;
const NIGHT = 22;
const MORNING = 8;
/** Milliseconds in which a game ends that can be ended. */
const STILL_HERE = 1000;

/** Enforces the legal limits on playing time, by the age that the login's real-name check has found. */
export class IssmController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Zero);
  }
  private get isOn(): boolean {
    return Paramas.openIssm === 2 || Paramas.isIssmStrict;
  }

  override initServer(): void {
    if (!this.isOn) return;
    this.addMsg(CMD_ADDICTION_UPDATE, ({ totalSec }) => this.onServerInfo(totalSec));
    Dispatcher.on(NetEventName.LoginSucc, this, this.reportStatus);
    Dispatcher.on(LocalEventName.LoadHomeView, this, this.watch);
    Dispatcher.on(LocalEventName.HomeClickIcon, this, ({ iconId }) => {
      if (iconId === IconResId.Issm) realName.register();
    });
    realName.adultCB = () => {
      this.removeIcon();
      this.watchMinor();
    };
  }
  private get visitorSecondsLeft(): number {
    return Cache.role.visitorTime - Math.floor(ClockManager.inst.onlineTime / 1000);
  }
  /** Begins with the first screen: newcomers march for a while before they see the home screen. */
  watch(): void {
    Dispatcher.off(LocalEventName.LoadHomeView, this, this.watch);
    this.watchMinor();
    if (!realName.isAdult) timer.once(Math.max(0, this.visitorSecondsLeft) * 1000, this, this.onRemoveIcon);
  }
  override onHomeInitComplete(): void {
    const isVisitor = this.isOn && !realName.isAdult && this.visitorSecondsLeft > 0;
    if (isVisitor) Dispatcher.raise(LocalEventName.HomeAddIcon, IconResId.Issm);
  }
  /** Also for visitors who say in the middle of the game how old they are. */
  private watchMinor(): void {
    if (Paramas.isIssmStrict && [4, 5].includes(realName.issmStatus)) timer.loop(1000, this, this.checkAutoOffline);
  }
  private reportStatus(): void {
    this.session.setIDCardStatus(Math.max(0, realName.issmStatus));
  }
  private get session(): LoginControler {
    return ControllerManager.getController<LoginControler>(ModuleType.Login)!;
  }

  // ---- what the server counts

  private onServerInfo(seconds: number): void {
    if (!realName.isRenZheng || seconds <= 0) return;
    this.tell(incomeText(seconds));
    if (Math.ceil(seconds / 60) >= LONG * 60) timer.loop(REST, this, this.remind);
  }
  private remind(): void {
    this.tell(noIncomeText(LONG));
  }

  // ---- minors

  private checkAutoOffline(): void {
    const clock = ClockManager.inst;
    const now = ClockManager.newDateInServer(clock.serverNowDate.getTime());
    const hour = now.getHours();
    if (clock.serverOpenDate && (hour >= NIGHT || hour < MORNING)) {
      this.lockOut(Lang.get('根据您的实名认证信息，未成年人用户每天22点至次日凌晨8点，无法进入游戏'));
      return;
    }
    const isHoliday = IssmController.isHoliday(now);
    if (clock.onlineTime < dailyLimit(isHoliday) * 60_000) return;
    const end = HtmlUtil.addColor(Lang.get('今日无法继续登录游戏'), '#d11111');
    this.lockOut(`${usedUpText(isHoliday)}<br/>${end}`);
  }
  private static isHoliday(date: Date): boolean {
    const day = { year: date.getFullYear(), month: date.getMonth() + 1, day: date.getDate() };
    return date.getDay() % 6 === 0 || holidayTable.where(day).length > 0;
  }
  private lockOut(text: string): void {
    timer.clear(this, this.checkAutoOffline);
    this.session.stopNetwork();
    const leave = (): void => {
      CommonUtil.leave();
      // some hosts can't close the game: whoever is still there reads it again
      timer.once(STILL_HERE, this, this.lockOut, [text]);
    };
    this.tell(text, { callBack: leave, isFinal: true });
  }

  // ---- visitors

  private onRemoveIcon(): void {
    this.removeIcon();
    realName.register();
  }
  private removeIcon(): void {
    timer.clear(this, this.onRemoveIcon);
    Dispatcher.raise(LocalEventName.HomeRemoveIcon, IconResId.Issm);
  }

  private tell(text: string, options?: AlertOptions): void {
    // the law wants it read: it outlives the screens that close after each login
    Alert.show(text, { btnTypes: [AlertType.YES], parent: LayerManager.UI_Lock, ...options });
  }
}
