/*
 * Draws the tower as a list of floors with the highest on top. The page sorts the floors, scrolls
 * to the next one to fight for and shows the entries left. Each item asks the cache for its
 * floor's status and shows either the guard or, on the idle floor, the team's camp with its
 * running time and speech bubbles. Only the camp needs timers, and because list items are reused,
 * each one drops its old timers before it takes a new row.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { CopyStarConquerRow } from '#core/tables/t_copy_star_conquer';
import { DateUtil } from '#core/time/DateUtil';
import { Milliseconds } from '#core/time/units';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CrossTeamConfig } from '#rules/copies/CrossTeamConfig';
import type { CrossTeamLobbyView as Fields, CrossTeamTowerFloorItem as FloorFields } from '#ui/fields/CrossTeam';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { FloorStatus } from '../CrossTeamCache';
import { bossOf, fight } from './floorWindows';
import { getDressShowHeroId } from './teamRows';

/** Milliseconds between two speech bubbles, and for which one stays. */
const [SILENCE, SPEECH] = [60_000, 10_000];
/**
 * How far to the left of the speaker the bubble begins, before it is kept within the item.
 */
const BESIDE = 75;

/** A floor of the tower with its guard, or with the team if it is camping there. */
export class CrossTeamTowerFloorItem extends ListRenderer<CopyStarConquerRow, FloorFields> {
  private talks: readonly string[] = [];

  override initOptUI(): void {
    const { view } = this;
    view.loader_bg.url = URLManager.getImgUrl('floor_bg.png', PackNameEnum.CrossTeam);
    // Builds a click handler for a window. The row is fetched on the click, so an item that has
    // been reused opens the floor it shows now.
    const open = (panel: PanelType.CrossTeamFloorDetailWindow | PanelType.CrossTeamSweepWindow) => (): void =>
      ViewManager.showView(ModuleType.CrossTeam, panel, this.getData()!);
    view.btn_fight.onClick(this, fight);
    view.btn_floorDetail.onClick(this, open(PanelType.CrossTeamFloorDetailWindow));
    view.btn_sweep.onClick(this, open(PanelType.CrossTeamSweepWindow));
    view.btn_idleReward.onClick(this, () => {
      if (!Cache.crossTeam.isCanGetHandupReward) notices.roll(Lang.get('没有奖励可领取'));
      else ViewManager.showView(ModuleType.CrossTeam, PanelType.CrossTeamHandupRewardWindow);
    });
  }
  private get models() {
    const { heroModel_1, heroModel_2, heroModel_3 } = this.view;
    return [heroModel_1, heroModel_2, heroModel_3];
  }
  /**
   * May run many times on the same item, each time for another floor. Without talks the team stays
   * silent.
   */
  override setData(row: CopyStarConquerRow, _index?: number, _length?: number, talks: readonly string[] = []): void {
    super.setData(row);
    this.talks = talks;
    const { view } = this;
    const { crossTeam } = Cache;
    const status = crossTeam.getFloorStatus(row.floor);
    // Must come before anything is started below: otherwise timers of the floor shown before would
    // go on and write into this one.
    this.rest();
    view.txt_floor.text = String(row.floor);
    view.c_pass.selectedIndex = status;
    view.txt_lockTip.text = Lang.get('请先通关第{0}层', row.floor - 1);
    // Guard and team exclude each other: on the idle floor the guard's hero is 0 and the members'
    // models are filled, on the others it is the reverse.
    view.heroModel.heroId = status === FloorStatus.Idle ? 0 : bossOf(row);
    // Models count from 0 and places from 1, so the first model shows the member at place 1. A
    // free place hides its model.
    this.models.forEach((model, i) => {
      const member = status === FloorStatus.Idle ? crossTeam.getMemberByPos(i + 1) : undefined;
      model.visible = !!member;
      model.heroId = member ? getDressShowHeroId(member.mimiPlayer) : 0;
    });
    // What follows concerns the camp alone, so other floors start no timer.
    if (status !== FloorStatus.Idle) return;
    view.btn_sweep.title = Lang.get('可扫荡{0}次', crossTeam.leftEnterNum);
    view.btn_sweep.visible = crossTeam.isHasLefttime;
    // The loop fires only after its first second, hence the direct call below it; the same goes
    // for the talk, which would otherwise stay out for a minute.
    timer.loop(Milliseconds.second, this, this.updateTime);
    this.updateTime();
    if (!crossTeam.isHasTeam) return;
    timer.loop(SILENCE, this, this.talk);
    this.talk();
  }
  override onHide(): void {
    this.rest();
  }
  private rest(): void {
    // This also removes a pending hush, so the bubble has to be hidden here or it would stay open.
    timer.clearAll(this);
    this.view.c_talk.selectedPage = 'no';
  }
  private updateTime(): void {
    // Ends the timers from within if the item has left the stage while they were still running.
    if (!this.onStage) {
      this.rest();
      return;
    }
    const { handupTime, maxHandupTime } = Cache.crossTeam;
    const { bar_idleTime, txt_idleTime } = this.view;
    bar_idleTime.max = maxHandupTime;
    bar_idleTime.value = handupTime;
    txt_idleTime.text = DateUtil.formatTime(handupTime);
  }
  /** Lets a member of the team say something. */
  private talk(): void {
    const { view, talks } = this;
    // The draw is by the number of members, but they need not stand in the first places. With
    // members at 1 and 3 it gives index 0 or 1; index 1 is hidden, so the first visible model
    // speaks instead. With no members no model is visible and nothing is said.
    const any = this.models[Math.floor(Math.random() * Cache.crossTeam.members.length)];
    const speaker = any?.visible ? any : this.models.find(({ visible }) => visible);
    // With an empty list the index is 0 and the text undefined, which the next line catches.
    const text = talks[Math.floor(Math.random() * talks.length)];
    if (!speaker || !text) return;
    const { talkBubble } = view;
    talkBubble.txt_talkBubble.text = Lang.get(text);
    // Keeps the bubble inside the item. In an item 600 wide with a bubble of 200, a speaker at 500
    // would give 425 and gets 400; a speaker at 60 would give -15 and gets 0.
    talkBubble.x = Math.max(0, Math.min(speaker.x - BESIDE, this.width - talkBubble.width));
    view.c_talk.selectedPage = 'yes';
    // The bubble closes after 10 seconds and the next talk comes after 60, so this never closes a
    // later bubble.
    timer.once(SPEECH, this, this.hush);
  }
  private hush(): void {
    this.view.c_talk.selectedPage = 'no';
  }
}

/** The tower, the highest floor on top. */
export class CrossTeamLobbyView extends BaseTabView<Fields> {
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('view_bg.jpg');
    // The speech lines are the same for the whole tower, so they are given to the list once and
    // not with each row.
    view.list_floors.extData = CrossTeamConfig.getTalks();
    view.btn_buyEntry.onClick(this, () => GameProxy.copy.buyCopyNum(Cache.crossTeam.copyCfg, 1));
    view.btn_ranking.onClick(this, () => ViewManager.showView(ModuleType.CrossTeam, PanelType.CrossTeamRankWindow, 0));
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.CrossTeamPlayerStarConquerData, this, this.updateAll);
    // Redraws in place instead of calling updateAll, which would scroll the list away from where
    // the player is looking.
    this.addAutoNetEvent(NetEventName.CopyDataUpdate, this, () => {
      this.updateNum();
      this.view.list_floors.redraw();
    });
  }
  override updateAll(): void {
    const { diff, maxFloor } = Cache.crossTeam;
    // Sorts a copy, so the configuration keeps its own order. The scroll position below relies on
    // floors without gaps: with 100 floors and 7 passed, 100 - 7 - 1 = 92 is the index of floor 8.
    // With all passed the result is -1 and is raised to 0, the top.
    const floors = CrossTeamConfig.getConquerCfgs(diff).toSorted((a, b) => b.floor - a.floor);
    const { list_floors } = this.view;
    list_floors.setVirtualData(floors);
    // scrolls to the next floor to fight for, with the team's camp below it
    list_floors.scrollToView(Math.max(0, (floors[0]?.floor ?? 0) - maxFloor - 1), false, true);
    this.updateNum();
  }
  private updateNum(): void {
    const { leftEnterNum, freeEnterNum } = Cache.crossTeam;
    this.view.txt_entries.text = `${leftEnterNum}/${freeEnterNum}`;
  }
}
