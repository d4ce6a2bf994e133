/*
 * Draws both packet tabs, the guild's and the player's own, through one shared list class. A tab
 * first shows what the cache holds, then asks the server for fresh lists and redraws when
 * GuildUpdateRedbag arrives. The packet's status decides both the look of a row and what a click
 * does: a notice, the give window, a grab or the details. Subclasses choose the cache list, and
 * the join tab also scrolls to the top.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SGuildRedBagSimple } from '#protocol/guild';
import { PacketStatus } from '#rules/guild/PacketStatus';
import { ItemData } from '#rules/items/ItemData';
import type { AllianceRedbagItem as ItemFields, JoinView } from '#ui/fields/AllianceParty';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { pictureOf, titleOf } from './titleOf';

/**
 * Button page for each packet status. A status that isn't listed falls back to 'closed' in
 * setData, matching the click handler, which shows details for it.
 */
const PAGES: Record<number, string> = {
  [PacketStatus.Unearned]: 'locked',
  [PacketStatus.Own]: 'give',
  [PacketStatus.Open]: 'grab',
  [PacketStatus.Closed]: 'closed',
};
/**
 * Up to this many packets use the 'few' layout: 3 is few, 4 is many.
 */
const FEW = 3;

export class AllianceRedbagItem extends ListRenderer<SGuildRedBagSimple, ItemFields> {
  override initOptUI(): void {
    this.view.loader_bg.url = pictureOf('giveBg.png');
    this.view.btn_redbag.onClick(this, this.open);
  }
  override setData(packet: SGuildRedBagSimple): void {
    super.setData(packet);
    if (!packet) return;
    const { view } = this;
    view.txt_name.text = packet.ownerName;
    view.txt_title.text = titleOf(packet.taskId);
    view.loader_money.url = new ItemData(packet.propId).getIconRes();
    view.txt_money.text = StringUtil.formatNumber3(packet.totalPropCount);
    view.btn_redbag.c_state.selectedPage = PAGES[packet.status] ?? 'closed';
  }
  /**
   * Reads the packet on click, so the row acts on its latest data. A status other than the three
   * tested, closed included, ends in the details.
   */
  private open(): void {
    const packet = this.getData()!;
    const { allianceParty } = GameProxy;
    if (packet.status === PacketStatus.Unearned) notices.roll(Lang.get('该红包暂未发放'));
    else if (packet.status === PacketStatus.Own)
      ViewManager.showView(ModuleType.AllianceParty, PanelType.AlliancePartyGiveRedBag, packet);
    else if (packet.status === PacketStatus.Open) allianceParty.getRedBag(packet.id);
    else allianceParty.showDetails(packet.id);
  }
}

/** Order of the list: packets that can be grabbed first, closed ones last. */
const placeOf = ({ status }: SGuildRedBagSimple): number =>
  status === PacketStatus.Open ? 0 : status === PacketStatus.Closed ? 2 : 1;

abstract class PacketList extends BaseTabView<JoinView> {
  /**
   * Read anew on every redraw, because a fetch replaces the cached array and a stored reference
   * would go stale.
   */
  protected abstract get packets(): readonly SGuildRedBagSimple[];

  constructor() {
    super(PackNameEnum.AllianceParty);
  }
  override addListenerOnShow(): void {
    // Calls list and not updateAll: updateAll fetches, the fetch fires this event, and the two
    // would keep each other going.
    this.addAutoNetEvent(NetEventName.GuildUpdateRedbag, this, this.list);
  }
  override updateAll(): void {
    // Drawing before the fetch means the tab isn't blank while the answer is on its way.
    this.list();
    GameProxy.allianceParty.refresh();
  }
  protected list(): void {
    const { list_packets, c_less } = this.view;
    const { packets } = this;
    c_less.selectedPage = packets.length <= FEW ? 'few' : 'many';
    // The sort is stable, so packets of the same rank keep their order: closed, own, open becomes
    // open, own, closed. It must stay a copy, as getNewRedBagId depends on the order in the cache.
    list_packets.setVirtualData(packets.toSorted((a, b) => placeOf(a) - placeOf(b)));
  }
}
/** Packets that others have given. */
export class AlliancePartyJoinView extends PacketList {
  protected get packets(): readonly SGuildRedBagSimple[] {
    return Cache.allianceParty.guildRedBag;
  }
  /** Scrolls to the next packet that can be grabbed. */
  protected override list(): void {
    super.list();
    // Grabbable packets are sorted to the front, so index 0 is the next one if there is any. An
    // empty list has no row to scroll to.
    if (this.packets.length) this.view.list_packets.scrollToView(0);
  }
}
/** Packets that the player may give. */
export class AlliancePartyHolderView extends PacketList {
  /**
   * Uses the shared list without scrolling, so a redraw here doesn't ask the list to jump to the
   * top.
   */
  protected get packets(): readonly SGuildRedBagSimple[] {
    return Cache.allianceParty.myRedBag;
  }
}
