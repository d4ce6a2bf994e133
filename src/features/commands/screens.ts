/*
 * Registers the test module and the components of its package; commands.ts imports it only when
 * the screens are needed.
 */
import { contribute } from '#ui/contribute';
import { TestModule, TestMsgLogItem, TestOptItem, TestParamItem } from './views/TestModule';
import { TestBaseItem, TestFeedback, TestPack, TestPlayer } from './views/testPages';

contribute({
  modules: { Test: TestModule },
  components: {
    Test: [TestBaseItem, TestFeedback, TestMsgLogItem, TestOptItem, TestPack, TestParamItem, TestPlayer],
  },
});
