import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { assistantTable } from '#core/tables/t_assistant';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import type { SAssistantInfo, SPlayerAssistantInfo } from '#protocol/assistant';
import { REWARDED } from '#rules/player/assistants';

/** The player's companions, their tasks and gifts. */
export class AssistantCache extends CacheBase {
  assistant?: Record<number, SAssistantInfo>;
  taskId?: number;
  taskState?: number;
  /** When the task is due. */
  nextTaskTime?: number;
  /** The companion in use. */
  curFight = 0;
  /** How many gifts were claimed today. */
  curRewardState?: number;
  /** The gift of the day; 0 before the first companion has joined. */
  rewardId?: number;
  /** The companion that the player looked at last. */
  curType = 0;

  setAssistant(info: SPlayerAssistantInfo): void {
    this.assistant = info.assistants;
    this.taskId = info.missionId;
    this.taskState = info.missionStatus;
    this.nextTaskTime = info.nextMissionTime;
    this.curFight = info.useAssistant;
    this.curRewardState = info.dailyRewardStatus;
    this.rewardId = info.dailyRewardId;
    timer.clear(this, this.watch);
    if (this.taskId && !this.isTaskDue) timer.loop(Milliseconds.second, this, this.watch);
  }
  /** Sets a timer for the moment when the next task is due, and then tells all screens. */
  private watch(): void {
    if (!this.isTaskDue) return;
    timer.clear(this, this.watch);
    Dispatcher.event(NetEventName.AssistantSysInfo);
  }
  get isTaskDue(): boolean {
    return !!this.taskId && this.nextTaskTime! < ClockManager.inst.nowMillisecond;
  }

  getAssistantTypes(): number[] {
    return [...new Set(assistantTable.all().map(({ type }) => type))].sort((a, b) => a - b);
  }
  getLvBy(type: number): number {
    return this.assistant?.[type]?.level ?? 0;
  }
  getExpBy(type: number): number {
    return this.assistant?.[type]?.experience ?? 0;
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
    return Number(this.isTaskDue && this.taskState !== REWARDED);
  }
}
