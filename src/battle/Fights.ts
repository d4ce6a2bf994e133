import { LogUtil } from '#core/device/LogUtil';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { type SFightAction, SFightActionEnd, type SFightActionList, type SFightInfo } from '#protocol/fight';
import { forgetFight, keepFight } from './keptFights';

/** One battle with all that the server has told of it. */
export interface RunningFight {
  readonly info: SFightInfo;
  /** The copy that is fought. */
  readonly copyId: number;
  readonly actions: SFightAction[];
  /** Known once the last action has arrived. */
  end?: SFightActionEnd;
  /** Server time of the first moment, as if the battle had always run at normal speed. */
  begun: number;
  /** Only for replays: called when it is over. */
  video?: () => void;
}

/** Battles that run, on the screen or behind it: one of each kind, told apart by their cells. */
export class Fights {
  static readonly ins = new Fights();
  /** Shows a battle or its next actions; false when it isn't on the screen. */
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
  /** Battles of which the server hasn't told the end. */
  get untold(): RunningFight[] {
    return [...this.running.values()].filter(({ end }) => !end);
  }
  /** Saves the running battles for a page that may be opened later. */
  keep(): void {
    for (const fight of this.running.values()) keepFight(fight);
  }
  /** Continues a battle that was saved by an earlier page. */
  resume(fight: RunningFight): void {
    this.running.set(fight.info.cellId.sign, fight);
    keepFight(fight);
    this.runBehind(fight);
  }
  /** Ends the battle in the background at the time at which it would end on the screen. */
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
