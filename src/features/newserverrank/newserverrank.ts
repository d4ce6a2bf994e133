/*
 * Connects the races of a new server to the program: cache, requests, red dots, gates and screens.
 * The state of the targets is pushed by the server, kept in the cache and announced as
 * NewServerRankTargetInfo, after which the red dots are judged again. Rankings take another path:
 * they are requested when needed and go straight to the caller's callback without being kept.
 */
import { Cache } from '#core/cache/Cache';
import type { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import { requestFail } from '#net/requestFail';
import { NetProxy } from '#protocol/NetProxy';
import { CMD_ACTIVE_RANK_TARGET_DATA, type SRankActiveData, type SRankTargetActiveData } from '#protocol/target';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import { NewServerRankCache } from './NewServerRankCache';
import { TAB_TYPES } from './raceFacts';

declare module '#core/cache/Cache' {
  interface Caches {
    newServerRank: NewServerRankCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    newServerRank: NewServerRankProxy;
  }
}

class NewServerRankProxy {
  /**
   * The answer brings the ranking and the player's own count together. It isn't stored here, so
   * the caller has to draw or keep it in the callback.
   */
  getNewServerRank(activeId: number, done: (ranking: SRankActiveData, own: SRankTargetActiveData) => void): void {
    NetProxy.active.async_getOpenServerRank(this, done, requestFail, activeId);
  }
  /** Claims a target; the new state comes as a push. */
  getNewServerRankTarget(activeId: number, index: number): void {
    // No callback is given for success, so a caller can't wait for the claim to finish. It has to
    // follow NewServerRankTargetInfo.
    NetProxy.active.async_getRankTargetReward(this, null, requestFail, activeId, index);
  }
}

/**
 * Only the target tabs are listed, because rankings have nothing to claim. Each tab here needs an
 * entry in TAB_TYPES, which the judge below relies on.
 */
const TARGETS = [
  PanelType.NewServerRankCombatTargetView,
  PanelType.NewServerRankHeroStarTargetView,
  PanelType.NewServerRankIllustrateTargetView,
  PanelType.NewServerRankConsumeTargetView,
];
/** The races of a new server: their icon, and a red dot for each target that can be claimed. */
class NewServerRankController extends BaseController {
  /**
   * This becomes an object with one entry for each target tab, so each tab has its own red dot.
   */
  protected override redRegList: BaseController['redRegList'] = Object.fromEntries(
    TARGETS.map((tab) => {
      // Each judge keeps its own tab and looks up the activity when it is called. As an arrow
      // function it takes nothing from the caller passed beside it.
      const judge = (): number => Cache.newServerRank.isTargetHaveRed(TAB_TYPES.get(tab)!);
      const { NewServerRankTargetInfo, ActiveTemplateListSets, AddActivity, DelActivity } = NetEventName;
      return [
        tab,
        [{ caller: this, judge }, [NewServerRankTargetInfo, ActiveTemplateListSets, AddActivity, DelActivity]],
      ];
    }),
  );

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    // Only the data field of the message is kept, a record by activity id. It replaces the whole
    // former record, so it has to cover all the races.
    this.addQueryMsg(CMD_ACTIVE_RANK_TARGET_DATA, ({ data }) =>
      Cache.newServerRank.hear('allRankTargetData', data, NetEventName.NewServerRankTargetInfo),
    );
  }
  override addListenerOnInit(): void {
    checkShowIcon(this.moduleType, IconResId.NewServerRank);
  }
}

// The gates are keyed by the name of a tab, which PanelType[tab] finds from its number. Four races
// with two tabs each give eight gates, each tied to the activity of its tab.
contribute({
  gates: Object.fromEntries([...TAB_TYPES].map(([tab, activity]) => [PanelType[tab], activity])),
  caches: { newServerRank: NewServerRankCache },
  proxies: { newServerRank: NewServerRankProxy },
  controllers: { NewServerRank: NewServerRankController },
  screens: { NewServerRank: () => import('./screens') },
});
