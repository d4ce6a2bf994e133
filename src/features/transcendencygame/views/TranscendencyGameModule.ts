/*
 * Frames the season screen: a header with grade progress, attempts, dates and a countdown, around
 * a regular tab and a king tab. Opening it sends two requests, picks the tab that fits the present
 * match type and draws the header from Cache.transcendencyGame. The promotion series is drawn
 * apart from that, when its own answer arrives. Afterwards TranscendencyInfo and the change of day
 * run gradeInfo again, so the header follows the cache and keeps no state of its own.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { copyTable } from '#core/tables/t_copy';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SPlayerGradeUpMatchInfo } from '#protocol/gradematch';
import { CopyType } from '#rules/copies/CopyType';
import { GRADE_MATCH } from '#rules/ranks/gradeMatch';
import type { Main as Fields } from '#ui/fields/TranscendencyGame';
import { redDots } from '#ui/hooks/redDots';
import { countDown } from '#ui/parts/countDown';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule, type TabData } from '#ui/views/BaseTabModule';
import { openHelp } from '#ui/views/help';
import { RedTip } from '#widgets/reddots/RedTip';
import { MatchType } from '../TranscendencyGameCache';
import { buyAttempt } from './buyAttempt';
import { TranscendencyKingGameView, TranscendencyRegularGameView } from './gameViews';

const SHOP_PAGE = 3;
/**
 * Width of the progress bar when value equals max.
 */
const BAR = 105;
/**
 * Width that each point of buffer adds to the second bar.
 */
const BUFFER_BAR = 30;

const green = (text: string | number): string => HtmlUtil.color(text, Color.Color_12);
/**
 * Months count from 0 in a Date, hence the + 1: the fifth of March has month 2 and is written with
 * 3 and 5.
 */
const dayText = (time: number): string => {
  const date = ClockManager.newDateInServer(time);
  return Lang.get('{0}月{1}日', date.getMonth() + 1, date.getDate());
};

/** The season: the player's grade and its progress, the attempts left, and buttons for rewards and records. */
export class TranscendencyGameModule extends BaseTabModule<Fields> {
  /**
   * Ties the panel type of each tab to its component name and view class. The same panel types
   * serve as tabType in updateAll and as curType in updateSubView.
   */
  protected override className: BaseTabModule['className'] = {
    [PanelType.TranscendencyRegularGameView]: ['TranscendencyRegularGameView', TranscendencyRegularGameView],
    [PanelType.TranscendencyKingGameView]: ['TranscendencyKingGameView', TranscendencyKingGameView],
  };

  constructor() {
    super(ModuleType.TranscendencyGame, PackNameEnum.TranscendencyGame);
  }
  override initOptUI(): void {
    super.initOptUI();
    const { view } = this;
    this.loadBg('bg.jpg');
    // Builds a click handler instead of opening anything itself, so the buttons can be wired here
    // and the panel opens on the tap. With only a panel given, it stays in this module and passes
    // null as data.
    const open =
      (panel: PanelType, module = ModuleType.TranscendencyGame, data: object | null = null) =>
      (): void =>
        ViewManager.showView(module, panel, data);
    view.btn_anounce.onClick(this, open(PanelType.BeforeFightAnnounceWindow));
    view.btn_changeArrange.onClick(
      this,
      open(PanelType.FormationTeamView, ModuleType.Formation, { copyType: CopyType.GradeMatch }),
    );
    view.btn_chuanqi.onClick(this, open(PanelType.GameChuanqiWindow));
    // The rules of the grades are filed under the king panel's key; clickDesc uses the regular
    // panel's key for the other help text.
    view.btn_levelDesc.onClick(this, () => openHelp(ModuleType.TranscendencyGame, PanelType.TranscendencyKingGameView));
    view.btn_kingProve.onClick(this, open(PanelType.KingProveWindow));
    view.btn_personScore.onClick(this, open(PanelType.PersonalFightWindow));
    view.btn_record.onClick(
      this,
      open(PanelType.FightRecordView, ModuleType.FightRecord, { copyType: CopyType.GradeMatch }),
    );
    view.btn_reward.onClick(this, open(PanelType.RewardPreViewWindow));
    view.btn_shop.onClick(this, open(PanelType.IntegrationShopPanel, ModuleType.ShopMarket, { index: SHOP_PAGE }));
    view.btn_goFight.onClick(this, () => {
      // a second tap on the way into the fight falls here: the window would forget the match
      if (!Cache.copy.isInCopyByType(CopyType.GradeMatch, true)) open(PanelType.RegularGameMatchWindow)();
    });
    // The callback only shows a notice. The counters on the screen are drawn again by gradeInfo,
    // when TranscendencyInfo comes.
    view.btn_addTimes.onClick(this, () =>
      buyAttempt('今日购买次数已达到上限', () => notices.roll(Lang.get('购买成功'))),
    );
    redDots.attach(RedTip.TranscendencyKingProve, view.btn_kingProve);
    redDots.attach(RedTip.TranscendencyChanlenge, view.btn_goFight);
  }
  override getTabItemUrls(): string[] {
    return ['ui://Common/TabButtonItem3', 'ui://Common/TabButtonItem4'];
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.TranscendencyInfo, this, this.gradeInfo);
    // news of the day may come before the page's own midnight, from which the season's days are counted
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.gradeInfo);
  }
  /**
   * The header is drawn at once from what the cache holds, without waiting for the two requests.
   * The series answer goes to onUpdateUpInfo, which touches only the promotion part.
   */
  override updateAll(data?: unknown): void {
    GameProxy.transcendencyGame.getPlayerGradeUpMatchInfo((series) => this.onUpdateUpInfo(series));
    GameProxy.transcendencyGame.getPlayerDeclaration();
    const usual =
      Cache.transcendencyGame.matchType === MatchType.King
        ? PanelType.TranscendencyKingGameView
        : PanelType.TranscendencyRegularGameView;
    // A tabType given by the caller wins. With no data, or data without one, the match type
    // decides: during the king matches the king tab opens.
    this.setIndex((data as TabData | null)?.tabType ?? usual, { isForceTab: true });
    this.gradeInfo();
  }
  /** Only the page of the present half of the season has a button to fight. */
  override updateSubView(): void {
    const isKingTab = this.curType === PanelType.TranscendencyKingGameView;
    // Both sides are booleans, so the button shows when they agree. On the regular tab during the
    // king matches this is false === true, and the button is hidden.
    this.view.btn_goFight.visible = isKingTab === (Cache.transcendencyGame.matchType === MatchType.King);
  }
  /** The same rules on both tabs; those of the grades have a button of their own. */
  override clickDesc(): void {
    openHelp(ModuleType.TranscendencyGame, PanelType.TranscendencyRegularGameView);
  }
  protected override goBack(): void {
    // Going back leads to CrossBattle, wherever the player came from.
    ViewManager.showView(ModuleType.CrossBattle);
  }

  /**
   * Draws everything in the header that depends on the cache. The button to fight is included
   * because the match type can change while the same tab stays open.
   */
  private gradeInfo(): void {
    this.updateProgress();
    this.updatePanel();
    this.updateDate();
    this.updateKingStartTime();
    this.updateSubView();
  }
  /**
   * Runs when the server has answered, which may be after the rest of the screen was drawn.
   */
  private onUpdateUpInfo(series: SPlayerGradeUpMatchInfo): void {
    this.view.c_up.selectedPage = series.isGradeUpMatch ? 'promotionSeries' : 'normal';
    this.view.txt_promotionCondition.text = Cache.transcendencyGame.seriesText(series);
  }
  private updateProgress(): void {
    const { view } = this;
    const { value, max, buffer, next } = Cache.transcendencyGame.progress;
    // With no next grade the text says that the highest one is reached.
    view.txt_nextGrade.text = `${Lang.get('下一段位：')}${next ? next.name : Lang.get('已达到最高段位')}`;
    // A max of 0 gives an empty bar instead of a division by zero. With value 2 and max 5 the
    // width is 105 * 2 / 5 = 42.
    view.bar_rank.bar1.width = max ? (BAR * value) / max : 0;
    // A buffer of 2 makes this bar 60 wide.
    view.bar_rank.bar0.width = BUFFER_BAR * buffer;
    view.txt_progress.text = `${value}/${max}`;
  }
  private updatePanel(): void {
    const { view } = this;
    const info = Cache.transcendencyGame.sGradeMatchPlayerInfo;
    // Before the player's info has arrived these three texts are left alone; the other parts of
    // gradeInfo still run.
    if (!info) return;
    view.txt_purchasesLeft.text = `${Lang.get('剩余购买次数：')}${green(info.challengeBuy)}`;
    // If the copy table has no row for GRADE_MATCH, the free entries count as 0.
    view.txt_attempts.text = `${info.challenge}/${copyTable.get(GRADE_MATCH)?.freeEntries ?? 0}`;
    const { rank } = info.playerInfo;
    // Ranks start at 1; 0 or less is shown as not ranked.
    view.txt_rank.text = `${Lang.get('我的排名：')}${rank > 0 ? rank : Lang.get('未上榜')}`;
  }
  private updateDate(): void {
    const { dates, season } = Cache.transcendencyGame;
    // Each date is formatted by itself and the results are joined with a dash, so two dates read
    // as a span.
    const span = green(dates.map(dayText).join('-'));
    this.view.txt_seasonDates.text = Lang.get('s{0}赛季(Maelvor赛区)时间:{1}', season, span);
  }
  private updateKingStartTime(): void {
    const text = this.view.txt_countdown;
    // The callback rewrites the text from the time left. Once that is 0, the sentence with the
    // countdown gives way to the one for the second half.
    countDown(text, Cache.transcendencyGame.halfTime, (left) => {
      text.text = left
        ? Lang.get('当前为上半赛季：{0}后开启下半赛季', green(DateUtil.formatTime3(left)))
        : Lang.get('当前为下半赛季');
    });
  }
}
