/*
 * Holds the player's own guild record and the few values beside it, and works out from them the
 * rights and red dots. Setters and updates write first and then send an event through Dispatcher,
 * so listeners that read the cache get the new values; setMyGuildInfo replaces the record
 * silently. Changes to single fields go through update, which needs a record to be set before. The
 * red-dot methods return 1 or 0 and are computed anew at each call.
 */
import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { OpenConfig } from '#core/config/OpenConfig';
import { Dispatcher, type EventType } from '#core/events/Dispatcher';
import { guildUpgradeTable } from '#core/tables/t_guild_upgrade';
import { ClockManager } from '#core/time/ClockManager';
import { StringUtil } from '#core/values/StringUtil';
import { NetEventName } from '#net/NetEventName';
import type { SGuild, SPlayerGuildSelfInfo } from '#protocol/guild';
import { GuildPosition, JoinAgreeType } from './GuildPosition';

/**
 * Adds the guild entry to the shared Caches type, so that Cache.guild is typed wherever it is
 * used.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    guild: GuildCache;
  }
}

/** The player's own guild. Its record is there exactly while the player is a member. */
export class GuildCache extends CacheBase {
  /** Applications to the own guild that wait for an answer. */
  untreatedApply = 0;
  /** The player's own applications: guild id to name. */
  playerApplyGuildList: Record<number, string> = {};
  /** What the sign-in that was just asked for brings. */
  signRewardNum = { exp: 0, contr: 0, selfActive: 0 };
  /**
   * Undefined means no guild; the getters below then fall back to 0, false or undefined.
   */
  private guild?: SGuild;
  private maxGiftLevel = 0;
  private halo?: number;
  /**
   * By threshold of sign-in activity; a missing key, false and 0 all count as not taken.
   */
  private signRewards: Record<number, boolean | number> = {};

  get myGuildInfo(): SGuild | undefined {
    return this.guild;
  }
  setMyGuildInfo(guild?: SGuild): void {
    this.guild = guild;
  }
  get guildId(): number {
    return this.guild?.guildId ?? 0;
  }
  /** Changes some fields; nothing without a guild. */
  update(fields: Partial<SGuild>, event?: EventType): void {
    if (!this.guild) return;
    // Changes the record in place, so whoever already holds myGuildInfo sees the new values too.
    Object.assign(this.guild, fields);
    if (event !== undefined) Dispatcher.event(event);
  }
  updateGuildPresident(leaderId: number, leaderName: string): void {
    this.update({ leaderId, leaderName }, NetEventName.GuildPresidentUpdate);
  }
  updateGuildName(guildName: string): void {
    this.update({ guildName }, NetEventName.GuildNameUpdate);
  }
  udpateGuildNotice(purpose: string): void {
    this.update({ purpose }, NetEventName.GuildNoticeUpdate);
  }
  updateGuildLv(level: number, exp: number): void {
    // The new level is passed on because the record still holds the old one while the argument is
    // built.
    this.update({ level, exp, maxMemberNum: this.getMaxMemberNum(level) }, NetEventName.GuildLvUpdate);
  }
  updateGuildSetting(purpose: string, joinAgreeType: number, joinLevel: number): void {
    this.update({ purpose, joinAgreeType, joinLevel }, NetEventName.GuildSettingUpdate);
  }
  updateGuildMemberNum(curMemberNum: number): void {
    this.update({ curMemberNum }, NetEventName.GuildMemberNumUpdate);
  }
  updateGuildSenatorNum(curViceLeaderNum: number): void {
    // Sent through updateRights, since a change here can matter to lists of applications.
    this.updateRights({ curViceLeaderNum });
  }
  updatePosition(position: number): void {
    this.updateRights({ position });
    // open pages offer what the player may do now
    this.update({}, NetEventName.GuildPresidentUpdate);
  }
  /** Senators answer applications where the guild wants it so. */
  private updateRights(fields: Partial<SGuild>): void {
    const { guild } = this;
    // The apply event goes out only under the Senators rule; otherwise the fields change silently.
    this.update(fields, guild?.joinAgreeType === JoinAgreeType.Senators ? NetEventName.GuildApplyUpdate : undefined);
  }
  updateGuildActivation(activity: number): void {
    this.update({ activity }, NetEventName.GuildActivationUpdate);
  }
  updateMyActivation(playerActivityLevel: number, playerActivity: number): void {
    this.update({ playerActivityLevel, playerActivity }, NetEventName.MyGuildActivationUpdate);
  }
  updateGuildSignActivation(signActivity: number): void {
    this.update({ signActivity }, NetEventName.GuildSignActivationUpdate);
  }
  updateMySignInfo(signDate: number, signType: number): void {
    this.update({ signDate, signType }, NetEventName.MyGuildSignInfoUpdate);
  }

  setSignRewardGetMap({ signRewardMap }: SPlayerGuildSelfInfo): void {
    // Replaces the whole map, so thresholds absent from the new one count as not taken again.
    this.signRewards = signRewardMap;
    Dispatcher.event(NetEventName.GuildSignRewardGetUpdate);
  }
  setActivationGiftMaxGetLv({ rewardMap }: SPlayerGuildSelfInfo): void {
    // The keys are levels as text. The present maximum takes part, so an empty map leaves it as it
    // is: 3 with keys 2 and 5 becomes 5.
    this.maxGiftLevel = Math.max(this.maxGiftLevel, ...Object.keys(rewardMap).map(Number));
    Dispatcher.event(NetEventName.MyActivationLvRewardUpdate);
  }
  setHaloIndex({ iconRecord }: SPlayerGuildSelfInfo): void {
    this.halo = iconRecord;
    Dispatcher.event(NetEventName.GuildChoiceHaloUpdate);
  }

  /** The highest level of activity whose gift was taken. */
  get activationGiftMaxGetLv(): number {
    return this.maxGiftLevel;
  }
  get myHaloIndex(): number | undefined {
    return this.halo;
  }
  getMaxMemberNum(level = 0): number {
    // Level 0 means the own guild's level; without a guild or a matching row the result is 0.
    return guildUpgradeTable.get(level || this.guild?.level || 0)?.maxMembers ?? 0;
  }
  isHasApply(guildId: number): boolean {
    // Tests for the key, so an application counts even if the stored name is empty.
    return guildId in this.playerApplyGuildList;
  }
  isGetSignReward(threshold: number): boolean {
    return !!this.signRewards[threshold];
  }
  /** Since the last midnight of the server. */
  get hasSign(): boolean {
    const { inst } = ClockManager;
    return !!this.guild && this.guild.signDate >= inst.getDayStart(inst.nowMillisecond);
  }

  /**
   * Checks the record first, which is what lets the red-dot methods use this.guild without a
   * further test.
   */
  private get isOpen(): boolean {
    return !!this.guild && OpenConfig.isOpen('Guild', false);
  }
  isHaveGuildSignRed(): number {
    if (!this.isOpen) return 0;
    // Only the first field of each group, the threshold, matters here. With thresholds 10 and 20
    // and an activity of 15, only 10 is reached.
    const reached = StringUtil.split(ConstConfig.getStr('GuildSignRewards'))
      .map(([threshold]) => Number(threshold))
      .filter((threshold) => threshold <= this.guild!.signActivity);
    // Lights up while today's sign-in is open, or while a reached threshold hasn't been collected.
    return Number(!this.hasSign || reached.some((threshold) => !this.isGetSignReward(threshold)));
  }
  isHaveCheckApplyBtnRed(): number {
    return Number(this.untreatedApply > 0 && this.mayAnswer);
  }
  /** Whether the player answers applications. */
  get mayAnswer(): boolean {
    const { joinAgreeType = 0, position = 0 } = this.guild ?? {};
    if (joinAgreeType === JoinAgreeType.President) return position === GuildPosition.President;
    // Positions rise with rank, so presidents pass as well. Without a guild both values are 0,
    // which gives false.
    return joinAgreeType === JoinAgreeType.Senators && position >= GuildPosition.Senator;
  }
  isHaveGuildActivationRed(): number {
    // Compares for inequality: a highest taken gift of 3 at activity level 4 gives 1, at level 3
    // it gives 0.
    return Number(this.isOpen && this.maxGiftLevel !== this.guild!.playerActivityLevel);
  }
}
