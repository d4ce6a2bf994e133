/*
 * Shows what the player has gained as a list of cells, each of which picks one of three looks for
 * its entry. updateAll hands the gains to the list, starts its entrance and plays a sound; the
 * cells tell heroes from items in setData. When the window hides, it also hides the module of the
 * online reward.
 */
import { AudioManager } from '#core/device/AudioManager';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { timer } from '#engine/stage/Timer';
import type { TPlayerRole } from '#protocol/playerrows';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import type { PackGetItemsWindow as Fields, PackCommonItem as ItemFields } from '#ui/fields/Pack';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { enlargeFew } from '#widgets/cells/enlargeFew';
import { ToolTipManager } from '#widgets/tooltips/ToolTipManager';

type Gain = ItemData | TPlayerRole;
/**
 * These are the page numbers of c_state in the view, so their order must match it.
 */
enum Cell {
  Item,
  GodEquip,
  Hero,
}

/** Something gained: an item, or a hero. */
export class PackCommonItem extends ListRenderer<Gain, ItemFields> {
  override initOptUI(): void {
    const { godEquipItem } = this.view;
    // all other items describe themselves
    godEquipItem.on('click', this, () => godEquipItem.itemData && ToolTipManager.showByItem(godEquipItem.itemData));
  }
  override setData(gain?: Gain): void {
    super.setData(gain);
    if (!gain) return;
    const { baseItem, godEquipItem, heroItem, c_state } = this.view;
    // Heroes are known only by not being an ItemData, so an item passed as a plain object would be
    // drawn as a hero.
    if (!(gain instanceof ItemData)) {
      c_state.selectedIndex = Cell.Hero;
      heroItem.setData(gain);
    } else if (ItemUtil.isMech(gain)) {
      c_state.selectedIndex = Cell.GodEquip;
      godEquipItem.setData(gain);
    } else {
      c_state.selectedIndex = Cell.Item;
      baseItem.itemData = gain;
    }
  }
}

/** What the player has just gained. */
export class PackGetItemsWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Pack, 'PackGetItemsWindow');
  }
  override initOptUI(): void {
    this.loadBg('get_items_bg.png', 'loader_bg', PackNameEnum.Common);
    // the light breaks out when the window is there
    timer.once(100, this, () => this.ui3dEffect.addEffect3d('UI_hdwp_01', this.view.scene));
    this.closeAnywhere();
  }
  override updateAll(gains?: Gain[]): void {
    // Without gains the list keeps what it has, and no sound is played.
    if (!gains) return;
    const { list_item: list } = this.view;
    list.data = gains;
    enlargeFew(list, gains.length);
    // The kind of animation is set before the call that starts it.
    list.animateType = ListAnimation.ScaleIn;
    list.doAnimateShow();
    AudioManager.playUISound('get_reward');
  }
  override onHide(): void {
    super.onHide();
    // This happens whatever opened the window, as its origin isn't checked here.
    ViewManager.hideView(ModuleType.OnlineDiamondReward);
  }
}
