/** The interface library. */
import { root } from '#engine/interface/GRoot';
import '#engine/interface/library';

// tools and tests use this
Object.assign(globalThis, { root });
