import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ModuleType } from '#core/screens/ModuleType';
import type { CopyRow } from '#core/tables/t_copy';
import { type CopyTowerRow, copyTowerTable } from '#core/tables/t_copy_tower';
import type { SCompleteTowerCopy } from '#protocol/copyresult';
import type { SPlayerTowerInfo, STowerTargetReward } from '#protocol/tower';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { nextEntryPrice } from '#rules/copies/entryPrices';
import { ModuleUtil } from '#ui/views/ModuleUtil';

export type TargetState = 'claimable' | 'pending' | 'claimed';

/** The player's highest floor, and the challenges left today. */
export class TrialTowerCache extends CacheBase {
  baseInfo?: SPlayerTowerInfo;
  targetRewardInfo?: STowerTargetReward;
  /** The result of the last floor, until it was shown. */
  completeCopy?: SCompleteTowerCopy;

  get copy(): CopyRow {
    return CopyConfig.getCfgByCopyType(CopyType.TrialTower)!;
  }
  get passLayer(): number {
    return this.baseInfo?.passLayer ?? 0;
  }
  get nextFloor(): CopyTowerRow | undefined {
    return copyTowerTable.get(this.passLayer + 1);
  }
  /** The price of one more challenge in diamonds; undefined when no more can be bought today. */
  get price(): number | undefined {
    return nextEntryPrice(this.copy, this.baseInfo?.challBuy ?? 0);
  }

  get targets(): CopyTowerRow[] {
    return copyTowerTable.all().filter(({ targetRewards }) => targetRewards);
  }
  stateOf({ floor }: CopyTowerRow): TargetState {
    if (this.passLayer < floor) return 'pending';
    return this.targetRewardInfo?.target.includes(floor) ? 'claimable' : 'claimed';
  }
  /** The first target whose reward waits or that wasn't reached; 0 once all rewards are taken. */
  getTargetFloor(): number {
    return this.targets.find((row) => this.stateOf(row) !== 'claimed')?.floor ?? 0;
  }

  isTargetRewardRed(): number {
    if (!ModuleUtil.isModuleOpen(ModuleType.TrialTower, null, false) || !this.baseInfo) return 0;
    return Number(this.targets.some((row) => this.stateOf(row) === 'claimable'));
  }
  isTrialTowerRed(): number {
    if (!ModuleUtil.isModuleOpen(ModuleType.TrialTower, null, false)) return 0;
    return Number(this.isTargetRewardRed() > 0 || (Cache.trailTower.baseInfo?.challenge ?? 0) > 0);
  }
}
