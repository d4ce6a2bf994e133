/*
 * Registers the passes' module, window and list items; xueba.ts imports it dynamically, so the
 * view classes load apart from the controllers.
 */
import { contribute } from '#ui/contribute';
import { XueBaAdvanceWindow } from './views/XueBaAdvanceWindow';
import { XueBaModule } from './views/XueBaModule';
import { XueBaRewardBaseItem, XueBaRewardItem } from './views/XueBaRewardPanel';
import { XueBaTaskItem } from './views/XueBaTaskPanel';

contribute({
  modules: { XueBa: XueBaModule },
  views: { XueBaAdvanceWindow },
  components: { XueBa: [XueBaRewardBaseItem, XueBaRewardItem, XueBaTaskItem] },
});
