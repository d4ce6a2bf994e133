import type { Browser } from 'playwright-core';
import { ModuleType as M } from '#core/screens/ModuleType';
import { PanelType as P } from '#core/screens/PanelType';
import { Player } from './Player';

/** Screens, and where the player stands after each further press on the cross. Each opens where the last way ended. */
const WAYS: readonly [opened: M, ...back: (M | P)[]][] = [
  [M.Training, M.Home],
  [M.Friend, M.Home],
  [M.EvocationMainView, M.Home],
  [M.ZhanJian, M.Home],
  [M.Video, M.Home],
  [M.Rank, M.Home],
  [M.Assistant, M.Home],
  [M.XueBa, M.Home],
  [M.TianJie, P.HomeExploreEntranceModule, M.Home],
  [M.MagicBoss, P.HomeExploreEntranceModule, M.Home],
  [M.ElementTemple, P.HomeExploreEntranceModule, M.Home],
  [M.CrossTeam, P.HomeExploreEntranceModule, M.Home],
  [M.ProphetPalaceModuleView, P.HomeTempleEntranceModule, M.Home],
  [M.HeroPalaceModuleView, P.HomeTempleEntranceModule, M.Home],
  [M.TrialTower, M.CopyHall, M.Home],
  [M.Temple, M.CopyHall],
  [M.Thunder, M.CopyHall],
  [M.AllianceParty, M.Guild, M.Home],
  [M.SecureAreaPack, M.Guild],
  [M.SecureAreaCopy, M.Guild],
  [M.GuildCopy, M.Guild],
  [M.Champion, M.Arena, M.Home],
  [M.WeekChampion, P.WeekChampionEntranceModule, M.CrossBattle, M.Home],
  [M.PeakChampion, P.PeakChampionEntranceView, M.CrossBattle],
  [M.CrossLadder, M.CrossBattle],
  [M.CrossArena, M.CrossBattle],
  [M.TranscendencyGame, M.CrossBattle],
  [M.Voyage, M.Handup],
  [M.Friend, M.Handup],
  [M.Trail, M.CopyHall],
  [M.Strengthen, M.Handup],
];
/** Frames for which the next screen must be there, from the moment on in which the last one has gone. */
const STAYS = 3;
const nameOf = (screen: M | P): string => M[screen] ?? P[screen]!;

/** Closing leads back, and nothing else is seen in between, though some screens have to load first. */
export default async function closing(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=homing&stage=80`);
  await player.enter();
  await player.seesHome();
  const astray: string[] = [];
  for (const [opened, ...back] of WAYS) {
    await player.open(opened);
    // a tap in the moment in which the loading picture goes was meant for nothing
    await player.loses('protxt');
    let last: M | P = opened;
    for (const next of back) {
      await player.press('btn_close');
      const end = await player.until(
        (way) => {
          if (ViewManager.isShow(way.last)) return '';
          if (!ViewManager.isShow(way.next)) return 'astray';
          return way.frames++ < way.STAYS ? '' : 'there';
        },
        { last, next, STAYS, frames: 0 },
      );
      if (end === 'astray') {
        astray.push(`${nameOf(last)} doesn't lead to ${nameOf(next)}`);
        break;
      }
      last = next;
    }
  }
  if (astray.length) throw new Error(astray.join('\n'));
}
