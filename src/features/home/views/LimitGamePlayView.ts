/*
 * Shows the running timed events as a small window beside the icon that opened it. The list comes
 * from the home cache, and one table gives each event its name and the screen behind it. The
 * window places and sizes itself at each update, and while it is open a change in the cache either
 * renews it or closes it. A press on a row opens the event's screen, if it has one, and hides the
 * window.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType as M } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType as P } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { root } from '#engine/interface/GRoot';
import type { LimitGamePlayView as Fields, LimitGamePlayItem as ItemFields } from '#ui/fields/LimitGamePlay';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BasePopupView } from '#ui/views/BasePopupView';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { HomeGamePlay as Play } from '../HomeCache';

/** Name of each event, and the screen that it opens. */
const PLAYS: Record<Play, [name: string, module?: M, panel?: P]> = {
  [Play.Champion]: ['决赛', M.Arena, P.ArenaEntence2Panel],
  [Play.WeekChampion]: ['周决赛', M.WeekChampion, P.WeekChampionEntranceModule],
  [Play.PeakChampion]: ['巅峰决赛', M.PeakChampion, P.PeakChampionEntranceView],
  [Play.CrossLadder]: ['跨服排位赛', M.CrossLadder],
  [Play.TranscendencyGame]: ['超凡段位赛'],
  [Play.CrossArena]: ['跨服竞技场', M.CrossArena],
  [Play.SecureAreaCopy]: ['联盟秘境', M.SecureAreaCopy],
  [Play.GuildWar]: ['联盟竞赛', M.GuildWar],
  [Play.CrossTeam]: ['3V3竞技'],
};
export const isPlayOpen = (play: Play): boolean => {
  // An event without a module in the table, such as CrossTeam, is never open here, whatever the
  // player has reached.
  const [, module, panel] = PLAYS[play];
  return module !== undefined && ModuleUtil.isModuleOpen(module, panel, false);
};
const ROW = 74;
/** Greatest height: three rows and a part of the fourth, so that players see that the list can be scrolled. */
const MOST = 3 * ROW + 20;
const BESIDE = { x: 90, y: 50 };

/** An event that runs now, and the time until it ends. */
export class LimitGamePlayItem extends ListRenderer<Play, ItemFields> {
  override setData(play: Play): void {
    super.setData(play);
    const { loader_icon, txt_name, timerText } = this.view;
    txt_name.text = Lang.get(PLAYS[play][0]);
    loader_icon.url = URLManager.getImgUrl(`${play}.png`, PackNameEnum.LimitGamePlay);
    // An event without a timer function in the cache starts at 0 instead of failing.
    timerText.start(Cache.home.timeLeft[play]?.() ?? 0);
  }
}

/** The list of timed events, beside their icon on the home screen. */
export class LimitGamePlayView extends BasePopupView<Fields> {
  /**
   * The icon's place from the latest opening. Updates that come from the cache bring none and use
   * this one.
   */
  private iconAt = { x: 0, y: 0 };

  constructor() {
    super(PackNameEnum.LimitGamePlay, 'LimitGamePlayView');
    // The view sets its own position in updateAll, which centring would contradict.
    this.isCenter = false;
    this.isAnimateShow = false;
    this.isPopup = false;
  }
  override initOptUI(): void {
    this.view.list_runningPlays.on('clickItem', this, (item: LimitGamePlayItem) => {
      const [, module, panel] = PLAYS[item.getData()!];
      if (module !== undefined) ViewManager.showView(module, panel);
      // Hides the window even if the event has no screen to open.
      ViewManager.hide(P.LimitGamePlayView);
    });
  }
  override addListenerOnShow(): void {
    this.closeBeside();
    // When no event is left to show, the window closes instead of staying as an empty frame.
    const renew = (): void => (Cache.home.isNeedShowGamePlay ? this.updateAll() : this.dismiss());
    this.addAutoLocalEvent(LocalEventName.HomeLimitGamePlayUpdate, this, renew);
  }
  override updateAll(icon = this.iconAt): void {
    this.iconAt = icon;
    const list = this.view.list_runningPlays;
    // The height of everything but the list, measured before the window's height changes.
    const around = this.height - list.height;
    const plays = Cache.home.limitGamePlays;
    list.data = plays;
    // Two events need 148, four would need 296 and are cut to 242. With 60 around the list, the
    // window becomes 208 or 302 high.
    this.height = around + Math.min(MOST, plays.length * ROW);
    this.view.height = this.height;
    // Kept from passing the right edge: with a root 720 wide and a window of 400, an icon at x 300
    // gives 320 instead of 390.
    this.setXY(Math.min(root.width - this.width, icon.x + BESIDE.x), icon.y + BESIDE.y);
  }
}
