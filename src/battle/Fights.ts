import { LogUtil } from '#core/device/LogUtil';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { type SFightAction, SFightActionEnd, type SFightActionList, type SFightInfo } from '#protocol/fight';
import { forgetFight, keepFight } from './keptFights';

/** One battle as the server told it, from its first moment to its end. */
export interface RunningFight {
  readonly info: SFightInfo;
  /** The copy that is fought. */
  readonly copyId: number;
  readonly actions: SFightAction[];
  /** Known once the whole story has come. */
  end?: SFightActionEnd;
  /** Server time of the first moment, as if the battle had always run at its own pace. */
  begun: number;
  /** Only watched again: what happens once it is over. */
  video?: () => void;
}

/** Battles that run, on the screen or behind it: one of each kind, told apart by their cells. */
export class Fights {
  static readonly ins = new Fights();
  /** Shows a battle, or its next part, if it belongs on the screen now. */
  told?: (fight: RunningFight, news: readonly SFightAction[]) => boolean;
  /** A battle behind the screen is over. */
  over?: (fight: RunningFight) => void;
  private readonly running = new Map<string, RunningFight>();

  of(copyType: number): RunningFight | undefined {
    for (const fight of this.running.values()) if (fight.info.copyType === copyType) return fight;
    return undefined;
  }
  add(info: SFightInfo, copyId: number): void {
    const before = this.of(info.copyType);
    if (before) this.remove(before);
    const begun = ClockManager.inst.nowMillisecond;
    this.running.set(info.cellId.sign, { info, copyId, actions: [], begun });
  }
  addActions({ actions }: SFightActionList): void {
    const all = actions as SFightAction[];
    const fight = this.running.get(all[0]?.cellId.sign ?? '');
    if (!fight) {
      LogUtil.debug('没有这场战斗，动作被丢弃');
      return;
    }
    fight.actions.push(...all);
    fight.end = all.findLast((action) => action instanceof SFightActionEnd) as SFightActionEnd | undefined;
    if (fight.end) keepFight(fight);
    if (!this.told?.(fight, all)) this.runBehind(fight);
  }
  /** Notes them anew for a page that may come after this one. */
  keep(): void {
    for (const fight of this.running.values()) keepFight(fight);
  }
  /** One that an earlier page left behind. */
  resume(fight: RunningFight): void {
    this.running.set(fight.info.cellId.sign, fight);
    keepFight(fight);
    this.runBehind(fight);
  }
  /** Goes on without being seen, and ends when it would have ended. */
  runBehind(fight: RunningFight): void {
    if (!fight.end) return;
    const left = fight.begun + fight.end.clock - ClockManager.inst.nowMillisecond;
    timer.once(Math.max(1, left), fight, () => this.over?.(fight));
  }
  show(fight: RunningFight): void {
    timer.clearAll(fight);
  }
  remove(fight: RunningFight): void {
    forgetFight(fight);
    timer.clearAll(fight);
    this.running.delete(fight.info.cellId.sign);
  }
}
