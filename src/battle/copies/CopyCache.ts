import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import type { CopyRow } from '#core/tables/t_copy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import type { SPlayerCopyDataList } from '#protocol/copyresult';
import { TPlayerCopyData } from '#protocol/playerrows';
import { CopyConfig, USUAL_TIME } from '#rules/copies/CopyConfig';
import { ownKey } from '#rules/player/ownKey';
import { FightLogic } from '../FightLogic';
import { Fights } from '../Fights';
import { CopyEntrance, type Entry } from './CopyEntrance';

declare module '#core/cache/Cache' {
  interface Caches {
    copy: CopyCache;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    [NetEventName.CopyDataUpdate]: [entries: TPlayerCopyData];
  }
}

/** What it takes to come back into a copy. */
interface CopyProgress {
  copyType: number;
  mapId: number;
  params: unknown;
  /** It was entered behind the present screen. */
  isBehind: boolean;
}

/** A battle whose outcome hasn't been told yet. */
interface Unsettled {
  copyId: number;
  /** How long it took, where the page has heard its end. */
  seconds: number;
}

/** Which copies the player is in, which of them is on the screen, and how often each was entered. */
export class CopyCache extends CacheBase {
  /** The copy on the screen; 0 for none. */
  copyId = 0;
  /** Whether the last entry stays behind the present screen. */
  background = false;
  /** The copies that the player is in, and the way back into each. */
  readonly copyIds = new Map<number, CopyProgress>();
  /** By kind, from the request on. What the line takes along is asked for when there is a new one. */
  readonly unsettled = new Map<number, Unsettled>();
  private readonly entrance = new CopyEntrance(this);
  private readonly data = new Map<number, TPlayerCopyData>();

  get tCopy(): CopyRow | undefined {
    return CopyConfig.getCfg(this.copyId);
  }
  get copyType(): number {
    return this.tCopy?.type ?? 0;
  }
  get isCopy(): boolean {
    return this.copyId > 0;
  }

  // ---- the way in

  /** Asks for the party, goes to the map and lets the family ask for its battle. */
  enterCopy(copyId: number, mapId: number, params?: unknown, entry?: Entry): void {
    this.entrance.enter(copyId, mapId, params, entry);
  }
  enterCopyByGroup(group: number, mapId: number, params?: unknown, entry?: Entry): void {
    const copy = CopyConfig.getCfgByGroup(group);
    if (copy) this.enterCopy(copy.id, mapId, params, entry);
    else Framework.logError(`找不到副本 group=${group}`);
  }

  // ---- copies in progress

  isInCopy(copyId: number, enterCopy = false): boolean {
    const progress = this.copyIds.get(copyId);
    if (progress && enterCopy) this.enterCopy(copyId, progress.mapId, progress.params);
    return !!progress;
  }
  isInCopyByType(copyType: number, enterCopy = false): boolean {
    return this.isInCopy(this.getCopyIdByType(copyType), enterCopy);
  }
  /** The first copy in progress of that type, or -1. */
  getCopyIdByType(copyType: number): number {
    for (const [copyId, progress] of this.copyIds) if (progress.copyType === copyType) return copyId;
    return -1;
  }
  /** Whether its battle runs in the background. */
  isBehind(copyId: number): boolean {
    return !!this.copyIds.get(copyId)?.isBehind;
  }
  /** Restores a copy whose battle was left by an earlier page. */
  resumeCopyId(copyId: number): void {
    const copy = CopyConfig.getCfg(copyId);
    if (!copy) return;
    this.copyIds.set(copyId, { copyType: copy.type, mapId: copy.mapId, params: undefined, isBehind: true });
  }
  removeCopyId(copyId: number): void {
    this.copyIds.delete(copyId);
  }
  removeCopyIdByType(copyType: number): void {
    this.removeCopyId(this.getCopyIdByType(copyType));
  }
  /** Notes a battle whose outcome is to come, and returns what strikes it out. */
  awaitOutcome(copyType: number, copyId: number, seconds = 0): () => void {
    const awaited = { copyId, seconds };
    this.unsettled.set(copyType, awaited);
    return () => {
      // the next round may have been asked for meanwhile
      if (this.unsettled.get(copyType) === awaited) this.unsettled.delete(copyType);
    };
  }
  /** Takes the battle off the screen: it continues in the background, or ends without an outcome if `cancel` is set. */
  cancelCopy(cancel = false): void {
    if (!this.copyId) return;
    if (cancel) {
      this.removeCopyId(this.copyId);
      this.unsettled.delete(this.copyType);
    }
    this.copyId = 0;
    FightLogic.ins.stopCurFight(cancel);
  }
  skipCopy(): void {
    if (this.copyId) FightLogic.ins.skipCurFight();
  }
  /** Server time of the battle's first moment. */
  getStartTime(copyType = this.copyType): number {
    return Fights.ins.of(copyType)?.begun ?? 0;
  }
  getEndTime(copyType = this.copyType): number {
    const copy = CopyConfig.getCfg(this.getCopyIdByType(copyType));
    return this.getStartTime(copyType) + (copy?.timeLimit ?? USUAL_TIME) * 1000;
  }

  // ---- entries of the day

  initCopyData({ copyDatas }: SPlayerCopyDataList): void {
    for (const data of copyDatas) this.data.set(data.copyGroup, data);
    Dispatcher.event(NetEventName.CopyDataInit);
  }
  setPlayerCopyData(data: TPlayerCopyData): void {
    this.data.set(data.copyGroup, data);
    Dispatcher.raise(NetEventName.CopyDataUpdate, data);
  }
  getCopyData(group: number): TPlayerCopyData | undefined {
    return this.data.get(group);
  }
  /** An empty record where the group was never entered. */
  getPlayerCopyDataByGroup(group: number): TPlayerCopyData {
    return this.data.get(group) ?? record(TPlayerCopyData, { copyGroup: group });
  }
  getCopyEnterNumByCopyCode(copyId: number): number {
    return this.data.get(CopyConfig.getCfg(copyId)?.group ?? 0)?.todayEnterCount ?? 0;
  }
  getCopyTotalEnterNumByCopyCode(copyId: number): number {
    return this.data.get(CopyConfig.getCfg(copyId)?.group ?? 0)?.totalEnterCount ?? 0;
  }
  /** Entries that the player still has today, free ones and bought ones. */
  getLeftEntries(copy: CopyRow): number {
    const { enterNum, payNum } = this.getPlayerCopyDataByGroup(copy.group);
    return Math.max(0, copy.freeEntries + payNum - enterNum);
  }

  /** The price of further entries today, how many are for sale, and why they can't be bought. */
  offerOf(copy: CopyRow, num = 1): { price: number; left: number; refusal: string } {
    const tier = CopyConfig.getBuyTier(copy, Cache.role.vipLevel);
    const left = Math.max(0, (tier?.most ?? 0) - this.getPlayerCopyDataByGroup(copy.group).payNum);
    let refusal = '';
    if (!tier) refusal = Lang.get('您的VIP等级不足');
    else if (left < num) refusal = Lang.get('今日可购次数已用完，请明日再来');
    return { price: (tier?.price ?? 0) * num, left, refusal };
  }

  /** Place in the list of speeds that was chosen last for this copy; -1 for none. */
  get fastIdx(): number {
    return Number.parseInt(LocalStorageUtil.getItem(this.speedKey) || '-1', 10);
  }
  set fastIdx(index: number) {
    LocalStorageUtil.setItem(this.speedKey, index);
  }
  private get speedKey(): string {
    return ownKey(`__copyFastIdx${this.copyId}`);
  }
}
