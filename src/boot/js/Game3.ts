import { LaterStage, page } from '#core/run/globals';

export class Game3 extends LaterStage {}

// like the game itself, a moment after the script
setTimeout(() => {
  page.game3 = new Game3();
}, 100);
