/** A further part of the game that loads after the first. */
import { type GameStage, page } from '#core/run/globals';

export class Game1 implements GameStage {
  static init = false;

  constructor() {
    page.game1 = this;
  }
  initGame(callBack?: () => void): void {
    Game1.init = true;
    callBack?.();
  }
}

new Game1();
