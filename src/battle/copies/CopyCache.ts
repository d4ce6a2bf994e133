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
import { approached } from '../approach';
import { FightLogic } from '../FightLogic';
import { type Battle, Fights, Stage } from '../Fights';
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

/** Which copies the player is in, which of them is on the screen, and how often each was entered. */
export class CopyCache extends CacheBase {
  private readonly entrance = new CopyEntrance(this);
  private readonly data = new Map<number, TPlayerCopyData>();

  /** The copy on the screen; 0 for none. */
  get copyId(): number {
    return Fights.ins.front?.copyId ?? 0;
  }
  get tCopy(): CopyRow | undefined {
    return CopyConfig.getCfg(this.copyId);
  }
  get copyType(): number {
    return this.tCopy?.type ?? 0;
  }
  /** Whether the player is in any copy, also in one behind the present screen. */
  get isCopy(): boolean {
    return this.copyIds.size > 0;
  }
  /** The copies that the player is in. */
  get copyIds(): ReadonlyMap<number, Battle> {
    const battles = [...Fights.ins.battles.values()].filter(({ stage }) => stage !== Stage.Over);
    return new Map(battles.map((battle) => [battle.copyId, battle]));
  }
  /** Whether the last entry stays behind the present screen. */
  get background(): boolean {
    const last = [...this.copyIds.keys()].at(-1);
    return !!last && this.isBehind(last);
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
    const battle = this.copyIds.get(copyId);
    if (battle && enterCopy) this.enterCopy(copyId, battle.mapId, battle.params);
    return !!battle;
  }
  isInCopyByType(copyType: number, enterCopy = false): boolean {
    // presses also reach what lies behind the loading screen: the player comes to the battle that he has chosen
    if (enterCopy && approached()?.own === copyType) return true;
    return this.isInCopy(this.getCopyIdByType(copyType), enterCopy);
  }
  /** The copy in progress of that type, or -1. */
  getCopyIdByType(copyType: number): number {
    return Fights.ins.current(copyType)?.copyId ?? -1;
  }
  /** Whether its battle runs in the background. */
  isBehind(copyId: number): boolean {
    const battle = this.copyIds.get(copyId);
    return !!battle && battle !== Fights.ins.front;
  }
  removeCopyId(copyId: number): void {
    const battle = this.copyIds.get(copyId);
    if (battle) Fights.ins.settle(battle);
  }
  removeCopyIdByType(copyType: number): void {
    Fights.ins.drop(copyType);
  }
  /** Takes the battle off the screen: it continues in the background, or ends without an outcome if `cancel` is set. */
  cancelCopy(cancel = false): void {
    const { ins } = Fights;
    const { front } = ins;
    if (!front) return;
    ins.front = undefined;
    if (cancel) ins.settle(front);
    FightLogic.ins.stopCurFight(cancel);
  }
  skipCopy(): void {
    if (this.copyId) FightLogic.ins.skipCurFight();
  }
  /** Server time of the battle's first moment; 0 means the kind on the screen. */
  getStartTime(copyType = 0): number {
    return Fights.ins.of(copyType || this.copyType)?.begun ?? 0;
  }
  getEndTime(copyType = 0): number {
    const copy = CopyConfig.getCfg(this.getCopyIdByType(copyType || this.copyType));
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
    return Number.parseInt(LocalStorageUtil.getItem(this.speedKey) || '-1', 10) || 0;
  }
  set fastIdx(index: number) {
    LocalStorageUtil.setItem(this.speedKey, index);
  }
  private get speedKey(): string {
    return `__copyFastIdx${this.copyId}_${Cache.role.playerInfo?.playerId}`;
  }
}
