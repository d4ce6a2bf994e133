import { EntityUtils } from '#core/values/EntityUtils';
import type { SGuildRedBagGetter } from '#protocol/guild';

/** What a red packet that was given is to the player. */
export enum RedbagState {
  /** The server no longer knows it. */
  Gone,
  Open,
  Taken,
  Empty,
}

export const AlliancePartyUtil = {
  getRedbagState(getters: readonly SGuildRedBagGetter[], shares: number): RedbagState {
    if (getters.length >= shares) return RedbagState.Empty;
    return AlliancePartyUtil.isIGet(getters) < 0 ? RedbagState.Open : RedbagState.Taken;
  },
  /** The player's share, or -1. */
  isIGet: (getters: readonly SGuildRedBagGetter[]): number =>
    getters.find(({ player }) => EntityUtils.isMySelf(player.entityId))?.getPropCount ?? -1,
};
