import { serve } from './serve';
import { buildStale } from './steps';

await buildStale();
await serve();
