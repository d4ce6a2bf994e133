import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ShopCode } from '#rules/shops/ShopConfig';
import { ShopWindow } from '#widgets/shops/ShopWindow';

/** The shop that takes the coins of these matches; its goods change. */
export class CrossArenaShopWindow extends ShopWindow {
  constructor() {
    super(PackNameEnum.CrossArena, 'CrossArenaShopWindow', ShopCode.CrossArena);
  }
}
