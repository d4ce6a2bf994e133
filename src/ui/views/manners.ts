import { ModuleType as M } from '#core/screens/ModuleType';
import { PanelType as P } from '#core/screens/PanelType';
import type { ShowData } from './BaseGUIView';

/** Screens that the player watches to the end: nothing may cover them by itself. */
export const MOMENTS: readonly (M | P)[] = [
  M.CreateRole,
  M.Story,
  M.Formation,
  P.FormationTeamView,
  M.Copy,
  P.CopyBossTipsView,
  P.CopyHeroOpenView,
  M.FightResult,
  P.FightResultChampionWindow,
  P.FightResultPkWindow,
  P.FightResultSpiritGodTempleWindow,
  P.FightResultTrialtowerWindow,
  P.TranscendencyFightResultWindow,
  P.CrossArenaResultWindow,
  P.SecureAreaCopyCompleteView,
  P.ThunderResultWindow,
  M.FailGift,
  P.EvocationNewHeroShowView,
  P.EvocationRewardEndShowView,
  P.HeroPlotChapterView,
  P.HeroPlotRecommendView,
  P.PlayerLevelUpWindow,
  P.HandupOffline,
  P.FastFightReward,
  P.HandupDropChangeView,
];

/** What is special about a screen. */
export interface Manners {
  /** Not opened during the tutorial, since it would cover what that points at. */
  inTutorial?: false;
  /** Stays open when a level-one view opens. */
  staysOpen?: true;
  /** Lies over this screen as long as that is open. */
  partOf?: M;
  /** Opens only when these are closed. */
  waitsFor?: readonly (M | P)[];
  /** Tells in one what it was asked for twice while it waited; else only the latest is shown. */
  join?: (first: ShowData, next: ShowData) => ShowData;
  /** Shows all that it was asked for while it was loading, and not only the latest. */
  tellsAll?: true;
}

/** Defaults for some screens; families contribute further `manners`. */
const manners = new Map<number, Manners>([[P.GetItem, { inTutorial: false }]]);

export const mannersOf = (screen?: number | null): Manners => manners.get(screen ?? 0) ?? {};

export function offerManners(offered: Partial<Record<keyof typeof M | keyof typeof P, Manners>>): void {
  for (const [name, own] of Object.entries(offered)) {
    const screen: number = M[name as keyof typeof M] ?? P[name as keyof typeof P];
    manners.set(screen, { ...manners.get(screen), ...own });
  }
}
