/*
 * Renders the sounds and one tune, brings them to their level and measures the result: loudness,
 * peaks, and what is left without the deep tones. A last check needs no audio and adds up the
 * beats of each melody.
 */
import { expect, test } from 'vitest';
import { EFFECTS, INTERFACE, levelOf, MUSIC_LEVEL } from './places';
import { SOUNDS, TUNES, tune } from './sounds';
import { levelled, loop, loudness, RATE, render } from './synth';

/** Encoding may lift the highest points a little. */
const HIGHEST = -1;
/**
 * Several interface names share one sound, and some of those are effects too; the set tests each
 * once.
 */
const USED = [...new Set([...EFFECTS, ...Object.values(INTERFACE)])];

test.each(USED)('%s is as loud as its kind, and nothing is cut off', (name) => {
  const { peak, loud } = loudness(levelled(render(SOUNDS[name]!), levelOf(name)));
  expect(peak).toBeLessThan(HIGHEST);
  expect(Math.abs(loud - levelOf(name))).toBeLessThan(1.5);
});

/** Small speakers lose the deep tones, in Hz, and with them so many decibels at most. */
const [DEEP, LOST] = [400, 14];
/**
 * High pass of one pole; at 400 Hz keep is about 0.945.
 */
const withoutDeep = (side: Float32Array): Float32Array => {
  const keep = Math.exp((-2 * Math.PI * DEEP) / RATE);
  let [before, out] = [0, 0];
  return side.map((value) => {
    out = keep * (out + value - before);
    before = value;
    return out;
  });
};

// Three passes make the cut steeper, about 18 decibels an octave.
test.each(USED)('phones let %s be heard, too', (name) => {
  const sides = levelled(render(SOUNDS[name]!), levelOf(name));
  const [left, right] = sides.map((side) => withoutDeep(withoutDeep(withoutDeep(side))));
  expect(loudness(sides).loud - loudness([left!, right!]).loud).toBeLessThan(LOST);
});

// The two extra seconds hold the ringing tail that loop folds back onto the start.
test('music stays below what happens', () => {
  const { sound, length } = tune(TUNES.loading!);
  const { peak, loud } = loudness(levelled(loop(render(sound, length + 2), length), MUSIC_LEVEL));
  expect(peak).toBeLessThan(HIGHEST);
  expect(loud).toBeCloseTo(MUSIC_LEVEL, 0);
});

test.each(Object.entries(TUNES))('the melody of %s fills its bars', (_, { melody, chords }) => {
  const bars = melody.split('|').map((bar) =>
    bar
      .trim()
      .split(' ')
      .reduce((sum, entry) => sum + Number(entry.split(':')[1] ?? 1), 0),
  );
  // Also compares the number of bars with that of the chords.
  expect(bars).toEqual(chords.map(() => 4));
});
