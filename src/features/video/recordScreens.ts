/*
 * Registers the fight record views and the row and grid components of their package with the UI.
 * The call runs on import, so loading the module is enough.
 */
import { contribute } from '#ui/contribute';
import { FightRecordRobotItem, FightRecordVideoItem, FightRecordVideoWindow } from './views/FightRecordVideoWindow';
import { FightRecordItem, FightRecordView } from './views/FightRecordView';
import { FightRecordGridItem } from './views/FormationGrid';

contribute({
  views: { FightRecordView, FightRecordVideoWindow },
  components: { FightRecord: [FightRecordItem, FightRecordVideoItem, FightRecordRobotItem, FightRecordGridItem] },
});
