/** Helpers for the operator's own pages around the game; the game itself does without them. */
import { Brower } from '../helpers/Brower';
import { Cookie } from '../helpers/Cookie';

Object.assign(globalThis, { Brower, Cookie });
document.addEventListener('keydown', Brower.onKey);
window.onbeforeunload = Brower.onLeave;
