/** A further part of the game that loads after the first. */
import { type GameStage, page } from '#core/run/globals';

export class Game3 implements GameStage {
  static init = false;

  constructor() {
    page.game3 = this;
  }
  initGame(callBack?: () => void): void {
    Game3.init = true;
    callBack?.();
  }
}

// like the first part, a moment after the script
setTimeout(() => new Game3(), 100);
