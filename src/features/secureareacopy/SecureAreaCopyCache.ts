import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { ModuleType } from '#core/screens/ModuleType';
import type { CopyRow } from '#core/tables/t_copy';
import { type CopyGuildRealmRow, copyGuildRealmTable } from '#core/tables/t_copy_guild_realm';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { ArrayUtil } from '#core/values/ArrayUtil';
import type {
  SGuildRealmCopyStageRewardState,
  SGuildRealmCopyTypeRank,
  SGuildRealmOpenCopyInfo,
} from '#protocol/guildbattle';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { GuildUtil } from '#rules/guild/GuildUtil';
import { REALMS, stageGains } from '#rules/guild/realmStages';
import { writeRewards } from '#rules/items/rewardText';
import { ModuleUtil } from '#ui/views/ModuleUtil';

const NAME = 'GuildRealmCopyConstConfig';

export enum RealmState {
  /** No realm is open, so one can be opened. */
  Closed = 1,
  Open,
  Cooling,
}
/** A chest that opens when the boss has lost a share of its life. */
export interface Stage {
  /** Its number, from 1. */
  id: number;
  /** The boss's remaining life, in percent, at which it opens. */
  at: number;
  rewards: string;
}

/** The realm that the player's guild has opened, and what the player can do there. */
export class SecureAreaCopyCache extends CacheBase {
  guildRealmCopyInfo?: SGuildRealmOpenCopyInfo;
  guildRealmCopyLayerInfo?: SGuildRealmCopyTypeRank;
  guildRealmStageRewardInfo?: SGuildRealmCopyStageRewardState;
  /** Realms whose battles run in the background. */
  fightState: Record<number, boolean> = {};
  /** The realm that the player fought in last. */
  currType = 0;

  get copy(): CopyRow {
    return CopyConfig.getCfgByCopyType(CopyType.GuildRealm)!;
  }
  get activityNeeded(): number {
    return ConstConfig.getValue3(NAME);
  }
  get opensUntil(): number {
    return (this.guildRealmCopyInfo?.openTimestamp ?? 0) + ConstConfig.getValue(NAME) * Milliseconds.hour;
  }
  get coolsUntil(): number {
    return this.opensUntil + ConstConfig.getValue2(NAME) * Milliseconds.hour;
  }
  /** The realm's state: it only depends on the time. */
  getCopyState(): RealmState {
    const now = ClockManager.inst.nowMillisecond;
    if (!this.guildRealmCopyInfo?.openTimestamp || now > this.coolsUntil) return RealmState.Closed;
    return now > this.opensUntil ? RealmState.Cooling : RealmState.Open;
  }
  isOpened(type: number): boolean {
    return this.guildRealmCopyInfo?.type === type;
  }
  /** The row of a realm at its present layer; realms that aren't open show the first one. */
  rowOf(type: number): CopyGuildRealmRow | undefined {
    const layer = this.isOpened(type) ? this.guildRealmCopyInfo!.layer : 1;
    return copyGuildRealmTable.where({ type, layer })[0];
  }
  /** The remaining life of a realm's boss. */
  bloodOf(type: number): number {
    return this.isOpened(type) ? this.guildRealmCopyInfo!.blood : (this.rowOf(type)?.maxBlood ?? 0);
  }
  stagesOf(type: number): Stage[] {
    const entries = this.rowOf(type)?.stageRewardsList ?? [];
    return entries.map((entry, i) => ({ id: i + 1, at: entry.at, rewards: writeRewards(stageGains(entry)) }));
  }

  get entries(): number {
    return Cache.copy.getLeftEntries(this.copy);
  }
  get canLead(): boolean {
    return !!Cache.guild.myGuildInfo && !GuildUtil.isMember();
  }
  getFightState(type: number): boolean {
    return !!this.fightState[type];
  }
  /** Whether the player can open a realm now, or fight in the open one. */
  get isCanEnter(): boolean {
    if (this.getCopyState() === RealmState.Open) return this.entries > 0;
    const activity = Cache.guild.myGuildInfo?.activity ?? 0;
    return this.getCopyState() === RealmState.Closed && this.canLead && activity >= this.activityNeeded;
  }
  getIsCanEnter(type: number): boolean {
    const info = this.guildRealmCopyInfo;
    return !!info && (!info.type || info.type === type) && this.isCanEnter;
  }
  isClaimed({ id }: Stage, type: number): boolean {
    return this.isOpened(type) && !!this.guildRealmStageRewardInfo?.state.includes(id);
  }
  /** Whether a chest can be claimed. Compared without rounding: a boss with 0.1% of its life isn't dead. */
  isCanGetRateReward(type: number, stage: Stage): boolean {
    const most = this.rowOf(type)?.maxBlood;
    if (!most || !this.isOpened(type) || !this.guildRealmStageRewardInfo?.isChallenged) return false;
    return this.bloodOf(type) / most <= stage.at / 100 && !this.isClaimed(stage, type);
  }
  isRedByType(type: number): boolean {
    const [first] = this.stagesOf(type);
    return this.getIsCanEnter(type) || (!!first && this.isCanGetRateReward(type, first));
  }
  readonly isRed = (): number => {
    if (!ModuleUtil.isModuleOpen(ModuleType.SecureAreaCopy, null, false)) return 0;
    return ArrayUtil.getNumberList(1, REALMS).some((type) => this.isRedByType(type)) ? 1 : 0;
  };
  /** The realm that the screen shows first: the open one, or that whose chests still wait after its end. */
  getCanEnterCopyType(): number {
    const { type = 0 } = this.guildRealmCopyInfo ?? {};
    const waits = this.stagesOf(type).some((stage) => this.isCanGetRateReward(type, stage));
    return ((this.getCopyState() === RealmState.Open || waits) && type) || 1;
  }
  /** Seconds in which the realm can still be fought. */
  get lefttime(): number {
    if (this.getCopyState() !== RealmState.Open) return 0;
    return Math.floor((this.opensUntil - ClockManager.inst.nowMillisecond) / 1000);
  }
  /** The special skill of the boss that was fought last. */
  getFightSkillId(): number {
    return this.rowOf(this.currType)?.skillsList[0] ?? 0;
  }
}
