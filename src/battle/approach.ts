import { apart } from '#net/calls';
import { G } from '#scene/G';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import { ControllerManager } from '#ui/controllers/ControllerManager';

/** The player's way to the field of a battle or a replay, while its map is loading. */
interface Approach {
  /** The kind of battle; none for replays, which are nobody's own. */
  readonly own?: number;
  /** He stands on the field. */
  arrive(): void;
  /** He has been led elsewhere before. */
  leave(): void;
  /** The map can't be loaded. */
  fail(): void;
}

let current: Approach | undefined;

/** Where the player is on his way to. */
export const approached = (): Approach | undefined => current;

/** Leads to a field, unless a later press has led the player elsewhere already. */
export function approach(copyType: number, mapId: number, next: Approach): void {
  const before = current;
  // whoever presses twice is still on his way: left for itself, the first battle would be fought behind the screen
  const isSame = next.own !== undefined && before?.own === next.own;
  if (isSame) current = undefined;
  if (!ControllerManager.dropLate(() => current === next && turnBack())) {
    if (isSame) current = before;
    else next.leave();
    return;
  }
  turnBack();
  current = next;
  LoadingMgr.copyType = copyType;
  const end = (how: () => void) => (): void => {
    if (current !== next) return;
    current = undefined;
    how();
  };
  // on another map the loading screen stays until both sides are there
  const { sceneManager } = G;
  const isHere = sceneManager.sceneId === mapId && !sceneManager.isLoading;
  // on its own ground the party marches on until the server has told the battle
  if (isHere && sceneManager.gameScene.isMarchOn(mapId)) {
    sceneManager.playMusic(mapId);
    end(next.arrive)();
  } else sceneManager.loadSceneById(mapId, end(next.arrive), true, isHere, end(next.fail));
}
/** Something else is to be on the screen. */
export function turnBack(): void {
  const left = current;
  if (!left) return;
  current = undefined;
  LoadingMgr.hide();
  apart(left.leave);
}
