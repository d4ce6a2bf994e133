import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { CopyRow } from '#core/tables/t_copy';
import type { Command } from '#net/records';
import type { SCompleteCopy } from '#protocol/copyresult';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { BaseController } from '#ui/controllers/BaseController';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { ViewManager } from '#ui/ViewManager';
import { onceMoved } from '#ui/way';
import { approached } from '../approach';
import { FightLogic } from '../FightLogic';
import { type Battle, Fights, Stage } from '../Fights';
import { leaveField } from './leaveField';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.CopyComplete]: [record: SCompleteCopy, copyType: number];
    [LocalEventName.CopyViewHided]: [];
  }
}

/** Base of controllers whose feature has battles: called when one of its copy type begins or ends. */
export abstract class CopyControllerBase extends BaseController {
  abstract readonly copyType: number;
  private completCall?: (record: SCompleteCopy) => void;

  override start(): void {
    super.start();
    const own =
      (hook: (copyId: number, copyType: number) => void) =>
      (copyId: number, copyType: number): void => {
        // a replay isn't the player's battle
        if (copyType === this.copyType && !FightLogic.ins.fight?.video) hook.call(this, copyId, copyType);
      };
    Dispatcher.on(LocalEventName.EnterCopy, this, own(this.onEnter));
    Dispatcher.on(LocalEventName.ExitCopy, this, own(this.leave));
    Dispatcher.on(LocalEventName.CopyViewHided, this, () => this.onCopyViewHided());
    Dispatcher.on(LocalEventName.CopyComplete, this, (record: SCompleteCopy, copyType: number) => {
      if (copyType === this.copyType) this.completCall?.(record);
    });
  }
  /** Whether a battle of this kind is on the screen, and the player isn't leaving it. */
  protected get isWatched(): boolean {
    return Cache.copy.copyType === this.copyType && this.isHere;
  }
  /** The battle's screen is there still when its battle has gone. */
  private get isHere(): boolean {
    return ViewManager.isShow(ModuleType.Copy) && !this.isElsewhere && !ControllerManager.isGoing;
  }
  /** Whether another battle or a replay is on the screen, or on its way there. */
  protected get isElsewhere(): boolean {
    const { copy } = Cache;
    const next = approached();
    if (next) return next.own !== this.copyType;
    return !!FightLogic.ins.fight?.video || (copy.copyId > 0 && copy.copyType !== this.copyType);
  }

  // ---- after a battle

  private leave(copyId: number, copyType: number): void {
    this.onExit(copyId, copyType);
    if (this.isHere) this.leadBack();
    else this.leaveLater(Fights.ins.front);
  }
  /** Whoever has gone elsewhere stays there. If that screen never comes, nothing else leads away from the field. */
  private leaveLater(front?: Battle): void {
    if (!front || Fights.ins.front !== front || this.isElsewhere) return;
    if (ControllerManager.isGoing) onceMoved(() => this.leaveLater(front));
    else {
      this.leadBack();
      leaveField();
    }
  }
  /**
   * Matches call their player to the next round from any screen, and their end opens their own. Only another battle or
   * replay is left alone. Climbs and expeditions go on behind for whoever has left them.
   */
  protected readonly callsBack: boolean = false;
  protected get isNextBehind(): boolean {
    return this.isElsewhere || (!this.callsBack && (!Cache.copy.copyId || ControllerManager.isGoing));
  }
  /** Begins the next round of a match, or the next floor of a climb. */
  protected enterNext(params?: unknown, mapId = this.copy.mapId): void {
    Cache.copy.enterCopy(this.copy.id, mapId, params, { showFormat: false, backgrond: this.isNextBehind });
  }
  private get copy(): CopyRow {
    return CopyConfig.getCfgByCopyType(this.copyType)!;
  }
  /** The push with which the server settles a battle of this kind, won or lost. */
  addCopyCompleteMsg<R extends SCompleteCopy>(command: Command<R>, completed: (record: R) => void): void {
    this.completCall = (record) => completed.call(this, record as R);
    this.addMsg(command, (record) => {
      const { ins } = Fights;
      const battle = ins.battles.get(this.copyType);
      FightLogic.ins.copyUseTime = battle?.seconds ?? 0;
      // the next one may have begun already
      if (battle?.stage === Stage.Over) ins.settle(battle);
      Dispatcher.raise(LocalEventName.CopyComplete, record, this.copyType);
    });
  }

  /** Called when a battle of this kind appears on the screen. */
  onEnter(_copyId: number, _copyType: number): void {}
  /** Called when it leaves the screen. */
  onExit(_copyId: number, _copyType: number): void {}
  /** Opens the feature's screen for whoever has watched a battle to its end. */
  protected leadBack(): void {}
  /** Called when the battle screen was closed, whatever was fought. */
  onCopyViewHided(): void {}
}
