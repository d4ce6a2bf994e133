/*
 * Registers the module, windows and list cells of the warehouse as soon as it is imported. The
 * cells are listed under SecureAreaCopy because the warehouse's views are built from that package
 * and not from one of their own.
 */
import { contribute } from '#ui/contribute';
import { SecureAddPackCell, SecureAddPackView, TabButtonGuildCell } from './views/SecureAddPackView';
import { EquipItemCell, RecordCell, SecureAreaPackBtnCell, SecureAreaPackView } from './views/SecureAreaPackView';
import { SecureAreaRecordCell, SecureAreaRecordView } from './views/SecureAreaRecordView';
import { SecureAddDonateView, SecureAreaPackBuyView } from './views/tradeWindows';

contribute({
  modules: { SecureAreaPack: SecureAreaPackView },
  views: { SecureAddDonateView, SecureAddPackView, SecureAreaPackBuyView, SecureAreaRecordView },
  components: {
    SecureAreaCopy: [
      EquipItemCell,
      RecordCell,
      SecureAddPackCell,
      SecureAreaPackBtnCell,
      SecureAreaRecordCell,
      TabButtonGuildCell,
    ],
  },
});
