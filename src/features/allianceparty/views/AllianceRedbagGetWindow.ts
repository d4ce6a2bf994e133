/*
 * Shows one packet's details: its owner, what the player got, how much has been taken and a
 * ranking of the shares. The window gets the full packet as its opening data and doesn't read the
 * cache. It sorts the shares and gives them to the list, whose rows derive rank and stripe from
 * their position. When it closes away from the guild and chat screens, it asks the proxy to offer
 * another packet.
 */
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import type { SGuildRedBagDetail, SGuildRedBagGetter } from '#protocol/guild';
import { AlliancePartyUtil } from '#rules/guild/AlliancePartyUtil';
import { ItemData } from '#rules/items/ItemData';
import type {
  AllianceRedbagGetWindow as Fields,
  AllianceDetailRedbagItem as RowFields,
} from '#ui/fields/AllianceParty';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { pictureOf, titleOf } from './titleOf';

const { formatNumber3 } = StringUtil;

/** A player and the share they got. The list hands the item on. */
export class AllianceDetailRedbagItem extends ListRenderer<SGuildRedBagGetter, RowFields> {
  override setData(share: SGuildRedBagGetter, index = 0, _length?: number, itemId?: unknown): void {
    super.setData(share);
    // The list may pass no share, and then the row keeps its former content.
    if (!share) return;
    const { view } = this;
    // Stripes count rows from 1, so index 0 is 'odd' and index 1 is 'even'.
    view.c_getiao.selectedPage = index % 2 ? 'even' : 'odd';
    // The first row is the best only because the window sorts the shares before setting the list.
    view.c_rank.selectedPage = index ? 'other' : 'best';
    view.txt_rank.text = String(index + 1);
    view.txt_name.text = share.player.name;
    view.playerAvatarItem.look = share.player.dressShows;
    view.loader_money.url = new ItemData(Number(itemId)).getIconRes();
    view.txt_num.text = formatNumber3(share.getPropCount);
  }
}

export class AllianceRedbagGetWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.AllianceParty, 'AllianceRedbagGetWindow');
  }
  override initOptUI(): void {
    this.view.loader_bg.url = pictureOf('detailBg.png');
  }
  override updateAll(packet: SGuildRedBagDetail): void {
    const { view } = this;
    const { getter, ownerName, propId } = packet;
    // A negative result is treated as no share of one's own: the money icon is hidden and the text
    // says so. Zero still counts as a share.
    const own = AlliancePartyUtil.isIGet(getter);
    view.txt_title.text = titleOf(packet.taskId);
    view.txt_name.text = ownerName.name + Lang.get('的红包');
    view.playerAvatarItem.look = ownerName.dressShows;
    view.loader_money.url = new ItemData(propId).getIconRes();
    view.loader_money.visible = own >= 0;
    view.txt_totalManey.text = own >= 0 ? String(own) : Lang.get('未领取');
    view.txt_getState.text = Lang.get(
      '已领{0}/{1}个,共{2}/{3}',
      packet.hasGetCount,
      packet.totalCount,
      formatNumber3(packet.hasGetPropCount),
      formatNumber3(packet.totalPropCount),
    );
    // Has to be set before the data, since the rows use it to pick their money icon.
    view.list_rank.extData = propId;
    // Largest share first. toSorted works on a copy, so the packet keeps the order it came in.
    view.list_rank.setVirtualData(getter.toSorted((a, b) => b.getPropCount - a.getPropCount));
    if (getter.length) view.list_rank.scrollToView(0);
  }
  /** Outside the guild's own screens the next packet opens by itself. */
  override onHide(): void {
    super.onHide();
    // Chat counts as home as well, so closing the details there offers nothing further.
    const isAtHome = [ModuleType.AllianceParty, ModuleType.Chat].some((module) => ViewManager.isShow(module));
    if (!isAtHome) GameProxy.allianceParty.offerNewest();
  }
}
