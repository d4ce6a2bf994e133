import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { failureGiftAt } from '#rules/recharge/failureGift';

/** Kinds of battles after whose loss a pack is offered. */
const COPIES = [101, 201, 202, 203, 205, 301, 801, 901, 902, 903, 904, 905, 906, 907, 908, 1001, 1201, 1301, 1501];

/** The pack that is offered after a lost battle. */
export class FailGiftCache extends CacheBase {
  hasOpen = false;
  hasBuy = false;
  /** Whether the player has answered the offer: it can't be closed before. */
  touched = false;
  /** The player went to buy diamonds; afterwards the offer opens again. */
  gotoRecharge = false;

  get giftId(): number {
    return failureGiftAt(Cache.handup.id);
  }
  checkHasOpen(copyCode: number): boolean {
    return this.hasOpen && this.giftId > 0 && COPIES.includes(copyCode);
  }
}
