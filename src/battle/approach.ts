import { G } from '#scene/G';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { end, FIELD, type Way, wayTo } from '#ui/way';

/** The battle or replay to whose field the player is on his way. */
export const approached = (): Way | undefined => wayTo(FIELD);

/** Leads to a field, unless a later press has led the player elsewhere already. */
export function approach(copyType: number, mapId: number, next: Way): void {
  const leave = (): void => {
    LoadingMgr.hide();
    next.leave?.();
  };
  const way: Way = { ...next, leave };
  if (!ControllerManager.dropLate(way)) {
    if (next.own === undefined || approached()?.own !== next.own) next.leave?.();
    return;
  }
  LoadingMgr.copyType = copyType;
  const arrive = (): void => end(FIELD, way, true);
  // on another map the loading screen stays until both sides are there
  const { sceneManager } = G;
  const isHere = sceneManager.sceneId === mapId && !sceneManager.isLoading;
  // on its own ground the party marches on until the server has told the battle
  if (isHere && sceneManager.gameScene.isMarchOn(mapId)) {
    sceneManager.playMusic(mapId);
    arrive();
  } else sceneManager.loadSceneById(mapId, arrive, true, isHere, () => end(FIELD, way));
}
