import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import { CMD_PLAYER_COPY_DATA_LIST, CMD_PLAYER_COPY_DATA_UPDATE } from '#protocol/copyresult';
import { CMD_FIGHT_ACTION_LIST, CMD_FIGHT_INFO } from '#protocol/fight';
import { NetProxy } from '#protocol/NetProxy';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import { BaseController } from '#ui/controllers/BaseController';
import { whenBack } from '#ui/controllers/whenBack';
import { ViewManager } from '#ui/ViewManager';
import { FightLogic } from '../FightLogic';
import { Fights, type RunningFight } from '../Fights';
import { takeKeptFights } from '../keptFights';
import { CopyModule } from '../views/CopyModule';

/** Shows battles or runs them in the background, and asks for the outcome of each. */
export class CopyController extends BaseController {
  override initView(): CopyModule {
    return new CopyModule();
  }
  override initServer(): void {
    const { copy } = Cache;
    this.addQueryMsg(CMD_PLAYER_COPY_DATA_LIST, (list) => copy.initCopyData(list));
    this.addMsg(CMD_PLAYER_COPY_DATA_UPDATE, (data) => copy.setPlayerCopyData(data));

    const { ins } = Fights;
    this.addMsg(CMD_FIGHT_INFO, (info) => ins.add(info, copy.getCopyIdByType(info.copyType)));
    this.addMsg(CMD_FIGHT_ACTION_LIST, (list) => ins.addActions(list));
    ins.told = (fight, news) => {
      const isShown = FightLogic.ins.fight === fight;
      const isSeen = isShown || (fight.info.copyType === copy.copyType && !copy.isBehind(fight.copyId));
      if (isShown) FightLogic.ins.hear(news);
      else if (isSeen) FightLogic.ins.show(fight);
      return isSeen;
    };
    ins.over = (fight) => this.finish(fight);
    FightLogic.ins.finished = (fight) => this.finish(fight);
  }
  private finish(fight: RunningFight): void {
    const { copyId, info, end } = fight;
    const { copy } = Cache;
    Fights.ins.remove(fight);
    copy.removeCopyId(copyId);
    const isSeen = copy.copyId === copyId;
    const settled = copy.awaitOutcome(info.copyType, copyId, (end?.clock ?? 0) / 1000);
    const left = (): void => {
      settled();
      if (isSeen) Dispatcher.raise(LocalEventName.ExitCopy, copyId, info.copyType);
    };
    // without an outcome the player would stay on the field
    const refused = (code: number, text: string): void => {
      left();
      if (this.isShow && isSeen) Dispatcher.raise(LocalEventName.EnterHandUp, true);
      Network.showErrorMsg(code, text);
    };
    NetProxy.copy.async_finishCopy(this, left, refused, copyId);
  }

  /** Continues battles that an earlier page has left, and drops those whose rest was lost with the line. */
  private resumeKept(): void {
    const { copy } = Cache;
    const { running, ended } = takeKeptFights();
    for (const fight of Fights.ins.untold) {
      if (copy.copyId === fight.copyId) {
        copy.cancelCopy();
        LoadingMgr.hide();
      }
      Fights.ins.remove(fight);
      copy.removeCopyId(fight.copyId);
    }
    // battles of this page are still running
    Fights.ins.keep();
    for (const copyId of ended) {
      const copyType = CopyConfig.getCfg(copyId)?.type;
      if (copyType && !copy.isInCopy(copyId)) copy.awaitOutcome(copyType, copyId);
    }
    for (const fight of running) {
      if (Fights.ins.of(fight.info.copyType)) continue;
      copy.resumeCopyId(fight.copyId);
      Fights.ins.resume(fight);
    }
  }
  /** The server has fought what isn't going on any more. A refusal only says that the battle never began. */
  private askForOutcomes(): void {
    const { copy } = Cache;
    for (const [copyType, { copyId, seconds }] of copy.unsettled) {
      if (copy.isInCopyByType(copyType)) continue;
      const settled = copy.awaitOutcome(copyType, copyId, seconds);
      NetProxy.copy.async_finishCopy(this, settled, settled, copyId);
    }
  }

  override addListenerOnInit(): void {
    // which battles are the player's is known only then
    Dispatcher.on(NetEventName.PlayerLoginDataUpdate, this, this.resumeKept);
    whenBack(this, this.askForOutcomes);
    Dispatcher.on(LocalEventName.EnterCopy, this, () => ViewManager.showView(ModuleType.Copy));
  }
  override onHide(): void {
    Cache.copy.cancelCopy();
    Cache.video.leaveVideo();
    Dispatcher.raise(LocalEventName.CopyViewHided);
  }
}
