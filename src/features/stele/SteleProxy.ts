/*
 * Sends the requests for the stele's levels, slots, squad and alchemy. Where an answer carries a
 * new level or a collected amount, the cache is corrected on the spot, before the caller's
 * callback runs. Requests with an empty success callback change nothing here.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { Refused } from '#net/calls';
import { Network } from '#net/Network';
import { RPC_ResonanceStele_Proxy } from '#protocol/stele';
import type { Oper } from '#rules/heroes/stele';

/** Requests about the stele. Most results come as a push. */
export class SteleProxy {
  upgradeSteleSquad(done: () => void): void {
    const raised = (level: number): void => {
      // Skipped while no squad info has arrived; done runs in either case.
      if (Cache.stele.squadInfo) Cache.stele.squadInfo.steleLevel = level;
      done();
    };
    RPC_ResonanceStele_Proxy.async_upgradeSteleSquad(this, raised, null);
  }
  upgradeSteleAmpl(): void {
    const raised = (level: number): void => {
      if (Cache.stele.steleAttr) Cache.stele.steleAttr.level = level;
    };
    RPC_ResonanceStele_Proxy.async_upgradeSteleAmpl(this, raised, null);
  }
  unlockSlot(slot: number): void {
    RPC_ResonanceStele_Proxy.async_unlockSlot(this, () => {}, null, slot);
  }
  operSteleSquad(roleId: number, slot: number, oper: Oper, done?: () => void): void {
    const finished = (): void => {
      // The caller's callback runs first, so listeners to the event already see its effects.
      done?.();
      Dispatcher.event(LocalEventName.SteleOperSuccess);
    };
    const refused: Refused = (code, text) => {
      // Ends the pending level-up of a hero, since after a refusal no success will follow.
      Cache.stele.upLevelRoleId = 0;
      Network.showErrorMsg(code, text);
    };
    RPC_ResonanceStele_Proxy.async_operSteleSquad(this, finished, refused, roleId, slot, oper);
  }

  // ---- alchemy

  getMagicLiquid(done: () => void): void {
    const collected = (_id: number, count: number): void => {
      const { aichemyInfo } = Cache.stele;
      // With 30 in the cache, collecting 12 leaves 18. Collecting 35 gives 0 instead of a negative
      // number.
      if (aichemyInfo) aichemyInfo.curLiquidNum = Math.max(0, aichemyInfo.curLiquidNum - count);
      done();
    };
    RPC_ResonanceStele_Proxy.async_getMagicLiquid(this, collected, null);
  }
  inputEXP(moneyId: number, amount: number): void {
    RPC_ResonanceStele_Proxy.async_inputEXP(this, () => {}, null, moneyId, amount);
  }
  getBackEXP(): void {
    RPC_ResonanceStele_Proxy.async_getBackEXP(this, () => {}, null);
  }

  /** Creates a copy of a hero for a limited time; talents by their slot. */
  create(roleId: number, talents: Record<number, number>): void {
    // The new hero comes with the create info, which SteleController stores and displays.
    RPC_ResonanceStele_Proxy.async_create(this, () => {}, null, roleId, talents);
  }
}
