import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { ViewManager } from '#ui/ViewManager';

/** Opens the statistics of a recorded fight: damage and healing of each hero. */
export function showStatistics(videoId: number): void {
  GameProxy.video.getStatistic(videoId, ({ 1: own, 2: foe }) =>
    ViewManager.showView(ModuleType.FightResult, PanelType.DamageAndCure, [own, foe]),
  );
}
