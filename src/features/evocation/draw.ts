import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { SummonPoolRow } from '#core/tables/t_summon_pool';
import { whenAnswered } from '#net/calls';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { Draw, timesOf, vipFor } from '#rules/summon/draws';
import { ViewManager } from '#ui/ViewManager';
import { lotteryC2S } from './lotteryC2S';

/** The day on which the player last agreed to spend diamonds here. */
const agreedKey = (): string => `30000_${Cache.role.entityId?.sign}`;
export const agree = (): void => LocalStorageUtil.silence(agreedKey());

/**
 * A press on a draw button: room, rank, payment, one draw at a time. The day's first diamonds are asked for. `began` hears
 * that the draw is on its way.
 */
export function draw(pool: SummonPoolRow, kind: Draw, began?: () => void): void {
  const { evocation, role } = Cache;
  if (!evocation.canTouch || !HeroUtil.checkAndShowBagExtend(timesOf(kind))) return;
  const vip = vipFor(pool, kind);
  if (role.vipLevel < vip) {
    notices.roll(`VIP${vip}${Lang.get('才可进行')}${Lang.get(pool.name)}`);
    return;
  }
  if (kind === Draw.Once && evocation.hasFree(pool)) {
    start(pool, Draw.Free, began);
    return;
  }
  const cost = evocation.costOf(pool, kind);
  if (!cost || !RewardUtil.isEnoughItem(cost, true)) return;
  if (cost.id === MoneyId.diamond && LocalStorageUtil.isAlertExpire(agreedKey()))
    ViewManager.showView(ModuleType.EvocationMainView, PanelType.EvocationUseTipView, { pool, kind, began });
  else start(pool, kind, began);
}

/** Nothing else can be drawn until this one is shown, refused or lost with the line. */
export function start(pool: SummonPoolRow, kind: Draw, began?: () => void): void {
  const { evocation } = Cache;
  if (!evocation.canTouch) return;
  AudioManager.playUISound(kind === Draw.Ten ? 'evocation_10' : 'evocation_1');
  evocation.canTouch = false;
  let isShown = false;
  const run = (): void =>
    lotteryC2S(pool, kind, () => {
      isShown = true;
      began?.();
    });
  whenAnswered(run, () => {
    if (!isShown) evocation.canTouch = true;
  });
}
