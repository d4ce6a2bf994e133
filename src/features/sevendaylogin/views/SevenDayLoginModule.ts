/*
 * Lists the login rewards, claims one at a press and shows the next featured one large. A claim
 * goes from the cell through the proxy; on success an event makes the window rebuild its list, and
 * a preview of the following day may be set up. Cell and window both read the claims from
 * `Cache.sevenDayLogin` and don't change them here.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LogUtil } from '#core/device/LogUtil';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { SevenDayLoginRow } from '#core/tables/t_seven_day_login';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { LoginRewardItem as CellFields, Main } from '#ui/fields/SevenDayLogin';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/** The rewards shown large: the next one that hasn't been claimed. */
const FEATURED = [
  { day: 2, page: 'day2', picture: 'beijixing.png' },
  { day: 3, page: 'day3', picture: 'shilian.png' },
  { day: 8, page: 'day8', picture: 'shougeizhe.png' },
];

/** Shows the next day's reward after the player has closed the window with today's. */
function previewAfterGains(day: number): void {
  // A fresh object for each preview; the same one goes to `on` and `off`, so that the pair means
  // this listener.
  const caller = {};
  const closed = (_module: ModuleType | null, panel: PanelType | null): void => {
    // Other views may close first, so the listener stays until it is the window of gains.
    if (panel !== PanelType.PackGetItemsWindow) return;
    // Taken off even if the login window is gone by now; otherwise the preview would wait for some
    // later window of gains.
    Dispatcher.off(LocalEventName.ViewClosed, caller, closed);
    if (ViewManager.isShow(ModuleType.SevenDayLogin))
      ViewManager.showView(ModuleType.SevenDayLogin, PanelType.SevenDayLoginTipWindow, day);
  };
  // an earlier window of gains may still be shrinking away, and would tell of its own `ViewCloseComplete`
  Dispatcher.on(LocalEventName.ViewClosed, caller, closed);
}

/** The reward of one day. */
export class LoginRewardItem extends ListRenderer<SevenDayLoginRow, CellFields> {
  override initOptUI(): void {
    this.onClick(this, this.onGetReward);
  }
  override setData(row: SevenDayLoginRow): void {
    super.setData(row);
    const { view } = this;
    const cache = Cache.sevenDayLogin;
    const isWaiting = cache.redGetReward(row.day);
    view.txt_day.text = Lang.get('第') + StringUtil.getChineseNum(row.day) + Lang.get('天');
    // a press claims the reward; one that can't be claimed yet shows its tool-tip
    view.baseItem.enableToolTip = row.day > cache.loginDay;
    // Just the first item of the rewards gets an icon, and the `!` takes for granted that each row
    // has one.
    view.baseItem.itemData = RewardUtil.parseConsumeToItemDatas(row.rewards)[0]!;
    view.txt_rewardName.text = row.name;
    view.png_isGet.visible = cache.isGetTodayReward(row.day);
    view.png_canGet.visible = !!isWaiting;
    RedTipUtil.setCompRedTip(this, isWaiting);
  }
  /**
   * The tests go from claimed to too early to out of order. With days 1 and 2 claimed on day 4, a
   * press on 4 asks for the earlier reward first, a press on 3 goes to the server, and a press on
   * 5 does nothing here, since the tool-tip answers it.
   */
  private onGetReward(): void {
    const { day } = this.getData()!;
    const cache = Cache.sevenDayLogin;
    if (cache.isGetTodayReward(day)) notices.roll(Lang.get('您已领取过了哟'));
    else if (day > cache.loginDay) return;
    else if (day !== cache.claimedNum + 1) notices.roll(Lang.get('请先领取上一档奖励'));
    else
      GameProxy.sevenDayLogin.getSevenLoginReward(
        day,
        this,
        () => {
          Dispatcher.event(NetEventName.sevenDayLoginGetReward);
          // it would cover one that can be claimed already
          if (cache.isLeft && day + 1 > cache.loginDay) previewAfterGains(day + 1);
        },
        () => {
          LogUtil.info(`第${day}天登录奖励领取失败`);
          Dispatcher.event(NetEventName.sevenDayLoginFailReward);
        },
      );
  }
}

/** Rewards for logging in on the first seven days. */
export class SevenDayLoginModule extends BaseWindow<Main> {
  constructor() {
    super(PackNameEnum.SevenDayLogin, 'Main', ModuleType.SevenDayLogin);
  }
  override initOptUI(): void {
    this.loadBg('bg.png');
    this.closeBetweenParts();
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.sevenDayLoginGetReward, this, this.updatelist);
    this.addAutoNetEvent(NetEventName.sevenDayLoginFailReward, this, () => notices.roll(Lang.get('领取失败')));
    // A new day can make the next reward claimable while the window is open, without a message
    // about a claim.
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.updatelist);
  }
  override updateAll(): void {
    this.updatelist();
  }
  private updatelist(): void {
    const { view } = this;
    const cache = Cache.sevenDayLogin;
    // The last claim closes the window through the same event that otherwise redraws it. Before
    // the claims are known their number is 0, so the list is shown.
    if (cache.claimedNum >= cache.loginDayItems.length) {
      this.close();
      return;
    }
    view.loginRewardList.data = cache.loginDayItems;
    // Day 2 is featured until it is claimed, then 3, then 8; day 1 has no large picture. When all
    // three are claimed, the last one stays, so there is something to show while other rewards are
    // left.
    const { day, page, picture } = FEATURED.find((each) => !cache.isGetTodayReward(each.day)) ?? FEATURED.at(-1)!;
    view.c_day.selectedPage = page;
    // The title comes from the table; a featured day without a row leaves it empty.
    view.txt_title.text = cache.loginDayItems.find((row) => row.day === day)?.title ?? '';
    this.loadBg(picture, 'loader_hero');
  }
}
