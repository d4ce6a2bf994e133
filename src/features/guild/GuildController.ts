/*
 * Takes the server's guild messages, writes them into Cache.guild and tells the interface what has
 * changed. Most handlers pass fields straight to the cache; onGuild does more, as it compares the
 * new record with the cached one to tell joining from leaving, and opens or closes screens
 * accordingly. The red dots are tied to events, some of which are raised here, so the cache has to
 * be written before the event goes out.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import {
  CMD_GUILD_ACTIVITY_ADD,
  CMD_GUILD_HAVE_APPLY_JOIN,
  CMD_GUILD_MEMBER_UPDATE_ACTIVITY,
  CMD_GUILD_MEMBER_UPDATE_SIGN,
  CMD_GUILD_UPDATE,
  CMD_GUILD_UPDATE_ACTIVITY,
  CMD_GUILD_UPDATE_JOIN_LIST,
  CMD_GUILD_UPDATE_LEADER,
  CMD_GUILD_UPDATE_LEVEL,
  CMD_GUILD_UPDATE_MEMBER_NUM,
  CMD_GUILD_UPDATE_NAME,
  CMD_GUILD_UPDATE_POSITION,
  CMD_GUILD_UPDATE_PURPOSE,
  CMD_GUILD_UPDATE_RECRUIT,
  CMD_GUILD_UPDATE_SETTING,
  CMD_GUILD_UPDATE_SIGN_ACTIVITY,
  CMD_GUILD_UPDATE_VICE_LEADER_NUM,
  CMD_PLAYER_GUILD_AGREE_MARK,
  CMD_PLAYER_GUILD_SELF_INFO,
  type SGuild,
} from '#protocol/guild';
import { BaseController } from '#ui/controllers/BaseController';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { RedTip } from '#widgets/reddots/RedTip';

const ACCEPTED = 1;
/** Full screens that open above the hall. */
const ABOVE = [ModuleType.GuildCopy, ModuleType.SecureAreaCopy, ModuleType.GuildWar];
/** Opens the home screen below the window of guild skills, if that is open. */
function goHome(): void {
  // Lists the stacked screens except GuildSkill, so an open skill window is spared; an empty stack
  // gives an empty list.
  const closed = ViewManager.stacked.filter((key) => key !== ModuleType.GuildSkill);
  ControllerManager.show(ModuleType.Home, null, null, closed);
}

/** Keeps the player's guild in step with the server. */
export class GuildController extends BaseController {
  /**
   * Pairs the key of each red dot with the function that judges it and the events that concern it.
   * The functions are handed over unbound, so caller has to supply their object. Cache.guild is
   * read as soon as the controller is created and must exist by then.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.GuildSignBtn]: [
      { caller: Cache.guild, judge: Cache.guild.isHaveGuildSignRed },
      [
        NetEventName.MyGuildSignInfoUpdate,
        NetEventName.GuildExitSucc,
        NetEventName.GuildSignRewardGetUpdate,
        NetEventName.GuildSignActivationUpdate,
      ],
    ],
    [RedTip.GuildCheckApplyBtn]: [
      { caller: Cache.guild, judge: Cache.guild.isHaveCheckApplyBtnRed },
      // the server answers changes with both the settings and the president
      [
        NetEventName.GuildApplyUpdate,
        NetEventName.GuildSettingUpdate,
        NetEventName.GuildPresidentUpdate,
        NetEventName.GuildExitSucc,
      ],
    ],
    [PanelType.GuildActivation]: [
      { caller: Cache.guild, judge: Cache.guild.isHaveGuildActivationRed },
      [
        NetEventName.MyGuildInfoUpdate,
        NetEventName.MyGuildActivationUpdate,
        NetEventName.MyActivationLvRewardUpdate,
        NetEventName.GuildExitSucc,
      ],
    ],
  };

  /**
   * Id of the guild the player was last in, 0 before the first. Leaving doesn't reset it: after
   * guild 5, coming back to 5 keeps the talk, while joining 7 deletes it.
   */
  private lastGuild = 0;

  /**
   * Nothing in the cache changes here; the event alone reaches the red dot of the sign button,
   * which lists it above.
   */
  override addListenerOnInit(): void {
    // on a new day everybody can sign in again
    Dispatcher.on(LocalEventName.DateUpdate, this, () => Dispatcher.event(NetEventName.MyGuildSignInfoUpdate));
  }
  override initServer(): void {
    const { guild } = Cache;
    this.addQueryMsg(CMD_GUILD_UPDATE, this.onGuild);
    this.addQueryMsg(CMD_PLAYER_GUILD_SELF_INFO, (info) => {
      guild.setSignRewardGetMap(info);
      guild.setActivationGiftMaxGetLv(info);
      guild.setHaloIndex(info);
    });
    // The numbered fields mean something else in each command: data1 goes to the president here,
    // but to the level, the position or the activity further down. Check the command before
    // reusing a handler.
    this.addMsg(CMD_GUILD_UPDATE_LEADER, ({ data1, data3 }) => guild.updateGuildPresident(data1, data3));
    this.addMsg(CMD_GUILD_UPDATE_NAME, ({ data3 }) => guild.updateGuildName(data3));
    this.addMsg(CMD_GUILD_UPDATE_PURPOSE, ({ data3 }) => guild.udpateGuildNotice(data3));
    this.addMsg(CMD_GUILD_UPDATE_LEVEL, ({ data1, data2 }) => guild.updateGuildLv(data1, data2));
    this.addMsg(CMD_GUILD_UPDATE_SETTING, ({ purpose, joinAgreeType, joinLevel }) =>
      guild.updateGuildSetting(purpose, joinAgreeType, joinLevel),
    );
    this.addMsg(CMD_GUILD_UPDATE_RECRUIT, ({ recruitCount, recruitTime }) =>
      guild.update({ recruitCount, recruitTime }),
    );
    this.addMsg(CMD_GUILD_UPDATE_MEMBER_NUM, ({ totalNum }) => guild.updateGuildMemberNum(totalNum));
    this.addMsg(CMD_GUILD_UPDATE_POSITION, ({ data1 }) => guild.updatePosition(data1));
    this.addMsg(CMD_GUILD_UPDATE_JOIN_LIST, () => Dispatcher.event(NetEventName.GuildJoinAgreeUpdate));
    this.addMsg(CMD_GUILD_UPDATE_ACTIVITY, ({ data1 }) => guild.updateGuildActivation(data1));
    this.addMsg(CMD_GUILD_MEMBER_UPDATE_ACTIVITY, ({ data1, data2 }) => guild.updateMyActivation(data1, data2));
    this.addMsg(CMD_GUILD_UPDATE_SIGN_ACTIVITY, ({ data1 }) => guild.updateGuildSignActivation(data1));
    this.addMsg(CMD_GUILD_MEMBER_UPDATE_SIGN, ({ signDate, signType }) => guild.updateMySignInfo(signDate, signType));
    // One message can answer several applications, with the guild's name as key. With 1 for one
    // guild and another number for a second, the player reads one welcome and one refusal.
    this.addMsg(CMD_PLAYER_GUILD_AGREE_MARK, ({ maps }) => {
      for (const [name, result] of Object.entries(maps)) this.onAnswer(name, result === ACCEPTED);
    });
    this.addQueryMsg(CMD_GUILD_HAVE_APPLY_JOIN, ({ value }) => {
      // Stored before the event, so that listeners find the new number.
      guild.untreatedApply = value;
      Dispatcher.event(NetEventName.GuildApplyUpdate);
    });
    this.addQueryMsg(CMD_GUILD_UPDATE_VICE_LEADER_NUM, ({ value }) => guild.updateGuildSenatorNum(value));
    this.addMsg(CMD_GUILD_ACTIVITY_ADD, ({ value }) => notices.roll(Lang.get('活跃度+{0}', value)));
  }

  /** Called when the player joins or leaves a guild, or when its record changes; null means no guild. */
  private onGuild(guild: SGuild | null): void {
    // Has to be read before setMyGuildInfo replaces it, since it is what tells leaving a guild
    // from never having had one.
    const before = Cache.guild.myGuildInfo;
    if (guild?.guildId) {
      // whoever was removed can still read the talk, but doesn't take it along into the next guild
      if (this.lastGuild && this.lastGuild !== guild.guildId) Cache.chat.delGuildChatCache();
      this.lastGuild = guild.guildId;
    }
    // A record whose guildId is 0 is stored as undefined, just like null, so the rest of the code
    // has one sign for having no guild.
    Cache.guild.setMyGuildInfo(guild?.guildId ? guild : undefined);
    // Runs for every record with an id, not just on joining, so these events also go out when the
    // guild merely changes.
    if (guild?.guildId) {
      Dispatcher.event(NetEventName.MyGuildInfoUpdate);
      Dispatcher.event(NetEventName.MyGuildSignInfoUpdate);
      // the number of applications may have arrived before the guild
      Dispatcher.event(NetEventName.GuildApplyUpdate);
      ViewManager.hideView(ModuleType.Guild, PanelType.GuildBeforeEnterGuildView);
    } else if (before) {
      if (this.isShow) {
        ViewManager.hideView(ModuleType.Guild);
        // whoever looks at another screen of the guild can leave it himself
        if (!ABOVE.some(ViewManager.isShow)) goHome();
      }
      // Comes last, when the cache is already empty and the guild's window is hidden. Without a
      // guild before, it isn't raised at all.
      Dispatcher.event(NetEventName.GuildExitSucc);
    }
  }
  private onAnswer(name: string, isAccepted: boolean): void {
    // Acceptance only brings the notice and the event; the guild itself enters the cache through
    // onGuild. After a refusal the player's applications are requested again.
    if (isAccepted) {
      notices.roll(Lang.get('您已成功加入{0}联盟', HtmlUtil.toHtml(name)));
      Dispatcher.event(NetEventName.GuildJoinSucc);
      return;
    }
    notices.roll(HtmlUtil.toHtml(name) + Lang.get('联盟拒绝了您的加入请求'));
    GameProxy.guild.getPlayerApplyGuildList();
  }
  /**
   * A player without a guild gets the panel that onGuild hides as soon as a record with an id
   * arrives.
   */
  override onShow(): void {
    const panel = PanelType.GuildBeforeEnterGuildView;
    // a link may already have opened the search page
    if (!Cache.guild.myGuildInfo && !ViewManager.isShow(panel)) ViewManager.showView(ModuleType.Guild, panel);
  }
}
