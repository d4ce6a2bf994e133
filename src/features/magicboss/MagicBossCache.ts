import { CacheBase } from '#core/cache/CacheBase';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import type { SMagicFieldInfo } from '#protocol/magicfield';
import { CLOSES, OPENS } from '#rules/copies/magicField';

/** What the player has paid and switched on, and how much life the bosses have left. */
export class MagicBossCache extends CacheBase {
  baseInfo?: SMagicFieldInfo;
  /** The boss whose screen or ranking was opened last. */
  currMagicType = 0;

  /** By the server's clock, wherever the player is. */
  get isOpen(): boolean {
    const { nowMillisecond: now } = ClockManager.inst;
    const minute = (now - ClockManager.inst.getDayStart(now)) / Milliseconds.minute;
    return minute >= OPENS && minute < CLOSES;
  }
}
