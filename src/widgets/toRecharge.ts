import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { ViewManager } from '#ui/ViewManager';
import { Alert, AlertType } from '#ui/views/Alert';

/** To where diamonds are sold: on new servers that is a screen of their own. */
export function toRecharge(): void {
  const isNew = ActiveTemplateUtil.isOpenActiveTemplate(ActivityType.NewServerExclusive);
  if (isNew && ControllerManager.getController(ModuleType.NewServerExclusive))
    ViewManager.showView(ModuleType.NewServerExclusive, PanelType.NewServerExclusiveView);
  else ViewManager.showView(ModuleType.Recharge, PanelType.RechargeRechargeView);
}
/** Who lacks diamonds is asked whether to buy some; `leaves` hears of it before the way there. */
export function hasDiamonds(amount: number, leaves?: () => void): boolean {
  if (Cache.role.money.diamond >= amount) return true;
  Alert.show(Lang.get('您的钻石不足，是否前往充值？'), {
    btnLabels: [Lang.get('暂不需要'), Lang.get('立即前往')],
    callBack(answer) {
      if (answer !== AlertType.YES) {
        notices.roll(Lang.get('钻石不足'));
        return;
      }
      leaves?.();
      toRecharge();
    },
  });
  return false;
}
