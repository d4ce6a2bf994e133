import { page } from '#core/run/globals';
import { Game } from '#game/Game';

// classes register themselves while the scripts run; the game object comes after them
if (!page.game) setTimeout(() => new Game(), 100);
