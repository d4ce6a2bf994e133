/** The interface library. */
import '#engine/interface/library';
