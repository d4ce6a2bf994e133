import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { Command } from '#net/records';
import type { SCompleteCopy } from '#protocol/copyresult';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { FightLogic } from '../FightLogic';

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
    Dispatcher.on(LocalEventName.ExitCopy, this, own(this.onExit));
    Dispatcher.on(LocalEventName.CopyViewHided, this, () => this.onCopyViewHided());
    Dispatcher.on(LocalEventName.CopyComplete, this, (record: SCompleteCopy, copyType: number) => {
      if (copyType === this.copyType) this.completCall?.(record);
    });
  }
  /** Whether a battle of this kind is on the screen. */
  protected get isWatched(): boolean {
    return Cache.copy.copyType === this.copyType && ViewManager.isShow(ModuleType.Copy);
  }
  /** Whether the player has gone on to another battle or a replay: the end of this one must not close it. */
  protected get isElsewhere(): boolean {
    return !this.isWatched && ViewManager.isShow(ModuleType.Copy);
  }
  /** The push with which the server settles a battle of this kind, won or lost. */
  addCopyCompleteMsg<R extends SCompleteCopy>(command: Command<R>, completed: (record: R) => void): void {
    this.completCall = (record) => completed.call(this, record as R);
    this.addMsg(command, (record) => {
      FightLogic.ins.copyUseTime = Cache.copy.unsettled.get(this.copyType)?.seconds ?? 0;
      Dispatcher.raise(LocalEventName.CopyComplete, record, this.copyType);
    });
  }

  /** Called when a battle of this kind appears on the screen. */
  onEnter(_copyId: number, _copyType: number): void {}
  /** Called when it leaves the screen. */
  onExit(_copyId: number, _copyType: number): void {}
  /** Called when the battle screen was closed, whatever was fought. */
  onCopyViewHided(): void {}
}
