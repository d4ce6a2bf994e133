/** A further part of the game that loads after the first. */
import { type GameStage, page } from '#core/run/globals';

export class Game2 implements GameStage {
  static init = false;

  constructor() {
    page.game2 = this;
  }
  initGame(callBack?: () => void): void {
    Game2.init = true;
    callBack?.();
  }
}

new Game2();
