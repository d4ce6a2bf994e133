/*
 * Draws an item cell from an `ItemData` and can open its tool-tip or fly the cell away. `setData`
 * stores the options and then assigns `itemData`, whose setter redraws the whole cell from the
 * item and those stored options. A press goes through `onPress` to `showToolTips`, which reads the
 * same stored state. The flight methods end by disposing the cell, so a cell that has flown can't
 * be used again.
 */
import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { MathUtil } from '#core/values/MathUtil';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { Tween } from '#engine/stage/Tween';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import type { BaseItem as Fields } from '#ui/fields/Common';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { type UIMovieClip, UIMovieManager } from '#ui/parts/UIMovieClip';
import { RedTipUtil } from '../reddots/RedTipUtil';
import { ToolTipManager, ToolTipSouceEnum } from '../tooltips/ToolTipManager';

const MOST_STARS = 10;
const POP = 200;

export interface Point {
  x: number;
  y: number;
}
interface Options {
  isShowOneNum?: boolean;
  isStopBubble?: boolean;
  enableToolTip?: boolean;
  toolTipSource?: ToolTipSouceEnum;
  /** Shown with a shine, as in a showcase. */
  isShowpiece?: boolean;
}

/** One item: frame of its quality, picture, amount, stars. A press tells more about it. */
export class BaseItem extends ListRenderer<ItemData | null, Fields> {
  enableToolTip = true;
  toolTipSource = ToolTipSouceEnum.None;
  /** Handed to the tool-tip. */
  extData?: unknown;
  isStopBubble = false;
  /** Seconds until the item expires. */
  toolTipOutTime = 0;
  isShowOneNum = false;
  /**
   * Unlike the other options it is set anew by each `setData`, so a reused cell loses its shine
   * unless asked again.
   */
  private isShowpiece = false;
  private item?: ItemData | null;
  private glow?: UIMovieClip;
  private flight?: Tween;
  private popping?: Tween;

  override initOptUI(): void {
    this.on('click', this, this.onPress);
  }
  /**
   * The options have to be stored before `itemData` is assigned, since its setter reads them.
   * Options left out keep their earlier value, and `isShowOneNum` can be turned on here but not
   * off.
   */
  override setData(item: ItemData | null, _index?: number, _length?: number, options?: Options): void {
    super.setData(item);
    if (options?.isShowOneNum) this.isShowOneNum = true;
    this.isShowpiece = !!options?.isShowpiece;
    this.isStopBubble = options?.isStopBubble ?? this.isStopBubble;
    this.enableToolTip = options?.enableToolTip ?? this.enableToolTip;
    this.toolTipSource = options?.toolTipSource ?? this.toolTipSource;
    this.itemData = item;
  }

  get itemData(): ItemData | null | undefined {
    return this.item;
  }
  /**
   * Also takes an empty item: pictures, amount, stars and glow are then cleared and the empty
   * background shows, so nothing of the former item stays in a reused cell.
   */
  set itemData(item: ItemData | null | undefined) {
    this.item = item;
    const { view } = this;
    view.loader_bg.visible = !item;
    view.loader_color.url = item?.getItemColorRes() ?? '';
    view.loader_icon.url = item?.getIconRes() ?? '';
    // An amount of 1 stays hidden unless `isShowOneNum` is set; 2 and more are shown.
    const isShown = !!item && (this.isShowOneNum || item.itemAmount > 1);
    this.updateNum(isShown ? MathUtil.formatNum(item.itemAmount) : '');
    view.c_debris.selectedIndex = ItemUtil.isDebris(item) ? 1 : 0;
    const phyle = item && ItemUtil.isDebris(item) ? ItemUtil.getDebrisPhyle(item) : 0;
    view.loader_phyle.url = phyle ? URLManager.getCommonRes(`phyle_s_${phyle}`) : '';
    // The star pages end at 10, so an item with 12 stars shows page 10.
    view.c_star.selectedIndex = Math.min(MOST_STARS, item ? starsOf(item) : 0);
    this.showLevel(item);
    this.showGlow(!!item?.extraEffect || (!!item && this.isShowpiece));
    // The red dot needs the pack as tool-tip source; the same usable prop shown elsewhere gets
    // none.
    const usable =
      !!item &&
      this.toolTipSource === ToolTipSouceEnum.Pack &&
      ItemUtil.isProp(item) &&
      Cache.pack.itemPack.isCanUse(item);
    RedTipUtil.setCompRedTip(this, usable);
  }
  private showLevel(item?: ItemData | null): void {
    const { levelTxt } = this.view;
    levelTxt.visible = ItemUtil.isMoNengEquip(item);
    // A level that is missing or 0 is shown as +1.
    levelTxt.text = levelTxt.visible ? `+${item!.getItemExtInfo().level || 1}` : '';
  }
  showGlow(shown: boolean): void {
    if (!shown) this.glow?.removeFromParent();
    else {
      // Created at the first need and kept when hidden, so that later calls only attach it again.
      this.glow ??= UIMovieManager.get(PackNameEnum.MCItemLizi);
      if (!this.glow.parent) this.addChild(this.glow);
    }
  }

  updateNum(text: string): void {
    this.view.txt_num.text = text;
    this.view.txt_num.visible = !!text;
  }
  set bgVisible(visible: boolean) {
    this.view.loader_bg.visible = visible;
  }
  set colorBgVisible(visible: boolean) {
    this.view.loader_color.visible = visible;
  }
  setColorBG(quality: number): void {
    this.view.loader_color.url = URLManager.getItemColorUrl(`color_${quality}`);
  }
  setIconGray(grey: boolean): void {
    this.view.c_gray.selectedIndex = grey ? 1 : 0;
  }

  private onPress(event: PointerEvent2D): void {
    if (this.isStopBubble) event.stopped = true;
    this.showToolTips();
  }
  showToolTips(): void {
    if (!this.enableToolTip || !this.item) return;
    ToolTipManager.show({
      type: ItemUtil.getToolTipType(this.item),
      data: this.item,
      source: this.toolTipSource,
      extData: this.extData,
      outtime: this.toolTipOutTime,
    });
  }

  /** Flies to a place in its parent, and is gone. */
  flyTo({ x, y }: Point, duration: number, arrived?: () => void, delay = 0): void {
    this.flight?.stop();
    const done = (): void => {
      // The cell is disposed before `arrived` runs, so the callback must not count on its item.
      this.dispose();
      arrived?.();
    };
    this.flight = Tween.to<BaseItem>(this, { x, y }, duration, 'linear', done, delay);
  }
  /** Pops out of a point, then flies. */
  scaleOutFlyTo(to: Point, duration: number, scaleX: number, scaleY: number, arrived?: () => void): void {
    this.popping?.stop();
    this.setPivot(0.5, 0.5);
    // Shifts the cell back by half its size: one of 80 by 80 at (100, 100) goes to (60, 60). The
    // target `to` isn't shifted.
    this.setXY(this.x - this.width / 2, this.y - this.height / 2);
    this.setScale(0, 0);
    this.popping = Tween.to<BaseItem>(this, { scaleX, scaleY }, POP, 'expoOut');
    // The pop's duration is the delay of the flight, so the cell starts to move at 200, when it
    // has its full size.
    this.flyTo(to, duration, arrived, POP);
  }

  override dispose(): void {
    // Without an item, a late call of `showToolTips` returns at once.
    this.item = undefined;
    super.dispose();
  }
}

/**
 * Which field holds the stars depends on the kind of item; kinds not named here have 0.
 */
function starsOf(item: ItemData): number {
  if (ItemUtil.isMoNengEquip(item)) return item.getItemExtInfo().star ?? 0;
  if (ItemUtil.isDebris(item)) return ItemUtil.getDebrisStar(item);
  // robots of one kind look alike otherwise, and a star may need those of another one
  return ItemUtil.isCommonEquip(item) || ItemUtil.isRobot(item) ? item.itemLevel : 0;
}
