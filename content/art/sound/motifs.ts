/** In place of speech every hero has a few notes of their own, in the sound of their race. */
import { dice } from '../geo/dice';
import type { Sound, Voice } from './synth';

const COLOUR: Record<string, { wave: Voice['wave']; low: number; octave: number; wobble?: [number, number] }> = {
  human: { wave: 'pluck', low: 5000, octave: 0 },
  psionic: { wave: 'sine', low: 6000, octave: 1, wobble: [0.012, 6] },
  machine: { wave: 'square', low: 2200, octave: 0 },
  god: { wave: 'bell', low: 9000, octave: 1 },
  demon: { wave: 'saw', low: 1400, octave: -1, wobble: [0.01, 5] },
};
/** Five tones that sound well in any order. */
const SCALE = [0, 2, 4, 7, 9, 12, 14];

export function motif(hero: number, race: string): Sound {
  const random = dice(hero);
  const { wave, low, octave, wobble } = COLOUR[race];
  let at = 0;
  let step = 1 + Math.floor(random() * 3);
  const voices = Array.from({ length: 3 + Math.floor(random() * 3) }, (): Voice => {
    const pitch = 440 * 2 ** ((SCALE[step] - 5) / 12 + octave);
    const long = random() < 0.4 ? 0.24 : 0.12;
    const note: Voice = {
      wave,
      f: [pitch * 0.985, pitch],
      t: [at, long + 0.3],
      gain: 0.34,
      low: [low, low * 0.6],
      attack: 0.012,
      decay: 4,
      wobble,
    };
    at += long;
    // mostly to a neighbour, so that it can be sung
    step = Math.min(SCALE.length - 1, Math.max(0, step + [-2, -1, 1, 1, 2, 3][Math.floor(random() * 6)]));
    return note;
  });
  return { voices, room: 0.25, gain: 0.55 };
}
