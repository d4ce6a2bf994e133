import { freePort } from './port';
import { buildStale } from './steps';

await freePort();
await buildStale();
// imported here, since it needs what was just generated
const { serve } = await import('./serve');
await serve();
