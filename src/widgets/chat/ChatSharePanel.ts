/*
 * Offers chat channels and reports the chosen one through `selectedHandler`. A press on an option
 * closes the panel first, then checks the player's level and guild; if he may not speak there, a
 * notice appears and the handler is not called. Dismissing the panel reports NOWHERE instead, so
 * the handler has to tell that value from a channel.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ChatChannel } from '#rules/chat/ChatUtils';
import { NOWHERE } from '#rules/chat/line';
import type { ChatSharePanel as Fields } from '#ui/fields/Common';
import { PopupComponent } from '#ui/parts/PopupComponent';
import { ToolTipOptEnum } from '../tooltips/ToolTipOptItem';

const CHANNELS: Partial<Record<ToolTipOptEnum, ChatChannel>> = {
  [ToolTipOptEnum.CrossChannel]: ChatChannel.CrossServer,
  [ToolTipOptEnum.WorldChannel]: ChatChannel.World,
  [ToolTipOptEnum.GuildChannel]: ChatChannel.Guild,
};

/** Asks in which channel something is shared. */
export class ChatSharePanel extends PopupComponent<Fields> {
  /** Called with the channel, if the player may speak there; with -1 if he wants none. */
  selectedHandler?: (channel: number) => void;

  override initOptUI(): void {
    const { list_btn } = this.view;
    this.opts = [ToolTipOptEnum.CrossChannel, ToolTipOptEnum.WorldChannel, ToolTipOptEnum.GuildChannel];
    list_btn.on('clickItem', this, () => {
      // Must be read before the next line clears the selection that it depends on.
      const channel = CHANNELS[list_btn.selectedData as ToolTipOptEnum];
      list_btn.setSelectedIndex(-1);
      this.hide();
      // The comparison with undefined lets a channel numbered 0 through; only options missing from
      // CHANNELS are dropped.
      if (channel !== undefined && maySpeak(channel)) this.selectedHandler?.(channel);
    });
    this.hide();
  }
  protected override dismiss(): void {
    this.selectedHandler?.(NOWHERE);
    super.dismiss();
  }
  set opts(options: readonly ToolTipOptEnum[]) {
    this.view.list_btn.data = options;
  }
}

function maySpeak(channel: ChatChannel): boolean {
  const least = ConstConfig.getValue('ChatLimit');
  // The level is tested first, so a player who lacks both level and guild sees just the notice
  // about the level.
  if (Cache.role.level < least) notices.roll(Lang.get('聊天系统{0}级开启，请努力升级', least));
  else if (channel === ChatChannel.Guild && !Cache.guild.myGuildInfo) notices.roll(Lang.get('请先加入联盟'));
  else return true;
  return false;
}
