/*
 * Registers the feature's module, windows and list items with the interface. It runs as a side
 * effect of being imported, which is why the test imports it without using a name from it.
 */
import { contribute } from '#ui/contribute';
import { CrossTeamTowerFloorItem } from './views/CrossTeamLobbyView';
import { CrossTeamModule, CrossTeamTabItem } from './views/CrossTeamModule';
import { CrossTeamMemPosItem, CrossTeamOptPanel } from './views/CrossTeamMyView';
import { CrossTeamRankRewardItem, CrossTeamRankRoleItem, CrossTeamRankWindow } from './views/CrossTeamRankWindow';
import { CrossTeamTaskItem } from './views/CrossTeamTaskView';
import { CrossTeamFloorDetailWindow, CrossTeamHandupRewardWindow, CrossTeamSweepWindow } from './views/floorWindows';
import { CrossTeamMemberItem, CrossTeamPlayerItem, CrossTeamTeamItem } from './views/teamRows';

// The windows use shorthand keys, so a class's name is also the name it is registered under, and
// renaming the class changes both. The components are grouped under the name of their package.
contribute({
  modules: { CrossTeam: CrossTeamModule },
  views: { CrossTeamFloorDetailWindow, CrossTeamHandupRewardWindow, CrossTeamSweepWindow, CrossTeamRankWindow },
  components: {
    CrossTeam: [
      CrossTeamTabItem,
      CrossTeamMemPosItem,
      CrossTeamTeamItem,
      CrossTeamMemberItem,
      CrossTeamPlayerItem,
      CrossTeamTaskItem,
      CrossTeamTowerFloorItem,
      CrossTeamOptPanel,
      CrossTeamRankRoleItem,
      CrossTeamRankRewardItem,
    ],
  },
});
