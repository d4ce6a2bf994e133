/*
 * Registers the window and its list item once the module's screens are imported.
 */
import { contribute } from '#ui/contribute';
import { HugeDiscountGiftWindow, TypeItem } from './HugeDiscountGiftWindow';

contribute({ modules: { HugeDiscountGift: HugeDiscountGiftWindow }, components: { HugeDiscountGift: [TypeItem] } });
