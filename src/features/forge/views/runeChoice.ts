/*
 * Lets the player mark runes for melting and claim a gift rune. The marks live in Cache.forge: a
 * press on a list item changes them there and sends RuneSelectNumUpdata, which makes the window
 * redraw its count. Closing the window sends RuneItemSelectFinish, on which the melting panel
 * reads the choice. The gift window stands apart and builds its text and button state from
 * configuration and the cache.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemData } from '#rules/items/ItemData';
import { ItemType, RUNE } from '#rules/items/ItemType';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RuneUtil } from '#rules/items/RuneUtil';
import { MOST_RUNES } from '#rules/items/smelting';
import type {
  ForgeSelectRuneViewUI as Fields,
  ForgeRuneGetGiftViewUI as GiftFields,
  ForgeRuneSelectItem as ItemFields,
} from '#ui/fields/Forge';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { parseLinkShouldDO } from '#widgets/chat/links';

export class ForgeRuneSelectItem extends ListRenderer<ItemData, ItemFields> {
  override initOptUI(): void {
    this.view.baseItem.enableToolTip = false;
    this.on('click', this, this.toggle);
  }
  override setData(rune: ItemData): void {
    super.setData(rune);
    this.view.baseItem.itemData = rune;
    // The mark is read from the cache, since a virtual list reuses its renderers for other runes.
    this.view.isSelect.selectedPage = Cache.forge.runeUid_indexMap.has(rune.uid) ? 'yes' : 'no';
  }
  /**
   * Tries removal first, so a marked rune can be taken out even when the number is full. A new
   * rune must fit the number and then the colour, where -1 means that no colour is fixed yet:
   * after a rune of colour 3, one of colour 4 is refused.
   */
  private toggle(): void {
    const rune = this.getData()!;
    const { forge } = Cache;
    if (forge.runeUid_indexMap.has(rune.uid)) forge.runeSelectDelItem(rune);
    else if (forge.curSelectRuneNum >= MOST_RUNES) notices.roll(Lang.get('已达到最大选择数量'));
    else if (forge.curRuneSelectColor !== -1 && forge.curRuneSelectColor !== rune.color)
      notices.roll(Lang.get('必须选择相同颜色的方体'));
    else {
      forge.setCurRuneSelectColor(rune.color);
      forge.runeSelectAddItem(rune);
    }
    // Once the last rune is taken out the colour is free again; otherwise the old one would keep
    // refusing others.
    if (!forge.curSelectRuneNum) forge.setCurRuneSelectColor(-1);
    this.refresh();
    Dispatcher.event(LocalEventName.RuneSelectNumUpdata);
  }
}

/** Chooses the runes to melt. */
export class ForgeSelectRuneView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Forge, 'ForgeSelectRuneViewUI');
  }
  override initOptUI(): void {
    const { sureBtn, runeList } = this.view;
    sureBtn.onClick(this, () => this.close());
    runeList.on('clickItem', this, () => this.tellOf(runeList.selectedData as ItemData));
  }
  /** Runes of a kind look alike, but each has rolled skills of its own. */
  private tellOf(rune?: ItemData): void {
    // Without a rune, parts stays undefined and the hint is shown, which is how updateAll resets
    // the line.
    const parts = rune && [
      ...RuneUtil.getRuneAttriInfoList(rune).map(({ name, attrValue }) => `${name}: ${attrValue}`),
      ...RuneUtil.getRuneSkillInfoList(rune).map(({ tSkill }) => tSkill?.name),
    ];
    this.view.txt_about.text = parts?.join('  ') ?? Lang.get('点选方体可以看到它的技能');
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.RuneSelectNumUpdata, this, this.showCount);
  }
  override updateAll(): void {
    const runes = Cache.pack.itemPack.getItemsByFun(ItemUtil.isForgeRune);
    this.view.runeList.setVirtualData(runes.sort((a, b) => a.color - b.color));
    this.tellOf();
    this.showCount();
  }
  override onHide(): void {
    super.onHide();
    // Sent on hiding, so the confirm button needs to do nothing but close.
    Dispatcher.event(LocalEventName.RuneItemSelectFinish);
  }
  private showCount(): void {
    this.view.selectTxt.setVar('num', Cache.forge.curSelectRuneNum);
  }
}

/** The gift for a number of meltings: a red rune. */
export class ForgeRuneGetGiftView extends BaseWindow<GiftFields> {
  constructor() {
    super(PackNameEnum.Forge, 'ForgeRuneGetGiftViewUI');
  }
  override initOptUI(): void {
    this.view.getBtn.onClick(this, () => {
      GameProxy.rune.getRuneByRonglian();
      this.close();
    });
    this.view.desTxt.on('link', this, parseLinkShouldDO);
  }
  override updateAll(): void {
    const { view } = this;
    // The gift is one colour above the constant that limits melting: a constant of 4 gives a gift
    // of colour 5.
    const color = ConstConfig.getValue2('RongLianRune') + 1;
    const row = ItemConfig.getItemsByParam(ItemType.Equipment, RUNE, { color })[0];
    if (!row) return;
    const ink = Color.getItemColor(color) ?? Color.Red;
    view.baseItem.itemData = new ItemData(row.id);
    view.desTxt.text = [
      Lang.get('熔炼值达到'),
      HtmlUtil.addColor(String(ConstConfig.getValue('RongLianRune')), '#BE5F03'),
      Lang.get('点后可领取'),
      HtmlUtil.addLink(row.name, `ITEM=${row.id}`, ink),
      HtmlUtil.addColor(Lang.get('X1'), ink),
    ].join('');
    // The same check drives the red dot on the panel's gift button, so the two agree.
    view.getBtn.enabled = Cache.forge.checkForgeRuneRed();
  }
}
