/** A further part of the game that loads after the first. */
import { page } from '#core/run/globals';

page.game2 = { initGame() {} };
