/*
 * Makes the battle known to the rest of the program as a side effect of being imported. It
 * registers how missions count battles entered, then contributes the result windows and the
 * battle's own caches, proxies, controllers, views and components. The module declaration adds
 * only types: what has to be handed over when one of the result windows opens.
 */
import { Cache } from '#core/cache/Cache';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import type { SCompleteCopy, SCompleteGradeMatch, SForceStatistics } from '#protocol/copyresult';
import { Deed } from '#rules/missions/Deed';
import { missionCounts } from '#rules/missions/MissionUtil';
import { contribute } from '#ui/contribute';
import { CopyCache } from './copies/CopyCache';
import { CopyController } from './copies/CopyController';
import { CopyProxy } from './copies/CopyProxy';
import { DepartureController } from './copies/departure';
import { VideoCache } from './replays/VideoCache';
import { VideoProxy } from './replays/VideoProxy';
import { FightResultController } from './results/FightResultController';
import type { FightResultInfo, ResultData } from './results/FightResultInfo';
import {
  CopyBuffCellLeft,
  CopyBuffCellRight,
  CopyBufferDetailItem,
  CopyBufferTips,
  CopyBuffItem,
  CopyBuffView,
} from './views/buffViews';
import { CopyBossTipsView } from './views/CopyBossTipsView';
import { CopyHeroItem } from './views/CopyHeroItem';
import { CopyHeroOpenView } from './views/CopyHeroOpenView';
import { ZhanJianFightItem } from './views/ZhanJianFightItem';

declare module '#ui/ViewManager' {
  interface Opens {
    /** Each side, the left one first. */
    [PanelType.DamageAndCure]: readonly (SForceStatistics | undefined)[];
    [PanelType.FightResultChampionWindow]: ResultData;
    [PanelType.FightResultPkWindow]: ResultData;
    [PanelType.FightResultSpiritGodTempleWindow]: ResultData;
    [PanelType.FightResultTrialtowerWindow]: ResultData;
    [PanelType.TranscendencyFightResultWindow]: SCompleteGradeMatch;
    [ModuleType.FightResult]: { result: FightResultInfo | SCompleteCopy };
  }
}

// Cache.copy is read inside the callback, when a count is asked for. At this point of loading the
// copy cache hasn't been contributed yet; that happens further down.
missionCounts.set(Deed.CopyToday, ({ num }) => Cache.copy.getCopyEnterNumByCopyCode(num));
missionCounts.set(Deed.CopyEver, ({ num }) => Cache.copy.getCopyTotalEnterNumByCopyCode(num));

const RESULTS = [
  'FightResult',
  'DamageAndCure',
  'FightResultChampionWindow',
  'FightResultPkWindow',
  'FightResultSpiritGodTempleWindow',
  'TranscendencyFightResultWindow',
] as const;
// fromEntries gives each name in RESULTS its own entry, such as FightResultPkWindow with staysOpen
// set. The screens come through a dynamic import, so their code loads only once that function is
// called.
contribute({
  controllers: { FightResult: FightResultController },
  // the family's own screen opens below these windows
  manners: Object.fromEntries(RESULTS.map((name) => [name, { staysOpen: true }])),
  screens: { FightResult: () => import('./results/screens') },
});
// Unlike the result screens, these classes are imported at the top and so load together with this
// module.
contribute({
  caches: { copy: CopyCache, video: VideoCache },
  proxies: { copy: CopyProxy, video: VideoProxy },
  controllers: { Copy: CopyController },
  screenless: [DepartureController],
  views: { CopyBuffView, CopyBufferTips, CopyBossTipsView, CopyHeroOpenView },
  components: {
    Copy: [CopyHeroItem, CopyBuffCellLeft, CopyBuffCellRight, CopyBuffItem, CopyBufferDetailItem, ZhanJianFightItem],
  },
});
