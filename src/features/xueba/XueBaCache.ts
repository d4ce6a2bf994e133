/*
 * Answers what the player has reached, claimed and bought in each pass, and derives the red dots
 * from it. The controller in xueba.ts fills it from the server's messages, and the screens read it
 * by pass type. The dot methods build on each other: a pass asks for its rewards and missions, and
 * these ask for single steps and rows. They return 1 or 0 instead of booleans.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { missionTable } from '#core/tables/t_mission';
import type { XuebaRewardRow } from '#core/tables/t_xueba_reward';
import type { SPlayerXueBa, SPlayerXueBaInfos } from '#protocol/daily';
import { ActivityType } from '#rules/activities/ActivityType';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { passKinds } from './passKinds';
import { XueBaConfig } from './XueBaConfig';

/** The player's points and claimed rewards in both passes. */
export class XueBaCache extends CacheBase {
  /**
   * Undefined until the full list has arrived; until then the getters report closed, not bought
   * and nothing claimed.
   */
  xuebaInfo?: SPlayerXueBaInfos;
  /** The pass that is open on the screen. */
  currType = ActivityType.PioneerPass;

  getInfoByType(type: number): SPlayerXueBa | undefined {
    return this.xuebaInfo?.xueBa[type];
  }
  /**
   * An update of a single pass is dropped while the full list is missing, as there is nothing to
   * put it into.
   */
  setXueBaInfo(info: SPlayerXueBa): void {
    if (this.xuebaInfo) this.xuebaInfo.xueBa[info.type] = info;
  }
  isOpen(type: number): boolean {
    return !!this.getInfoByType(type)?.isOpen;
  }
  isGetPrivilege(type: number): boolean {
    return !!this.getInfoByType(type)?.privilege;
  }
  /** The state of a step's free reward: 1 once it was claimed. */
  getRewardNum(type: number, id: number): number {
    return this.getInfoByType(type)?.rewardGet[id] ?? 0;
  }
  /** The same of its paid reward. */
  getRewardExNum(type: number, id: number): number {
    return this.getInfoByType(type)?.rewardExGet[id] ?? 0;
  }
  isHasBaseReward(type: number, id: number): boolean {
    return this.getRewardNum(type, id) === 1;
  }
  isHasPrivilegeReward(type: number, id: number): boolean {
    return this.getRewardExNum(type, id) === 1;
  }

  /** Whether a step holds something that can be claimed now. */
  isCanGetReward(type: number, { id, points }: XuebaRewardRow): boolean {
    const info = this.getInfoByType(type);
    if (!info) return false;
    // The points matter for the free reward alone. At 300 points a step of 200 is claimable; once
    // its free part is claimed it isn't, and it becomes claimable again when the paid tier is
    // bought, until that part is claimed too.
    if (!this.isHasBaseReward(type, id)) return info.integral >= points;
    return info.privilege && !this.isHasPrivilegeReward(type, id);
  }
  private isModuleOpen(type: number): boolean {
    return ModuleUtil.isModuleOpen(passKinds[type]!.module, null, false);
  }
  isRewardRed(type: number): number {
    // Kept as a function so that the steps are searched only if the module is open.
    const isWaiting = (): boolean => XueBaConfig.getRewardCfg(type).some((row) => this.isCanGetReward(type, row));
    return this.isModuleOpen(type) && isWaiting() ? 1 : 0;
  }
  /** Whether a mission can be claimed; `period` 0 stands for all missions. */
  isTaskRed(type: number, period = 0): number {
    if (!this.isModuleOpen(type)) return 0;
    const rows = missionTable.where({ type: passKinds[type]!.missions });
    // Period 0 is falsy and switches the filter off; any other value must equal the row's period.
    return rows.some((row) => (!period || row.period === period) && MissionUtil.hasCompleted(row.id)) ? 1 : 0;
  }
  isPassRed(type: number): number {
    if (!this.isOpen(type)) return 0;
    // A pass that was never looked at has a dot even with nothing to claim. XueBaModule sets the
    // mark when it draws its head.
    if (!Cache.setting.getRedPointDone(passKinds[type]!.seen)) return 1;
    return this.isRewardRed(type) || this.isTaskRed(type);
  }
  isXuBaRed(): number {
    return this.isPassRed(ActivityType.PioneerPass);
  }
  isXuShenRed(): number {
    return this.isPassRed(ActivityType.ElitePass);
  }
}
