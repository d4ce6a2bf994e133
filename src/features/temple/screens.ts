/*
 * Registers the temple's module, windows and seat renderer as a side effect of being imported,
 * which temple.ts does on demand.
 */
import { contribute } from '#ui/contribute';
import { TempleModule, TempleOccupantItem } from './views/TempleModule';
import { TempleOccupantWindow } from './views/TempleOccupantWindow';
import { TempleRecordWindow } from './views/TempleRecordWindow';

contribute({
  modules: { Temple: TempleModule },
  views: { TempleOccupantWindow, TempleRecordWindow },
  components: { Temple: [TempleOccupantItem] },
});
