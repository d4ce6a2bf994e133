/** The engine: frames, events, sound, loading, 3D worlds. */
import '#engine/screen';
