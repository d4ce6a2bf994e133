/** What engine and game share: materials, particles, the session with the server. */
import '#render/render';
import '#anim/anim';
import '#net/Network';
