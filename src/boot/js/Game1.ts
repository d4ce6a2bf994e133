/*
 * Puts a `LaterStage` on the page as soon as it runs.
 */
import { LaterStage, page } from '#core/run/globals';

export class Game1 extends LaterStage {}

page.game1 = new Game1();
