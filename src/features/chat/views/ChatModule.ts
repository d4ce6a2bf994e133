/*
 * Builds the chat window, with one tab for each channel and one for the system's messages. Opening
 * goes through openTab, which picks a tab, and setIndex, which may refuse it; updateSubView then
 * clears the red marks of what is shown. The open tab is translated into a channel by a table, and
 * undefined there stands for the system tab, which covers several channels at once.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import type { SChatMsg } from '#protocol/chat';
import { ChatChannel } from '#rules/chat/ChatUtils';
import type { ChatModuleUI } from '#ui/fields/Chat';
import { BaseTabModule, type TabData } from '#ui/views/BaseTabModule';
import { LayerManager } from '#ui/views/LayerManager';
import { TabButtonItem } from '#widgets/cells/listCells';
import {
  ChatPanelCrossWorld,
  ChatPanelGuild,
  ChatPanelProvince,
  ChatPanelSys,
  ChatPanelWorld,
  SYSTEM,
} from './ChatPanelBase';
import { PrivateChatPanel } from './PrivateChatPanel';

/** The channel of each tab. */
const CHANNELS: Partial<Record<PanelType, ChatChannel>> = {
  [PanelType.ChatProvinceChannel]: ChatChannel.Province,
  [PanelType.ChatCrossChannel]: ChatChannel.CrossServer,
  [PanelType.ChatWorldChannel]: ChatChannel.World,
  [PanelType.ChatGuildChannel]: ChatChannel.Guild,
  [PanelType.ChatPrivateChannel]: ChatChannel.Private,
};

export class ChatTabItem extends TabButtonItem {}

/** The chat window. */
export class ChatModule extends BaseTabModule<ChatModuleUI> {
  /** What was typed and not sent is still there later. */
  override readonly isKept = true;
  /**
   * Five tabs share one layout and differ only in the class that drives it. A new channel tab
   * needs an entry here and one in CHANNELS, or it is treated like the system tab.
   */
  protected override className: BaseTabModule['className'] = {
    [PanelType.ChatProvinceChannel]: ['ChatPanelCommonUI', ChatPanelProvince],
    [PanelType.ChatCrossChannel]: ['ChatPanelCommonUI', ChatPanelCrossWorld],
    [PanelType.ChatWorldChannel]: ['ChatPanelCommonUI', ChatPanelWorld],
    [PanelType.ChatGuildChannel]: ['ChatPanelCommonUI', ChatPanelGuild],
    [PanelType.ChatPrivateChannel]: ['PrivateChatPanelUI', PrivateChatPanel],
    [PanelType.ChatSysChannel]: ['ChatPanelCommonUI', ChatPanelSys],
  };

  constructor() {
    super(ModuleType.Chat, PackNameEnum.Chat, 'ChatModuleUI', LayerManager.UI_Popup);
    this.modal = true;
    this.modalAlpha = 0.6;
    this.isPopup = true;
    this.isCenter = true;
  }
  /** The window keeps the size of its layout. */
  override setViewSize(): void {}
  override getTabListDefaultItem(): string {
    return 'ui://Chat/ChatTabItem';
  }

  override onShow(data?: unknown): void {
    // Raised without a message, this makes the floating chat button close its bubble.
    Dispatcher.raise(NetEventName.ChatTipInfo);
    super.onShow(data);
  }
  override openTab(data: TabData | null): void {
    // whoever talks with one partner may ask for another
    super.openTab({ ...data, tabType: data?.tabType ?? PanelType.ChatWorldChannel, isForceTab: true });
  }
  /**
   * Without a guild the guild tab is refused: a notice appears, super isn't called, and so the
   * current tab stays. Other tabs pass straight through.
   */
  override setIndex(type: PanelType, data?: TabData | null): void {
    if (type !== PanelType.ChatGuildChannel || Cache.guild.myGuildInfo) {
      super.setIndex(type, data);
      return;
    }
    notices.roll(Lang.get('未加入联盟'));
    this.tabs.refuse(type);
  }
  /** The messages on the screen are marked as read. */
  override updateSubView(): void {
    const channel = this.curSelectChannel;
    // The system tab has no single channel, so the marks of all channels in SYSTEM are cleared
    // together.
    for (const each of channel === undefined ? SYSTEM : [channel]) Cache.chat.setChannelRed(each, true);
  }

  get curSelectChannel(): ChatChannel | undefined {
    // Before any tab is chosen the system tab is assumed, which has no entry and so yields
    // undefined.
    return CHANNELS[this.curType ?? PanelType.ChatSysChannel];
  }
  /**
   * Tells whether a message belongs to the open tab. With the world tab open only world messages
   * match; with the system tab open, those from any channel in SYSTEM do.
   */
  isSameChannel({ channel }: SChatMsg): boolean {
    return channel === this.curSelectChannel || (this.curSelectChannel === undefined && SYSTEM.includes(channel));
  }
}
