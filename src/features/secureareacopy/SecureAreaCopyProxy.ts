/*
 * Sends the realm's requests: opening, fighting, claiming a chest, reading a ranking and switching
 * background battles. Answers for chests and rankings go to the secure area cache along with an
 * event name, so callers listen for the event and get no return value.
 */
import { Cache } from '#core/cache/Cache';
import { NetEventName } from '#net/NetEventName';
import { NetProxy } from '#protocol/NetProxy';

export class SecureAreaCopyProxy {
  openGuildRealmCopy(type: number, opened: () => void): void {
    NetProxy.secureArea.async_openGuildRealmCopy(this, opened, null, type);
  }
  challengeGuildRealmCopy(): void {
    NetProxy.secureArea.async_challengeGuildRealmCopy(this, null, null);
  }
  getGuildRealmStageReward(stage: number): void {
    // The parameter's type is taken from the cache field, so the answer and the field it is meant
    // for can't drift apart.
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
}
