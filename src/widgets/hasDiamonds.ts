import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { toRecharge } from '#rules/recharge/toRecharge';
import { Alert, AlertType } from '#ui/views/Alert';

/** Who lacks diamonds is asked whether to buy some; `leaves` hears of it before the way there, `back` after it. */
export function hasDiamonds(amount: number, leaves?: () => void, back?: () => void): boolean {
  if (Cache.role.money.diamond >= amount) return true;
  Alert.show(Lang.get('您的钻石不足，是否前往充值？'), {
    btnLabels: [Lang.get('暂不需要'), Lang.get('立即前往')],
    callBack(answer) {
      if (answer !== AlertType.YES) {
        notices.roll(Lang.get('钻石不足'));
        return;
      }
      leaves?.();
      toRecharge(back);
    },
  });
  return false;
}
