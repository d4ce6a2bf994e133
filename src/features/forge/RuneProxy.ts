/*
 * Sends the rune requests to the equip service. Only compoundRune takes an answer of its own; the
 * other methods pass no callback.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { NetProxy } from '#protocol/NetProxy';

/** Changes, melts and breaks up runes. The results come as a push. */
export class RuneProxy {
  /** `roleId` is the hero who wears the rune. */
  recastRune(uid: number, roleId = 0): void {
    NetProxy.equip.async_recastRune(this, null, null, uid, roleId);
  }
  saveRecastRune(uid: number, roleId = 0): void {
    NetProxy.equip.async_saveRecastRune(this, null, null, uid, roleId);
  }
  compoundRune(uids: number[], succeeded: () => void): void {
    // The order matters: succeeded runs while the chosen runes are still in the cache, and the
    // choice is emptied before the event, so its listeners find no runes. A failed try empties it
    // as well.
    const done = (isSuccess: boolean): void => {
      notices.roll(Lang.get(isSuccess ? '合成成功' : '合成失败'));
      if (isSuccess) succeeded();
      Cache.forge.clearRunes();
      Dispatcher.event(LocalEventName.RuneItemSelectFinish);
    };
    NetProxy.equip.async_compoundRune(this, done, null, uids);
  }
  getRuneByRonglian(): void {
    NetProxy.equip.async_getRuneByRongLian(this, null, null);
  }
  decomposeRune(uids: number[]): void {
    NetProxy.equip.async_decomposeRune(this, null, null, uids);
  }
}
