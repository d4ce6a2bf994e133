/*
 * Two windows for guild red packets: one hands a packet out, the other takes one by its id. Both
 * get their title from the packet's taskId through titleOf. The button handlers are set up once in
 * initOptUI and read the packet field when pressed, so updateAll must have stored a packet before
 * the first press.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SGuildRedBagDetail, SGuildRedBagSimple } from '#protocol/guild';
import { ChatChannel, ChatUtils } from '#rules/chat/ChatUtils';
import { ItemData } from '#rules/items/ItemData';
import type {
  AllianceRedbagGiveWindow as GiveFields,
  AllianceRedbagOpenWindow as OpenFields,
} from '#ui/fields/AllianceParty';
import { BaseWindow } from '#ui/views/BaseWindow';
import { pictureOf, titleOf } from './titleOf';

/** Gives a packet to the guild, and announces it in the guild's chat channel. */
export class AllianceRedbagGiveWindow extends BaseWindow<GiveFields> {
  /**
   * Assigned by updateAll, not by the constructor; the button works on whichever packet was shown
   * last.
   */
  private packet!: SGuildRedBagSimple;

  constructor() {
    super(PackNameEnum.AllianceParty, 'AllianceRedbagGiveWindow');
  }
  override initOptUI(): void {
    this.view.loader_bg.url = pictureOf('giveBg.png');
    this.view.btn_give.onClick(this, () => {
      // Copied out before the request, since the callback must announce this packet even if
      // updateAll has stored another one by then.
      const { id, taskId } = this.packet;
      GameProxy.allianceParty.giveRedBag(id, () => {
        notices.roll(Lang.get('红包发放成功'));
        // The title travels as finished text beside the id. With id 7 and the title "Boss", value
        // becomes {"id":7,"title":"Boss"}, and the chat gets a JSON array with this one entry.
        const entry = { str: ' ', type: 'ALLIANCEREDBAG', value: { id, title: titleOf(taskId) } };
        ChatUtils.sendMsg(ChatChannel.Guild, ' ', JSON.stringify([entry]));
        Dispatcher.event(NetEventName.GuildRedBagGiveSuc);
      });
      // Closes without waiting for the answer; the notice, the chat message and the event follow
      // in the callback.
      this.close();
    });
  }
  override updateAll(packet: SGuildRedBagSimple): void {
    this.packet = packet;
    const { txt_title, txt_num, txt_money, loader_money } = this.view;
    txt_title.text = titleOf(packet.taskId);
    txt_num.text = String(packet.totalCount);
    txt_money.text = StringUtil.formatNumber3(packet.totalPropCount);
    loader_money.url = new ItemData(packet.propId).getIconRes();
  }
}

/** Offers a new packet without the player having opened the guild's screen. */
export class AllianceRedbagOpenWindow extends BaseWindow<OpenFields> {
  private packet!: SGuildRedBagDetail;

  constructor() {
    super(PackNameEnum.AllianceParty, 'AllianceRedbagOpenWindow');
  }
  override initOptUI(): void {
    this.view.loader_bg.url = pictureOf('giveBg.png');
    this.view.btn_redbag.onClick(this, () => {
      // Closing first does no harm to the next line: this class leaves the packet field set.
      this.close();
      GameProxy.allianceParty.getRedBag(this.packet.id);
    });
  }
  override updateAll(packet: SGuildRedBagDetail): void {
    this.packet = packet;
    const { txt_title, txt_name, txt_totalAmount, loader_itemIcon } = this.view;
    txt_title.text = titleOf(packet.taskId);
    txt_name.text = packet.ownerName.name + Lang.get('的红包');
    txt_totalAmount.text = String(packet.totalPropCount);
    loader_itemIcon.url = new ItemData(packet.propId).getIconRes();
  }
}
