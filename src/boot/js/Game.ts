import { page } from '#core/run/globals';
import { Game } from '#game/Game';

// a host that sets this switch wants time to attach its tools
const DELAY = (globalThis as { isDebug?: boolean }).isDebug ? 2000 : 100;

// classes register themselves while the scripts run; the game object comes after them
if (!page.game) setTimeout(() => new Game(), DELAY);
