/*
 * Sets `page.game2` immediately, without the timer that `Game3` uses.
 */
import { LaterStage, page } from '#core/run/globals';

export class Game2 extends LaterStage {}

page.game2 = new Game2();
