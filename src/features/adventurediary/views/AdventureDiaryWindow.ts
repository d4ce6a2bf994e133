/*
 * Draws the main diary window: level and experience, the next level reward, one highlighted
 * recharge reward and the mission list. updateAll fills everything; afterwards the parts refresh
 * separately, with diary info redrawing levels and the recharge reward, and mission or date events
 * refilling the missions. State is read from the caches on each redraw, and the one thing the
 * window keeps itself is the recharge row on show, which its claim button needs. Claims go out
 * through GameProxy and change nothing here directly.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { ActiveRechargeRewardRow } from '#core/tables/t_active_recharge_reward';
import type { MissionRow } from '#core/tables/t_mission';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ActivityType } from '#rules/activities/ActivityType';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MissionUtil } from '#rules/missions/MissionUtil';
import type { AdventureDiaryMissionItem as CellFields, Main } from '#ui/fields/AdventureDiary';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showTimeLeft } from '#widgets/cells/timers';
import { closesWhenOver } from '#widgets/closesWhenOver';
import { goToWhere } from '#widgets/goToWhere';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { toRecharge } from '#widgets/toRecharge';

export class AdventureDiaryMissionItem extends ListRenderer<MissionRow, CellFields> {
  /**
   * The handlers are attached once but call getData() on click, so they act on the mission most
   * recently passed to setData.
   */
  override initOptUI(): void {
    this.view.goBtn.onClick(this, () => goToWhere(this.getData()!.id));
    this.view.receiveBtn.onClick(this, () => GameProxy.mission.commitMission(this.getData()!.id));
  }
  override setData(row: MissionRow): void {
    super.setData(row);
    const { view } = this;
    const { id } = row;
    const isClaimed = MissionUtil.hasCommited(id);
    view.intrTxt.text = row.text;
    view.itemlist.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    view.progressTxt.text = `(${MissionUtil.getShownCount(id)}/${MissionUtil.getTargetCompleteCount(id)})`;
    // Claimed is tested before completed, so a mission that satisfies both shows as claimed and
    // doesn't offer its reward again.
    view.c_state.selectedPage = isClaimed ? 'claimed' : MissionUtil.hasCompleted(id) ? 'claimable' : 'locked';
  }
}

/** The adventure diary: missions and level rewards over seven days. */
export class AdventureDiaryWindow extends BaseWindow<Main> {
  /**
   * The recharge row on display, chosen by showSpecial and read by the claim button. It is
   * undefined while there are no recharge rows.
   */
  private special?: ActiveRechargeRewardRow;

  constructor() {
    super(PackNameEnum.AdventureDiary, 'Main', ModuleType.AdventureDiary);
  }
  override initOptUI(): void {
    const { view } = this;
    // Returns a handler instead of opening the panel at once, so both buttons can share it.
    const opens = (panel: PanelType) => () => ViewManager.showView(ModuleType.AdventureDiary, panel);
    view.levelRewardBtn.onClick(this, opens(PanelType.AdventureDiaryLevelRewardWindow));
    view.moreBtn.onClick(this, opens(PanelType.AdventureDiaryRechargeRewardWindow));
    view.specialMissionGoBtn.onClick(this, () => {
      toRecharge();
      this.close();
    });
    view.specialMissionGetBtn.onClick(this, () => {
      // Without a chosen row there is no giftId to send. The proxy makes its own check that
      // activeId is set.
      if (this.special) GameProxy.adventureDiary.getRechargeReward(Cache.adventureDiary.activeId, this.special.giftId);
    });
  }
  override addListenerOnShow(): void {
    closesWhenOver(this);
    this.addAutoNetEvent(NetEventName.AdventureDiaryInfo, this, this.updateView);
    // Mission changes are handed to callLater, so the list isn't rebuilt inside the event's own
    // dispatch.
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, () => timer.callLater(this, this.fillMissions));
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.fillMissions);
  }
  override updateAll(): void {
    this.updateView();
    this.fillMissions();
    // A missing activity produces a notice but doesn't stop the update; the time display is still
    // set up afterwards.
    if (!Cache.activeTemplate.getActivityInfoByType(ActivityType.Diary)) notices.roll(Lang.get('未查询到活动信息'));
    showTimeLeft(this.view.timerText, ActivityType.Diary);
  }

  private updateView(): void {
    const { view } = this;
    const diary = Cache.adventureDiary;
    view.levelTxt.text = String(diary.level);
    view.expBar.max = diary.expMax;
    // Experience is capped at the bar's maximum: 130 of 100 shows as 100. Before any diary info
    // has arrived it counts as 0.
    view.expBar.value = Math.min(diary.adventureDiaryInfo?.exp ?? 0, diary.expMax);
    // Picks the first level in row order that isn't claimed, whether claimable or still locked.
    // With claimed, claimed, locked it is the third; once every level is claimed, next is
    // undefined and the page becomes 'no'.
    const next = diary.levelRows.find((row) => diary.levelState(row) !== 'claimed');
    view.c_haveLevelReward.selectedPage = next ? 'yes' : 'no';
    view.itemList.data = RewardUtil.parseConsumeToItemDatas(next?.rewards);
    RedTipUtil.setCompRedTip(view.levelRewardBtn, diary.isLevelRewardHaveRed());
    this.showSpecial();
  }
  private showSpecial(): void {
    const { view } = this;
    const diary = Cache.adventureDiary;
    const rows = diary.rechargeRows;
    // Once every recharge reward is claimed, the last row stays on show in its claimed state. Only
    // an empty table leaves special undefined, and then the fields below keep what they had.
    this.special = rows.find((row) => diary.rechargeState(row) !== 'claimed') ?? rows.at(-1);
    if (!this.special) return;
    const { title, amount, rewards } = this.special;
    // Rounds down so that the text doesn't show a target as reached too early: 49.9 of 50 reads
    // 49/50.
    view.specialMissionTitle.text = `${title}(${Math.floor(diary.recharge)}/${amount})`;
    view.specialMissionlist.data = RewardUtil.parseConsumeToItemDatas(rewards);
    view.c_specialState.selectedPage = diary.rechargeState(this.special);
  }
  private fillMissions(): void {
    this.view.missionList.data = Cache.adventureDiary.getMissions();
  }
}
