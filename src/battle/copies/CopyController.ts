import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import { CMD_PLAYER_COPY_DATA_LIST, CMD_PLAYER_COPY_DATA_UPDATE } from '#protocol/copyresult';
import { CMD_FIGHT_ACTION_LIST, CMD_FIGHT_INFO } from '#protocol/fight';
import { NetProxy } from '#protocol/NetProxy';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { FightLogic } from '../FightLogic';
import { Fights, type RunningFight } from '../Fights';
import { takeKeptFights } from '../keptFights';
import { CopyModule } from '../views/CopyModule';

/** Milliseconds after the home screen has opened. It closes all screens, so results must come later. */
const SCREENS_CLOSE = 2000;

/** Shows battles or runs them in the background, and asks for the outcome of each. */
export class CopyController extends BaseController {
  /** Outcomes that were asked for and haven't arrived, by copy. They are asked for again after a lost connection. */
  private readonly unsettled = new Map<number, () => void>();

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
    if (end) FightLogic.ins.copyUseTime = end.clock / 1000;
    Fights.ins.remove(fight);
    Cache.copy.removeCopyId(copyId);
    const isSeen = Cache.copy.copyId === copyId;
    const left = (): void => {
      this.unsettled.delete(copyId);
      if (isSeen) Dispatcher.raise(LocalEventName.ExitCopy, copyId, info.copyType);
    };
    // without an outcome the player would stay on the field
    const refused = (code: number, text: string): void => {
      left();
      if (this.isShow && isSeen) Dispatcher.raise(LocalEventName.EnterHandUp, true);
      Network.showErrorMsg(code, text);
    };
    NetProxy.copy.async_finishCopy(this, left, refused, copyId);
    // the server may have settled it before the connection was lost: then a refusal means nothing
    this.unsettled.set(copyId, () => NetProxy.copy.async_finishCopy(this, left, left, copyId));
  }

  /** Continues battles that an earlier page has left, or asks for their outcome. */
  private resumeKept(): void {
    const { running, ended } = takeKeptFights();
    // battles of this page are still running
    Fights.ins.keep();
    const unsettled = [...this.unsettled.values()];
    // the rest of these was lost with the line: only the outcome is left
    for (const fight of Fights.ins.untold) {
      if (Cache.copy.copyId === fight.copyId) {
        Cache.copy.cancelCopy();
        LoadingMgr.hide();
      }
      unsettled.push(() => this.finish(fight));
    }
    for (const copyId of ended)
      if (!Cache.copy.isInCopy(copyId))
        unsettled.push(() => NetProxy.copy.async_finishCopy(this, null, () => {}, copyId));
    timer.once(SCREENS_CLOSE, this, () => {
      for (const ask of unsettled) ask();
    });
    for (const fight of running) {
      if (Fights.ins.of(fight.info.copyType)) continue;
      Cache.copy.resumeCopyId(fight.copyId);
      Fights.ins.resume(fight);
    }
  }

  override addListenerOnInit(): void {
    // which battles are the player's is known only then
    Dispatcher.on(NetEventName.PlayerLoginDataUpdate, this, this.resumeKept);
    Dispatcher.on(LocalEventName.EnterCopy, this, () => ViewManager.showView(ModuleType.Copy));
  }
  override onHide(): void {
    Cache.copy.cancelCopy();
    Cache.video.leaveVideo();
    Dispatcher.raise(LocalEventName.CopyViewHided);
  }
}
