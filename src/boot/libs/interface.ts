/** The interface library. */
import { root } from '#engine/interface/GRoot';
import '#engine/interface/library';

// tools and tests look at the screen from outside
Object.assign(globalThis, { root });
