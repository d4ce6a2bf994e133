/*
 * Builds the camera and the scene manager around it, then starts the battle clocks and adds the
 * map's step to the frame loop. Both static fields are unset until `init` has run.
 */
import { FrameLoop } from '#core/time/FrameLoop';
import { GameCamera } from './cameras/GameCamera';
import { FightTimer } from './FightTimer';
import { MapMove } from './map/MapMove';
import { SceneManager } from './SceneManager';

/** The 3D scene of the game. */
export class G {
  static gameCamera: GameCamera;
  static sceneManager: SceneManager;

  static init(): void {
    G.gameCamera = new GameCamera();
    G.sceneManager = new SceneManager(G.gameCamera);
    FightTimer.init();
    FrameLoop.steps.push(() => MapMove.update());
  }
}
