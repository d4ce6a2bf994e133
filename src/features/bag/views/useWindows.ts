/*
 * Uses items from the pack: part of a stack, fragments turned into heroes, or a gift of which the
 * player picks one content. Each window receives its item in updateAll, fills the view from it and
 * keeps it for the button. The first two windows close as soon as they have passed the request on,
 * while the gift window closes in the callback of its request.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { HeroMoNengUtil } from '#rules/heroes/HeroMoNengUtil';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import type {
  PackCompoundWindow as CompoundFields,
  PackOptionalGiftWindow as GiftFields,
  PackOptionalItem as GiftItemFields,
  PackUseWindow as UseFields,
} from '#ui/fields/Pack';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { NumberInput } from '#widgets/bars/NumberInput';
import { ToolTipSouceEnum } from '#widgets/tooltips/ToolTipManager';
import { useProp } from '../useProp';

interface Shown {
  item: ItemData;
}

/** How many of a stack to use. */
export class PackUseWindow extends BaseWindow<UseFields> {
  private item!: ItemData;
  private get input(): NumberInput {
    return this.view.numberInput;
  }
  constructor() {
    super(PackNameEnum.Pack, 'PackUseWindow');
  }
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, () => {
      useProp(this.item, this.input.value);
      this.close();
    });
  }
  override updateAll({ item }: Shown): void {
    this.item = item;
    this.view.baseItem.itemData = item;
    this.input.max = item.itemAmount;
    // The whole stack is offered at first.
    this.input.value = item.itemAmount;
  }
}

/** How many heroes to make out of fragments. */
export class PackCompoundWindow extends BaseWindow<CompoundFields> {
  private item!: ItemData;
  private get input(): NumberInput {
    return this.view.numberInput;
  }
  constructor() {
    super(PackNameEnum.Pack, 'PackCompoundWindow');
  }
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, () => {
      // If the check for one more hero fails, nothing is sent and the window stays open.
      if (!HeroUtil.checkAndShowBagExtend(1)) return;
      const { item, input } = this;
      // The player chooses heroes but the request counts fragments: 2 heroes at 50 each send 100.
      GameProxy.pack.use(item.bagType, item.uid, input.value * item.effectEx);
      this.close();
    });
  }
  override updateAll({ item }: Shown): void {
    const { view } = this;
    const { leftHeroBagSize } = Cache.player;
    this.item = item;
    view.baseItem.itemData = item;
    view.txt_name.text = item.getName(true);
    view.txt_leftNum.text = Lang.get('剩余位置：{0}', Math.max(0, leftHeroBagSize));
    // Both the fragments and the free places limit the number: 130 fragments at 50 each make 2
    // heroes, but only 1 if one place is left. It never drops below 1, even with no place free;
    // the check behind the button then decides.
    const count = Math.max(1, Math.min(Math.floor(item.itemAmount / item.effectEx), leftHeroBagSize));
    this.input.max = count;
    this.input.value = count;
  }
}

interface Gift {
  item: ItemData;
  /**
   * Tells the server which content was picked. It is 0 when the configuration gives no place, and
   * confirm refuses that like no choice at all.
   */
  position: number;
}

export class PackOptionalItem extends ListRenderer<Gift, GiftItemFields> {
  override setData(gift: Gift): void {
    super.setData(gift);
    const cell = this.view.baseItem;
    cell.toolTipSource = ToolTipSouceEnum.Pack;
    cell.enableToolTip = false;
    cell.itemData = gift.item;
    this.view.txt_name.text = gift.item.getName(true);
  }
}

/** One of the gifts among which the player chooses. */
export class PackOptionalGiftWindow extends BaseWindow<GiftFields> {
  private item!: ItemData;
  private chosen?: Gift;
  constructor() {
    super(PackNameEnum.Pack, 'PackOptionalGiftWindow');
  }
  override initOptUI(): void {
    const { list_item: list, btn_ok, btn_cancel } = this.view;
    list.on('clickItem', this, () => {
      this.chosen = list.selectedData as Gift;
      this.showUse();
    });
    btn_ok.onClick(this, this.confirm);
    btn_cancel.onClick(this, () => this.close());
  }
  override updateAll({ item }: Shown): void {
    // An item without configuration simply gives an empty list.
    const choices = ItemConfig.getCfg(item.id)?.contentsList ?? [];
    this.item = item;
    // The choice and the list's selection are cleared together; otherwise a gift picked at an
    // earlier showing could be confirmed for this item.
    this.chosen = undefined;
    this.view.list_item.selectedIndex = -1;
    this.view.list_item.data = choices.map(
      ({ id, count = 1, place = 0 }): Gift => ({ item: new ItemData(id, count), position: place }),
    );
    this.view.list_item.scrollToView(0);
    this.showUse();
  }
  /** What the chosen one is good for: many look alike, and long names are cut off. */
  private showUse(): void {
    // With nothing chosen there is no description either, and the text asks the player to choose.
    // An empty desc is shown as it is, since only a missing one is replaced.
    const { item } = this.chosen ?? {};
    const use = ItemUtil.isMoNengEquip(item) ? HeroMoNengUtil.ownerText(item!) : item?.desc;
    this.view.txt_hint.text = use ?? Lang.get('请选择一件想要的奖励');
  }
  private confirm(): void {
    // Both are held here, so the request names the gift that the question was about, even if the
    // window's choice changes before the answer.
    const { chosen, item } = this;
    if (!chosen?.position) {
      notices.roll(Lang.get('请先选择一种物品'));
      return;
    }
    // A spare item changes only the question; the player may still take it.
    const isSpare = Cache.machineStory.isSpare(chosen.item);
    ask(
      Lang.get(isSpare ? '你已经用不上{0}，仍要领取吗？' : '是否确认领取{0}', chosen.item.getName(true)),
      () => GameProxy.pack.use(item.bagType, item.uid, 1, chosen.position, () => this.close()),
      { yesLabel: Lang.get('领取') },
    );
  }
}
