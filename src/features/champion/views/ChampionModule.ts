import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import type { Main as Fields, ChampionRoundItem as RoundFields } from '#ui/fields/Champion';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ViewManager } from '#ui/ViewManager';
import { helpOf } from '#ui/views/BaseModule';
import { BaseTabModule, type TabData } from '#ui/views/BaseTabModule';
import { OVER, RUNNING, StageStatus } from '../ChampionCache';
import { ChampionGuessPanel } from './ChampionGuessPanel';
import { ChampionKnockoutPanel } from './ChampionKnockoutPanel';
import { ChampionMyPanel } from './ChampionMyPanel';
import { openShop } from './openShop';
import { ChampionRankPanel } from './ranks';

/** The tab stands before another window opens over it. */
const SETTLES = 500;
const STAGES = {
  [StageStatus.None]: '',
  [StageStatus.Prepare]: '准备阶段',
  [StageStatus.Guess]: '竞猜阶段',
  [StageStatus.Fight]: '比赛阶段',
};

/** The round, its stage, and how long that still lasts. */
export class ChampionRoundItem extends BaseComponent<RoundFields> {
  private tab: PanelType | null = null;

  override initOptUI(): void {
    this.touchable = false;
    for (const event of [
      NetEventName.ChampionPrepareUpdate,
      NetEventName.ChampionGuessUpdate,
      NetEventName.ChampionFightUpdate,
      NetEventName.ChampionOver,
      NetEventName.ChampionMyRaceFail,
    ])
      this.addNetEvent(event, this, () => this.updateAll(this.tab));
  }
  updateAll(tab: PanelType | null): void {
    this.tab = tab;
    const { champion } = Cache;
    const { status, championInfo, stage } = champion;
    const { txt_round, timerText } = this.view;
    this.visible =
      tab === PanelType.ChampionGuessPanel ||
      (tab === PanelType.ChampionMyPanel && status === RUNNING && !champion.isFail);
    timerText.visible = status !== OVER;
    const countTo = (end: number, words: string): void =>
      timerText.start(end - ClockManager.inst.nowMillisecond / 1000, words);
    if (status === OVER) txt_round.text = Lang.get('决赛已结束');
    else if (status === RUNNING) {
      txt_round.text = Lang.get(champion.roundNames[champion.round] ?? '');
      if (stage) countTo(stage.endTime, STAGES[champion.stageStatus]);
    } else if (championInfo) {
      const { beginTime } = championInfo;
      txt_round.text = `${Lang.get('下次决赛')} ${DateUtil.format(Lang.get('MM月dd日'), beginTime * 1000)}`;
      countTo(beginTime, '距离开始：');
    }
  }
}

/** The cup from within: own race, bets, bracket, standings, with comments flying over them. */
export class ChampionModule extends BaseTabModule<Fields> {
  protected override className: BaseTabModule['className'] = {
    [PanelType.ChampionMyPanel]: ['ChampionMyPanel', ChampionMyPanel],
    [PanelType.ChampionGuessPanel]: ['ChampionGuessPanel', ChampionGuessPanel],
    [PanelType.ChampionKnockoutPanel]: ['ChampionKnockoutPanel', ChampionKnockoutPanel],
    [PanelType.ChampionRankPanel]: ['ChampionRankPanel', ChampionRankPanel],
  };

  constructor() {
    super(ModuleType.Champion, PackNameEnum.Champion, 'Main');
  }
  override initOptUI(): void {
    super.initOptUI();
    const { view } = this;
    const open = (panel: PanelType) => (): void => ViewManager.showView(ModuleType.Champion, panel);
    view.btn_send.onClick(this, open(PanelType.ChampionSendDanMuWindow));
    view.btn_reward.onClick(this, open(PanelType.ChampionRewardWindow));
    view.btn_shop.onClick(this, () => openShop());
    view.btn_switch.onClick(this, () => Dispatcher.event(LocalEventName.CommonDanmuShow, !view.btn_switch.selected));
  }
  override updateAll(data?: (TabData & { second?: PanelType }) | null): void {
    super.updateAll(data);
    const second = data?.second;
    if (second) timer.once(SETTLES, this, () => ViewManager.showView(ModuleType.Champion, second));
  }
  override updateSubView(): void {
    const { view, curType } = this;
    const isRanking = curType === PanelType.ChampionRankPanel;
    view.group_btn.visible = !isRanking;
    view.btn_switch.selected = false;
    Dispatcher.event(LocalEventName.CommonDanmuShow, !isRanking);
    (view.roundItem as unknown as ChampionRoundItem).updateAll(curType);
  }
  /** One text tells of all tabs. */
  override updateHelpCfg(): void {
    this.helpCfg = helpOf(ModuleType.Champion);
  }
  override onClickCloseObj(event: PointerEvent2D): void {
    super.onClickCloseObj(event);
    ViewManager.showView(ModuleType.Arena, PanelType.ArenaEntence2Panel);
  }
}
