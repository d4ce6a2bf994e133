/*
 * Shows the four pieces of god equipment on a hero, each with its quarter of the suit picture, and
 * opens the windows around them. The panel keeps the hero it was last given, and pack events make
 * it fetch that hero again and redraw. A second window adds up the attributes of all worn pieces.
 * Small row classes draw the picture quarters and the list of suits.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { AttrInfo } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { HeroGodEquipUtil, type SuitBonus } from '#rules/heroes/HeroGodEquipUtil';
import { ToolTipTypeEnum } from '#rules/items/ItemUtil';
import type {
  HeroGodEquipAllAttrWindow as AttrFields,
  HeroGodEquipPanel as Fields,
  HeroGodEquipMaskCell as MaskFields,
  HeroGodEquipSuitItem as SuitFields,
} from '#ui/fields/Hero';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';
import type { HeroGodEquipItem } from '#widgets/cells/godCells';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { ToolTipManager, ToolTipSouceEnum } from '#widgets/tooltips/ToolTipManager';

/** A quarter of the suit's picture. */
export class HeroGodEquipMaskCell extends ListRenderer<unknown, MaskFields> {
  /**
   * An empty address clears the picture, which the panel uses for a slot without a piece.
   */
  set load(url: string) {
    this.view.loader_icon.url = url;
  }
  /**
   * Counts from 0, unlike the slots, which count from 1.
   */
  set maskIndex(quarter: number) {
    this.view.c_mask.selectedIndex = quarter;
  }
}
/** A complete suit, in the list of suits. */
export class HeroGodEquipSuitItem extends ListRenderer<SuitBonus, SuitFields> {
  override setData(bonus: SuitBonus): void {
    super.setData(bonus);
    const [suit, star, column] = bonus;
    this.view.loader_icon.url = URLManager.getCommonRes(`god_suit_${suit}`);
    // Column 3 stands for two pieces, any other for four. A bonus with star 5 and column 3
    // therefore reads 5星套装(2件套) after the suit's name.
    this.view.txt_name.text =
      HeroGodEquipUtil.nameOf(suit) + Lang.get('{0}星套装({1}件套)', star, column === 3 ? 2 : 4);
  }
}

/** The four pieces of god equipment, with buttons to get and improve them. */
export class HeroGodEquipPanel extends BaseTabView<Fields> {
  /**
   * Set by updateAll, so buttons and event handlers rely on one draw having happened before.
   */
  private role!: TPlayerRole;

  private get cells(): HeroGodEquipItem[] {
    const { item_1, item_2, item_3, item_4 } = this.view;
    return [item_1, item_2, item_3, item_4];
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('suit_bg.png', 'loader_bg', PackNameEnum.Hero);
    this.cells.forEach((cell, i) => {
      // The cell has to know its slot number, which is its index plus one.
      cell.type = i + 1;
      cell.onClick(this, () => this.clickEquipItem(cell, i + 1));
    });
    // Returns a handler that reads the role at the press, not when the panel is built. No hero is
    // known yet at that time.
    const open = (panel: PanelType.HeroGodEquipSlotWindow | PanelType.HeroGodEquipAllAttrWindow) => (): void =>
      ViewManager.showView(ModuleType.Hero, panel, { role: this.role });
    view.btn_slot.onClick(this, open(PanelType.HeroGodEquipSlotWindow));
    view.btn_all.onClick(this, open(PanelType.HeroGodEquipAllAttrWindow));
    view.btn_pic.onClick(this, () => ViewManager.showView(ModuleType.Hero, PanelType.HeroGodEquipPicWindow));
    view.btn_shop.onClick(this, () => ViewManager.showView(ModuleType.Shop, PanelType.ShopGodEquipWindow));
    view.btn_qidao.onClick(this, () => ViewManager.showView(ModuleType.TianJie, PanelType.TianJiePrayerWindow));
    view.btn_copy.onClick(this, () => ViewManager.showView(ModuleType.TianJie));
    view.btn_help.onClick(this, () => openHelp(ModuleType.Hero, PanelType.HeroGodEquip));
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroGodEquipSuccess, this, this.updateByRoleId);
    this.addAutoNetEvent(NetEventName.PackHeroGodEquipUpdate, this, this.updateByRoleId);
    // the buttons beside the pieces lead to new ones
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.updateByRoleId);
  }
  private updateByRoleId(): void {
    // Takes the newest row of the hero; if the cache has it no more, the old row is drawn again.
    this.updateAll({ role: Cache.player.getRole(this.role.roleId) ?? this.role });
    // Goes out after the redraw. It is another event than those this panel listens to, so it
    // doesn't set off a further round.
    Dispatcher.event(NetEventName.PackHeroGodEquipNotiUpdate);
  }
  override updateAll({ role }: { role: TPlayerRole }): void {
    this.role = role;
    const { view } = this;
    const worn = HeroGodEquipUtil.wornBy(role.roleId);
    const better = Cache.hero.getBestGodEquips(role.roleId);
    // These two arrays follow the order of the cells, so one index serves the cell, the quarter
    // and the name.
    const quarters = [view.cell_1, view.cell_2, view.cell_3, view.cell_4];
    const names = [view.txt_name_1, view.txt_name_2, view.txt_name_3, view.txt_name_4];
    this.cells.forEach((cell, i) => {
      const piece = worn.get(i + 1);
      const quarter = quarters[i]!;
      cell.itemData = piece;
      // Each slot draws its quarter from the suit of its own piece, so mixed suits give a mixed
      // picture.
      quarter.visible = !!piece;
      quarter.maskIndex = i;
      quarter.load = piece ? URLManager.getImgUrl(`suit_pan_${piece.suit}.png`, PackNameEnum.Hero) : '';
      names[i]!.text = piece?.name ?? '';
      RedTipUtil.setCompRedTip(cell, better.has(i + 1));
    });
  }
  private clickEquipItem(cell: HeroGodEquipItem, type: number): void {
    const { role } = this;
    const data = cell.itemData;
    // An empty slot goes straight to the choice of pieces, a filled one to its tool-tip.
    if (!data) ViewManager.showView(ModuleType.Hero, PanelType.HeroGodEquipReplaceWindow, { role, type });
    else {
      // The tool-tip receives this list by position, so the order of its entries matters.
      const extData = [role, type, true, true];
      ToolTipManager.show({ type: ToolTipTypeEnum.GodEquip, data, source: ToolTipSouceEnum.Role, extData });
    }
  }
}

/** The sum of all attributes from god equipment. */
export class HeroGodEquipAllAttrWindow extends BaseWindow<AttrFields> {
  constructor() {
    super(PackNameEnum.Hero, 'HeroGodEquipAllAttrWindow');
  }
  override updateAll({ role }: { role: TPlayerRole }): void {
    this.role = role;
    // Copies the entries into an array and sorts them by attribute number, so [5, 10] and [1, 300]
    // are listed with attribute 1 first.
    const totals = [...HeroGodEquipUtil.getAll(role.roleId)].sort(([a], [b]) => a - b);
    const infos = totals.map(([type, value]) => new AttrInfo(0, type, value));
    this.view.list_attribute.data = infos;
    // The power is worked out from the same infos that the list shows, so the two can't drift
    // apart.
    this.view.txt_combat.text = String(AttrUtil.getFight2(infos));
  }
}
