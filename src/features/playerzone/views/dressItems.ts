/*
 * Draws the list items for things a player can wear, from one row of the dress table each. The
 * base class sets the picture, the worn mark and the red dot; the subclasses call it first and
 * then add what their own layout has. Whether an item is unlocked is asked from the cache each
 * time, so an item shows a change only when setData() runs again.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import type { DressShowRow } from '#core/tables/t_dress_show';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { dressUrl } from '#rules/player/PlayerZoneCache';
import type {
  PlayerZoneAvatarItem as AvatarFields,
  PlayerZoneDressItem as Fields,
  PlayerZoneAvatarBoxItem as FrameFields,
  PlayerZoneTitleItem as TitleFields,
} from '#ui/fields/PlayerZone';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/** An item to wear: its picture, and whether it is worn. */
export class PlayerZoneDressItem<F extends object = object> extends ListRenderer<DressShowRow, Fields & F> {
  override setData(row: DressShowRow): void {
    super.setData(row);
    this.view.loader_dress.url = row ? dressUrl(row) : '';
    // Not every layout that uses this class has the controller c_use, hence the check.
    if (this.view.c_use) this.view.c_use.selectedIndex = row && Cache.playerZone.isDressed(row.id) ? 1 : 0;
    RedTipUtil.setCompRedTip(this, !!row && Cache.playerZone.checkDressShowItemRedTip(row.id));
  }
  /**
   * Reads the row stored by super.setData(), so subclasses must call that before they use it.
   * Without a row it asks for id 0.
   */
  protected get isActived(): boolean {
    return Cache.playerZone.isCanDress(this.getData()?.id ?? 0);
  }
}
export class PlayerZoneAvatarItem extends PlayerZoneDressItem<AvatarFields> {
  override setData(row: DressShowRow): void {
    super.setData(row);
    this.grayed = !this.isActived;
    this.view.c_new.selectedIndex = Cache.playerZone.checkDressShowItemRedTip(row.id) ? 1 : 0;
  }
}
export class PlayerZoneBgItem extends PlayerZoneDressItem {
  override setData(row: DressShowRow): void {
    super.setData(row);
    this.grayed = !this.isActived;
  }
}
export class PlayerZoneAvatarBoxItem extends PlayerZoneDressItem<FrameFields> {
  /** Whether a locked frame is shown grey; in previews it keeps its colours. */
  isProcessGray = true;

  override setData(row: DressShowRow): void {
    super.setData(row);
    this.title = row.name;
    // Greys the picture alone, so the name stays in colour. The flag is read here, which means it
    // must be set before the item gets its data.
    this.view.loader_dress.grayed = this.isProcessGray && !this.isActived;
  }
}
export class PlayerZoneTitleItem extends PlayerZoneDressItem<TitleFields> {
  override setData(row: DressShowRow): void {
    super.setData(row);
    const { view } = this;
    view.c_active.selectedIndex = this.isActived ? 1 : 0;
    view.txt_unlockCondition.text = Lang.get('获得条件：') + row.condition;
    view.list_attribute.data = AttrUtil.getAttrInfos(row.attributes);
  }
}
