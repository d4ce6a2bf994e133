import { page } from '#core/run/globals';
import { Game } from '#game/Game';

// a host that sets this switch needs time to attach its tools
const DELAY = (globalThis as { isDebug?: boolean }).isDebug ? 2000 : 100;

// later, since classes register themselves while the scripts run
if (!page.game) setTimeout(() => new Game(), DELAY);
