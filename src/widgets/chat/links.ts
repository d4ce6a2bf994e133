/*
 * Turns the target of a pressed link, such as ITEM=301,2, into an action. parseLinkShouldDO splits
 * the target into a kind and comma-separated fields, then calls the handler that KINDS holds for
 * that kind. EVENT and OPENVIEW look their first field up once more, in EVENTS and VIEWS. Fields
 * arrive as text and may be absent, so handlers convert and default them where needed.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { EntityUtils } from '#core/values/EntityUtils';
import type { Identity } from '#net/Identity';
import { requestFail } from '#net/requestFail';
import { NetProxy } from '#protocol/NetProxy';
import { ActivityType } from '#rules/activities/ActivityType';
import { ChatChannel, ChatUtils } from '#rules/chat/ChatUtils';
import { CopyType } from '#rules/copies/CopyType';
import { ItemData } from '#rules/items/ItemData';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { ToolTipManager } from '../tooltips/ToolTipManager';

declare module '#core/events/Dispatcher' {
  interface Events {
    /**
     * Merged into the Dispatcher's own Events, so that the payload raised under HERO is
     * type-checked.
     */
    [LocalEventName.CommonViewHero]: [who: Identity, roleId: number];
  }
}

/**
 * Taken off its object when the module loads: it works only while showView doesn't need `this`,
 * and a later replacement of ViewManager.showView isn't seen here.
 */
const open = ViewManager.showView;
const isOpen = (module: ModuleType, tells = true): boolean => ModuleUtil.isModuleOpen(module, null, tells);
const showVideo = (videoId: string, copyType: number): void =>
  open(ModuleType.Video, PanelType.VideoDetailWindow, { videoId: Number(videoId), copyType });

/** A screen behind a link. */
interface Way {
  module: ModuleType;
  panel?: PanelType;
  /** Checks whether the module is open to the player, and tells if not. */
  asks?: boolean;
  /** If it isn't open, the player hears that the event isn't on. */
  isEvent?: boolean;
  /**
   * Counts only together with isEvent: a refusal then returns before closeWindows. Without it, a
   * refused event still closes the windows.
   */
  staysOnRefusal?: boolean;
}
/**
 * Shared by three names below, so a change here moves them all.
 */
const DAY_GIFT: Way = {
  module: ModuleType.LimitActivitie,
  panel: PanelType.LimitSeriesRechargeGiftView,
  isEvent: true,
};
/**
 * Keyed by the name after OPENVIEW=. An entry with neither asks nor isEvent, such as fund, is
 * opened without a check here.
 */
const VIEWS: Record<string, Way> = {
  rechargeDay: DAY_GIFT,
  growfund: DAY_GIFT,
  virtualfund: DAY_GIFT,
  privilege: { module: ModuleType.Recharge, panel: PanelType.RechargePrivilegeShopView },
  month: { module: ModuleType.Welfare, panel: PanelType.WelfareMonthCardView },
  fund: { module: ModuleType.SuperFund },
  first: { module: ModuleType.superFirstRecharge },
  Arena: { module: ModuleType.Arena, panel: PanelType.ArenaEntence1Panel, asks: true },
  Champion: { module: ModuleType.Arena, panel: PanelType.ArenaEntence2Panel, asks: true },
  XueBa: { module: ModuleType.XueBa, isEvent: true, staysOnRefusal: true },
  XueShen: { module: ModuleType.XueShen, isEvent: true, staysOnRefusal: true },
  Temple: { module: ModuleType.Temple, asks: true },
  Guild: { module: ModuleType.Guild, asks: true },
  MagicBoss: { module: ModuleType.MagicBoss, asks: true },
  LimitActivitie: { module: ModuleType.LimitActivitie, asks: true },
  newfu: { module: ModuleType.NewServerLimitBuy, isEvent: true },
  daygift: {
    module: ModuleType.NewServerExclusive,
    panel: PanelType.NewServerExclusiveDailyView,
    isEvent: true,
  },
  weekgift: {
    module: ModuleType.NewServerExclusive,
    panel: PanelType.NewServerExclusiveWeekView,
    isEvent: true,
  },
  monthgift: {
    module: ModuleType.NewServerExclusive,
    panel: PanelType.NewServerExclusiveMonthView,
    isEvent: true,
  },
};

/**
 * The order matters: checks come first, then closing, then opening. With its event off, XueBa only
 * shows the notice, while newfu shows it, closes windows and then stops.
 */
function openView(name: string): void {
  const way = VIEWS[name];
  // Champion shows a panel of the Arena module but has a lock of its own, so that one is asked
  // instead.
  if (!way || (way.asks && !isOpen(name === 'Champion' ? ModuleType.Champion : way.module))) return;
  const { module, panel, isEvent, staysOnRefusal } = way;
  // Asked with false, because the notice for events is rolled here.
  const isClosed = isEvent && !ModuleUtil.isModuleOpen(module, panel, false);
  if (isClosed) notices.roll(Lang.get('活动未开启'));
  if (isClosed && staysOnRefusal) return;
  // the chat, too, lies over it
  ViewManager.closeWindows(module);
  if (isClosed) return;
  // This doesn't stop the opening: a member still gets to the Guild screen after the notice.
  if (name === 'Guild' && Cache.guild.myGuildInfo) notices.roll(Lang.get('已有联盟，无法加入新联盟'));
  if (module === ModuleType.XueBa) open(module, null, { passType: ActivityType.PioneerPass });
  else open(module, panel);
}

/**
 * Each handler gets all that follows the event's name as one string; those that need nothing
 * ignore it.
 */
const EVENTS: Record<string, (argument: string) => void> = {
  joinAllianceParty: () => void ModuleUtil.goTo(ModuleType.AllianceParty, PanelType.AlliancePartyJoin),
  GuildCopy: () => void ModuleUtil.goTo(ModuleType.GuildCopy),
  // The guild is known by its name, not by an id, so the name is compared with the player's own
  // guild to choose between the two notices.
  GuildApply: (guild) => {
    if (!isOpen(ModuleType.Guild)) return;
    const own = Cache.guild.myGuildInfo?.guildName;
    if (own) notices.roll(Lang.get(own === guild ? '您已经加入了该联盟' : '您已经加入了其他联盟'));
    else {
      open(ModuleType.Guild);
      open(ModuleType.Guild, PanelType.GuildBeforeEnterGuildView, [3, guild]);
    }
  },
  WelcomePeopleOfNew: () => {
    ChatUtils.sendMsg(ChatChannel.Guild, Lang.get('欢迎加入联盟，快乐游戏，享受生活'));
  },
};

function openTrade(id: string): void {
  if (!Cache.tradingCenter.isOpen()) {
    // Called for what it tells the player; the result is dropped, since the notice follows either
    // way.
    isOpen(ModuleType.TradingCenter);
    notices.roll(Lang.get('交换中心未开启'));
    return;
  }
  // The list is fetched anew on each press, as an order may have gone since its link was sent.
  NetProxy.tradingCenter.async_getMarketPlaceList(
    openTrade,
    (tradeList) => {
      // The link's id is text, so the ids are compared as text.
      const tradeInfo = tradeList.infos.find((each) => String(each.id) === id);
      if (!tradeInfo) {
        notices.roll(Lang.get('该订单已失效'));
        return;
      }
      // otherwise it would open over the chat, and over the game's bars
      ViewManager.closeWindows(ModuleType.TradingCenter);
      open(ModuleType.TradingCenter, null, { tradeInfo, tradeList });
    },
    requestFail,
  );
}

const KINDS: Record<string, (...fields: string[]) => void> = {
  // A missing or zero count becomes 1: ITEM=301 shows one, ITEM=301,5 shows five.
  ITEM: (id, count) => void ToolTipManager.showByItem(new ItemData(Number(id), Number(count) || 1)),
  // Puts back the commas that the split took out: GuildApply,A,B calls GuildApply with "A,B".
  EVENT: (kind = '', ...argument) => EVENTS[kind]?.(argument.join()),
  OPENVIEW: (name = '') => openView(name),
  HERO: (sign = '', roleId) =>
    Dispatcher.raise(LocalEventName.CommonViewHero, EntityUtils.resetEntity(sign), Number(roleId)),
  MEDAL: (name, level, exp, num) =>
    open(ModuleType.PlayerZone, PanelType.PlayerZoneMedalItemWindow, { name, level, exp, num }),
  PLAYERCAREER: (sign = '', name) =>
    open(ModuleType.PlayerZone, PanelType.PlayerZoneCareerWindow, { entityId: EntityUtils.resetEntity(sign), name }),
  // These links carry only the video's id, so the copy type is fixed; VIDEO=123456,5 brings its
  // own, 5.
  PLAYERPK: (videoId = '') => showVideo(videoId, CopyType.Duel),
  VIDEO: (videoId = '', copyType) => showVideo(videoId, Number(copyType)),
  TRANSCENDENCY: (sign = '', type) => {
    // an open window must show the new record
    ViewManager.hideView(ModuleType.TranscendencyGame, PanelType.PersonalFightWindow);
    const data = { entityId: EntityUtils.resetEntity(sign), type: Number(type) };
    open(ModuleType.TranscendencyGame, PanelType.PersonalFightWindow, data);
  },
  TRADECENTER: (id = '') => openTrade(id),
};

/** Does what a pressed link asks for. Some links do nothing. */
export function parseLinkShouldDO(target: string): void {
  // Only the first two parts are kept, so for other kinds than EVENT whatever follows a second
  // equals sign is dropped. EVENT=GuildApply,A=B is cut after the first one instead, and the guild
  // stays "A=B".
  const [kind = '', data = ''] = target.split('=');
  // the name of a guild may hold any sign
  const whole = kind === 'EVENT' ? target.slice(kind.length + 1) : data;
  // Own keys only: a target like toString=1 would otherwise find a method that every object
  // inherits.
  if (Object.hasOwn(KINDS, kind)) KINDS[kind]!(...whole.split(','));
}
