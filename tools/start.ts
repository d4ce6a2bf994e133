import { buildStale } from './steps';

await buildStale();
// the sandbox needs what was just generated
const { serve } = await import('./serve');
await serve();
