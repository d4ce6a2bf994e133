import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { ModuleType } from '#core/screens/ModuleType';
import type { CopyRow } from '#core/tables/t_copy';
import { type CopyGuildRealmRow, copyGuildRealmTable } from '#core/tables/t_copy_guild_realm';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import type {
  SGuildRealmCopyStageRewardState,
  SGuildRealmCopyTypeRank,
  SGuildRealmOpenCopyInfo,
} from '#protocol/guildbattle';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { GuildUtil } from '#rules/guild/GuildUtil';
import { stageGains } from '#rules/guild/realmStages';
import { writeRewards } from '#rules/items/rewardText';
import { ModuleUtil } from '#ui/views/ModuleUtil';

export const REALMS = 5;
const NAME = 'GuildRealmCopyConstConfig';

export enum RealmState {
  /** None is open: one may be opened. */
  Closed = 1,
  Open,
  Cooling,
}
/** A chest for a share of the boss's life. */
export interface Stage {
  /** Its number, from 1. */
  id: number;
  /** Percent of life at which it opens. */
  at: number;
  rewards: string;
}

/** The realm that the player's guild has opened, and what the player may do about it. */
export class SecureAreaCopyCache extends CacheBase {
  guildRealmCopyInfo?: SGuildRealmOpenCopyInfo;
  guildRealmCopyLayerInfo?: SGuildRealmCopyTypeRank;
  guildRealmStageRewardInfo?: SGuildRealmCopyStageRewardState;
  /** Kinds whose battles run unseen. */
  fightState: Record<number, boolean> = {};
  /** The kind that the player has challenged last. */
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
  /** The clock alone changes it. */
  get state(): RealmState {
    const now = ClockManager.inst.nowMillisecond;
    if (!this.guildRealmCopyInfo?.openTimestamp || now > this.coolsUntil) return RealmState.Closed;
    return now > this.opensUntil ? RealmState.Cooling : RealmState.Open;
  }
  isOpened(type: number): boolean {
    return this.guildRealmCopyInfo?.type === type;
  }
  /** The realm as it stands: kinds that aren't open show their first layer. */
  rowOf(type: number): CopyGuildRealmRow | undefined {
    const layer = this.isOpened(type) ? this.guildRealmCopyInfo!.layer : 1;
    return copyGuildRealmTable.where({ type, layer })[0];
  }
  /** Life left to the boss of a kind. */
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
  /** Whether the player can do something about a kind now: open it, or fight. */
  getIsCanEnter(type: number): boolean {
    const info = this.guildRealmCopyInfo;
    if (!info || (info.type && info.type !== type)) return false;
    if (this.state === RealmState.Open) return this.entries > 0;
    const activity = Cache.guild.myGuildInfo?.activity ?? 0;
    return this.state === RealmState.Closed && this.canLead && activity >= this.activityNeeded;
  }
  isClaimed({ id }: Stage, type: number): boolean {
    return this.isOpened(type) && !!this.guildRealmStageRewardInfo?.state.includes(id);
  }
  /** By the exact share: a boss that barely lives isn't dead. */
  isClaimable(stage: Stage, type: number): boolean {
    const most = this.rowOf(type)?.maxBlood;
    if (!most || !this.isOpened(type) || !this.guildRealmStageRewardInfo?.isChallenged) return false;
    return this.bloodOf(type) / most <= stage.at / 100 && !this.isClaimed(stage, type);
  }
  isRedByType(type: number): boolean {
    return this.getIsCanEnter(type) || this.stagesOf(type).some((stage) => this.isClaimable(stage, type));
  }
  readonly isRed = (): number => {
    if (!ModuleUtil.isModuleOpen(ModuleType.SecureAreaCopy, null, false)) return 0;
    return Array.from({ length: REALMS }, (_, i) => i + 1).some((type) => this.isRedByType(type)) ? 1 : 0;
  };
  /** The kind that its screen shows first. */
  getCanEnterCopyType(): number {
    return (this.state === RealmState.Open && this.guildRealmCopyInfo?.type) || 1;
  }
  /** Seconds in which the realm can still be challenged. */
  get lefttime(): number {
    return this.state === RealmState.Open ? ClockManager.inst.getIntervalTimer(this.opensUntil) : 0;
  }
  /** What the boss of the last challenge is feared for. */
  getFightSkillId(): number {
    return this.rowOf(this.currType)?.skillsList[0] ?? 0;
  }
}
