/*
 * Supplies the parts of the test panel that search items, make test payments and raise a test
 * event with a typed number. Each part wires its own controls when it is initialised and shares no
 * state with the others. Two of them close the whole panel: a press on an item, and the button
 * that leads to the hero figures.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetProxy } from '#protocol/NetProxy';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemData } from '#rules/items/ItemData';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import type {
  TestFeedback as FeedbackFields,
  TestBaseItem as ItemFields,
  TestPack as PackFields,
  TestPlayer as PlayerFields,
} from '#ui/fields/Test';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';

/**
 * Adds the test event to the dispatcher's typed events, so raising it with a number compiles; it
 * has no effect at run time.
 */
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.Test]: [id?: number];
  }
}

export class TestBaseItem extends ListRenderer<ItemData, ItemFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    this.view.baseItem.itemData = item;
    this.view.txt_name.text = item.getName(true);
  }
}

/** Finds items by a part of their name; a press on one gives it to the player. */
export class TestPack extends BaseComponent<PackFields> {
  override initOptUI(): void {
    const { list_item: list, input_name: input } = this.view;
    const search = (): void => {
      // Reversed, so the last matches of the table's search come first.
      const items = ItemConfig.getItemsByName(input.text).toReversed();
      list.setVirtualData(items.map(({ id }) => new ItemData(id)));
    };
    list.on('clickItem', this, () => ViewManager.hideView(ModuleType.Test));
    input.on('input', this, search);
    input.on('focusIn', this, search);
    // reading all items takes as long as opening the panel
    timer.frameOnce(1, this, search);
  }
}

/** Test payments: products are given without paying. */
export class TestPlayer extends BaseComponent<PlayerFields> {
  override initOptUI(): void {
    const { combo_recharge_type: types, input_num: input, btn_recharge: pay, btn_hero } = this.view;
    // A numeric enum also holds entries from number back to name. For { A: 1, 1: 'A' } the filter
    // leaves just A with 1, so each type appears once.
    const kinds = Object.entries(PayType).filter(([, value]) => typeof value === 'number');
    types.items = kinds.map(([name]) => name);
    // The combo box gets its values as strings, and the payment below turns the chosen one back
    // into a number.
    types.values = kinds.map(([, value]) => String(value));
    types.selectedIndex = 0;
    // the panel lies above all windows
    btn_hero.onClick(this, () => {
      ViewManager.hideView(ModuleType.Test);
      ViewManager.showView(ModuleType.Test, PanelType.TestHeroSKWindow);
    });
    pay.onClick(this, () => {
      const amount = Number(input.text);
      // Stops on an empty field, on 0 and on text that is no number.
      if (!amount) return;
      // Looks for a diamond product of exactly this amount; without one the product id is 0 and
      // the payment goes on.
      const productId = RechargeConfig.getCfgByTypeAndRecharge(RechargeRewardType.diamonds, amount)?.id ?? 0;
      // The server command sits in the callback, so it is sent when prepareRecharge calls back,
      // not at the press itself. Its two null handlers mean that no notice about the result is
      // shown here.
      GameProxy.recharge.prepareRecharge(Number(types.value), amount, 0, productId, () =>
        NetProxy.test.async_test(this, null, null, 'unknow_recharge', JSON.stringify({ recharege: amount })),
      );
    });
  }
}

export class TestFeedback extends BaseComponent<FeedbackFields> {
  override initOptUI(): void {
    // An empty field is raised as 0, not as a missing id.
    this.view.btn_send.onClick(this, () => Dispatcher.raise(LocalEventName.Test, Number(this.view.input_id.text)));
  }
}
