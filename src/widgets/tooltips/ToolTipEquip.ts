/*
 * Shows a piece of equipment with its attributes, its suit and the buttons that fit the place it
 * was opened from. The request supplies the piece, and in extData the hero wearing it, if there is
 * one. That hero is passed on to the suit list, where steps reached by the worn pieces are
 * coloured, and is needed again when a button takes off or replaces the piece.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { EquipSuitRow } from '#core/tables/t_equip_suit';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import type { TPlayerRole } from '#protocol/playerrows';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { suitSteps } from '#rules/heroes/equipSuits';
import { ItemConfig } from '#rules/items/ItemConfig';
import type { ItemData } from '#rules/items/ItemData';
import type {
  ToolTipEquip as Fields,
  ToolTipEquipSuit as SuitFields,
  ToolTipEquipSuitItem as SuitItemFields,
} from '#ui/fields/Common';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { typeNameOf } from './kindNames';
import { ToolTipBase } from './ToolTipBase';
import { type ToolTipData, ToolTipManager, ToolTipSouceEnum } from './ToolTipManager';
import { ToolTipOptEnum, type ToolTipOptItem } from './ToolTipOptItem';

const HEADING = 40;
const ROW = 78;

/** One step of a suit: how many pieces it needs and what they give. */
export class ToolTipEquipSuitItem extends ListRenderer<EquipSuitRow, SuitItemFields> {
  override initOptUI(): void {
    this.view.txtLinkBtn.onClick(this, () => {
      ModuleUtil.goTo(ModuleType.Forge, PanelType.ForgeEquip);
      ToolTipManager.hide();
    });
  }
  /**
   * The role is what updateSuits puts into the list's extData. Without it no piece counts as worn.
   */
  override setData(row: EquipSuitRow, _index?: number, _length?: number, role?: TPlayerRole): void {
    super.setData(row);
    const { txt_attr, txt_activeNum } = this.view;
    // A step shows only its first attribute; with none the text is left empty.
    const [first] = AttrUtil.parseByAttributes(row.attributes);
    const worn = role && Cache.pack.getPackRoleCache(role.roleId)?.getEquips().values();
    // The comparison is by identity, so suitSteps has to return the very row objects that the list
    // was given, not copies.
    const isActive = suitSteps([...(worn ?? [])]).includes(row);
    txt_attr.text = first ? `${first.name}：${first.attrValue}` : '';
    txt_activeNum.text = Lang.get('{0}件套', row.count);
    txt_attr.color = isActive ? Color.Green : Color.Black;
    txt_activeNum.color = isActive ? Color.Green : Color.Red;
  }
}
export class ToolTipEquipSuit extends BaseComponent<SuitFields> {
  updateSuits(role: TPlayerRole | undefined, suits: readonly EquipSuitRow[]): void {
    this.view.list_item.extData = role;
    this.view.list_item.data = suits;
    // The height follows the number of steps: three steps give 40 + 3 * 78 = 274. The enclosing
    // window is fitted afterwards, so it takes this height into account.
    this.height = HEADING + suits.length * ROW;
  }
}

/** About common equipment. */
export class ToolTipEquip extends ToolTipBase<Fields> {
  private item!: ItemData;

  constructor() {
    super('ToolTipEquip');
  }
  override initOptUI(): void {
    super.initOptUI();
    this.view.baseItem.touchable = false;
    this.view.list_btn.on('clickItem', this, this.clickBtn);
  }

  override setToolTipData({ data, extData, source, showRed }: ToolTipData): void {
    const item = data as ItemData;
    const { view } = this;
    this.item = item;
    this.role = extData as TPlayerRole | undefined;
    view.loader_color.url = item.getTipColorRes();
    view.txt_name.text = item.name;
    view.txt_type.text = typeNameOf(item);
    view.txt_fight.text = String(AttrUtil.getFight(item.attributes));
    this.fill(view.list_base, AttrUtil.parseByAttributes(item.attributes));
    view.c_suit.selectedIndex = item.suit > 0 ? 1 : 0;
    // Skipped for a piece without a suit, whose block is switched by the controller above; the
    // rows of an earlier piece may then remain in it.
    if (item.suit > 0) view.equipSuit.updateSuits(this.role, ItemConfig.getSuits(item.suit));
    view.list_btn.extData = showRed;
    this.updateBtns(source);
    view.baseItem.itemData = item;
  }
  /**
   * A piece in the pack can be sold or put on, one on a hero taken off or replaced. Opened from
   * elsewhere it gets an empty list, which is hidden.
   */
  private updateBtns(source?: ToolTipSouceEnum): void {
    const { list_btn } = this.view;
    const options =
      source === ToolTipSouceEnum.Pack
        ? [ToolTipOptEnum.Sell, ToolTipOptEnum.Dress]
        : source === ToolTipSouceEnum.Role
          ? [ToolTipOptEnum.Undress, ToolTipOptEnum.Replace]
          : [];
    list_btn.data = options;
    list_btn.visible = options.length > 0;
  }

  private clickBtn({ itemIndex }: ToolTipOptItem): void {
    const { item, role } = this;
    // The pressed position is looked up in the list's own data, so the order chosen in updateBtns
    // decides the meaning: from the pack, 0 is Sell and 1 is Dress.
    switch ((this.view.list_btn.data as ToolTipOptEnum[])[itemIndex]) {
      case ToolTipOptEnum.Sell:
        ViewManager.showView(ModuleType.Pack, PanelType.PackSellWindow, item);
        break;
      case ToolTipOptEnum.Dress:
        ViewManager.showView(ModuleType.Player, PanelType.PlayerHero);
        break;
      case ToolTipOptEnum.Undress:
        // The key is the slot, which is the piece's subtype, and 0 in place of a piece empties it.
        if (role) GameProxy.player.equip(role.roleId, { [item.subtype]: 0 });
        break;
      case ToolTipOptEnum.Replace:
        // This leaves only the switch; the tool-tip still closes below.
        if (!role) break;
        ViewManager.showView(ModuleType.Hero, PanelType.HeroEquipReplaceWindow, {
          role,
          equipType: item.subtype,
          itemData: item,
        });
        break;
    }
    ToolTipManager.hide();
  }
}
