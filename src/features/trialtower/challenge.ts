/*
 * Begins a floor in two steps: the server is first asked to settle it without a battle, and the
 * copy is entered only if it declines. Nothing visible happens here until that answer arrives.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { CopyTowerRow } from '#core/tables/t_copy_tower';
import { GameProxy } from '#net/GameProxy';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { ViewManager } from '#ui/ViewManager';

/** Starts a floor: players who are far too strong for it pass at once, all others fight. */
export function challenge({ floor, copyMonsterId }: CopyTowerRow, asksForParty: boolean, isBehind = false): void {
  GameProxy.trailTower.tryChallengeTowerCopy(floor, (isSettled) => {
    if (isSettled) ViewManager.showView(ModuleType.TrialTower, PanelType.TrialTowerSkipWindow);
    else {
      // If no map id is found for the monsters, the copy is entered with map 0.
      const mapId = CopyConfig.getMapId(copyMonsterId) ?? 0;
      Cache.copy.enterCopy(Cache.trailTower.copy.id, mapId, floor, {
        showFormat: asksForParty,
        backgrond: isBehind,
        isSaveTip: false,
      });
    }
  });
}
