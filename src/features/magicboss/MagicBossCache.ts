import { CacheBase } from '#core/cache/CacheBase';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import type { SMagicFieldInfo } from '#protocol/magicfield';
import { CLOSES, OPENS } from '#rules/copies/magicField';

/** The player's attempts and settings, and the remaining life of the bosses. */
export class MagicBossCache extends CacheBase {
  baseInfo?: SMagicFieldInfo;
  /** The boss whose screen or ranking was opened last. */
  currMagicType = 0;

  /** Whether the bosses can be fought now, by the server's clock. */
  get isOpen(): boolean {
    const { nowMillisecond: now } = ClockManager.inst;
    const minute = (now - ClockManager.inst.getDayStart(now)) / Milliseconds.minute;
    return minute >= OPENS && minute < CLOSES;
  }
}
