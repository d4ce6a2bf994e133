/*
 * Registers the activity's module and its three list cells under the name SevenDayTarget, as a
 * side effect of being imported.
 */
import { contribute } from '#ui/contribute';
import { SevenDayTagetAwardCell } from './views/SevenDayTagetAwardCell';
import { SevenDayTargetModule, SevenDayTpeAwardItem } from './views/SevenDayTargetModule';
import { SevenDayTaskNumCell } from './views/SevenDayTaskNumCell';

contribute({
  modules: { SevenDayTarget: SevenDayTargetModule },
  components: { SevenDayTarget: [SevenDayTagetAwardCell, SevenDayTaskNumCell, SevenDayTpeAwardItem] },
});
