/*
 * Keeps what is particular to each race in one table and derives two lookups from it. TAB_TYPES
 * leads from a tab to its activity, and factsOf leads from an activity to the race's entry. A race
 * and its targets are separate activities that share one entry, and targetsOf gives the second
 * activity from the first.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ActivityType } from '#rules/activities/ActivityType';
import { type Race, targetsOf } from '#rules/activities/races';
import type { ViewManager } from '#ui/ViewManager';

interface RaceFacts {
  race: Race;
  ranking: PanelType;
  targets: PanelType;
  /** The name of what is counted. */
  label: string;
  /**
   * The name of an image in the NewServerRank package, shown by the ranking tab and handed on as
   * the banner of the target tab.
   */
  picture: string;
  /** The screen on which the player can improve the count. */
  place: Parameters<typeof ViewManager.showView>;
}
/**
 * Labels stay untranslated here and pass through Lang when they are shown. A further race needs an
 * entry in this list and, for its red dot, its target tab in the controller's TARGETS.
 */
const ALL: readonly RaceFacts[] = [
  {
    race: ActivityType.PowerRace,
    ranking: PanelType.NewServerRankCombatView,
    targets: PanelType.NewServerRankCombatTargetView,
    label: '战斗力',
    picture: 'intr_combat.png',
    place: [ModuleType.Player, PanelType.PlayerHero],
  },
  {
    race: ActivityType.StarRace,
    ranking: PanelType.NewServerRankHeroStarView,
    targets: PanelType.NewServerRankHeroStarTargetView,
    label: '星级',
    picture: 'intr_heroStar.png',
    place: [ModuleType.Player, PanelType.PlayerHero],
  },
  {
    race: ActivityType.BookRace,
    ranking: PanelType.NewServerRankIllustrateView,
    targets: PanelType.NewServerRankIllustrateTargetView,
    label: '图鉴数',
    picture: 'intr_illustrate.png',
    place: [ModuleType.Player, PanelType.PlayerIllustration],
  },
  {
    race: ActivityType.DiamondRace,
    ranking: PanelType.NewServerRankConsumeView,
    targets: PanelType.NewServerRankConsumeTargetView,
    label: '消费钻石数',
    picture: 'intr_consume.png',
    place: [ModuleType.EvocationMainView],
  },
];

/** The activity of each tab: a race, or the targets of a race. */
export const TAB_TYPES = new Map<PanelType, ActivityType>(
  ALL.flatMap(({ race, ranking, targets }) => [
    [ranking, race],
    [targets, targetsOf(race)],
  ]),
);
/**
 * Either activity of a race finds the same entry, so the power race and its targets both give the
 * combat picture. An activity outside the races gives undefined.
 */
export const factsOf = (type: ActivityType | undefined): RaceFacts | undefined =>
  ALL.find(({ race }) => race === type || targetsOf(race) === type);
