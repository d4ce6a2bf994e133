/*
 * Shows the red packet screen with one tab for the guild's packets and one for the player's own.
 * The module draws the frame: pictures, grabs left today and diamonds won today. The packets
 * themselves belong to the tab views, which listen to the same GuildUpdateRedbag event and redraw
 * on their own.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { StringUtil } from '#core/values/StringUtil';
import { NetEventName } from '#net/NetEventName';
import type { Main as Fields } from '#ui/fields/AllianceParty';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule, type TabData } from '#ui/views/BaseTabModule';
import { AlliancePartyHolderView, AlliancePartyJoinView } from './PacketList';
import { pictureOf } from './titleOf';

export class AllianceTypeCell extends ListRenderer<PanelType> {
  override setData(tab: PanelType): void {
    super.setData(tab);
    // Assumes two tabs: whatever isn't the join tab gets the title of the player's own packets.
    this.title = tab === PanelType.AlliancePartyJoin ? Lang.get('联盟红包') : Lang.get('我的红包');
  }
}

/** Red packets: the guild's, and the player's own. */
export class AlliancePartyModule extends BaseTabModule<Fields> {
  /**
   * Maps each tab to the name of its component and the class that drives it.
   */
  protected override className: BaseTabModule['className'] = {
    [PanelType.AlliancePartyJoin]: ['JoinView', AlliancePartyJoinView],
    [PanelType.AlliancePartyHold]: ['HolderView', AlliancePartyHolderView],
  };

  constructor() {
    super(ModuleType.AllianceParty, PackNameEnum.AllianceParty);
  }
  override initOptUI(): void {
    super.initOptUI();
    // This picture comes from the DailyTasks package, so removing it there would affect this
    // screen.
    this.view.loader_bg.url = URLManager.getImgUrl('moduleBg.jpg', PackNameEnum.DailyTasks);
    this.view.loader_title.url = pictureOf('title.png');
    this.view.loader_banner.url = pictureOf('banner.jpg');
  }
  override getTabListDefaultItem(): string {
    return URLManager.getPkgResUrl(PackNameEnum.AllianceParty, 'AllianceTypeCell');
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.GuildUpdateRedbag, this, this.updateAll);
  }
  override updateAll(): void {
    const { oneDayCanGetCount, todayGetCount, todayGetDiamond } = Cache.allianceParty;
    // Never shows a negative number: with a limit of 20 and 21 grabs counted, 0 are left.
    const grabsLeft = Math.max(0, oneDayCanGetCount - todayGetCount);
    this.view.txt_canGetNum.text = `${Lang.get('今日可抢：')}${grabsLeft}${Lang.get('次')}`;
    this.view.txt_todayGetNum.text = StringUtil.formatNumber(todayGetDiamond);
  }
  /** Always opens on the tab with the packets of others. */
  override openTab(data: TabData | null): void {
    // A tabType in the data is kept; the join tab fills in when data is null or names no tab.
    // Spreading null is harmless and adds nothing.
    super.openTab({ ...data, tabType: data?.tabType ?? PanelType.AlliancePartyJoin });
  }
  /**
   * Leaving goes to the guild screen, whichever screen the player came from.
   */
  protected override goBack(): void {
    ViewManager.showView(ModuleType.Guild);
  }
}
