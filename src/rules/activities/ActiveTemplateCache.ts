import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { ClockManager } from '#core/time/ClockManager';
import { NetEventName } from '#net/NetEventName';
import type { SActiveTemplateInfo, SActiveTemplateList, SActiveTemplateUpdate } from '#protocol/activity';
import { ActiveTemplateConfig } from './ActiveTemplateConfig';

declare module '#core/cache/Cache' {
  interface Caches {
    activeTemplate: ActiveTemplateCache;
  }
}

/** What a message about activities says. */
export enum Update {
  Add = 1,
  Replace,
  Delete,
}

/** Runs until the end itself; an end of 0 never comes. */
export const isRunning = (info: SActiveTemplateInfo | undefined): info is SActiveTemplateInfo =>
  !!info && (info.endDt === 0 || info.endDt > ClockManager.inst.nowMillisecond);

/** Which activities run, and until when. */
export class ActiveTemplateCache extends CacheBase {
  private running = new Map<number, SActiveTemplateInfo>();

  /** Replaces the list of running activities: ends that were missed while the connection was lost are in no push. */
  setActiveTemplateList({ activeList }: SActiveTemplateList): void {
    const before = this.running;
    this.running = new Map();
    for (const info of activeList) this.addInfo(info);
    Dispatcher.event(NetEventName.ActiveTemplateListSets);
    if ([...before.keys()].some((id) => !this.running.has(id))) Dispatcher.event(NetEventName.DelActivity);
  }
  addInfo(info: SActiveTemplateInfo): void {
    this.running.set(info.config_id, info);
  }
  onActiveTemplateUpdate({ updateType, updateList }: SActiveTemplateUpdate): void {
    if (updateType === Update.Delete) for (const { config_id } of updateList) this.running.delete(config_id);
    else if (updateType === Update.Add || updateType === Update.Replace)
      for (const info of updateList) this.addInfo(info);
    if (updateType === Update.Add) Dispatcher.event(NetEventName.AddActivity);
    if (updateType === Update.Delete) Dispatcher.event(NetEventName.DelActivity);
  }

  getActivityInfo(activeId: number): SActiveTemplateInfo | undefined {
    return this.running.get(activeId);
  }
  /** A type may have several rows; `place` says which of them is meant. */
  getActivityInfoByType(type: number, place = 0): SActiveTemplateInfo | undefined {
    const row = ActiveTemplateConfig.getCfgByType(type)[place];
    return row && this.running.get(row.activeId);
  }
  /** Checks the first row of the type only; `ActiveTemplateUtil.isOpenActiveTemplate` checks all. */
  isOpen(type: number): boolean {
    return isRunning(this.getActivityInfoByType(type));
  }
}
