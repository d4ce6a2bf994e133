/*
 * The tabbed main screen of a league cup, with a strip that names the present round and counts
 * down. The module gets its tab classes for the given cup from `forCup`, and `updateSubView`
 * adapts buttons, flying comments and the strip to the open tab. The strip remembers that tab, so
 * pushed events can redraw it without help from the module.
 */
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import { OVER, RUNNING } from '#rules/cups/cups';
import type { Main as Fields, ChampionRoundItem as RoundFields } from '#ui/fields/Champion';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule, type TabData } from '#ui/views/BaseTabModule';
import type { BaseTabView } from '#ui/views/BaseTabView';
import { helpOf } from '#ui/views/help';
import { StageStatus } from '../CupCache';
import { champion, dayText, type League, weekChampion } from '../cups';
import { ChampionGuessPanel } from './ChampionGuessPanel';
import { ChampionKnockoutPanel } from './ChampionKnockoutPanel';
import { ChampionMyPanel } from './ChampionMyPanel';
import { forCup } from './forCup';
import { openShop } from './openShop';
import { ChampionRankPanel } from './ranks';

/** Milliseconds that the tab needs to open before another window may open over it. */
const SETTLES = 500;
const STAGES = {
  [StageStatus.None]: '',
  [StageStatus.Prepare]: '准备阶段',
  [StageStatus.Guess]: '竞猜阶段',
  [StageStatus.Fight]: '比赛阶段',
  [StageStatus.Relax]: '',
};

/** The present round and stage, and the time until the stage ends. */
export class ChampionRoundItem extends BaseComponent<RoundFields> {
  private tab: PanelType | null = null;

  constructor(readonly cup: League = champion) {
    super();
  }
  override initOptUI(): void {
    const { cup } = this;
    this.touchable = false;
    for (const event of [...cup.turns, cup.event('MyRaceFail')])
      this.addNetEvent(event, this, () => this.updateAll(this.tab));
  }
  /**
   * Called by the module with the open tab, and by the strip's own listeners with the stored one.
   * A finished cup shows only a closing text, a running one its round, and otherwise the date of
   * the next cup appears once its info is there.
   */
  updateAll(tab: PanelType | null): void {
    this.tab = tab;
    const { cup } = this;
    const { status, championInfo, stageInfo: stage, isFail, round, stageStatus, period } = cup.cache;
    const { txt_round, timerText } = this.view;
    // On the bet tab the strip shows at every status. On the player's own tab it shows only while
    // the cup runs and the player is not out.
    this.visible = tab === cup.guessTab || (tab === cup.tab('My') && status === RUNNING && !isFail);
    timerText.visible = status !== OVER;
    // `end` is in seconds and the clock in milliseconds: an end of 1,090 with the clock at
    // 1,000,000 starts the countdown at 90.
    const countTo = (end: number, words: string): void =>
      timerText.start(end - ClockManager.inst.nowMillisecond / 1000, words);
    const isWeekly = cup === weekChampion;
    if (status === OVER) txt_round.text = Lang.get(isWeekly ? '周冠军赛已结束' : '决赛已结束');
    else if (status === RUNNING) {
      txt_round.text = Lang.get(cup.cache.nameOf(round));
      if (stage) countTo(stage.endTime, STAGES[stageStatus]);
    } else if (championInfo) {
      const [begin] = period;
      const next = isWeekly ? Lang.get('下次周冠军赛') : `${Lang.get('下次决赛')} `;
      txt_round.text = next + dayText(Lang.get('MM月dd日'), begin);
      countTo(begin, '距离开始：');
    }
  }
}

/** The screen of a running cup: own fight, bets, bracket and ranking, with comments flying over them. */
export class ChampionModule extends BaseTabModule<Fields> {
  constructor(readonly cup: League = champion) {
    super(cup.module, cup.pkg, 'Main');
    const pages: (new (cup: League) => BaseTabView)[] = [
      ...[ChampionMyPanel, ChampionGuessPanel],
      ...[ChampionKnockoutPanel, ChampionRankPanel],
    ];
    // The tab is filed under the `PanelType` member that has the name of the class. The classes
    // from `forCup` therefore need names that exist there, or the entry would land under
    // `undefined`.
    for (const page of pages.map((each) => forCup(cup, each)))
      this.className[PanelType[page.name as keyof typeof PanelType]] = [page.name, page];
  }
  override initOptUI(): void {
    super.initOptUI();
    const { view } = this;
    view.btn_send.onClick(this, () => this.cup.open('SendDanMuWindow'));
    view.btn_reward.onClick(this, () => this.cup.open('RewardWindow'));
    view.btn_shop.onClick(this, () => openShop(this.cup));
    // A selected switch stands for hidden comments, hence the negation.
    view.btn_switch.onClick(this, () => Dispatcher.raise(LocalEventName.CommonDanmuShow, !view.btn_switch.selected));
  }
  override addListenerOnShow(): void {
    super.addListenerOnShow();
    // last week's cup ends without a push, and the open tab still shows its matches and today's likes
    const renewed = (): void => {
      Dispatcher.event(this.cup.event('Over'));
      // Read when the answer arrives and not when the date changes, since the player may have
      // moved to another tab in between.
      const { curPanel } = this;
      // whoever looks at the final room stays there
      const place = curPanel instanceof ChampionKnockoutPanel && { index: curPanel.view.c_stage.selectedIndex };
      // `place` is false on other tabs, and `||` turns that into the null that `updateAll`
      // accepts.
      curPanel?.updateAll(place || null);
    };
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, () => this.cup.proxy.getChampionInfo(renewed));
  }
  override updateAll(data?: (TabData & { second?: PanelType }) | null): void {
    super.updateAll(data);
    this.cup.known(this.view, () => {
      this.updateSubView();
      this.curPanel?.updateAll();
    });
    const second = data?.second;
    if (second) timer.once(SETTLES, this, () => ViewManager.showView(this.cup.module, second));
  }
  override updateSubView(): void {
    const { view, curType } = this;
    const isRanking = curType === this.cup.tab('Rank');
    view.group_btn.visible = !isRanking;
    // Every call puts the switch back to its unselected state, matching the event below that shows
    // the comments again on all tabs but the ranking.
    view.btn_switch.selected = false;
    Dispatcher.raise(LocalEventName.CommonDanmuShow, !isRanking);
    view.roundItem.updateAll(curType);
  }
  override onHide(): void {
    super.onHide();
    if (this.cup === weekChampion) Dispatcher.event(NetEventName.WeekChampionGiveLike);
  }
  /** All tabs share one help text. */
  override updateHelpCfg(): void {
    this.helpCfg = helpOf(this.cup.module);
  }
  protected override goBack(): void {
    // The default cup goes straight to its arena entrance and skips the base method. Other cups
    // run the base method first and then open the weekly entrance within their own module.
    if (this.cup === champion) ViewManager.showView(ModuleType.Arena, PanelType.ArenaEntence2Panel);
    else {
      super.goBack();
      ViewManager.showView(this.cup.module, PanelType.WeekChampionEntranceModule);
    }
  }
}
