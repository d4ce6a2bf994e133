/*
 * Subscribes the map's static state to local events once, at the controller's start.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { BaseController } from '#ui/controllers/BaseController';
import { G } from '../G';
import { MapMove } from './MapMove';

/** Passes events of battles on to the map. */
export class MapController extends BaseController {
  override addListenerOnInit(): void {
    MapMove.addListener();
    // The scene is looked up when the event comes, not when the listener is added.
    Dispatcher.on(LocalEventName.SceneLoaded, this, () => MapMove.initMap(G.sceneManager.gameScene));
    Dispatcher.on(LocalEventName.ResetFollowZ, this, () => MapMove.resetFollowZ());
    Dispatcher.on(LocalEventName.SetFollowZ, this, (distance: number) => {
      // Distances add up: from 5, a 2 gives 7, until a reset or new map restores 5.
      MapMove.followZ += distance;
    });
    Dispatcher.on(LocalEventName.ShowHideFightObj, this, (isVisible: boolean) => {
      MapMove.fightObjVisible = isVisible;
    });
  }
}
