/*
 * Maps the id of an icon to the function that opens its screen, which HomeController looks up and
 * calls on a click. The table is partial, so whoever reads it must expect undefined for an id
 * without an entry. Entries that need no data are built with the helper for plain screens; the
 * others pass their data to showView themselves.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ActivityType } from '#rules/activities/ActivityType';
import { ViewManager } from '#ui/ViewManager';
import { IconResId } from '#widgets/IconResId';

/**
 * Returns a function instead of opening at once, because the table is built on import and the
 * screen may open only on the click.
 */
const to = (module: ModuleType, panel?: PanelType) => (): void => ViewManager.showView(module, panel);
/** A pass may have ended since its icon came. */
const toPass = (passType: ActivityType) => (): void => {
  // Both passes share one module, and passType tells it which to show. If the pass is over, the
  // click does nothing.
  if (Cache.xueba.isOpen(passType)) ViewManager.showView(ModuleType.XueBa, null, { passType });
};

/** The screen that each icon opens. */
export const iconTargets: Partial<Record<IconResId, () => void>> = {
  [IconResId.Wefare]: to(ModuleType.Welfare),
  [IconResId.LimitActive]: to(ModuleType.LimitActivitie),
  [IconResId.NewServerLimitBuy]: to(ModuleType.NewServerLimitBuy),
  [IconResId.SevenDayLogin]: to(ModuleType.SevenDayLogin),
  [IconResId.SevenDayTarget]: to(ModuleType.SevenDayTarget),
  [IconResId.XueBa]: toPass(ActivityType.PioneerPass),
  [IconResId.XueShen]: toPass(ActivityType.ElitePass),
  // Written out because the helper passes only a module and a panel, while this screen also gets
  // data.
  [IconResId.Festival]: () => ViewManager.showView(ModuleType.Festival, null, { isForceTab: true }),
  [IconResId.PowerAngel]: to(ModuleType.HeroExperience, PanelType.PowerAngelWindow),
  [IconResId.FreeSkin]: to(ModuleType.HeroExperience, PanelType.FreeSkinWindow),
  [IconResId.NewServerRank]: to(ModuleType.NewServerRank),
  [IconResId.AdventureDiary]: to(ModuleType.AdventureDiary),
  [IconResId.OnlineDiamond]: to(ModuleType.OnlineDiamondReward),
  [IconResId.SuperFund]: to(ModuleType.SuperFund),
  [IconResId.Recharge]: to(ModuleType.Recharge),
  [IconResId.SuperFirstRecharge]: to(ModuleType.superFirstRecharge),
  [IconResId.DayFirstRecharge]: to(ModuleType.dayFisrtRecharge),
  [IconResId.NewServerExclusive]: to(ModuleType.NewServerExclusive),
  [IconResId.HugeDiscountGift]: to(ModuleType.HugeDiscountGift),
  [IconResId.HeroBuy]: to(ModuleType.HeroExperience, PanelType.HeroBuy),
  [IconResId.OneRMBSnapped]: to(ModuleType.OneRMBSnapped),
  [IconResId.LimitActiveSeriesLottry]: to(ModuleType.LimitActivitie, PanelType.LimitSerialLottery),
};
