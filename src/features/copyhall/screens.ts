/*
 * Registers the hall's module, the daily page, the window for buying entries and the components of
 * the package, once copyhall.ts imports it.
 */
import { contribute } from '#ui/contribute';
import { CopyHallMoudle } from './views/CopyHallMoudle';
import { DailyCopyAlert } from './views/DailyCopyAlert';
import { DailyCopyLvCell } from './views/DailyCopyLvCell';
import { DailyCopyTypeCelll } from './views/DailyCopyTypeCelll';
import { DailyCopyView } from './views/DailyCopyView';

contribute({
  modules: { CopyHall: CopyHallMoudle },
  views: { DailyCopy: DailyCopyView, DailyCopyAlert },
  components: { CopyHall: [DailyCopyTypeCelll, DailyCopyLvCell] },
});
