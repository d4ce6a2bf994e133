import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { LogUtil } from '#core/device/LogUtil';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { CopyRow } from '#core/tables/t_copy';
import { whenAnswered } from '#net/calls';
import { Network } from '#net/Network';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import type { FormationSelectInfo } from '#rules/formation/FormationSelectInfo';
import { G } from '#scene/G';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { ViewManager } from '#ui/ViewManager';
import { approach } from '../approach';
import { FightLogic } from '../FightLogic';
import { Fights, Stage } from '../Fights';
import type { CopyCache } from './CopyCache';
import { requestOf } from './entries';
import { leaveField } from './leaveField';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.CopyEnterSuccess]: [copy: CopyRow | undefined, params: unknown];
  }
}

/** How a copy is entered. */
export interface Entry {
  /** Asks for the party first, unless told otherwise. */
  showFormat?: boolean;
  /** Fights behind the present screen. */
  backgrond?: boolean;
  /** Tells that the party was saved, unless told otherwise. */
  isSaveTip?: boolean;
  /** A sweep only asks for the result. */
  saodan?: boolean;
}

/** The way into copies, and out again where there is no battle. */
export class CopyEntrance {
  constructor(private readonly copies: CopyCache) {}

  enter(copyId: number, mapId: number, params?: unknown, entry: Entry = {}): void {
    const { showFormat = true, backgrond, isSaveTip = true, saodan } = entry;
    const copy = CopyConfig.getCfg(copyId);
    if (!copy) {
      notices.roll(`${Lang.get('不存在副本，请检查t_copy id=')}${copyId}`);
      return;
    }
    if (!mapId) {
      Framework.logError('进入副本异常，mapId 为空！');
      return;
    }
    const running = Fights.ins.current(copy.type);
    if (saodan) this.requestOf(copy)?.(copy, params as never);
    // there is one battle of each kind at a time: it is shown as what it is, whatever else of its kind was asked for;
    // whoever watches it may look at his line-up first
    else if (running && (backgrond || !showFormat || !this.isWatched(copyId))) {
      if (!backgrond) this.loadMap(CopyConfig.getCfg(running.copyId)!, running.mapId, running.params, true);
    } else if (backgrond) this.begin(copy, mapId, params);
    else if (!showFormat) this.loadMap(copy, mapId, params);
    else {
      const afterSaveHandler = (): void => this.loadMap(copy, mapId, params);
      const info: FormationSelectInfo = { copyCfg: copy, isTip: isSaveTip, afterSaveHandler };
      ViewManager.showView(ModuleType.Formation, null, { ...info });
    }
  }
  /** Whether the battle is on the screen, and the player isn't leaving it. */
  private isWatched(copyId: number): boolean {
    return this.copies.copyId === copyId && ViewManager.isShow(ModuleType.Copy) && !ControllerManager.isGoing;
  }
  private loadMap(copy: CopyRow, mapId: number, params: unknown, isBack = false): void {
    const { copies } = this;
    const { ins } = Fights;
    const arrive = (): void => {
      // a replay that the player has left doesn't lead him back when it ends
      if (FightLogic.ins.fight?.video) Cache.video.leaveVideo();
      // the previous battle continues in the background
      if (copies.copyId !== copy.id) copies.cancelCopy();
      const running = ins.current(copy.type);
      if (running) {
        ins.front = running;
        if (running.fight) FightLogic.ins.comeBack(running.fight);
      }
      // the battle ended before the map had loaded
      else if (isBack) {
        LogUtil.debug(`当前要恢复的战斗不存在，出现异常！copyType=${copy.type}`);
        this.leadBack(copy.id);
      } else this.begin(copy, mapId, params, true);
    };
    // as if the player had left it later
    const leave = (): void => {
      if (!isBack && !ins.current(copy.type)) this.begin(copy, mapId, params);
    };
    const isClimbing = copy.type === CopyType.Trail && copies.copyId === copy.id && FightLogic.ins.fight;
    // between floors of a climb the party stays on the field
    if (isClimbing && G.sceneManager.sceneId === mapId) arrive();
    else approach(copy.type, mapId, { own: copy.type, arrive, leave, fail: () => this.leadBack(copy.id) });
  }
  private requestOf({ type }: CopyRow): ReturnType<typeof requestOf> {
    const request = requestOf(type);
    if (!request) notices.roll(Lang.get('没有添加对应的副本类型，请相关开发人员去添加！'));
    return request;
  }
  private begin(copy: CopyRow, mapId: number, params: unknown, isSeen = false): void {
    const { ins } = Fights;
    const request = this.requestOf(copy);
    const battle = ins.ask(copy, mapId, params);
    if (isSeen) ins.front = battle;
    const answered = (): void => {
      if (battle.stage !== Stage.Asked) {
        // later kinds tell it by events of their own
        if (copy.type <= CopyType.Trail) {
          const told = copy.type === CopyType.Trail ? params : undefined;
          Dispatcher.raise(LocalEventName.CopyEnterSuccess, this.copies.tCopy, told);
        }
        return;
      }
      // refused, or settled without a fight; but the server may have fought what was lost with the line
      if (Network.connecting) ins.settle(battle);
      else ins.end(battle);
      if (ins.front === battle) this.leadBack(copy.id);
    };
    whenAnswered(() => request?.(copy, params as never), answered);
  }
  /** Leads back from a map without a battle. */
  private leadBack(copyId: number): void {
    this.copies.cancelCopy();
    LoadingMgr.hide();
    Dispatcher.raise(LocalEventName.ExitCopy, copyId, CopyConfig.getCfg(copyId)?.type ?? 0);
    leaveField();
  }
}
