import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** Opens the shop for diamonds, which is another screen on new servers. `back` is called when the player closes it. */
export function toRecharge(back?: () => void): void {
  if (ActiveTemplateUtil.isOpenActiveTemplate(ActivityType.NewServerExclusive))
    ModuleUtil.goTo(ModuleType.NewServerExclusive, PanelType.NewServerExclusiveView);
  else ModuleUtil.goTo(ModuleType.Recharge, PanelType.RechargeRechargeView, { backCB: back });
}
