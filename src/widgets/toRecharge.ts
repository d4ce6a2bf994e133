import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** To where diamonds are sold: on new servers that is a screen of their own. `back` follows when the player closes the shop. */
export function toRecharge(back?: () => void): void {
  if (ActiveTemplateUtil.isOpenActiveTemplate(ActivityType.NewServerExclusive))
    ModuleUtil.goTo(ModuleType.NewServerExclusive, PanelType.NewServerExclusiveView);
  else ModuleUtil.goTo(ModuleType.Recharge, PanelType.RechargeRechargeView, { backCB: back });
}
