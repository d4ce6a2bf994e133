import type { HeroRow } from '#core/tables/t_hero';
import type { Samples } from '#ui/samples';

export default {
  TradingCenterIssueWindow: () => null,
  TradingCenterChooseHeroWindow: ({ ConfigMgr }) => ({
    limitRule: 0,
    roleList: ConfigMgr.getAllConfig('t_hero').filter((row) => row[4] === 5) as unknown as HeroRow[],
    callBack() {},
  }),
} satisfies Samples;
