/*
 * Registers the windows for selling, decomposing and composing, with two of their list cells. From
 * these view files bag.ts imports types only; a plain import there would load them together with
 * the bag itself.
 */
import { contribute } from '#ui/contribute';
import { PackDecomposeConfirmWindow, PackDecomposeWindow } from './views/decomposeWindows';
import { MechComposeItem, MechComposeTips, MechComposeWindow } from './views/mechWindows';
import { PackPropSellItem, PackPropSellWindow } from './views/PackPropSellWindow';
import { PackEquipSellConfirmWindow, PackEquipSellWindow, PackSellWindow } from './views/sellWindows';

contribute({
  views: {
    PackDecomposeConfirmWindow,
    PackDecomposeWindow,
    MechComposeTips,
    MechComposeWindow,
    PackPropSellWindow,
    PackEquipSellConfirmWindow,
    PackEquipSellWindow,
    PackSellWindow,
  },
  components: { Pack: [MechComposeItem, PackPropSellItem] },
});
