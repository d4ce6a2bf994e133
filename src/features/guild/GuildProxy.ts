/*
 * Sends the player's guild requests through NetProxy.guild and turns the answers into notices,
 * events, cache changes and closed panels. Each call hands over this proxy, a success callback and
 * a failure callback (or null), then its own arguments. Guild, member, applicant and log lists
 * aren't kept here: they travel as event payloads, so a view has to be listening before it asks.
 * The player's own applications go into Cache.guild instead, and an event tells that they changed.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import { requestFail } from '#net/requestFail';
import type { SGuildInfo, SGuildJoin, SGuildMember, SGuildRecord } from '#protocol/guild';
import { NetProxy } from '#protocol/NetProxy';
import { GuildPosition, type JoinAgreeType } from '#rules/guild/GuildPosition';
import { ViewManager } from '#ui/ViewManager';

/**
 * Ties each event name to the arguments its listeners receive. Full list and search result have
 * the same payload but separate events, so a search doesn't replace the list a view already holds.
 */
declare module '#core/events/Dispatcher' {
  interface Events {
    [NetEventName.GuildListUpdate]: [guilds: SGuildInfo[]];
    [NetEventName.GuildSearchListUpdate]: [guilds: SGuildInfo[]];
    [NetEventName.GuildMemberListUpdate]: [members: SGuildMember[]];
    [NetEventName.GuildApplyListSucc]: [applications: SGuildJoin[]];
    [NetEventName.GetGuildLogSuccess]: [entries: SGuildRecord[]];
  }
}

/**
 * The Chinese text itself is what Lang.get receives; further values fill its numbered slots, as
 * {0} and {1} do in sign.
 */
const tell = (text: string, ...values: unknown[]): void => notices.roll(Lang.get(text, ...values));
const close = (panel: PanelType): void => ViewManager.hideView(ModuleType.Guild, panel);

/** All requests about membership, positions, sign-in and activity. */
export class GuildProxy {
  /**
   * A failure raises its own event rather than going to requestFail, so the window that asked can
   * put its filter box back.
   */
  getGuildList(): void {
    NetProxy.guild.async_getGuildList(
      this,
      (guilds) => Dispatcher.raise(NetEventName.GuildListUpdate, guilds),
      () => Dispatcher.event(NetEventName.GetGuildListFail),
    );
  }
  findGuild(word: string): void {
    const found = (guilds: SGuildInfo[]): void => Dispatcher.raise(NetEventName.GuildSearchListUpdate, guilds);
    NetProxy.guild.async_findGuild(this, found, requestFail, word);
  }
  create(name: string, notice: string, agreeType: JoinAgreeType, level: number, isFree = false): void {
    // the window closes when the guild's record comes: without a guild it would lead home
    const done = (): void => tell('创建联盟成功');
    NetProxy.guild.async_createGuild(this, done, requestFail, name, notice, agreeType, level, isFree);
  }
  applyGuild(guildId: number): void {
    const done = (): void => {
      // Read when the answer comes, not when the request goes out: a guild name in the cache by
      // then means the player is already a member, so there is no pending application to announce.
      if (Cache.guild.myGuildInfo?.guildName) {
        close(PanelType.GuildBeforeEnterGuildView);
        return;
      }
      tell('申请成功');
      // Brings the new application into the cache; the event that follows makes the guild rows
      // redraw their buttons.
      this.getPlayerApplyGuildList();
    };
    NetProxy.guild.async_joinGuild(this, done, requestFail, guildId);
  }
  getPlayerApplyGuildList(): void {
    // A member has no use for the list of pending applications, so nothing is asked.
    if (Cache.guild.myGuildInfo) return;
    const done = (guilds: Record<number, string>): void =>
      Cache.guild.hear('playerApplyGuildList', guilds, NetEventName.GuildGetPlayerApplyListSucc);
    NetProxy.guild.async_getPlayerJoinList(this, done, null);
  }

  getGuildMemberList(): void {
    const done = (members: SGuildMember[]): void => Dispatcher.raise(NetEventName.GuildMemberListUpdate, members);
    NetProxy.guild.async_getGuildMemberList(this, done, requestFail);
  }
  getJoinList(): void {
    const done = (list: SGuildJoin[]): void => Dispatcher.raise(NetEventName.GuildApplyListSucc, list);
    NetProxy.guild.async_getGuildJoinList(this, done, requestFail);
  }
  /**
   * The request takes a list of players, hence the single id in brackets. Success is silent here.
   */
  joinGuildAgree(playerId: number, agrees: boolean): void {
    NetProxy.guild.async_joinGuildAgree(this, () => {}, requestFail, [playerId], agrees);
  }
  kick(playerId: number): void {
    NetProxy.guild.async_kickGuild(this, () => tell('移除成功'), requestFail, playerId);
  }
  changePosition(playerId: number, position: GuildPosition): void {
    // Member reads as a dismissal and Senator as an appointment. Any other position gives no
    // notice, but the event is raised in each case.
    const done = (): void => {
      if (position === GuildPosition.Member) tell('罢免成功');
      else if (position === GuildPosition.Senator) tell('任命成功');
      Dispatcher.event(NetEventName.GuildChangePosSucess);
    };
    NetProxy.guild.async_changePosition(this, done, requestFail, playerId, position);
  }
  impeach(): void {
    const done = (): void => {
      tell('弹劾成功');
      // An impeachment changes positions, so the list is fetched again for whoever shows it.
      this.getGuildMemberList();
    };
    NetProxy.guild.async_impeach(this, done, requestFail);
  }
  dismissGuild(done: () => void): void {
    NetProxy.guild.async_disbandGuild(this, () => this.left('已成功解散该联盟', done), requestFail);
  }
  exitGuild(done: () => void): void {
    NetProxy.guild.async_leaveGuild(this, () => this.left('已成功退出该联盟', done), requestFail);
  }
  /**
   * Shared end of dismissing and leaving, run only on success. The guild chat is dropped before
   * the caller's callback, which therefore finds it gone.
   */
  private left(text: string, done: () => void): void {
    tell(text);
    Cache.chat.delGuildChatCache();
    done();
  }

  changeSetting(agreeType: JoinAgreeType, level: number): void {
    // Notice, way of joining and level travel in one request. The current notice is sent along so
    // that changing the terms doesn't blank it.
    const { purpose = '' } = Cache.guild.myGuildInfo ?? {};
    NetProxy.guild.async_changeSetting(this, () => tell('修改成功'), requestFail, purpose, agreeType, level);
  }
  reNotice(notice: string): void {
    // The mirror of changeSetting: with cached terms 1 and 30, a new notice goes out together with
    // 1 and 30. Without a guild record both are 0.
    const { joinAgreeType = 0, joinLevel = 0 } = Cache.guild.myGuildInfo ?? {};
    const done = (): void => {
      tell('修改公告成功');
      close(PanelType.GuildNoticeEdit);
    };
    NetProxy.guild.async_changeSetting(this, done, requestFail, notice, joinAgreeType, joinLevel);
  }
  rename(name: string): void {
    const done = (): void => {
      tell('改名成功');
      close(PanelType.GuildEdit);
    };
    NetProxy.guild.async_rename(this, done, requestFail, name);
  }
  recruit(): void {
    NetProxy.guild.async_recruit(this, () => tell('发布成功'), requestFail);
  }

  sign(tier: number): void {
    // Taken before the request, so the notice names the reward as it stood when the player signed.
    const { exp, contr } = Cache.guild.signRewardNum;
    NetProxy.guild.async_sign(this, () => tell('签到成功，联盟经验+{0}，贡献+{1}', exp, contr), requestFail, tier);
  }
  getSignGift(need: number): void {
    NetProxy.guild.async_getGuildSignRewards(this, () => {}, requestFail, need);
  }
  getActivationGift(level: number): void {
    const done = (): void => Dispatcher.event(NetEventName.GuildGetActivationGiftSucc);
    NetProxy.guild.async_getActivityLevelRewards(this, done, requestFail, level);
  }
  /**
   * Automatic changes pass false for `tells`, so that only a choice made by the player is
   * confirmed with a notice.
   */
  setHaloIndex(halo: number, tells = true): void {
    NetProxy.guild.async_setActivityIcon(this, () => tells && tell('幻化成功'), requestFail, halo);
  }
  getGuildLog(): void {
    const done = (entries: SGuildRecord[]): void => Dispatcher.raise(NetEventName.GetGuildLogSuccess, entries);
    NetProxy.guild.async_getGuildRecords(this, done, requestFail);
  }
}
