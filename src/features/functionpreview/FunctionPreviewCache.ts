/*
 * Works out from the server's reward info and the opening rules whether a previewed feature's
 * reward is claimed, claimable or locked. The red dot check and the list order both rest on
 * getRewardState. No state is stored, so callers have to ask again once the info or the opening
 * rules' results change.
 */
import { CacheBase } from '#core/cache/CacheBase';
import { OpenConfig } from '#core/config/OpenConfig';
import { ModuleType } from '#core/screens/ModuleType';
import { type FeaturePreviewRow, featurePreviewTable } from '#core/tables/t_feature_preview';
import type { SPlayerFeaturePreviewInfos } from '#protocol/daily';
import { StageState } from '#rules/activities/stages';
import { ModuleUtil } from '#ui/views/ModuleUtil';

export type PreviewState = 'claimed' | 'locked' | 'claimable';
/**
 * The position is the first sort key in getListData; a state left out here would give -1 and sort
 * to the top.
 */
const ORDER: PreviewState[] = ['claimable', 'locked', 'claimed'];

const isOpen = ({ openId }: FeaturePreviewRow): boolean => {
  const rule = OpenConfig.getById(openId);
  return !!rule && OpenConfig.isOpen(rule.openKey, false);
};
/** The first condition for opening a feature: its kind and its value. */
const conditionOf = ({ openId }: FeaturePreviewRow): [type: number, value: number] => {
  // A missing rule or an empty condition list gives [0, 0].
  const [{ type, value } = { type: 0, value: 0 }] = OpenConfig.getById(openId)?.conditionList ?? [];
  return [type, value];
};

/** Features that will open, and the rewards for those that have. */
export class FunctionPreviewCache extends CacheBase {
  functionPreviewInfo?: SPlayerFeaturePreviewInfos;

  private isClaimed({ id }: FeaturePreviewRow): boolean {
    return this.functionPreviewInfo?.rewardInfo[id] === StageState.Claimed;
  }
  getRewardState(row: FeaturePreviewRow): PreviewState {
    // Until the info has arrived nothing counts as claimable, so no red dot shows either.
    if (!this.functionPreviewInfo) return 'locked';
    if (this.isClaimed(row)) return 'claimed';
    return isOpen(row) ? 'claimable' : 'locked';
  }
  isHaveRed(): number {
    if (!ModuleUtil.isModuleOpen(ModuleType.FunctionPreview, null, false)) return 0;
    return featurePreviewTable.all().some((row) => this.getRewardState(row) === 'claimable') ? 1 : 0;
  }
  isGetAllReward(): boolean {
    return !!this.functionPreviewInfo && featurePreviewTable.all().every((row) => this.isClaimed(row));
  }
  /** Features with a reward to claim first, then the ones that open next. */
  getListData(): FeaturePreviewRow[] {
    const keyOf = (row: FeaturePreviewRow): number[] => [ORDER.indexOf(this.getRewardState(row)), ...conditionOf(row)];
    const keys = new Map(featurePreviewTable.all().map((row) => [row, keyOf(row)]));
    return [...keys.keys()].sort((a, b) => {
      const [one, other] = [keys.get(a)!, keys.get(b)!];
      // The first difference that isn't 0 decides: [0, 2, 50] against [1, 1, 10] gives -1, so the
      // claimable row leads despite its higher condition. Equal keys keep the table's order.
      return one.map((value, i) => value - other[i]!).find(Boolean) ?? 0;
    });
  }
}
