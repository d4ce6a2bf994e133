/*
 * Sends requests for the realm and the guild's warehouse and passes the answers on. Data that
 * several screens may need goes to a cache together with an event name, while opening, donating
 * and exchanging report to the caller's callback. No method returns a result or handles a failure
 * itself.
 */
import { Cache } from '#core/cache/Cache';
import { NetEventName } from '#net/NetEventName';
import { NetProxy } from '#protocol/NetProxy';

/** Requests of the guild's realm and of its warehouse. */
export class SecureAreaProxy {
  openGuildRealmCopy(type: number, opened: () => void): void {
    NetProxy.secureArea.async_openGuildRealmCopy(this, opened, null, type);
  }
  challengeGuildRealmCopy(): void {
    // No callback is given: the battle's outcome reaches the controller as a message of its own.
    NetProxy.secureArea.async_challengeGuildRealmCopy(this, null, null);
  }
  getGuildRealmStageReward(stage: number): void {
    // Claiming brings back the whole claim state, which takes the place of the cached one.
    const claimed = (state: typeof Cache.secureArea.guildRealmStageRewardInfo): void =>
      Cache.secureArea.hear('guildRealmStageRewardInfo', state, NetEventName.updateGuildRealmStageRewardInfo);
    NetProxy.secureArea.async_getGuildRealmStageReward(this, claimed, null, stage);
  }
  getGuildRealmCopyCurrentRankInfo(type: number): void {
    const told = (ranking: typeof Cache.secureArea.guildRealmCopyLayerInfo): void =>
      Cache.secureArea.hear('guildRealmCopyLayerInfo', ranking, NetEventName.updateGuildRealmCopyLayerInfo);
    NetProxy.secureArea.async_getGuildRealmCopyTypeRankInfo(this, told, null, type);
  }
  setGuildRealmJumpFightState(type: number, isUnseen: boolean): void {
    NetProxy.secureArea.async_setGuildRealmJumpFightState(this, null, null, type, isUnseen);
  }

  // ---- warehouse

  getGuildWarehouse(): void {
    NetProxy.guild.async_getGuildWarehouse(
      this,
      (batches, log) => {
        // The answer has two parts. The batches enter the pack before the log is passed on with
        // the event name, so a listener that redraws on the event finds the new items.
        Cache.secureAreaPack.addPackItem(batches);
        Cache.secureAreaPack.hear('record', log, NetEventName.updateGuildPackItem);
      },
      null,
    );
  }
  /** Gives items: their numbers by the uid of their stack. */
  donateGuildItem(items: Record<string, number>, done: () => void): void {
    NetProxy.guild.async_donateGuildItem(this, done, null, items);
  }
  /** Takes items: their numbers by the id of their batch. */
  exchangeGuildItem(batches: Record<number, number>, itemId: number, done: () => void): void {
    // The wrapper drops whatever the server answers, so done is called without arguments.
    NetProxy.guild.async_exchangeGuildItem(this, () => done(), null, batches, itemId);
  }
}
