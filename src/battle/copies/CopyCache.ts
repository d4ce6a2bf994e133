import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { CopyRow } from '#core/tables/t_copy';
import { whenAnswered } from '#net/calls';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import type { SPlayerCopyDataList } from '#protocol/copyresult';
import { TPlayerCopyData } from '#protocol/playerrows';
import { CopyConfig, USUAL_TIME } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import type { FormationSelectInfo } from '#rules/formation/FormationSelectInfo';
import { ownKey } from '#rules/player/ownKey';
import { G } from '#scene/G';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import { ViewManager } from '#ui/ViewManager';
import { FightLogic } from '../FightLogic';
import { Fights } from '../Fights';
import { requestOf } from './entries';

declare module '#core/cache/Cache' {
  interface Caches {
    copy: CopyCache;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.CopyEnterSuccess]: [copy: CopyRow | undefined, params: unknown];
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

/** How a copy is entered. */
interface Entry {
  /** Asks for the party first, unless told otherwise. */
  showFormat?: boolean;
  /** Fights behind the present screen. */
  backgrond?: boolean;
  /** Tells that the party was saved, unless told otherwise. */
  isSaveTip?: boolean;
  /** A sweep only asks for the result. */
  saodan?: boolean;
}

/** Which copies the player is in, which of them is on the screen, and how often each was entered. */
export class CopyCache extends CacheBase {
  /** The copy on the screen; 0 for none. */
  copyId = 0;
  /** Whether the last entry stays behind the present screen. */
  background = false;
  private readonly copyIds = new Map<number, CopyProgress>();
  /** Copies whose battle was asked for and not answered yet. */
  private readonly asked = new Set<number>();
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
  enterCopy(copyId: number, mapId: number, params?: unknown, entry: Entry = {}): void {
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
    else if (backgrond) {
      this.background = true;
      const progress = this.copyIds.get(copyId) ?? { copyType: copy.type, mapId, params };
      this.copyIds.set(copyId, { ...progress, isBehind: true });
      this.request(copy, params, true);
    } else if (this.showRunning(copy.type)) return;
    else if (!showFormat) this.loadMap(copy, mapId, params);
    else {
      const afterSave = (): void => this.loadMap(copy, mapId, params);
      const info: FormationSelectInfo = { copyCfg: copy, isTip: isSaveTip, afterSave };
      ViewManager.showView(ModuleType.Formation, null, { ...info });
    }
  }
  enterCopyByGroup(group: number, mapId: number, params?: unknown, entry?: Entry): void {
    const copy = CopyConfig.getCfgByGroup(group);
    if (copy) this.enterCopy(copy.id, mapId, params, entry);
    else Framework.logError(`找不到副本 group=${group}`);
  }

  /**
   * There is one battle of each kind at a time: one that still runs is shown as what it is, in its own copy and on its own
   * map, whatever else of its kind was asked for.
   */
  private showRunning(copyType: number): boolean {
    const fight = Fights.ins.of(copyType);
    const copy = CopyConfig.getCfg(fight?.copyId ?? 0);
    const progress = this.copyIds.get(copy?.id ?? 0);
    if (!copy || !progress) return false;
    this.loadMap(copy, progress.mapId, progress.params, true);
    return true;
  }
  private loadMap(copy: CopyRow, mapId: number, params: unknown, isBack = false): void {
    LoadingMgr.copyType = copy.type;
    const arrive = (): void => {
      // the previous battle continues in the background
      if (this.copyId !== copy.id) this.cancelCopy();
      this.background = false;
      this.copyId = copy.id;
      this.copyIds.set(copy.id, { copyType: copy.type, mapId, params, isBehind: false });
      const fight = Fights.ins.of(copy.type);
      if (fight) FightLogic.ins.show(fight);
      // pressing twice while the map was loading must not cost two entries
      else if (this.asked.has(copy.id)) return;
      // the battle ended before the map had loaded
      else if (isBack) this.giveUp(copy.id);
      else this.request(copy, params, false);
    };
    const fail = (): void => {
      this.cancelCopy();
      this.leadBack(copy.id);
    };
    const isClimbing = copy.type === CopyType.Trail && this.copyId === copy.id && FightLogic.ins.fight;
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
      this.removeCopyId(copy.id);
      if (!isBehind) this.giveUp(copy.id);
      return;
    }
    const before = Fights.ins.of(copy.type);
    this.asked.add(copy.id);
    whenAnswered(
      () => request(copy, params as never),
      () => {
        this.asked.delete(copy.id);
        const fight = Fights.ins.of(copy.type);
        if (fight && fight !== before) Dispatcher.raise(LocalEventName.CopyEnterSuccess, this.tCopy, params);
        else if (!isBehind && this.copyId === copy.id) this.giveUp(copy.id);
        // settled without a battle, so there is nothing to return to
        else if (!fight) this.removeCopyId(copy.id);
      },
    );
  }
  /** Called when the battle was refused, settled without a fight, or lost with the connection. */
  private giveUp(copyId: number): void {
    this.removeCopyId(copyId);
    if (this.copyId === copyId) this.copyId = 0;
    this.leadBack(copyId);
  }
  /** Leads back from a map without a battle. */
  private leadBack(copyId: number): void {
    LoadingMgr.hide();
    Dispatcher.raise(LocalEventName.ExitCopy, copyId, CopyConfig.getCfg(copyId)?.type ?? 0);
    if (ViewManager.isShow(ModuleType.Handup)) Dispatcher.raise(LocalEventName.EnterHandUp, true);
    else if (!ViewManager.isOpenOneIndexView()) ViewManager.showView(ModuleType.Home);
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
  /** Takes the battle off the screen: it continues in the background, or ends without an outcome if `cancel` is set. */
  cancelCopy(cancel = false): void {
    if (!this.copyId) return;
    if (cancel) this.removeCopyId(this.copyId);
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
