/*
 * Registers the forge's tabbed module, its windows and its list components, once forge.ts imports
 * them on demand.
 */
import { contribute } from '#ui/contribute';
import { ForgeEquipItem } from './views/ForgeEquipPanel';
import { ForgeModule } from './views/ForgeModule';
import { ForgeRuneCell } from './views/ForgeRunePanel';
import { ForgeConfirmWindow, ForgeRecordItem, ForgeRecordWindow } from './views/forgeWindows';
import { ForgeRuneGetGiftView, ForgeRuneSelectItem, ForgeSelectRuneView } from './views/runeChoice';

contribute({
  modules: { Forge: ForgeModule },
  views: {
    ForgeConfirmWindow,
    ForgeRecordWindow,
    ForgeRuneSelect: ForgeSelectRuneView,
    ForgeRuneGetGift: ForgeRuneGetGiftView,
  },
  components: { Forge: [ForgeEquipItem, ForgeRecordItem, ForgeRuneCell, ForgeRuneSelectItem] },
});
