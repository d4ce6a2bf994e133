/*
 * Sells growth funds one after the other and pays out their targets as the player reaches the
 * levels. Purchase and claim first pass the same check of the activity, then work on two lists in
 * the player's state: the paid funds decide which targets may be claimed, and the claimed targets
 * decide which fund is on sale next. Each change is followed by a message with the new state.
 */
import { activeTemplateTable } from '#core/tables/t_active_template';
import { targetRewardTable } from '#core/tables/t_target_reward';
import { record } from '#net/records';
import { CMD_ACTIVE_UPGRADE_FUND, SUpgradeFund } from '#protocol/fund';
import { ActivityType } from '#rules/activities/ActivityType';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { FUND_TARGETS, fundOnSale } from '#rules/welfare/growthFund';
import { type Family, Refusal } from '../../family';
import { page, runOf } from '../../goods/activities';
import { give } from '../../goods/bag';
import { sell } from '../../goods/purchases';
import type { Session } from '../../Session';

interface State {
  /** Funds that were paid. */
  bought: number[];
  got: number[];
}

const { tellOf, page: told } = page(ActivityType.GrowthFund, CMD_ACTIVE_UPGRADE_FUND, (session) => {
  const { bought, got } = session.of(growthfund);
  return record(SUpgradeFund, { hasBrought: bought.includes(1), hasBrought2: bought.includes(2), hasGot: [...got] });
});
function checkRun(session: Session, activeId: number): void {
  // The type is checked as well as the run, so the id of some other running activity is refused
  // too.
  if (activeTemplateTable.get(activeId)?.type !== ActivityType.GrowthFund || !runOf(session, activeId))
    throw new Refusal('ActivityEnded');
}

/** Paid once, claimed level by level. A second fund follows when all of the first was claimed. */
export const growthfund: Family<State> = {
  name: 'growthfund',
  start: () => ({ bought: [], got: [] }),
  ...told,
  calls: {
    'RPC_Active_Proxy.async_getUpgradeFundRewards': (session, activeId, targetId) => {
      checkRun(session, activeId);
      const { bought, got } = session.of(growthfund);
      const row = targetRewardTable.get(targetId);
      if (row?.type !== FUND_TARGETS) throw new Refusal('RowMissing');
      // A target's group is the number of its fund: a row of group 2 needs a 2 in bought.
      if (!bought.includes(row.group)) throw new Refusal('ConditionNotMet', '购买成长基金');
      if (session.player.level < row.level) throw new Refusal('LevelTooLow', String(row.level));
      if (got.includes(targetId)) throw new Refusal('RewardTaken');
      // Leaves out a missing second reward, so that no stray '&' ends the string.
      give(session, [row.reward, row.reward2].filter(Boolean).join('&'));
      got.push(targetId);
      tellOf(session);
    },
  },
};

sell(
  PayType.GrowthFund,
  (session, { activeId }) => {
    checkRun(session, activeId);
    const { bought, got } = session.of(growthfund);
    // While targets of fund 1 are open, it stays the one on sale, and buying again is refused.
    if (bought.includes(fundOnSale(got))) throw new Refusal('BuyLimit');
    return RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.grouthFund, 1);
  },
  (session) => {
    const { bought, got } = session.of(growthfund);
    bought.push(fundOnSale(got));
    tellOf(session);
  },
);
