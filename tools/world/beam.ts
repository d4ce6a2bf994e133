import { type Effect, TINT } from '../../content/art/fx/effects';

const AHEAD: [number, number, number] = [0, 0, -1];
const [core, body, rim] = TINT.human;
/** Drawn out to ten metres, from the place of the effect on. */
const line = (half: number, life: number, alpha: number): Effect['parts'][number] => ({
  sprite: 'glow',
  count: 3,
  over: 0.16,
  life: [life, life],
  at: [0, 0, -5],
  dir: AHEAD,
  speed: [0.01, 0.01],
  size: [half * 0.5, half, half * 0.2],
  stretch: 5 / half,
  colour: half > 0.2 ? [body, body, rim] : ['#ffffff', core, body],
  alpha,
  blend: 'front',
});

/** What ships fire: its length belongs to whoever shows it. */
export const BEAM: Effect = { length: 0.5, parts: [line(0.5, 0.3, 0.7), line(0.16, 0.24, 1)] };
