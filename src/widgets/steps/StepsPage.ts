import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import type { EventType } from '#core/events/Dispatcher';
import { URLManager } from '#core/screens/URLManager';
import type { MissionRow } from '#core/tables/t_mission';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import type { Controller } from '#engine/interface/Controller';
import type { GTextField } from '#engine/interface/GTextField';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { ActivityType } from '#rules/activities/ActivityType';
import { StageState } from '#rules/activities/stages';
import { MissionUtil } from '#rules/missions/MissionUtil';
import type { GButton } from '#ui/parts/GButton';
import { type GList, ListAnimation } from '#ui/parts/GList';
import type { GLoader } from '#ui/parts/GLoader';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { showReward } from '../cells/rewardCells';
import { showTimeLeft, type TimerText } from '../cells/timers';
import { goToWhere } from '../goToWhere';

const PAGES = {
  [StageState.Going]: 'locked',
  [StageState.Claimable]: 'claimable',
  [StageState.Claimed]: 'claimed',
} as const;

/** Something to reach in an activity. */
export interface Step {
  title: string;
  have: number;
  need: number;
  state: StageState;
  rewards: string;
  claim(): void;
  /** Opens the screen where the step can be done; there is none for what can't be reached any more. */
  go?(): void;
  /** The step can only be done on a later day. */
  isEarly?: boolean;
  /** More than what is needed is shown, too. */
  isOpenEnded?: boolean;
}
interface RowFields {
  missionTitle?: GTextField;
  missionProgress?: GTextField;
  descTxt?: GTextField;
  haveCountTxt?: GTextField;
  itemList: GList;
  btn_ok?: GButton;
  btn_get?: GButton;
  btn_cancel: GButton;
  c_btn?: Controller;
}

/** How far it is, what it brings, and the button that leads on. */
export class StepRow extends ListRenderer<Step, RowFields> {
  /** Around the progress where it follows a title. */
  protected readonly brackets: readonly [string, string] = ['(', ')'];
  /** What says by its colour whether the step is reached. */
  protected readonly colored: 'count' | 'progress' | 'nothing' = 'count';
  /** Whether a claimed step still shows its progress. */
  protected readonly keepsProgress: boolean = true;

  override initOptUI(): void {
    const { view } = this;
    (view.btn_ok ?? view.btn_get)!.onClick(this, () => this.getData()!.claim());
    view.btn_cancel.onClick(this, () => this.getData()!.go?.());
  }
  override setData(step: Step): void {
    super.setData(step);
    if (!step) return;
    const { view } = this;
    const { need, state } = step;
    const isClaimed = state === StageState.Claimed;
    // a claimed step was reached, even if it isn't counted any more
    const counted = isClaimed ? Math.max(step.have, need) : step.have;
    const have = step.isOpenEnded ? counted : Math.min(counted, need);
    const [before, after] = view.missionProgress ? this.brackets : ['', ''];
    const progress = (view.missionProgress ?? view.haveCountTxt)!;
    (view.missionTitle ?? view.descTxt)!.text = step.title;
    const color = have >= need ? Color.Color_12 : Color.Red;
    const numbers = `${this.colored === 'count' ? HtmlUtil.color(have, color) : have}/${need}`;
    progress.text = before + (this.colored === 'progress' ? HtmlUtil.color(numbers, color) : numbers) + after;
    progress.visible = !isClaimed || this.keepsProgress;
    view.btn_cancel.visible = !!step.go;
    if (view.c_btn) view.c_btn.selectedPage = step.isEarly ? 'early' : 'normal';
    showReward(this, step.rewards, PAGES[state]);
  }
}

/** A mission of an activity. It leads to the place where it is done, unless `go` says otherwise. */
export const missionStep = ({ id, text, rewards }: MissionRow, go = () => goToWhere(id)): Step => ({
  title: text,
  have: MissionUtil.getCurCompleteCount(id),
  need: MissionUtil.getTargetCompleteCount(id),
  state: MissionUtil.stateOf(id),
  rewards,
  claim: () => GameProxy.mission.commitMission(id),
  go,
});

interface PageFields {
  timerText: TimerText;
  topImg?: GLoader;
  bgImg?: GLoader;
  intrImg?: GLoader;
  loader_bg?: GLoader;
  itemList?: GList;
  touchList?: GList;
}
/** The page of an activity with steps: banner, time left, and a list with claimed steps at the end. */
export abstract class StepsPage extends BaseTabView<PageFields> {
  protected abstract readonly type: ActivityType;
  /** The events that tell of changes. */
  protected abstract readonly events: readonly EventType[];
  protected abstract banner(): string;
  protected abstract steps(): Step[];
  /** Shown if the server has sent no data about the player. */
  protected readonly missing: string = '服务器未推送该活动奖励领取信息！';
  protected abstract isKnown(): boolean;
  /** Whether claimed steps stand at the end. */
  protected readonly sinksClaimed: boolean = true;
  /** How the time left is written. */
  protected readonly format: (seconds: number) => string = DateUtil.formatTime7;

  private get list(): GList {
    return (this.view.itemList ?? this.view.touchList)!;
  }
  override initOptUI(): void {
    this.list.animateType = ListAnimation.FlyUp;
  }
  override addListenerOnShow(): void {
    // several changes at once update the page only once
    for (const event of this.events) this.addAutoNetEvent(event, this, () => timer.callLater(this, this.fillList));
    // another run may begin at the moment when the last one ends
    this.addAutoNetEvent(NetEventName.AddActivity, this, this.showTime);
  }
  override updateAll(): void {
    this.showBanner();
    if (!this.isReady()) return;
    this.showTime();
    this.fillList();
    this.list.doAnimateShow();
  }
  /** Whether there is something to show; tells what is missing. */
  protected isReady(): boolean {
    const isKnown = this.isKnown();
    if (!isKnown) notices.roll(Lang.get(this.missing));
    return isKnown;
  }
  protected showBanner(): void {
    const { view } = this;
    const loader = view.topImg ?? view.bgImg ?? view.intrImg ?? view.loader_bg;
    loader!.url = URLManager.getImgUrl(this.banner(), this.packageName!);
  }
  protected showTime(): void {
    showTimeLeft(this.view.timerText, this.type, undefined, this.format);
  }
  protected fillList(): void {
    const isClaimed = ({ state }: Step): number => Number(this.sinksClaimed && state === StageState.Claimed);
    this.list.setVirtualData(this.isKnown() ? this.steps().sort((a, b) => isClaimed(a) - isClaimed(b)) : []);
  }
}
