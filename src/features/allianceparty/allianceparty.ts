/*
 * Holds the guild's red packets and the player's own, requests them from the server and lights the
 * red dots of both tabs. The controller reacts to server commands, guild events and the hourly
 * tick by having the proxy fetch both lists again. Each answer overwrites its list and today's
 * totals in the cache, then fires GuildUpdateRedbag, on which the views and red dots update.
 * Grabbing a packet goes through the proxy too, and its success or failure event leads to another
 * fetch.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { Refused } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import {
  CMD_GUILD_REDBAG_GET,
  CMD_GUILD_REDBAG_NOTIFY,
  CMD_GUILD_REDBAG_UPDATE,
  type SGuildRedBagDetail,
  type SGuildRedBagSimple,
} from '#protocol/guild';
import { NetProxy } from '#protocol/NetProxy';
import { PacketStatus } from '#rules/guild/PacketStatus';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';

declare module '#core/cache/Cache' {
  interface Caches {
    allianceParty: AlliancePartyCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    allianceParty: AlliancePartyProxy;
  }
}
/**
 * Ties each panel to the data its showView call must pass: the give window gets the simple packet,
 * the other two the detailed answer to a query.
 */
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.AlliancePartyGiveRedBag]: SGuildRedBagSimple;
    [PanelType.AlliancePartyGetRedBag]: SGuildRedBagDetail;
    [PanelType.AllianceRedbagOpenWindow]: SGuildRedBagDetail;
  }
}

/**
 * Daily grab limit when the config has no usable value.
 */
const USUAL_MOST = 20;

/** Red packets of the guild and the player's own, and what was grabbed today. */
export class AlliancePartyCache extends CacheBase {
  guildRedBag: SGuildRedBagSimple[] = [];
  myRedBag: SGuildRedBagSimple[] = [];
  todayGetCount = 0;
  todayGetDiamond = 0;

  /**
   * Because of ||, a configured 0 also falls back to 20, not just a missing value.
   */
  get oneDayCanGetCount(): number {
    return ConstConfig.getValue('GuildRedBag') || USUAL_MOST;
  }
  /**
   * Strict comparison: with a limit of 20, a count of 19 still allows a grab and 20 doesn't.
   */
  isHasGetCount(): boolean {
    return this.oneDayCanGetCount > this.todayGetCount;
  }
  /** The newest packet that can be grabbed, or 0. */
  getNewRedBagId(): number {
    // Newest means last in the array, so this relies on the list's order and nothing may sort
    // guildRedBag in place. With 3 open, 5 open and 8 closed the result is 5.
    return this.guildRedBag.findLast(({ status }) => status === PacketStatus.Open)?.id ?? 0;
  }
  /**
   * Gives 1 or 0 for the red dot. The guild check matters because refresh doesn't clear the lists
   * when the player has no guild.
   */
  getRed(): number {
    return Number(!!Cache.guild.myGuildInfo && this.isHasGetCount() && this.getNewRedBagId() > 0);
  }
  /**
   * Counts packets waiting to be given, so the daily grab limit plays no part here.
   */
  giveRed(): number {
    return Number(!!Cache.guild.myGuildInfo && this.myRedBag.some(({ status }) => status === PacketStatus.Own));
  }
}

export class AlliancePartyProxy {
  /**
   * Builds the success callback for either list; the argument names the cache field to overwrite.
   * Both answers also carry today's count and amount, so whichever arrives last sets them. The
   * event comes after the assignment, so listeners read the new values.
   */
  private listed(list: 'guildRedBag' | 'myRedBag') {
    return (packets: SGuildRedBagSimple[], count: number, amount: number): void => {
      Object.assign(Cache.allianceParty, { [list]: packets, todayGetCount: count, todayGetDiamond: amount });
      Dispatcher.event(NetEventName.GuildUpdateRedbag);
    };
  }
  getGuildRedBag(): void {
    NetProxy.guild.async_getGuildRedBag(this, this.listed('guildRedBag'), null);
  }
  getMyRedBag(): void {
    NetProxy.guild.async_getMyRedBag(this, this.listed('myRedBag'), null);
  }
  /** Asks for both lists, if the player is in a guild. */
  refresh(): void {
    // The two requests are answered separately, so one refresh can fire GuildUpdateRedbag twice,
    // the first time with the other list still old.
    if (!Cache.guild.myGuildInfo) return;
    this.getGuildRedBag();
    this.getMyRedBag();
  }
  /**
   * The done callback is for success; a refusal has no handler here.
   */
  giveRedBag(id: number, done: () => void): void {
    NetProxy.guild.async_giveRedBag(this, done, null, id);
  }
  /** Takes a share of the packet; then shows who else got one, unless told otherwise. */
  getRedBag(id: number, done = () => this.showDetails(id)): void {
    // The event goes first and makes the controller fetch the lists again; then done runs, which
    // by default opens the details.
    const taken = (): void => {
      Dispatcher.event(NetEventName.GuildRedBagGetSuc);
      done();
    };
    // A refusal also triggers a fetch through its event, which brings the listed status of the
    // packet up to date.
    const failed: Refused = (code, text) => {
      Dispatcher.event(NetEventName.GuildRedBagGetFail);
      Network.showErrorMsg(code, text, Lang.get('该红包已被领完'));
    };
    NetProxy.guild.async_getRedBag(this, taken, failed, id);
  }
  /**
   * The answer goes to the told callback and isn't stored in the cache, so callers must pass the
   * detail on themselves.
   */
  queryRedBag(id: number, told: (detail: SGuildRedBagDetail) => void, failed: Refused | null = null): void {
    NetProxy.guild.async_queryRedBag(this, told, failed, id);
  }
  showDetails(id: number): void {
    this.queryRedBag(id, (detail) =>
      ViewManager.showView(ModuleType.AllianceParty, PanelType.AlliancePartyGetRedBag, detail),
    );
  }
  /** Opens the newest packet over whatever screen is open. */
  offerNewest(): void {
    // An id of 0 means no packet is open, and nothing is asked. Otherwise the window waits for the
    // details, as they are the data it opens with.
    const id = Cache.allianceParty.getNewRedBagId();
    if (!id) return;
    this.queryRedBag(id, (detail) =>
      ViewManager.showView(ModuleType.AllianceParty, PanelType.AllianceRedbagOpenWindow, detail),
    );
  }
}

class AlliancePartyController extends BaseController {
  /**
   * Both dots are judged again on the same three events. GuildExitSucc is among them because both
   * judges depend on guild membership.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [PanelType.AlliancePartyJoin]: [
      { caller: Cache.allianceParty, judge: Cache.allianceParty.getRed },
      [NetEventName.GuildUpdateRedbag, NetEventName.GuildUpdateGetRedbag, NetEventName.GuildExitSucc],
    ],
    [PanelType.AlliancePartyHold]: [
      { caller: Cache.allianceParty, judge: Cache.allianceParty.giveRed },
      [NetEventName.GuildUpdateRedbag, NetEventName.GuildUpdateGetRedbag, NetEventName.GuildExitSucc],
    ],
  };

  override initServer(): void {
    // The content of these messages is ignored; any of the three simply leads to a new fetch of
    // both lists.
    for (const command of [CMD_GUILD_REDBAG_NOTIFY, CMD_GUILD_REDBAG_UPDATE, CMD_GUILD_REDBAG_GET])
      this.addQueryMsg(command, () => {
        // Fired before the fetch is answered, so listeners still see the old lists now and get the
        // new ones with GuildUpdateRedbag.
        Dispatcher.event(NetEventName.GuildUpdateGetRedbag);
        this.refresh();
      });
  }
  override addListenerOnInit(): void {
    const { GuildRedBagGetSuc, GuildRedBagGiveSuc, GuildRedBagGetFail, MyGuildInfoUpdate, GuildMemberNumUpdate } =
      NetEventName;
    // GuildUpdateRedbag must stay out of this list: refresh itself leads to that event, so
    // listening to it would fetch without end.
    for (const event of [
      GuildRedBagGetSuc,
      GuildRedBagGiveSuc,
      GuildRedBagGetFail,
      MyGuildInfoUpdate,
      GuildMemberNumUpdate,
    ])
      Dispatcher.on(event, this, this.refresh);
    // packets are gone after a day, also while nobody grabs one
    Dispatcher.on(LocalEventName.HourUpdate, this, this.refresh);
  }
  /**
   * First fetch of the session's lists, so the red dots don't depend on the player opening the
   * screen.
   */
  override onHomeInitComplete(): void {
    this.refresh();
  }
  private refresh(): void {
    GameProxy.allianceParty.refresh();
  }
}

contribute({
  caches: { allianceParty: AlliancePartyCache },
  proxies: { allianceParty: AlliancePartyProxy },
  controllers: { AllianceParty: AlliancePartyController },
  screens: { AllianceParty: () => import('./screens') },
});
