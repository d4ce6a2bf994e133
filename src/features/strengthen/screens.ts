/*
 * Registers the module, its three windows and the list item classes in one contribute call.
 * strengthen.ts reaches it by a dynamic import, so these views load when that import runs.
 */
import { contribute } from '#ui/contribute';
import { GetAssertItem, ProblemItem, RecommendItem } from './views/adviceTabs';
import { AssertWindowItem, GetAssertWindow, QuestionWindow, SquadWindow } from './views/adviceWindows';
import { StrengthenModule } from './views/StrengthenModule';
import { SquadItem, StrengthenTypeItem } from './views/StrengthenView';

contribute({
  modules: { Strengthen: StrengthenModule },
  views: { GetAssertWindow, SquadWindow, QuestionWindow },
  components: {
    Strengthen: [StrengthenTypeItem, SquadItem, GetAssertItem, AssertWindowItem, RecommendItem, ProblemItem],
  },
});
