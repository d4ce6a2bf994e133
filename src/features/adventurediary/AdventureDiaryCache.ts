/*
 * Derives reward states, the day's missions and red marks from the diary's last known state and
 * the tables. Nothing is stored but `adventureDiaryInfo`; each getter works its answer out anew.
 * `isModuleHaveRed` sums up the three separate checks, which rest on the same state methods that
 * are used for single rows.
 */
import { CacheBase } from '#core/cache/CacheBase';
import {
  type ActiveAdventureDairyLevelRow,
  activeAdventureDairyLevelTable,
} from '#core/tables/t_active_adventure_dairy_level';
import { type ActiveRechargeRewardRow, activeRechargeRewardTable } from '#core/tables/t_active_recharge_reward';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import type { SActiveAdventureDairy } from '#protocol/festival';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { StageState } from '#rules/activities/stages';
import { MissionType } from '#rules/missions/MissionType';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { YUAN } from '#rules/recharge/PayType';
import type { RewardState } from '#widgets/cells/rewardCells';

/** The diary's level, what was claimed, and the missions of the day. */
export class AdventureDiaryCache extends CacheBase {
  /**
   * Until it is set, level and payment count as 0 and nothing counts as claimed.
   */
  adventureDiaryInfo?: SActiveAdventureDairy;

  get activeId(): number {
    return ActiveTemplateUtil.getActiveIdByType(ActivityType.Diary);
  }
  get level(): number {
    return this.adventureDiaryInfo?.level ?? 0;
  }
  /** What was paid, in yuan with one decimal place. */
  get recharge(): number {
    return (this.adventureDiaryInfo?.recharge ?? 0) / YUAN;
  }
  get levelRows(): readonly ActiveAdventureDairyLevelRow[] {
    return activeAdventureDairyLevelTable.all();
  }
  get rechargeRows(): readonly ActiveRechargeRewardRow[] {
    return activeRechargeRewardTable.where({ activeId: this.activeId });
  }
  /** Experience needed for the next level; at the top level, what the last step needed. */
  get expMax(): number {
    const rowOf = (level: number): number | undefined => activeAdventureDairyLevelTable.where({ level })[0]?.expMax;
    // If the table ends at level 30, level 29 reads row 30, and level 30 finds no row 31 and falls
    // back to row 30.
    return rowOf(this.level + 1) ?? rowOf(this.level) ?? 0;
  }

  levelState({ id, level }: ActiveAdventureDairyLevelRow): RewardState {
    // Claimed has to be tested first, since the level still suffices after claiming.
    if (this.adventureDiaryInfo?.getReLevel.includes(id)) return 'claimed';
    return this.level >= level ? 'claimable' : 'locked';
  }
  rechargeState({ giftId, amount }: ActiveRechargeRewardRow): RewardState {
    if (this.adventureDiaryInfo?.getReRc.includes(giftId)) return 'claimed';
    // `recharge` is already divided by `YUAN`, so `amount` is compared in yuan.
    return this.recharge >= amount ? 'claimable' : 'locked';
  }
  /** Today's missions. */
  getMissions(): MissionRow[] {
    // Each mission row names its day in `extend`: on day 3 only rows with 3 are taken.
    const extend = ActiveTemplateUtil.getActiveOpenDayNum(ActivityType.Diary);
    return MissionUtil.inOrder(missionTable.where({ type: MissionType.Diary, extend }));
  }

  isLevelRewardHaveRed(): boolean {
    return this.levelRows.some((row) => this.levelState(row) === 'claimable');
  }
  isRechargeRewardHaveRed(): boolean {
    return this.rechargeRows.some((row) => this.rechargeState(row) === 'claimable');
  }
  isMissionRewardHaveRed(): boolean {
    return this.getMissions().some(({ id }) => MissionUtil.stateOf(id) === StageState.Claimable);
  }
  isModuleHaveRed(): number {
    // A closed activity shows no mark, even if rewards are left. The result is a flag of 0 or 1,
    // not a number of rewards.
    if (!ActiveTemplateUtil.isOpenActiveTemplate(ActivityType.Diary)) return 0;
    return this.isLevelRewardHaveRed() || this.isRechargeRewardHaveRed() || this.isMissionRewardHaveRed() ? 1 : 0;
  }
}
