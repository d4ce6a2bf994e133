/*
 * Serves the sandbox once the stale build steps have run.
 */
import { freePort } from './port';
import { builtSandbox } from './sandbox';
import { serve } from './serve';
import { buildStale } from './steps';

await freePort();
await buildStale();
await serve(await builtSandbox());
