/*
 * Takes chat lines, broadcasts and notices from the server, files them in Cache.chat and tells the
 * views by events. The handlers set up in initServer store first and raise ChatUpdateInfo
 * afterwards, because that event carries no data and a listener has to find the new state in the
 * cache already. Where a line deserves a bubble, ChatTipInfo follows with the message itself. The
 * local listeners count unread lines and bring in the floating button when the navigation bar
 * shows.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Paramas } from '#core/run/Paramas';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { type SystemBroadcastRow, systemBroadcastTable } from '#core/tables/t_system_broadcast';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import {
  CMD_CHAT_INFO_UPDATE,
  CMD_CHAT_PROVINCE,
  CMD_LASTEST_CHAT_RECORDS,
  CMD_RECV_CHAT_MSG,
  SChatMsg,
} from '#protocol/chat';
import { CMD_BROADCAST_CONTENT, CMD_SYSTEM_NOTIFY, type SBroadcastContent, type SSystemNotify } from '#protocol/notice';
import { ChatConfig } from '#rules/chat/ChatConfig';
import { ChatChannel } from '#rules/chat/ChatUtils';
import { BaseController } from '#ui/controllers/BaseController';
import { PackageManager } from '#ui/packages/PackageManager';
import { readExtend } from '#widgets/chat/markup';
import type { ChatModule } from './views/ChatModule';

/**
 * The message is optional, so a listener must cope with the event coming without one.
 */
declare module '#core/events/Dispatcher' {
  interface Events {
    /** The message shown in the bubble of the floating button. */
    [NetEventName.ChatTipInfo]: [message?: SChatMsg];
  }
}

/** Added to the sender's number where the message is a rumour. */
const RUMOUR = 10_000;
/**
 * Exclusive upper bound for the `rumour` of a table row: 20,099 still makes a rumour, 20,100 does
 * not.
 */
const RUMOURS_END = 20_100;
/** The kind of link that leads to the boss or battle of a broadcast. */
const TO_FIGHT = 1;
/** The channels in which players talk, and their tabs. */
const TABS = new Map<number, PanelType>([
  [ChatChannel.Province, PanelType.ChatProvinceChannel],
  [ChatChannel.World, PanelType.ChatWorldChannel],
  [ChatChannel.Private, PanelType.ChatPrivateChannel],
  [ChatChannel.CrossServer, PanelType.ChatCrossChannel],
  [ChatChannel.Guild, PanelType.ChatGuildChannel],
]);

/**
 * Pairs a judge with the event that makes it worth asking again. The caller is read when the entry
 * is built, while the judge looks up Cache.chat anew at each call.
 */
const redDot = (channel: ChatChannel): BaseController['redRegList'][number] => [
  { caller: Cache.chat, judge: () => Cache.chat.getChannelRed(channel) },
  [LocalEventName.ChatRedChange],
];

/** Fills a text with its parameters, counted from 1. Tags in players' names are taken out. */
const replaceParams = (text: string, params: readonly string[]): string =>
  text.replace(/\{(\d+)\}/g, (_, n) => (params[Number(n) - 1] ?? '').replace(/[<>]/g, ''));
/**
 * Builds the clickable end of a broadcast from its row, or nothing if the row has no link text.
 * Kinds other than TO_FIGHT carry no parameters and just open a view.
 */
function getBroadcastLink({ link, linkKind }: SystemBroadcastRow, params: readonly string[]): string {
  if (!link) return '';
  if (linkKind !== TO_FIGHT) return `<OPENVIEW=>${link}</OPENVIEW>`;
  // The places in the list matter: the second is the map, the third the boss, the fifth the copy,
  // and the others are skipped. With 12, 7 and 0 in these places the link is
  // `AutoFightGoToKillBoss,12,7`; with 30 in the fifth it is `openCopyCode,30`. Names turn into
  // NaN here, which does no harm in the skipped places.
  const [, map, boss, , copy] = params.map(Number);
  return `<EVENT=${copy ? `openCopyCode,${copy}` : `AutoFightGoToKillBoss,${map},${boss}`}>${link}</EVENT>`;
}
/**
 * Independent of the link above, so one broadcast can end in both.
 */
const getBroadcastLinkActivity = ({ activity }: SystemBroadcastRow): string =>
  activity ? `<EVENT=JoinActivity,${activity}>${Lang.get('立即前往')}</EVENT>` : '';

export class ChatController extends BaseController {
  protected override readonly takesEmpty = false;
  /**
   * Derived from TABS, so a channel added there gets its dot without a change here. As a field
   * initialiser it runs after the base constructor has returned, which therefore cannot see this
   * value.
   */
  protected override redRegList: BaseController['redRegList'] = Object.fromEntries(
    [...TABS].map(([channel, panel]) => [panel, redDot(channel)]),
  );

  /**
   * Tells that loading the button has begun, not that the button is there.
   */
  private hasEntrance = false;

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    const { chat } = Cache;
    // One signal for all kinds of change; listeners read the details from the cache.
    const changed = (): void => Dispatcher.event(NetEventName.ChatUpdateInfo);
    this.addQueryMsg(CMD_RECV_CHAT_MSG, (message) => this.receiveMsgHandler(message));
    this.addQueryMsg(CMD_CHAT_INFO_UPDATE, (info) => {
      chat.chatInfo = info;
      changed();
    });
    this.addQueryMsg(CMD_CHAT_PROVINCE, (info) => {
      // A negative province is not stored. That leaves provinceInfo as it was, and autoSetProvince
      // goes on only while it is empty.
      if (info.provinceId < 0) {
        void this.autoSetProvince();
        return;
      }
      chat.provinceInfo = info;
      changed();
    });
    this.addMsg(CMD_BROADCAST_CONTENT, (content) => this.receiveBroadCastHandler(content));
    this.addMsg(CMD_SYSTEM_NOTIFY, (notice) => this.receiveNotifyHandler(notice));
    // The whole batch is stored before a single event goes out, and no bubble is raised for these
    // older lines.
    this.addMsg(CMD_LASTEST_CHAT_RECORDS, ({ records }) => {
      chat.setRecords(records);
      changed();
    });
  }
  override addListenerOnInit(): void {
    Dispatcher.on(NetEventName.ChatUpdateMsg, this, this.updateChatRed);
    // Runs at each show of the navigation bar; addEntrance itself sees to it that only the first
    // one creates a button.
    Dispatcher.on(LocalEventName.ModuleShow, this, (module) => {
      if (module === ModuleType.Navbar) this.addEntrance();
    });
  }
  /** Counts what isn't read at once. */
  private updateChatRed(message: SChatMsg): void {
    const module = this.view as ChatModule | null;
    // A line is read at once only if the window is open on its channel. Without a view the first
    // test is already true, so isSameChannel is not reached on null.
    if (!module?.isShow || !module.isSameChannel(message)) Cache.chat.setChannelRed(message.channel);
  }

  /** The floating button comes once, with the first screen, and stays over all others. A new connection puts it back. */
  private addEntrance(): void {
    // Stands before the check of the flag, since it is the later calls that find a button to put
    // back.
    Cache.chat.chatEntrance?.putBack();
    if (this.hasEntrance) return;
    // Set before the loading starts, so that a second show in the meantime does not create a
    // second button.
    this.hasEntrance = true;
    void PackageManager.insist(PackNameEnum.Chat).then(async () => {
      // The view is imported only after the package has been loaded, and stays out of the static
      // imports of this controller.
      const { ChatEntrance } = await import('./views/ChatEntrance');
      Cache.chat.chatEntrance = new ChatEntrance();
      Cache.chat.chatEntrance.show();
    });
  }

  private receiveMsgHandler(message: SChatMsg): void {
    Cache.chat.addMsg(message);
    Dispatcher.event(NetEventName.ChatUpdateInfo);
    // Only the first entry of the extension decides; a message without entries counts as an
    // ordinary one.
    const isRedPacket = readExtend(message.extend)[0]?.type === 'ALLIANCEREDBAG';
    // A bubble needs a named sender, a closed window and a channel with a tab. A system line that
    // comes this way raises none, as that channel is not in TABS; broadcasts decide by their own
    // flag.
    if (message.fromPlayer.name && !isRedPacket && !this.isShow && TABS.has(message.channel))
      Dispatcher.raise(NetEventName.ChatTipInfo, message);
  }
  /** Players without a province get the one of their network address; after any failure it stays empty. */
  private async autoSetProvince(): Promise<void> {
    if (Cache.chat.provinceInfo) return;
    try {
      const answer = (await (await fetch(Paramas.text('getIpInfo'))).json()) as { ret?: number; data?: object };
      // Takes the first value of the data, whatever its key. Any `ret` other than 1 gives an empty
      // list, so the address is undefined and nothing is looked up.
      const [address] = answer.ret === 1 ? Object.values(answer.data ?? {}) : [];
      const home = address ? ChatConfig.getTProvince(String(address)) : null;
      if (home) GameProxy.chat.setProvince(home.provinceId, home.cityId);
    } catch {}
  }
  /** Announces a great success of a player, in the words of the table row. */
  private receiveBroadCastHandler({ broadcastId, params, isBubbling }: SBroadcastContent): void {
    const row = systemBroadcastTable.get(broadcastId);
    if (!row) {
      Framework.logError('广播配置不存在：', broadcastId);
      return;
    }
    // The limit is inclusive: a row for level 30 reaches a player of level 30, but not one of 29.
    if (Cache.role.level < row.minLevel) return;
    // The parameters are filled in before the links are added. So the angle brackets of the links
    // and of the row's own text survive, while a parameter `<b>晨` comes out as `b晨`.
    const content = replaceParams(row.text, params) + getBroadcastLink(row, params) + getBroadcastLinkActivity(row);
    // The mark travels in `sex`, where getChannelDes and getChannelImg look for it to tell rumours
    // from other system lines.
    const fromPlayer = record(SMiniPlayer, { sex: row.rumour < RUMOURS_END ? RUMOUR : 0 });
    const message = record(SChatMsg, { channel: ChatChannel.System, content, fromPlayer });
    Cache.chat.addMsg(message, row.display, row.times, row.priority);
    Dispatcher.event(NetEventName.ChatUpdateInfo);
    if (isBubbling) Dispatcher.raise(NetEventName.ChatTipInfo, message);
  }
  /**
   * Notices obey the same level rule as broadcasts but raise no bubble. The flag becomes 1 or 0
   * because addMsg takes a number there, as it does with the `display` of a broadcast.
   */
  private receiveNotifyHandler({ content, isFloat, minLevel }: SSystemNotify): void {
    if (Cache.role.level < minLevel) return;
    Cache.chat.addMsg(record(SChatMsg, { channel: ChatChannel.Notice, content }), Number(isFloat));
    Dispatcher.event(NetEventName.ChatUpdateInfo);
  }
}
