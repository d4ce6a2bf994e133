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
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { ownKey } from '#rules/player/ownKey';
import { Draw, timesOf } from '#rules/summon/draws';
import { EvocationUtil, type SummonCost } from '#rules/summon/EvocationUtil';
import { revealLater } from '#ui/controllers/whenBack';
import { ViewManager } from '#ui/ViewManager';
import { toRecharge } from '#widgets/toRecharge';
import { lotteryC2S, reveal } from './lotteryC2S';

/** The key under which the day is stored on which the player agreed to spend diamonds here. */
const agreedKey = (): string => ownKey(30000);
export const agree = (): void => LocalStorageUtil.silence(agreedKey());

const sing = (kind: Draw): void => AudioManager.playUISound(kind === Draw.Ten ? 'evocation_10' : 'evocation_1');

/** Says that diamonds are short, if the draw takes some. */
function lacksDiamonds({ itemId, num }: SummonCost): boolean {
  if (itemId !== MoneyId.diamond || MoneyUtil.checkDiamondEnough(num)) return false;
  notices.roll(Lang.get('钻石不足请充值'));
  return true;
}
/** Tells what a draw lacks; whoever lacks diamonds comes to where they are sold. */
export function tellLack({ itemId, num }: SummonCost): void {
  if (itemId === MoneyId.diamond) {
    notices.roll(Lang.get('钻石不足请充值'));
    toRecharge();
  } else ItemUtil.isEnough(itemId, num, true);
}

/** A press on a button of the altar. Diamonds are confirmed once a day, anything else that replaces tickets each time. */
export function draw(pool: SummonPoolRow, kind: Draw): void {
  const { id, costsList } = pool;
  const isTen = kind === Draw.Ten;
  const cost = EvocationUtil.getCostItemIdAndNum(pool, kind);
  if (!cost || !HeroUtil.checkAndShowBagExtend(1) || (isTen && lacksDiamonds(cost))) return;
  sing(kind);
  if (!Cache.evocation.canTouch || !HeroUtil.checkAndShowBagExtend(timesOf(kind))) return;
  if (!isTen && EvocationUtil.getLimitOperByTypeAndEvocationType(id, kind, true)) return;
  if (!isTen && EvocationUtil.getHadFreeNumByType(id)) start(pool, Draw.Free);
  else if (cost.enough && cost.itemId === costsList[0]!.id) start(pool, kind);
  else if (isTen || !lacksDiamonds(cost)) {
    if (cost.itemId === MoneyId.diamond && !LocalStorageUtil.isAlertExpire(agreedKey())) start(pool, kind);
    else ViewManager.showView(ModuleType.EvocationMainView, PanelType.EvocationUseTipView, { id, evocationType: kind });
  }
}
/** A press on a button below what was drawn, which shows its price: it asks nothing more. Returns whether it draws. */
export function drawAgain(pool: SummonPoolRow, kind: Draw): boolean {
  if (!Cache.evocation.canTouch) return false;
  if (Cache.player.leftHeroBagSize < timesOf(kind)) {
    notices.roll(Lang.get('英雄背包空间不足'));
    return false;
  }
  sing(kind);
  start(pool, kind);
  return true;
}

/** Blocks further draws until this one was shown or refused, or the connection was lost. */
export function start(pool: SummonPoolRow, kind: Draw): void {
  const { evocation } = Cache;
  if (!evocation.canTouch) return;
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
    revealLater('summon', () => {
      const heroes = Cache.player.roles.filter(({ roleId }) => !owned.has(roleId));
      const heroIds = heroes.map(({ heroId }) => heroId);
      if (heroes.length) reveal(heroIds, pool, kind);
    });
  });
}
