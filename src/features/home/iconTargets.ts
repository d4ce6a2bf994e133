import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { ViewManager } from '#ui/ViewManager';
import { IconResId } from '#widgets/IconResId';

/** Where a press on each icon leads. */
export const iconTargets: Partial<Record<IconResId, Parameters<typeof ViewManager.showView>>> = {
  [IconResId.Wefare]: [ModuleType.Welfare],
  [IconResId.LimitActive]: [ModuleType.LimitActivitie],
  [IconResId.NewServerLimitBuy]: [ModuleType.NewServerLimitBuy],
  [IconResId.SevenDayLogin]: [ModuleType.SevenDayLogin],
  [IconResId.SevenDayTarget]: [ModuleType.SevenDayTarget],
  [IconResId.XueBa]: [ModuleType.XueBa, null, { passType: 201 }],
  [IconResId.XueShen]: [ModuleType.XueBa, null, { passType: 202 }],
  [IconResId.Festival]: [ModuleType.Festival, null, { isForceTab: true }],
  [IconResId.PowerAngel]: [ModuleType.HeroExperience, PanelType.PowerAngelWindow],
  [IconResId.FreeSkin]: [ModuleType.HeroExperience, PanelType.FreeSkinWindow],
  [IconResId.NewServerRank]: [ModuleType.NewServerRank],
  [IconResId.AdventureDiary]: [ModuleType.AdventureDiary],
  [IconResId.OnlineDiamond]: [ModuleType.OnlineDiamondReward],
  [IconResId.SuperFund]: [ModuleType.SuperFund],
  [IconResId.Recharge]: [ModuleType.Recharge],
  [IconResId.SuperFirstRecharge]: [ModuleType.superFirstRecharge],
  [IconResId.DayFirstRecharge]: [ModuleType.dayFisrtRecharge],
  [IconResId.NewServerExclusive]: [ModuleType.NewServerExclusive],
  [IconResId.HugeDiscountGift]: [ModuleType.HugeDiscountGift],
  [IconResId.HeroBuy]: [ModuleType.HeroExperience, PanelType.HeroBuy],
  [IconResId.OneRMBSnapped]: [ModuleType.OneRMBSnapped],
  [IconResId.LimitActiveSeriesLottry]: [ModuleType.LimitActivitie, PanelType.LimitSerialLottery],
};
