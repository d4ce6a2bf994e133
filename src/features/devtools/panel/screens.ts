/*
 * Registers the test module, two more windows and the components of the Test package; importing it
 * for this effect is enough, as it exports nothing.
 */
import { contribute } from '#ui/contribute';
import { TestHeroSKWindow, TestSKItem } from './TestHeroSKWindow';
import { TestModule, TestMsgLogItem, TestOptItem, TestParamItem } from './TestModule';
import { TestWindow } from './TestWindow';
import { TestBaseItem, TestFeedback, TestPack, TestPlayer } from './testPages';

contribute({
  modules: { Test: TestModule },
  views: { TestHeroSKWindow, TestWindow },
  components: {
    Test: [TestBaseItem, TestFeedback, TestMsgLogItem, TestOptItem, TestPack, TestParamItem, TestPlayer, TestSKItem],
  },
});
