/*
 * Uses ShopWindow as it is, bound to the ladder's own layout and the Ladder shop code.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ShopCode } from '#rules/shops/ShopConfig';
import { ShopWindow } from '#widgets/shops/ShopWindow';

/** Sells for ladder coins. */
export class CrossLadderShopWindow extends ShopWindow {
  constructor() {
    super(PackNameEnum.CrossLadder, 'CrossLadderShopWindow', ShopCode.Ladder);
  }
}
