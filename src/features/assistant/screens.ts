/*
 * Registers the companions' module, windows and list cells. Importing it is enough to do so:
 * assistant.ts leaves that to a function, while the test imports it directly.
 */
import { contribute } from '#ui/contribute';
import { AssistantItem, AssistantModule } from './views/AssistantModule';
import { AssistantRewardWindow } from './views/AssistantRewardWindow';
import { AssistantItemName, AssistantTaskItem, AssistantTaskWindow } from './views/AssistantTaskWindow';
import { AssistantCostItem, AssistantHeadItem, AssistantPopWindow, AssistantUpWindow } from './views/AssistantUpWindow';

contribute({
  modules: { Assistant: AssistantModule },
  views: { AssistantUpWindow, AssistantPopWindow, AssistantTaskWindow, AssistantRewardWindow },
  components: {
    Assistant: [AssistantItem, AssistantHeadItem, AssistantCostItem, AssistantItemName, AssistantTaskItem],
  },
});
