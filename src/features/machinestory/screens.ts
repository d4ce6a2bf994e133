/*
 * Registers the corps module, its two views and their list items as a side effect of loading,
 * which the import in machinestory.ts triggers.
 */
import { contribute } from '#ui/contribute';
import { MachineDetailView } from './views/MachineDetailView';
import { MachineStoryModule, MachineTypeItem } from './views/MachineStoryModule';
import { MachineSuitItem, MachineSuitWindow } from './views/MachineSuitWindow';

contribute({
  modules: { MachineStory: MachineStoryModule },
  views: { MachineDetailView, MachineSuitWindow },
  components: { MachineStory: [MachineTypeItem, MachineSuitItem] },
});
