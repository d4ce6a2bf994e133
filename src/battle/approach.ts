import { G } from '#scene/G';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { approached, end, type Way } from '#ui/way';

interface Approach extends Way {
  /** He stands on the field. */
  arrive(): void;
  /** The map can't be loaded. */
  fail(): void;
}

/** Leads to a field, unless a later press has led the player elsewhere already. */
export function approach(copyType: number, mapId: number, { own, arrive, leave, fail }: Approach): void {
  const turnBack = (): void => {
    LoadingMgr.hide();
    leave();
  };
  const way: Way = { own, leave: turnBack };
  if (!ControllerManager.dropLate(way)) {
    if (own === undefined || approached()?.own !== own) leave();
    return;
  }
  LoadingMgr.copyType = copyType;
  const come = (): void => void (end(way) && arrive());
  // on another map the loading screen stays until both sides are there
  const { sceneManager } = G;
  const isHere = sceneManager.sceneId === mapId && !sceneManager.isLoading;
  // on its own ground the party marches on until the server has told the battle
  if (isHere && sceneManager.gameScene.isMarchOn(mapId)) {
    sceneManager.playMusic(mapId);
    come();
  } else sceneManager.loadSceneById(mapId, come, true, isHere, () => end(way) && fail());
}
