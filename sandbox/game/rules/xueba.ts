/*
 * Keeps two reward passes per player, one for each entry of KINDS. Claimed tasks add points
 * through the hooks set in brings, points reach the steps of the reward table, and a claim or the
 * closing letter pays what dueOf finds open. Buying a pass sets isBought, which opens the paid
 * rewards of steps already reached. The calls and hooks change the object that passOf returns in
 * place and then push it with tellPass.
 */
import { missionTable } from '#core/tables/t_mission';
import { rechargeXuebaTable } from '#core/tables/t_recharge_xueba';
import { type XuebaRewardRow, xuebaRewardTable } from '#core/tables/t_xueba_reward';
import { record } from '#net/records';
import {
  CMD_PLAYER_INTEGRAL_RESET_TIME,
  CMD_PLAYER_XUEBA,
  CMD_PLAYER_XUEBA_INFOS,
  SPlayerXueBa,
  SPlayerXueBaInfos,
} from '#protocol/daily';
import { ActivityType } from '#rules/activities/ActivityType';
import { MissionType } from '#rules/missions/MissionType';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig } from '#rules/recharge/RechargeConfig';
import { type Family, Refusal, tell } from '../family';
import { during, findRun, runOfType } from '../goods/activities';
import { give } from '../goods/bag';
import { sendLeft } from '../goods/letters';
import { handOver, sell } from '../goods/purchases';
import type { Session } from '../Session';
import { brings, collect } from './mission';

interface Pass {
  points: number;
  isBought: boolean;
  /** Steps whose free reward was claimed, and those whose paid one was. */
  free: number[];
  paid: number[];
}
const KINDS = [
  { type: ActivityType.PioneerPass, missions: MissionType.PioneerPass, name: '先锋' },
  { type: ActivityType.ElitePass, missions: MissionType.ElitePass, name: '精英' },
];

/** What can be claimed for a step: one claim brings the free and the paid reward. */
function dueOf({ points, isBought, free, paid }: Pass, row: XuebaRewardRow): string[] {
  // An empty list has two meanings, too few points or everything taken, and the claim call tells
  // them apart by comparing the points again. A bought pass with 50 points, a step at 40 and its
  // id in free but not in paid gives just the advanced reward.
  if (points < row.points) return [];
  return [...(free.includes(row.id) ? [] : [row.free]), ...(isBought && !paid.includes(row.id) ? [row.advanced] : [])];
}
const passes = new Map(
  KINDS.map(({ type, missions, name }) => [
    type,
    during<Pass>(
      `pass${type}`,
      type,
      () => ({ points: 0, isBought: false, free: [], paid: [] }),
      (session, pass) => {
        // Tasks collected here still count: their points are added before the steps are worked
        // out, so a step that they reach is in the letter too.
        const late = collect(session, (row) => row.type === missions);
        for (const { points } of late) pass.points += points;
        const steps = xuebaRewardTable.where({ passType: type }).flatMap((row) => dueOf(pass, row));
        sendLeft(session, 'PassLeft', [...late.map(({ rewards }) => rewards), ...steps], name);
      },
    ),
  ]),
);
const passOf = (session: Session, type: number): Pass => passes.get(type)!(session);

function infoOf(session: Session, type: number): SPlayerXueBa {
  const { points, isBought, free, paid } = passOf(session, type);
  const run = findRun(session, type);
  // The page wants a map and not a list: the ids 3 and 5 become 3: 1 and 5: 1.
  const marks = (ids: number[]): Record<number, number> => Object.fromEntries(ids.map((id) => [id, 1]));
  return record(SPlayerXueBa, {
    isOpen: !!run,
    type,
    integral: points,
    privilege: isBought,
    rewardGet: marks(free),
    rewardExGet: marks(paid),
    endDt: run?.endDt ?? 0,
  });
}
const allOf = (session: Session): SPlayerXueBaInfos =>
  record(SPlayerXueBaInfos, { xueBa: Object.fromEntries(KINDS.map(({ type }) => [type, infoOf(session, type)])) });
const tellPass = (session: Session, type: number): void => session.push(CMD_PLAYER_XUEBA, infoOf(session, type));

/** Two passes of four weeks: tasks bring points, points bring steps, each with a free and a paid reward. */
export const xueba: Family<object> = {
  name: 'xueba',
  start: () => ({}),
  data: [
    tell(CMD_PLAYER_XUEBA_INFOS, allOf),
    // the push of all passes has it already
    tell(CMD_PLAYER_XUEBA, () => null),
    tell(CMD_PLAYER_INTEGRAL_RESET_TIME, () => null),
  ],
  day: (session) => session.push(CMD_PLAYER_XUEBA_INFOS, allOf(session)),
  missions: (session) =>
    KINDS.flatMap(({ type, missions }) => {
      passOf(session, type);
      return findRun(session, type) ? missionTable.where({ type: missions }) : [];
    }),
  calls: {
    'RPC_XueBa_Proxy.async_getTargetReward': (session, id) => {
      const row = xuebaRewardTable.all().find((each) => each.id === id);
      if (!row) throw new Refusal('RowMissing');
      runOfType(session, row.passType);
      const pass = passOf(session, row.passType);
      const due = dueOf(pass, row);
      // Nothing is due, so the points decide which refusal fits.
      if (!due.length) throw new Refusal(pass.points < row.points ? 'ConditionNotMet' : 'RewardTaken');
      give(session, due.join('&'));
      // A step claimed before the purchase comes here again for its paid reward, so its id may be
      // in free already and the set drops the double. The paid list needs no set: an id enters it
      // together with free, and a step in both has nothing due.
      pass.free = [...new Set([...pass.free, id])];
      if (pass.isBought) pass.paid = [...pass.paid, id];
      tellPass(session, row.passType);
    },
  },
};

for (const { type, missions } of KINDS) {
  // One hook per mission type, so the points of a task go to the pass of its own kind.
  brings.set(missions, (session, { points }) => {
    passOf(session, type).points += points;
    tellPass(session, type);
  });
}
sell(
  PayType.Pass,
  (session, { productId }) => {
    const product = rechargeXuebaTable.get(productId);
    // Products of a type without a pass are left to the caller as undefined, while a second
    // purchase of the same pass is a refusal.
    if (!product || !passes.has(product.type)) return undefined;
    runOfType(session, product.type);
    if (passOf(session, product.type).isBought) throw new Refusal('RewardTaken');
    return RechargeConfig.getCfgById(product.rechargeId);
  },
  (session, order) => {
    const { type, rewards } = rechargeXuebaTable.get(order.productId)!;
    // From here on dueOf offers the advanced reward of steps whose free one was claimed earlier;
    // the push at the end shows the page the new state.
    passOf(session, type).isBought = true;
    handOver(session, order, rewards);
    tellPass(session, type);
  },
);
