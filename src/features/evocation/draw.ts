import { Cache } from '#core/cache/Cache';
import { AudioManager } from '#core/device/AudioManager';
import type { SummonPoolRow } from '#core/tables/t_summon_pool';
import { timer } from '#engine/stage/Timer';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/Money';
import { Draw } from '#rules/summon/draws';
import { lotteryC2S } from './lotteryC2S';

const LOCK = 1000;
const release = (): void => {
  Cache.evocation.canTouch = true;
};

/** A press on a draw button: room, payment, one draw at a time. Answers whether the draw began. */
export function draw(pool: SummonPoolRow, kind: Draw): boolean {
  const { evocation } = Cache;
  if (!evocation.canTouch || !HeroUtil.checkAndShowBagExtend(kind === Draw.Ten ? 10 : 1)) return false;
  const isFree = kind === Draw.Once && evocation.hasFree(pool);
  const cost = evocation.costOf(pool, kind);
  if (!isFree) {
    if (!cost) return false;
    const isPaid =
      cost.id === MoneyId.diamond
        ? MoneyUtil.checkDiamondEnough(cost.itemAmount)
        : RewardUtil.isEnoughItem(cost, true, true);
    if (!isPaid) return false;
  }
  AudioManager.playUISound(kind === Draw.Ten ? 'evocation_10' : 'evocation_1');
  evocation.canTouch = false;
  timer.once(LOCK, draw, release);
  lotteryC2S(pool.id, isFree ? Draw.Free : kind);
  return true;
}
