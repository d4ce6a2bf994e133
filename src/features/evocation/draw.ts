import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { SummonPoolRow } from '#core/tables/t_summon_pool';
import { whenAnswered } from '#net/calls';
import { Network } from '#net/Network';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { ownKey } from '#rules/player/ownKey';
import { Draw, timesOf, vipFor } from '#rules/summon/draws';
import { ViewManager } from '#ui/ViewManager';
import { lotteryC2S, reveal } from './lotteryC2S';

/** The key under which the day is stored on which the player agreed to spend diamonds here. */
const agreedKey = (): string => ownKey(30000);
export const agree = (): void => LocalStorageUtil.silence(agreedKey());

/** Diamonds are confirmed once a day, anything else that replaces missing tickets each time. */
const mustAsk = (pool: SummonPoolRow, { id }: ItemData): boolean =>
  id === MoneyId.diamond ? LocalStorageUtil.isAlertExpire(agreedKey()) : id !== pool.costsList[0]!.id;

/** A press on a draw button: checks room in the bag, rank and payment, and allows only one draw at a time. */
export function draw(pool: SummonPoolRow, kind: Draw): void {
  const { evocation, role } = Cache;
  if (!evocation.canTouch || !HeroUtil.checkAndShowBagExtend(timesOf(kind))) return;
  const vip = vipFor(pool, kind);
  if (role.vipLevel < vip) {
    notices.roll(`VIP${vip}${Lang.get('才可进行')}${Lang.get(pool.name)}`);
    return;
  }
  if (kind === Draw.Once && evocation.hasFree(pool)) {
    start(pool, Draw.Free);
    return;
  }
  const cost = evocation.costOf(pool, kind);
  if (!cost) return;
  if (!RewardUtil.isEnoughItem(cost, true)) {
    if (cost.id === MoneyId.diamond) notices.roll(Lang.get('钻石不足请充值'));
    return;
  }
  if (mustAsk(pool, cost))
    ViewManager.showView(ModuleType.EvocationMainView, PanelType.EvocationUseTipView, { pool, kind });
  else start(pool, kind);
}

/** Blocks further draws until this one was shown or refused, or the connection was lost. */
export function start(pool: SummonPoolRow, kind: Draw): void {
  const { evocation } = Cache;
  if (!evocation.canTouch) return;
  AudioManager.playUISound(kind === Draw.Ten ? 'evocation_10' : 'evocation_1');
  evocation.canTouch = false;
  const owned = new Set(Cache.player.roles.map(({ roleId }) => roleId));
  let isShown = false;
  const run = (): void =>
    lotteryC2S(pool, kind, () => {
      isShown = true;
    });
  whenAnswered(run, () => {
    if (isShown) return;
    evocation.canTouch = true;
    if (Network.connecting) return;
    // the server may have drawn all the same
    evocation.revealLost = () => {
      const heroes = Cache.player.roles.filter(({ roleId }) => !owned.has(roleId));
      const heroIds = heroes.map(({ heroId }) => heroId);
      if (heroes.length) reveal(heroIds, pool, kind);
    };
  });
}
