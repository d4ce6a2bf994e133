import { type ToplistRewardRow, toplistRewardTable } from '#core/tables/t_toplist_reward';

/** What places in the rankings bring. */
export class ToplistConfig {
  static getRewardCfgs(type: number): readonly ToplistRewardRow[] {
    return toplistRewardTable.where({ type });
  }
  /** The band of a rank; nothing for ranks outside all bands. */
  static getRankRewardCfg(rank: number, type: number): ToplistRewardRow | undefined {
    if (rank <= 0) return undefined;
    return toplistRewardTable.where({ type }).find(({ firstRank, lastRank }) => firstRank <= rank && rank <= lastRank);
  }
}
