import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { ClockManager } from '#core/time/ClockManager';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { requestFail } from '#net/requestFail';
import { RPC_CompareNotes_Proxy as Service } from '#protocol/duel';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { INVITATION } from '#rules/copies/duel';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ask } from '#ui/views/ask';

/** A duel against the stored line-up of a player who is away, or a live one that both watch. */
export type Duel = { isSingle: true; entityId: Identity } | { isSingle: false; room: string; challengerType: number };
const DUEL_MAP = 203;

export class PlayerPkProxy {
  setSelfPkConfirm(isConfirm: boolean, done: () => void): void {
    Service.async_setVerifyValue(this, done, requestFail, Cache.role.entityId!, isConfirm);
  }
  /** Asks whether other players need the player's agreement for a duel. */
  getPkConfirm(told: (isConfirm: boolean) => void): void {
    Service.async_getVerifyValue(this, told, requestFail, Cache.role.entityId!);
  }
  /** Agrees to a duel. */
  respondPk(entityId: Identity): void {
    Service.async_respondCompareNotes(this, null, requestFail, entityId);
  }
  singlePk(entityId: Identity): void {
    Service.async_singleEnterFighting(this, null, requestFail, entityId);
  }
  doublePk(room: string, type: number): void {
    Service.async_doubleEnterFighting(this, null, requestFail, room, type);
  }

  /** Challenges another player: the duel begins at once, or when they agree. */
  requestPk(entityId: Identity, name: string): void {
    const answered = (isReady: boolean): void => {
      if (isReady) this.enter(name, { isSingle: true, entityId });
      else notices.roll(Lang.get('向玩家') + HtmlUtil.toHtml(name) + Lang.get('发起了切磋请求，请耐心等候'));
    };
    Service.async_requestCompareNotes(this, answered, requestFail, entityId);
  }
  enter(name: string, duel: Duel): void {
    Cache.playerPk.pkPlayerName = name;
    const { group, mapId } = CopyConfig.getCfgByCopyType(CopyType.Duel)!;
    Cache.copy.enterCopyByGroup(group, mapId || DUEL_MAP, duel, { showFormat: false });
  }
  /** Shows the waiting invitation, so that the player can answer it. */
  answer(): void {
    const { pkMsg, receivePkMsgTime } = Cache.playerPk;
    if (!pkMsg) return;
    const { entityId, name } = pkMsg.requesterPlayerInfo;
    const answered = (): void => {
      // another one may have come meanwhile
      if (Cache.playerPk.pkMsg === pkMsg) Cache.playerPk.pkMsg = undefined;
      Dispatcher.event(NetEventName.PlayerPkMsgInfo);
    };
    const agree = (): void => {
      answered();
      if (ClockManager.inst.nowMillisecond - receivePkMsgTime >= INVITATION) notices.roll(Lang.get('该请求已超时'));
      else this.respondPk(entityId);
    };
    ask(HtmlUtil.toHtml(name) + Lang.get('玩家向您发起切磋请求，是否同意？'), agree, { no: answered });
  }
}
