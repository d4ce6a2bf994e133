/*
 * Turns the targets of one race into the steps that StepsPage shows. The tab gives the activity,
 * the cache gives the progress, and each step carries its own actions for claiming and for going
 * to the screen where the count grows.
 */
import { Cache } from '#core/cache/Cache';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import type { ActivityType } from '#rules/activities/ActivityType';
import { type Step, StepRow, StepsPage } from '#widgets/steps/StepsPage';
import { factsOf, TAB_TYPES } from '../raceFacts';

export class NewServerCommonTargetCell extends StepRow {
  protected override readonly colored = 'nothing';
}

/** The targets of a race: rewards for every player who reaches them. */
export class NewServerCommonTargetView extends StepsPage {
  protected readonly events = [NetEventName.NewServerRankTargetInfo];
  protected override readonly missing = '未查询到活动数据';

  protected get type(): ActivityType {
    return TAB_TYPES.get(this.tabType!)!;
  }
  protected isKnown(): boolean {
    return ActiveTemplateUtil.isOpenActiveTemplate(this.type);
  }
  protected banner(): string {
    return factsOf(this.type)!.picture;
  }
  protected steps(): Step[] {
    // The easiest target comes first, so needs of 300, 50 and 100 are shown as 50, 100 and 300.
    // The sort changes only the new array that targetsOf has made.
    const targets = Cache.newServerRank.targetsOf(this.type).sort((a, b) => a.need - b.need);
    // The row is taken out, and have, need and state pass into the step unchanged.
    return targets.map(({ row, ...progress }) => ({
      ...progress,
      title: row.title,
      rewards: row.rewards,
      // The index sent here is the one by which targetsOf later finds the target among the claimed
      // ones.
      claim: () => GameProxy.newServerRank.getNewServerRankTarget(row.activeId, row.index),
      go: () => Cache.newServerRank.gotoView(row.activeId),
    }));
  }
}
