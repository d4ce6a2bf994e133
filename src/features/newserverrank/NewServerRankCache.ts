/*
 * Works out how far the player has come in a race and which of its rewards can be claimed. The
 * server's values are joined with the target table in targetsOf, and both the target page and the
 * red dots build on that result.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { activeTemplateTargetTable } from '#core/tables/t_active_template_target';
import type { SRankTargetActiveData } from '#protocol/target';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import type { ActivityType } from '#rules/activities/ActivityType';
import { StageState, stageOf } from '#rules/activities/stages';
import { targetNeed } from '#rules/activities/tiers';
import { TabsCache } from '#rules/TabsCache';
import { ViewManager } from '#ui/ViewManager';
import { factsOf } from './raceFacts';

/** The player's progress in the races of a new server. */
export class NewServerRankCache extends TabsCache {
  readonly moduleType = ModuleType.NewServerRank;
  /** The claimed targets, by the id of their activity. */
  allRankTargetData?: Record<number, SRankTargetActiveData>;

  /**
   * The id may belong to a race or to its targets, since factsOf accepts both. An id without a
   * race does nothing.
   */
  gotoView(activeId: number): void {
    const facts = factsOf(ActiveTemplateConfig.getCfgById(activeId)?.type);
    if (facts) ViewManager.showView(...facts.place);
  }
  targetsOf(type: ActivityType) {
    // Before the server's data arrives, the count is 0 and nothing is claimed.
    const { value = 0, gotReward = {} } = this.allRankTargetData?.[ActiveTemplateConfig.getIdBy(type)] ?? {};
    // With a count of 120, a need of 100 is reached and one of 150 is not. The result is a new
    // array, so a caller may sort it without disturbing the table.
    return activeTemplateTargetTable.where({ type }).map((row) => {
      const need = targetNeed(row);
      return { row, have: value, need, state: stageOf(!!gotReward[row.index], value >= need) };
    });
  }
  isTargetHaveRed(type: ActivityType): number {
    const isClaimable = this.targetsOf(type).some(({ state }) => state === StageState.Claimable);
    // A target left unclaimed in an activity that isn't open gives no red dot.
    return Number(isClaimable && ActiveTemplateUtil.isOpenActiveTemplate(type));
  }
}
