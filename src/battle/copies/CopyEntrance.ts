import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { CopyRow } from '#core/tables/t_copy';
import { lead, whenAnswered } from '#net/calls';
import { Network } from '#net/Network';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import type { FormationSelectInfo } from '#rules/formation/FormationSelectInfo';
import { G } from '#scene/G';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import { ViewManager } from '#ui/ViewManager';
import { FightLogic } from '../FightLogic';
import { Fights } from '../Fights';
import type { CopyCache } from './CopyCache';
import { requestOf } from './entries';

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
  /** Copies whose battle was asked for and not answered yet. */
  private readonly asked = new Set<number>();
  /** What begins the battle that was entered last. */
  private coming?: () => void;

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
    if (saodan) this.request(copy, params, true);
    else if (backgrond) this.enterBehind(copy, mapId, params);
    else if (this.showRunning(copy.type)) return;
    else if (!showFormat) this.loadMap(copy, mapId, params);
    else {
      const afterSave = (): void => this.loadMap(copy, mapId, params);
      const info: FormationSelectInfo = { copyCfg: copy, isTip: isSaveTip, afterSave };
      ViewManager.showView(ModuleType.Formation, null, { ...info });
    }
  }
  private enterBehind(copy: CopyRow, mapId: number, params: unknown): void {
    const { copies } = this;
    copies.background = true;
    const progress = copies.copyIds.get(copy.id) ?? { copyType: copy.type, mapId, params };
    copies.copyIds.set(copy.id, { ...progress, isBehind: true });
    this.request(copy, params, true);
  }
  /**
   * There is one battle of each kind at a time: one that still runs is shown as what it is, in its own copy and on its own
   * map, whatever else of its kind was asked for.
   */
  private showRunning(copyType: number): boolean {
    const fight = Fights.ins.of(copyType);
    const copy = CopyConfig.getCfg(fight?.copyId ?? 0);
    const progress = this.copies.copyIds.get(copy?.id ?? 0);
    if (!copy || !progress) return false;
    this.loadMap(copy, progress.mapId, progress.params, true);
    return true;
  }
  private loadMap(copy: CopyRow, mapId: number, params: unknown, isBack = false): void {
    const { copies } = this;
    const isAwaited = lead();
    // as if the player had left it later
    const goOn = (): void => {
      if (!Fights.ins.of(copy.type) && !this.asked.has(copy.id)) this.enterBehind(copy, mapId, params);
    };
    if (!isAwaited) {
      goOn();
      return;
    }
    LoadingMgr.copyType = copy.type;
    const arrive = (): void => {
      // another press may have asked for a battle on the same map
      if (this.coming !== arrive) return;
      if (!isAwaited()) {
        LoadingMgr.hide();
        goOn();
        return;
      }
      // the previous battle continues in the background
      if (copies.copyId !== copy.id) copies.cancelCopy();
      copies.background = false;
      copies.copyId = copy.id;
      copies.copyIds.set(copy.id, { copyType: copy.type, mapId, params, isBehind: false });
      const fight = Fights.ins.of(copy.type);
      if (fight) FightLogic.ins.show(fight);
      // pressing twice while the map was loading must not cost two entries
      else if (this.asked.has(copy.id)) return;
      // the battle ended before the map had loaded
      else if (isBack) this.giveUp(copy.id);
      else this.request(copy, params, false);
    };
    const fail = (): void => {
      copies.cancelCopy();
      this.leadBack(copy.id);
    };
    this.coming = arrive;
    const isClimbing = copy.type === CopyType.Trail && copies.copyId === copy.id && FightLogic.ins.fight;
    const isHere = G.sceneManager.sceneId === mapId;
    // between floors of a climb the party stays on the field
    if (isClimbing && isHere) arrive();
    // on another map the loading screen stays until both sides are there
    else G.sceneManager.loadSceneById(mapId, arrive, true, isHere, fail);
  }
  private request(copy: CopyRow, params: unknown, isBehind: boolean): void {
    const request = requestOf(copy.type);
    if (!request) {
      notices.roll(Lang.get('没有添加对应的副本类型，请相关开发人员去添加！'));
      this.copies.removeCopyId(copy.id);
      if (!isBehind) this.giveUp(copy.id);
      return;
    }
    const before = Fights.ins.of(copy.type);
    const settled = this.copies.awaitOutcome(copy.type, copy.id);
    this.asked.add(copy.id);
    whenAnswered(
      () => request(copy, params as never),
      () => {
        this.asked.delete(copy.id);
        const fight = Fights.ins.of(copy.type);
        const hasBegun = !!fight && fight !== before;
        // the server may have fought what was lost with the line
        if (!hasBegun && Network.connecting) settled();
        if (hasBegun) Dispatcher.raise(LocalEventName.CopyEnterSuccess, this.copies.tCopy, params);
        else if (!isBehind && this.copies.copyId === copy.id) this.giveUp(copy.id);
        // settled without a battle, so there is nothing to return to
        else if (!fight) this.copies.removeCopyId(copy.id);
      },
    );
  }
  /** Called when the battle was refused, settled without a fight, or lost with the connection. */
  private giveUp(copyId: number): void {
    this.copies.removeCopyId(copyId);
    if (this.copies.copyId === copyId) this.copies.copyId = 0;
    this.leadBack(copyId);
  }
  /** Leads back from a map without a battle. */
  private leadBack(copyId: number): void {
    LoadingMgr.hide();
    Dispatcher.raise(LocalEventName.ExitCopy, copyId, CopyConfig.getCfg(copyId)?.type ?? 0);
    if (ViewManager.isShow(ModuleType.Handup)) Dispatcher.raise(LocalEventName.EnterHandUp, true);
    else if (!ViewManager.isOpenOneIndexView()) ViewManager.showView(ModuleType.Home);
  }
}
