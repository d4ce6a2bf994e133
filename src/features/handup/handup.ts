/*
 * Joins the campaign feature to the rest of the program when it is loaded, and exports nothing.
 * The declarations add its event, window data and proxy to shared interfaces; the statements after
 * them hand over progress values, the way into a main-line battle, a shortcut and a mission
 * counter; the last call registers the cache, proxy, controller, views and list cells. `Cache` and
 * `GameProxy` are read only inside functions, so each use sees the state of that moment and
 * loading needs neither to be filled.
 */
import { enterBy } from '#battle/copies/entries';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { OpenConfig } from '#core/config/OpenConfig';
import type { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { CheckpointRow } from '#core/tables/t_checkpoint';
import { GameProxy } from '#net/GameProxy';
import { type DropChange, HandupCache } from '#rules/campaign/HandupCache';
import { CopyType } from '#rules/copies/CopyType';
import type { ItemData } from '#rules/items/ItemData';
import { countIn } from '#rules/missions/conditions';
import { Deed } from '#rules/missions/Deed';
import { missionCounts } from '#rules/missions/MissionUtil';
import { contribute } from '#ui/contribute';
import { ViewManager } from '#ui/ViewManager';
import { MOMENTS } from '#ui/views/manners';
import { offerShortcut } from '#widgets/shortcuts';
import { HandupController } from './HandupController';
import { type Challenge, HandupProxy, type HandupRewardParam } from './HandupProxy';
import { FastFightTipView } from './views/FastFightTipView';
import { FastFightItem, FastFightView } from './views/FastFightView';
import { FightDetailView, FightSmallItem } from './views/FightDetailView';
import { FightTopView, TopIconItem } from './views/FightTopView';
import { GetItemView } from './views/GetItemView';
import { CrossAwardCell, CrossAwardItem, HandupCrossAwardView } from './views/HandupCrossAwardView';
import { HandupDropChangeItem, HandupDropChangeView } from './views/HandupDropChangeView';
import { MapChapterInfoView } from './views/MapChapterInfoView';
import { MapChapterScroll, MapChapterView } from './views/MapChapterView';
import { FastFightReward, HandupOfflineView } from './views/rewardWindows';
import { type ChapterInfo, WorldMapInfoView } from './views/WorldMapInfoView';
import { type ChapterPlace, WorldMapView } from './views/WorldMapView';

declare module '#core/events/Dispatcher' {
  interface Events {
    /** `force` leaves even a battle; `showTips` tells a player who is already there. */
    [LocalEventName.EnterHandUp]: [force?: boolean, showTips?: boolean];
  }
}

/**
 * Merged into the shared interface, so that the data given for a window can be checked by its
 * panel. Windows of this feature that open without data, such as the one for quick battles, have
 * no entry here.
 */
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.HandupOffline]: HandupRewardParam;
    /** During a battle fewer buttons are shown. */
    [PanelType.HandupTop]: { copy: boolean } | null;
    [PanelType.FastFightReward]: HandupRewardParam;
    [PanelType.HandupDropChangeView]: { changes: DropChange[] };
    [PanelType.GetItem]: readonly ItemData[];
    [PanelType.MapChapterInfoView]: { row: CheckpointRow };
    /** The chapter that is being opened, if any. */
    [PanelType.WorldMap]: ChapterPlace | null;
    [PanelType.WorldMapInfoView]: ChapterInfo;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    handup: HandupProxy;
  }
}

// `||` and not `??`: an id of 0, too, counts as checkpoint 1.
OpenConfig.progress.checkpoint = () => Cache.handup.id || 1;
OpenConfig.progress.failures = () => Cache.handup.failedTimes;

// Entering a main-line copy means challenging its boss. Only the id is taken from the first
// argument; the challenge is passed on unchanged.
enterBy(CopyType.MainLine, ({ id }, challenge: Challenge) => GameProxy.handup.challengeBoss(id, challenge));

// The type also names the icon's file and the cell in the top view, and it is in that view's list
// of shortcuts kept during a battle. A new number has to be changed in those places as well.
offerShortcut({
  type: 3,
  name: '通关奖励',
  isOpen: () => true,
  press: () => ViewManager.showView(ModuleType.Handup, PanelType.HandupCrossAward),
  tip() {
    const { id, nextCrossRewardCheckpoint: next, crossRewardRed: isWaiting } = Cache.handup;
    // A reward that waits comes before the countdown to the next one, in step with the red dot,
    // which reads the same flag.
    if (isWaiting) return Lang.get('可领取');
    // The party has not yet passed checkpoint `id`, hence the 1: with `id` 2 and the next reward
    // at 3, two checkpoints are still to be won.
    return next ? Lang.get('{0}关后可领奖', next - id + 1) : '';
  },
  dot: () => Cache.handup.crossRewardRed,
});

// after purchases, the free one that the privilege brings sets the price list back, and not the missions
missionCounts.set(Deed.QuickBattleToday, (condition, record) =>
  Math.max(Cache.handup.quickChallegeCout, countIn(record?.counters[condition.type] ?? {}, condition)),
);
// The keys under `views` are names of panels. Where a class is listed in shorthand its name is the
// key, so renaming the class also renames the panel it is registered for.
contribute({
  caches: { handup: HandupCache },
  proxies: { handup: HandupProxy },
  controllers: { Handup: HandupController },
  manners: {
    HandupTop: { partOf: ModuleType.Handup },
    FightDetailView: { partOf: ModuleType.Handup },
    HandupDropChangeView: { inTutorial: false, waitsFor: MOMENTS },
  },
  views: {
    HandupOffline: HandupOfflineView,
    HandupTop: FightTopView,
    FastFight: FastFightView,
    FastFightReward,
    FastFightTipView,
    FightDetailView,
    GetItem: GetItemView,
    HandupCrossAward: HandupCrossAwardView,
    HandupDropChangeView,
    MapChapterInfoView,
    MapChapterScroll,
    MapChapterView,
    WorldMap: WorldMapView,
    WorldMapInfoView,
  },
  components: {
    CrossAward: [CrossAwardCell, CrossAwardItem],
    FastFight: [FastFightItem],
    Fight: [FightSmallItem, TopIconItem],
    Handup: [HandupDropChangeItem],
  },
});
