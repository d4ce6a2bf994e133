import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { showView } from '#core/screens/showView';
import { ActiveTemplateUtil } from '../activities/ActiveTemplateUtil';
import { ActivityType } from '../activities/ActivityType';

/** To where diamonds are sold: on new servers that is a screen of their own. `back` follows when the player closes the shop. */
export function toRecharge(back?: () => void): void {
  if (ActiveTemplateUtil.isOpenActiveTemplate(ActivityType.NewServerExclusive))
    showView(ModuleType.NewServerExclusive, PanelType.NewServerExclusiveView, {});
  else showView(ModuleType.Recharge, PanelType.RechargeRechargeView, { backCB: back });
}
