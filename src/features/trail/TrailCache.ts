import { FightLogic } from '#battle/FightLogic';
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { CopyRow } from '#core/tables/t_copy';
import type { SkillRow } from '#core/tables/t_skill';
import { record } from '#net/records';
import type { SEndlessFriendHero } from '#protocol/endless';
import { TPlayerRole } from '#protocol/playerrows';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { startFloorOf, TRAIL, type TrailRecords } from '#rules/copies/trail';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ownKey } from '#rules/player/ownKey';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { TrailConfig } from './TrailConfig';

declare module '#core/events/Dispatcher' {
  interface Events {
    /** The hint to show on the home screen; empty to remove it. */
    [LocalEventName.HomeShowTip]: [tip?: { type: number }];
  }
}

const WAITS_FOR_BUFF = 1;
/** Under this the device keeps what the server can't tell a page that is opened anew in the middle of a climb. */
const KEY = '__trailClimb';

/** The floor that was entered last, the floors won since the last choice of a buff, and that buff. */
interface LeftClimb {
  floor: number;
  won: number;
  skillId?: number;
}

/** The highest floors of today and of all time, and the heroes and buffs of the present climb. */
export class TrailCache extends CacheBase {
  historyMaxFloor = 0;
  todayMaxFloor = 0;
  /** Today's rewards were given up to this floor. */
  todayRewardMaxFloor = 0;
  /** The present floor of the climb; 0 before the first one. */
  currentFloor = 0;
  selectedSkill?: SkillRow;
  /** The climb has come to a choice of buffs and waits for it. */
  isWaitingSelectSkill = false;
  isHadSupport = false;
  employFriendHero?: SEndlessFriendHero;
  private firstRewards: Record<number, number> = {};

  get copyCfg(): CopyRow {
    return CopyConfig.getCfgByGroup(TRAIL)!;
  }
  get startFloor(): number {
    return startFloorOf(this.historyMaxFloor);
  }
  /** Kept for a page that is opened anew. */
  keepClimb(climb?: LeftClimb): void {
    if (climb) LocalStorageUtil.setItem(ownKey(KEY), JSON.stringify(climb));
    else LocalStorageUtil.remove(ownKey(KEY));
  }
  /** What an earlier page has left of a climb of today. */
  get leftClimb(): LeftClimb | undefined {
    const { floor, won, skillId } = LocalStorageUtil.readRecord(ownKey(KEY));
    if (!floor || !this.todayMaxFloor) return undefined;
    return { floor: Number(floor), won: Number(won), skillId: Number(skillId) };
  }
  /** Where the start button leads; a climb goes on, also one that an earlier page has left. */
  get nextFloor(): number {
    if (this.currentFloor) return this.currentFloor;
    const floor = this.leftClimb?.floor ?? Number.POSITIVE_INFINITY;
    // whoever was beaten there begins anew
    const next = floor <= this.todayMaxFloor ? TrailConfig.getByFloor(floor + 1) : undefined;
    return next?.floor ?? this.startFloor;
  }
  get currentMaxFloor(): number {
    return Math.max(this.historyMaxFloor, this.todayMaxFloor);
  }
  mapOf(floor: number): number {
    const row = TrailConfig.getByFloor(floor);
    if (!row) Framework.logError(`${Lang.get('找不到无尽试炼地图id, floor=')}${floor}`);
    return CopyConfig.getMapId(row?.copyMonsterId ?? 0) ?? this.copyCfg.mapId;
  }
  parseCopyData(): void {
    const extra = Cache.copy.getCopyData(TRAIL)?.extra;
    if (!extra) return;
    const { extend, extendEx = {} } = JSON.parse(extra) as TrailRecords;
    this.firstRewards = extendEx;
    if (!extend) return;
    this.historyMaxFloor = extend[1] ?? 0;
    this.todayMaxFloor = extend[2] ?? 0;
    this.todayRewardMaxFloor = extend[3] ?? 0;
  }

  // ---- rewards

  /** The floors whose first reward was claimed. */
  getGetedFirstRewardFloors(): number[] {
    return Object.keys(this.firstRewards).map(Number);
  }
  /** The next one that wasn't; undefined when all were. */
  get nearestFirstFloor(): number | undefined {
    const claimed = this.getGetedFirstRewardFloors();
    return TrailConfig.getFirstCfgsByFrom(1).find(({ floor }) => !claimed.includes(floor))?.floor;
  }
  get nearestFirstItemData(): ItemData[] {
    return RewardUtil.parseConsumeToItemDatas(TrailConfig.getByFloor(this.nearestFirstFloor ?? 0)?.firstReward);
  }
  /** Today's rewards of all floors were given: a later climb only earns those above an earlier one. */
  get isPaidOut(): boolean {
    return !TrailConfig.getByFloor(this.todayRewardMaxFloor + 1);
  }
  /** How many more floors must be won for the next first reward; 0 when it can be claimed. */
  get floorsToFirst(): number {
    return Math.max(0, (this.nearestFirstFloor ?? Number.POSITIVE_INFINITY) - this.currentMaxFloor);
  }

  /** The life of the heroes on the field. */
  getEntitys(): Map<number, { hp: number; maxHp: number }> {
    return new Map(FightLogic.ins.membersOf(true).map(({ entityId, hp, maxHp }) => [entityId.tag, { hp, maxHp }]));
  }
  /** The friend's hero in the form that line-ups use. */
  get employFriendRole(): TPlayerRole | undefined {
    if (!this.employFriendHero) return undefined;
    const { heroId, level, star, combat } = this.employFriendHero;
    return record(TPlayerRole, { heroId, level, star, combat });
  }
  /** If the climb waits for the choice of a buff, opens it; returns whether it did. */
  checkWatingAndEnter(): boolean {
    if (!this.isWaitingSelectSkill) return false;
    Dispatcher.event(LocalEventName.TrailEnterToSelectSkill);
    return true;
  }

  /** The home screen leads to a choice that waits. */
  tellWaiting(): void {
    Dispatcher.raise(LocalEventName.HomeShowTip, this.isWaitingSelectSkill ? { type: WAITS_FOR_BUFF } : undefined);
  }

  // ---- red dots

  private ifOpen(isRed: boolean): number {
    return ModuleUtil.isModuleOpen(ModuleType.Trail, null, false) ? Number(isRed) : -1;
  }
  checkSupportRedTip(): number {
    return this.ifOpen(!this.isHadSupport);
  }
  checkStartRedTip(): number {
    return this.ifOpen(this.todayMaxFloor === 0);
  }
  checkGetFirstRewardRedTip(): number {
    return this.ifOpen(this.floorsToFirst === 0);
  }
}
