import { type RechargeXuebaRow, rechargeXuebaTable } from '#core/tables/t_recharge_xueba';
import { type XuebaRewardRow, xuebaRewardTable } from '#core/tables/t_xueba_reward';

/** The steps of the passes, and the prices of their paid tiers. */
export class XueBaConfig {
  static getRewardCfg(passType: number): readonly XuebaRewardRow[] {
    return xuebaRewardTable.where({ passType });
  }
  static getRechargeCfg(type: number): RechargeXuebaRow | undefined {
    return rechargeXuebaTable.get(type);
  }
}
