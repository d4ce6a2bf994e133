import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { assistantTable } from '#core/tables/t_assistant';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import type { SPlayerAssistantInfo } from '#protocol/assistant';

/** State of a task whose reward was claimed. */
export const REWARDED = 3;
/** What is to be done with a task. */
export enum Operate {
  Complete = 1,
  Claim = 2,
}

/** The player's companions, their tasks and gifts. */
export class AssistantCache extends CacheBase {
  info?: SPlayerAssistantInfo;
  /** The companion that the player looked at last. */
  curType = 0;

  setAssistant(info: SPlayerAssistantInfo): void {
    this.info = info;
    timer.clear(this, this.watch);
    if (info.missionId && !this.isTaskDue) timer.loop(Milliseconds.second, this, this.watch);
  }
  /** Sets a timer for the moment when the next task is due, and then tells all screens. */
  private watch(): void {
    if (!this.isTaskDue) return;
    timer.clear(this, this.watch);
    Dispatcher.event(NetEventName.AssistantSysInfo);
  }
  get isTaskDue(): boolean {
    return !!this.info?.missionId && this.info.nextMissionTime < ClockManager.inst.nowMillisecond;
  }

  getAssistantTypes(): number[] {
    return [...new Set(assistantTable.all().map(({ type }) => type))].sort((a, b) => a - b);
  }
  getLvBy(type: number): number {
    return this.info?.assistants[type]?.level ?? 0;
  }
  getExpBy(type: number): number {
    return this.info?.assistants[type]?.experience ?? 0;
  }
  getFullLvBy(type: number): number {
    return assistantTable.where({ type }).length - 1;
  }
  isFullLv(type: number): boolean {
    return this.getLvBy(type) >= this.getFullLvBy(type);
  }
  /** How close the player is to a companion who hasn't joined yet, in percent. */
  getAssistantIntimacy(type: number): number {
    if (this.getLvBy(type)) return 100;
    return Math.round((this.getExpBy(type) / (assistantTable.where({ type, level: 1 })[0]?.experience || 1)) * 100);
  }
  checkRed(): number {
    return Number(this.isTaskDue && this.info?.missionStatus !== REWARDED);
  }
}
