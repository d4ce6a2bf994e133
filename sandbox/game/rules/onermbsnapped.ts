/*
 * Sells one pack and lets its buyer claim rewards afterwards. `sell` receives two steps: the first
 * vets the order and returns its recharge row or refuses, the second records the purchase. That
 * record then opens both the reward claim and the mission list. Every change ends in `tellPack`,
 * which sends the state as a pair of numbers.
 */
import { missionTable } from '#core/tables/t_mission';
import { record } from '#net/records';
import { CMD_ACTIVE_ONE_RMB_SNAPPED } from '#protocol/giftpack';
import { SIntIntPair } from '#protocol/value';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import { MissionType } from '#rules/missions/MissionType';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig } from '#rules/recharge/RechargeConfig';
import { type Family, Refusal, tell } from '../family';
import { claim, runOfType } from '../goods/activities';
import { paid, sell } from '../goods/purchases';
import type { Session } from '../Session';

interface State {
  isBought: boolean;
  /**
   * The page learns only how many entries this has, not which ones they are.
   */
  got: number[];
}
const FIRST = 1;
const infoOf = (session: Session): SIntIntPair => {
  const { isBought, got } = session.of(onermbsnapped);
  return record(SIntIntPair, { first: Number(isBought), second: got.length });
};
const tellPack = (session: Session): void => session.push(CMD_ACTIVE_ONE_RMB_SNAPPED, infoOf(session));

/** For a yuan, rewards on three days; whoever bought it may claim them later, too. */
export const onermbsnapped: Family<State> = {
  name: 'onermbsnapped',
  start: () => ({ isBought: false, got: [] }),
  data: [tell(CMD_ACTIVE_ONE_RMB_SNAPPED, infoOf)],
  missions: (session) => (session.of(onermbsnapped).isBought ? missionTable.where({ type: MissionType.Snapped }) : []),
  calls: {
    'RPC_Active_Proxy.async_getOneRMBSnappedReward': (session) => {
      const { isBought, got } = session.of(onermbsnapped);
      claim(session, got, FIRST, isBought, ActiveTemplateConfig.getContent1(ActivityType.Snapped));
      tellPack(session);
    },
  },
};

sell(
  PayType.OneRMBSnapped,
  (session, { productId }) => {
    // A product other than the one in the first config row leaves with undefined before any check
    // below can refuse it.
    if (productId !== ActiveTemplateConfig.getCfgByType(ActivityType.Snapped)[0]?.rechargeId) return undefined;
    runOfType(session, ActivityType.Snapped);
    if (!paid(session).total) throw new Refusal('ConditionNotMet');
    if (session.of(onermbsnapped).isBought) throw new Refusal('BuyLimit');
    return RechargeConfig.getCfgById(productId);
  },
  (session) => {
    // This has to come before the push, since `infoOf` reads the flag again to build the message.
    session.of(onermbsnapped).isBought = true;
    tellPack(session);
  },
);
