import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CMD_COMPLETE_COMPARENOTES, type SCompleteCompareNotes } from '#protocol/copyresult';
import {
  CMD_PLAYER_COMPARENOTES_VERIFY_REQUEST,
  CMD_PLAYER_COMPARENOTES_VERIFY_RESPOND,
  type SPlayerCompareNotesVerifyRequest,
  type SPlayerCompareNotesVerifyRespond,
} from '#protocol/duel';
import { CopyType } from '#rules/copies/CopyType';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';

/** Duels have no screen of their own: invitations are shown and answered over any screen. */
export class PlayerPkController extends CopyControllerBase {
  static readonly startsAfter = ModuleType.Festival;

  override readonly copyType = CopyType.Duel;

  override initServer(): void {
    this.addQueryMsg(CMD_PLAYER_COMPARENOTES_VERIFY_REQUEST, this.receivePkMsg);
    this.addQueryMsg(CMD_PLAYER_COMPARENOTES_VERIFY_RESPOND, this.enterPk);
    this.addCopyCompleteMsg(CMD_COMPLETE_COMPARENOTES, this.onCompleteCopy);
  }
  private receivePkMsg(request: SPlayerCompareNotesVerifyRequest): void {
    const received = ClockManager.inst.nowMillisecond;
    GameProxy.playerPk.getPkConfirm((isConfirm) => {
      if (!isConfirm) {
        notices.roll(HtmlUtil.toHtml(request.requesterPlayerInfo.name) + Lang.get('玩家与您进行了切磋'));
        return;
      }
      notices.roll(Lang.get('您有新的切磋请求'));
      Cache.playerPk.pkMsg = request;
      Cache.playerPk.receivePkMsgTime = received;
      Dispatcher.event(NetEventName.PlayerPkMsgInfo);
    });
  }
  private enterPk({ oppositePlayer: { name }, room, challengerType }: SPlayerCompareNotesVerifyRespond): void {
    notices.roll(Lang.get('开始与玩家{0}进行切磋', HtmlUtil.toHtml(name)));
    GameProxy.playerPk.enter(name, { isSingle: false, room, challengerType });
  }
  override onEnter(): void {
    // the last one may have ended before the player had answered whether to leave it
    Cache.playerPk.isExitInPk = false;
  }
  private onCompleteCopy(record: SCompleteCompareNotes): void {
    const { playerPk } = Cache;
    if (!playerPk.isExitInPk && !this.isElsewhere) ViewManager.showView(ModuleType.Home);
    playerPk.isExitInPk = false;
    playerPk.pkVideoId = record.videoId;
    const result = new FightResultInfo().initBySCompleteCopy(record);
    ViewManager.showView(ModuleType.FightResult, PanelType.FightResultPkWindow, { result });
  }
}
