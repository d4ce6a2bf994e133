/*
 * Lets the player look through faces, frames, titles, medals and backgrounds, and wear or unlock
 * them. A tab leads to showType, which hands medals to their own panel and fills the common list
 * for the other types. A click on an item goes through clickItem, and the button through
 * clickMain, which picks the request, the hint or the jump to a source. `type` holds the open tab,
 * and nearly every step depends on it. Changes come back as events, after which the view is built
 * again from Cache.playerZone.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { type DressShowRow, dressShowTable } from '#core/tables/t_dress_show';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { ItemConfig } from '#rules/items/ItemConfig';
import { DressType } from '#rules/player/DressType';
import type { PlayerZoneDressUpWindow as Fields } from '#ui/fields/PlayerZone';
import type { GComponent } from '#ui/parts/GComponent';
import { ListAnimation } from '#ui/parts/GList';
import { ViewManager } from '#ui/ViewManager';
import { Animate } from '#ui/views/BaseGUIView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import type { PlayerZoneMedalPanel } from './PlayerZoneMedalPanel';

const { Avatar, Frame, Title, Medal, Background } = DressType;
/**
 * The order here is the order of the tabs, and the click handler and markTabs both find a type by
 * its index. The last entry names the list item in the PlayerZone package; showType returns before
 * it would need one for medals.
 */
const TABS: readonly [type: DressType, name: string, item: string][] = [
  [Avatar, '头像', 'PlayerZoneAvatarItem'],
  [Frame, '头像框', 'PlayerZoneAvatarBoxItem'],
  [Title, '称号', 'PlayerZoneTitleItem'],
  [Medal, '勋章', ''],
  [Background, '背景', 'PlayerZoneBgItem'],
];

/** Everything that players can wear: faces, frames, titles and companions, with how to get them. */
export class PlayerZoneDressUpWindow extends BaseWindow<Fields> {
  private type = Avatar;
  /** Lists that have been shown since the window opened: each one slides in only once. */
  private readonly flown = new Set<DressType>();
  /**
   * Index of the last chosen item that the player owns, or 0 after a change of tab. clickItem goes
   * back to it when a choice is refused.
   */
  private lastIndex = 0;

  constructor() {
    super(PackNameEnum.PlayerZone, 'PlayerZoneDressUpWindow');
    this.animateType = Animate.FromLeft;
  }
  private get medalPage(): PlayerZoneMedalPanel {
    return this.view.medalPage;
  }
  override initOptUI(): void {
    const { list_tab, list_chosenTypeItems: list, btn_main } = this.view;
    list_tab.data = TABS.map(([, name]) => ({ text: Lang.get(name) }));
    list_tab.on('clickItem', this, () => this.showType(TABS[list_tab.selectedIndex]![0]));
    list.animateType = ListAnimation.ScaleIn;
    list.on('clickItem', this, this.clickItem);
    btn_main.onClick(this, this.clickMain);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.PlayerZoneChangeDressShowSuccess, this, () => {
      // Sorts the list anew, which brings the item now worn to the top and selects it. showType
      // also closes the frame preview, so for frames it has to be opened again afterwards, with
      // the new selection.
      this.showType(this.type);
      if (this.type === Frame) this.showFrame(this.view.list_chosenTypeItems.selectedData as DressShowRow);
      notices.roll(Lang.get('更换成功'));
    });
    this.addAutoLocalEvent(LocalEventName.PlayerZoneActiveDressShowSuccess, this, () => {
      this.markTabs();
      this.view.list_chosenTypeItems.redraw();
    });
    this.addAutoNetEvent(NetEventName.PlayerDressShowUpdate, this, () => {
      // The other tabs don't react to this update; they follow the two local events above.
      if (this.type === Medal) this.medalPage.updateAll();
    });
  }
  override updateAll(): void {
    this.flown.clear();
    // showType isn't called directly here: the first list depends on this change reaching the
    // clickItem handler of the tabs.
    this.view.list_tab.selectedIndex = 0;
  }

  private showType(type: DressType): void {
    const { list_chosenTypeItems: list, c_rank } = this.view;
    // Set first, because label reads the type from this field.
    this.type = type;
    this.closeFrame();
    c_rank.selectedPage = type === Medal ? 'medal' : 'otherTypes';
    this.markTabs();
    if (type === Medal) {
      this.medalPage.updateAll();
      this.medalPage.view.list_medalGroups.doAnimateShow();
      return;
    }
    // Worn items come first, then owned ones, then the rest by id. With 7 worn, 12 owned and 3
    // neither, the ranks are -2, -1 and 3, so the order is 7, 12, 3. Owned items share a rank and
    // keep the order of the table, since the sort is stable.
    const rank = (row: DressShowRow): number =>
      Cache.playerZone.isDressed(row.id) ? -2 : Cache.playerZone.isCanDress(row.id) ? -1 : row.id;
    // Each type that gets here needs at least one row that isn't hidden, because rows[0] is used
    // below without a check.
    const rows = dressShowTable.where({ type }).filter(({ hidden }) => hidden !== 1);
    const item = TABS.find(([each]) => each === type)![2];
    list.defaultItem = URLManager.getPkgResUrl(PackNameEnum.PlayerZone, item);
    // each kind has items of another size
    list.setVirtual();
    rows.sort((a, b) => rank(a) - rank(b));
    list.setVirtualData(rows);
    // it is chosen already, so nobody has to press it
    Cache.playerZone.see(rows[0]!);
    // Starts over with the new list, as an index from the former tab would point to some other
    // item.
    this.lastIndex = 0;
    list.setSelectedIndex(0);
    this.label(rows[0]!);
    list.scrollToView(0);
    if (!this.flown.has(type)) list.doAnimateShow();
    this.flown.add(type);
  }
  private markTabs(): void {
    TABS.forEach(([type], i) => {
      const tab = this.view.list_tab.getChildAt(i) as GComponent | undefined;
      RedTipUtil.setCompRedTip(tab, Cache.playerZone.checkDressShowRedTip(type));
    });
  }
  private showFrame(frame: DressShowRow): void {
    ViewManager.showView(ModuleType.PlayerZone, PanelType.PlayerZoneAvatarBoxView, frame);
  }
  private closeFrame(): void {
    ViewManager.hideView(ModuleType.PlayerZone, PanelType.PlayerZoneAvatarBoxView);
  }

  /**
   * Names what the button will do for the row. The general text is to change; a frame not yet
   * owned says activate, a title not yet owned says go and get it, and an owned title says wear as
   * long as no title is worn.
   */
  private label({ id }: DressShowRow): void {
    const { btn_main } = this.view;
    const isActive = Cache.playerZone.isCanDress(id);
    btn_main.title = Lang.get('更 换');
    if (this.type === Frame && !isActive) btn_main.title = Lang.get('激 活');
    if (this.type !== Title) return;
    if (!isActive) btn_main.title = Lang.get('前往获取');
    else if (!Cache.playerZone.getDressIdByType(Title)) btn_main.title = Lang.get('穿 戴');
  }
  private clickItem(): void {
    const { list_chosenTypeItems: list } = this.view;
    const row = list.selectedData as DressShowRow;
    const isActive = Cache.playerZone.isCanDress(row.id);
    // Marks the row as seen even if the choice is refused further down.
    Cache.playerZone.see(row);
    if (this.type === Frame) this.showFrame(row);
    // Frames and titles that aren't owned may stay selected, since the button has something to
    // offer for them, but lastIndex doesn't follow.
    if (isActive) this.lastIndex = list.selectedIndex;
    else if (this.type === Avatar || this.type === Background) {
      // items that the player doesn't have can't be chosen: shows how to get them
      this.tellWay(row);
      // Returns without a new label: the button still carries the one for the item that is
      // selected again.
      list.setSelectedIndex(this.lastIndex);
      return;
    }
    this.label(row);
  }
  private tellWay(row: DressShowRow): void {
    // A face is unlocked by its hero, so the hero is named before anything is asked about items.
    if (row.type === Avatar) notices.roll(Lang.get('获得{0}可解锁', HeroConfig.getById(row.heroId)?.name ?? ''));
    // nobody ever gets the item of what comes by a deed
    else if (row.earned) this.tellCondition(row);
    else notices.roll(Lang.get('使用{0}可解锁', ItemConfig.getCfg(row.itemId)?.name ?? ''));
  }
  private tellCondition({ condition }: DressShowRow): void {
    notices.roll(Lang.get('获得条件：') + condition);
  }

  /**
   * The order of the checks matters: what is worn only gets a notice, what is owned is put on, and
   * only then do titles and frames go their separate ways. A face or background that isn't owned
   * does nothing here.
   */
  private clickMain(): void {
    const row = this.view.list_chosenTypeItems.selectedData as DressShowRow | null;
    if (!row) return;
    if (Cache.playerZone.isDressed(row.id)) notices.roll(Lang.get('当前正在使用中'));
    else if (Cache.playerZone.isCanDress(row.id)) GameProxy.playerZone.changeDressShow(this.type, row.id);
    else if (this.type === Title) this.goToSource(row);
    else if (this.type === Frame) this.tellWay(row);
  }
  private goToSource(row: DressShowRow): void {
    // Takes the first source id that isn't 0, so [0, 31] gives 31. An item without a config or
    // without such an id ends in the notice below.
    const source = ItemConfig.getCfg(row.itemId)?.getSystemList.find(Boolean);
    if (!source) notices.roll(Lang.get('暂无获取途径'));
    // some are had by a deed that has no screen
    else if (!ItemConfig.getItemGetById(source)?.link) this.tellCondition(row);
    else ModuleUtil.gotoByGetId(source);
  }
  override onHide(): void {
    // The preview is a view of its own and wouldn't close together with this window.
    this.closeFrame();
    super.onHide();
  }
}
