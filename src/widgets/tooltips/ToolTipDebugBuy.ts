import { NetProxy } from '#protocol/NetProxy';
import type { ItemData } from '#rules/items/ItemData';
import { TestOptType } from '#rules/player/RoleCache';
import type { ToolTipDebugBuy as Fields } from '#ui/fields/Common';
import { BaseComponent } from '#ui/parts/BaseComponent';

const MOST = 99;

/** Gives developers as many of an item as they like; the server decides whether the account may. */
export class ToolTipDebugBuy extends BaseComponent<Fields> {
  /** After the button has been pressed. */
  done?: () => void;
  private item = 0;

  override initOptUI(): void {
    this.view.btn_buyDebug.onClick(this, () => {
      const itemNum = Number(this.view.txt_buyNum.text);
      if (itemNum > 0)
        NetProxy.test.async_test(this, null, null, TestOptType.AddItem, JSON.stringify({ itemId: this.item, itemNum }));
      this.done?.();
    });
  }
  update(item: ItemData): void {
    this.item = item.id;
    this.view.txt_code.text = String(item.id);
    this.view.txt_buyNum.text = String(Math.min(MOST, item.overlay));
  }
}
