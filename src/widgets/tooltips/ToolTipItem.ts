/*
 * Shows an item with its description and the buttons that suit both the item and the place it was
 * opened from. optionsOf works out the list of options, updateBtns puts it into the button list,
 * and clickBtn finds the pressed option there by position. Using an item is not done here: it is
 * raised as an event with the item and a count, while other options open a screen.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { ItemConfig } from '#rules/items/ItemConfig';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import type { ToolTipItem as Fields } from '#ui/fields/Common';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { typeNameOf } from './kindNames';
import { ToolTipBase } from './ToolTipBase';
import { type ToolTipData, ToolTipManager, ToolTipSouceEnum } from './ToolTipManager';
import { ToolTipOptEnum, type ToolTipOptItem } from './ToolTipOptItem';

/**
 * Adds the event's arguments to the dispatcher's types, so that raising it without an item and a
 * count does not compile.
 */
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.PackUseItem]: [item: ItemData, count: number];
  }
}

/** About props, fragments, currencies and all else that has no window of its own. */
export class ToolTipItem extends ToolTipBase<Fields> {
  private item!: ItemData;

  constructor() {
    super('ToolTipItem');
  }
  override initOptUI(): void {
    super.initOptUI();
    this.view.baseItem.touchable = false;
    this.view.list_btn.on('clickItem', this, this.clickBtn);
  }

  override setToolTipData({ data, source }: ToolTipData): void {
    const item = data as ItemData;
    const { view } = this;
    this.item = item;
    // Has to follow the assignment of this.item, from which the options are worked out.
    this.updateBtns(source);
    view.loader_color.url = item.getTipColorRes();
    view.txt_name.text = item.name;
    view.txt_type.text = typeNameOf(item);
    view.txt_desc.text = item.desc;
    const icon = view.baseItem;
    icon.itemData = item;
    icon.updateNum('');
  }

  private updateBtns(source = ToolTipSouceEnum.None): void {
    const options = optionsOf(this.item, source);
    this.view.c_use.selectedIndex = options.length ? 1 : 0;
    this.view.list_btn.data = options;
  }
  private clickBtn({ itemIndex }: ToolTipOptItem): void {
    const { item } = this;
    const option = (this.view.list_btn.data as ToolTipOptEnum[])[itemIndex];
    if (option === ToolTipOptEnum.Composite) {
      const owned = Cache.pack.itemPack.getItemCountById(item.id);
      // Rounds down to whole sets: with 25 owned and 10 needed for one, 20 are used and 5 stay.
      // Owning 7 gives 0, and the player is told instead.
      const usable = owned - (owned % item.effectEx);
      if (!usable) {
        notices.roll(Lang.get('碎片不足'));
        // Returns before the hiding below, so the tool-tip stays open after this notice.
        return;
      }
      Dispatcher.raise(LocalEventName.PackUseItem, item, usable);
    } else if (option === ToolTipOptEnum.Source) ViewManager.showView(ModuleType.Common, PanelType.ItemGetWindow, item);
    else if (option === ToolTipOptEnum.Detail)
      ViewManager.showView(ModuleType.HeroIllustration, null, { hero: heroOf(item) });
    else if (ItemUtil.isCorpsItem(item)) {
      // Reached for Use on a corps item, which leads to its detail screen rather than being
      // consumed. If that module is not open yet, the tool-tip just closes.
      const corps = { groupType: item.subtype, corpsType: item.effect };
      if (ModuleUtil.isModuleOpen(ModuleType.MachineStory))
        ViewManager.showView(ModuleType.MachineStory, PanelType.MachineDetailView, corps);
    } else Dispatcher.raise(LocalEventName.PackUseItem, item, item.itemAmount);
    ToolTipManager.hide();
  }
}

/** Some fragments become any hero of a race or star. */
const heroOf = ({ id }: ItemData): HeroRow | undefined => heroTable.get(ItemConfig.heroIdOf(id));

/**
 * Cost offers only the way to get the item, and sources other than Cost and Pack offer nothing. In
 * the pack the way is offered only if the item has a uid, and it comes first.
 */
function optionsOf(item: ItemData, source: ToolTipSouceEnum): ToolTipOptEnum[] {
  const ways = item.getSystem ? [ToolTipOptEnum.Source] : [];
  if (source === ToolTipSouceEnum.Cost) return ways;
  if (source !== ToolTipSouceEnum.Pack) return [];
  const options = item.uid ? ways : [];
  // An item that cannot be used in the bag still gets Use when it jumps to a screen and a target
  // for that is configured.
  if (!ItemUtil.canUseInBag(item)) {
    const leads = ItemUtil.isJumpUseItem(item) && ItemConfig.getItemJumpByItemId(item.id);
    return leads ? [...options, ToolTipOptEnum.Use] : options;
  }
  if (!ItemUtil.isDebris(item)) return [...options, ToolTipOptEnum.Use];
  // Detail needs one definite hero. A fragment with a source, a uid and a known hero gets Source,
  // Detail and Composite; without the hero, Source and Composite.
  const detail = heroOf(item) ? [ToolTipOptEnum.Detail] : [];
  return [...options, ...detail, ToolTipOptEnum.Composite];
}
