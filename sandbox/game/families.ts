import type { Family } from './family';
import { server } from './server';

/** Every part of the rules. A family brings itself in here. */
// biome-ignore lint/suspicious/noExplicitAny: each keeps a state of its own kind
export const families: Family<any>[] = [server];
