import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ShopCode } from '#rules/shops/ShopConfig';
import { ShopWindow } from '#widgets/shops/ShopWindow';

/** Sells for the coins of the matches; its goods change. */
export class CrossArenaShopWindow extends ShopWindow {
  constructor() {
    super(PackNameEnum.CrossArena, 'CrossArenaShopWindow', ShopCode.CrossArena);
  }
}
