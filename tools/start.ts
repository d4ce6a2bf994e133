import { buildStale } from './steps';

await buildStale();
// imported here, since it needs what was just generated
const { serve } = await import('./serve');
await serve();
