/*
 * Draws the team's missions with their progress, and the gift for the whole set. CrossTeamTaskView
 * fills the list in updateAll; after that, events from the network and from local missions lead to
 * refreshList, which makes the rows read Cache.crossTeam and MissionUtil again. A press on a
 * button only sends a request or leads to the place of the task. Nothing here writes to the cache,
 * so the view changes when one of those events arrives.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { MissionRow } from '#core/tables/t_mission';
import { ArrayUtil } from '#core/values/ArrayUtil';
import { Color } from '#core/values/Color';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CrossTeamConfig } from '#rules/copies/CrossTeamConfig';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MissionUtil } from '#rules/missions/MissionUtil';
import type { CrossTeamTaskView as Fields, CrossTeamTaskItem as TaskFields } from '#ui/fields/CrossTeam';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { goToWhere } from '#widgets/goToWhere';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/**
 * Looked up by the position in the list, not by mission id, so the order of the missions decides
 * which title a row gets.
 */
const TITLES = ['普通任务', '精英任务', '卓越任务'];

/** A task that one member hands in for the whole team. */
export class CrossTeamTaskItem extends ListRenderer<MissionRow, TaskFields> {
  override initOptUI(): void {
    this.view.btn_goto.onClick(this, () => goToWhere(this.getData()!.id));
    this.view.btn_submit.onClick(this, this.submit);
  }
  override setData(row: MissionRow, index = 0): void {
    super.setData(row);
    const { view } = this;
    const { crossTeam } = Cache;
    const isReady = !!crossTeam.isCanCommited(row.id);
    const by = crossTeam.hasCommited(row.id);
    // Ready wins over done: the name of whoever handed the task in counts only when the player
    // can't hand it in now.
    view.c_status.selectedPage = isReady ? 'ready' : by ? 'done' : 'running';
    // when the player has already handed in another task, the button says so on a press
    const isOpen = isReady || (!by && MissionUtil.hasCompleted(row.id));
    view.btn_submit.visible = isOpen;
    // An open task has the submit button, an unfinished one the goto button, and one that a member
    // has handed in has neither.
    view.btn_goto.visible = !isOpen && !by;
    view.txt_playerName.text = by ?? '';
    view.txt_title.text = Lang.get(TITLES[index] ?? '');
    view.txt_desc.text = row.text;
    view.list_rewards.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    const goal = MissionUtil.getTargetCompleteCount(row.id);
    // nobody counts any more once it is handed in
    const done = by ? goal : MissionUtil.getCurCompleteCount(row.id);
    const colour = isReady || by ? Color.Color_12 : Color.Color_16;
    const count = HtmlUtil.color(StringUtil.formatNumber3(done), colour);
    // Only the first number is coloured. With a goal of 5 and a counter back at 0 after the
    // hand-in, done is still 5, so both numbers agree.
    view.txt_progress.text = `(${count}/${StringUtil.formatNumber3(goal)})`;
    // The first row loads task_item_bg0.png, so each position in the list needs an image of its
    // own.
    view.loader_taskItemBg.url = URLManager.getImgUrl(`task_item_bg${index}.png`, PackNameEnum.CrossTeam);
    // Without a team the button can still be pressed but has no red dot, since submit would only
    // answer with a notice.
    RedTipUtil.setCompRedTip(view.btn_submit, isReady && crossTeam.isHasTeam);
  }
  /**
   * Asks the cache again, as it may have changed since the row was drawn. A completed task that
   * can't be handed in gives the notice about one hand-in a day, and an incomplete one gives
   * nothing. The team is checked only after that, and the request goes out last.
   */
  private submit(): void {
    const { id } = this.getData()!;
    if (!Cache.crossTeam.isCanCommited(id)) {
      if (MissionUtil.hasCompleted(id)) notices.roll(Lang.get('每日每人只能提交一次任务'));
    } else if (!Cache.crossTeam.isHasTeam) notices.roll(Lang.get('请加入队伍后再提交'));
    else GameProxy.crossTeam.commitMission(id);
  }
}

/** The team's tasks of the day, and the reward for finishing all of them. */
export class CrossTeamTaskView extends BaseTabView<Fields> {
  override initOptUI(): void {
    this.loadBg('task_bg.jpg');
    this.view.btn_takeGift.onClick(this, () => GameProxy.crossTeam.getMissionGift());
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.CrossTeamTaskUpdate, this, this.refreshList);
    this.addAutoNetEvent(NetEventName.CrossTeamInfoUpdate, this, this.refreshList);
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, this.refreshList);
  }
  override updateAll(): void {
    const { view } = this;
    view.txt_tip.text = Lang.get('（领取后全部队员当日远征挂机收益+10%）');
    // Only the first item of the configured reward has a place in the view.
    view.giftBaseItem.setData(RewardUtil.parseConsumeToItemDatas(ConstConfig.getMap('Team'))[0]);
    view.list_teamMissions.data = CrossTeamConfig.getMissions();
    this.updateGift();
  }
  /**
   * The missions stay the same here, only their state is new, so a redraw is enough and the list
   * keeps its data.
   */
  private refreshList(): void {
    this.view.list_teamMissions.redraw();
    this.updateGift();
  }
  private updateGift(): void {
    const { view } = this;
    const { teamInfo, teamOtherInfo, isGetGiftReward } = Cache.crossTeam;
    // isGetGiftReward stands for a gift that is ready to claim: it picks the page and the red dot.
    // That the gift has been claimed is told by mGiftGet, which only picks the text.
    view.c_state.selectedPage = isGetGiftReward ? 'claimable' : 'locked';
    view.txt_giftState.text = Lang.get(teamOtherInfo?.mGiftGet ? '已领取' : '未达成');
    RedTipUtil.setCompRedTip(view.btn_takeGift, isGetGiftReward);
    view.bar_missions.max = CrossTeamConfig.getMissions().length;
    // The team's cmtMissions is a keyed object, so its entries are counted. Without a team the bar
    // stands at 0.
    view.bar_missions.value = ArrayUtil.dicLen(teamInfo?.cmtMissions ?? {});
    // This cmtMissions has a length, unlike the team's object of the same name. One entry uses up
    // the player's only hand-in and turns the 1 into a red 0; while teamOtherInfo is missing, the
    // hand-in counts as unused.
    const isUsed = !!teamOtherInfo?.cmtMissions.length;
    view.txt_myCommitsLeft.text = isUsed ? '0' : '1';
    view.txt_myCommitsLeft.color = isUsed ? Color.Red : Color.Color_12;
  }
}
