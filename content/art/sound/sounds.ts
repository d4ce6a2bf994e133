/** All sounds of interface and battle. */
import type { Sound, Voice } from './synth';

/**
 * Equal temperament around A4: 0 gives 440 Hz, 12 gives 880, -12 gives 220.
 */
const note = (semi: number): number => 440 * 2 ** (semi / 12);
/** a run of bell notes: semitones from A4, spacing in seconds */
const run = (semis: number[], gap: number, len = 0.5, wave: Voice['wave'] = 'bell', gain = 0.35, start = 0): Voice[] =>
  semis.map((s, i) => ({
    wave,
    f: [note(s), note(s)],
    t: [start + i * gap, len],
    gain,
    decay: 5,
    pan: ((i % 3) - 1) * 0.3,
  }));
/**
 * A drum: the sine drops to 0.3 of its pitch over its length, 150 to 45 Hz by default. The drive
 * bends the wave and adds overtones, so that it is not a bare deep sine.
 */
const thump = (f = 150, len = 0.25, gain = 0.9, at = 0): Voice => ({
  wave: 'sine',
  f: [f, f * 0.3],
  t: [at, len],
  gain,
  decay: 5,
  drive: 0.3,
});
/**
 * The pitch of 20000 only sets the grain: a new random value comes every two or three samples.
 * What one hears as bright or dull is the low pass gliding from one corner to the other, while the
 * high pass takes out the rumble. The glide multiplies by to / from, so from must not be zero.
 */
const hiss = (from: number, to: number, len: number, gain = 0.5, at = 0, attack = 0.002, decay = 5): Voice => ({
  wave: 'noise',
  f: [20000, 20000],
  t: [at, len],
  gain,
  low: [from, to],
  high: 120,
  attack,
  decay,
});
/**
 * Struck metal: the ratios 1, 2.76 and 5.4 are not whole numbers, so the partials don't melt into
 * one note. Higher ones are softer and shorter: with the defaults the lengths are 0.5, 0.33 and
 * 0.25 seconds, the gains 0.2, 0.1 and 0.07. It returns three voices and has to be spread into a
 * list, unlike thump and hiss.
 */
const ring = (f: number, len = 0.5, gain = 0.2, at = 0): Voice[] =>
  [1, 2.76, 5.4].map((k, i) => ({
    wave: 'sine',
    f: [f * k, f * k * 0.995],
    t: [at, len / (1 + i * 0.5)],
    gain: gain / (1 + i),
    decay: 6,
  }));

/**
 * The keys are what EFFECTS and the values of INTERFACE refer to, so a renamed key must change
 * there as well. The gains of the voices only count against each other, because render scales the
 * finished mix to a peak of 0.9 times the gain of the sound. Without a given length, a sound lasts
 * until its latest voice ends, plus a tail that grows with the room.
 */
export const SOUNDS: Record<string, Sound> = {
  // interface
  click: {
    voices: [{ wave: 'sine', f: [1400, 900], t: [0, 0.05], gain: 0.5, decay: 6 }, hiss(6000, 3000, 0.02, 0.2)],
    gain: 0.5,
  },
  open: {
    voices: [
      { wave: 'tri', f: [380, 900], t: [0, 0.14], gain: 0.4, attack: 0.02, decay: 3 },
      hiss(1500, 7000, 0.18, 0.25, 0, 0.05, 3),
    ],
    gain: 0.5,
  },
  close: {
    voices: [{ wave: 'tri', f: [800, 320], t: [0, 0.13], gain: 0.4, decay: 3 }, hiss(6000, 900, 0.16, 0.22)],
    gain: 0.5,
  },
  tab: { voices: [{ wave: 'sine', f: [900, 1250], t: [0, 0.06], gain: 0.5, decay: 5 }], gain: 0.4 },
  error: {
    voices: [
      { wave: 'square', f: [220, 210], t: [0, 0.11], gain: 0.3, low: [1800, 900], decay: 2 },
      { wave: 'square', f: [165, 155], t: [0.13, 0.18], gain: 0.3, low: [1800, 700], decay: 3 },
    ],
    gain: 0.5,
  },
  coin: { voices: run([14, 19], 0.07, 0.4, 'bell', 0.4), gain: 0.5, room: 0.15 },
  reward: { voices: [...run([3, 7, 10, 15], 0.08, 0.7), hiss(3000, 9000, 0.6, 0.1, 0.1, 0.2)], room: 0.35, gain: 0.65 },
  equip: {
    voices: [...ring(1300, 0.35, 0.3), thump(180, 0.1, 0.5), hiss(5000, 1500, 0.08, 0.4)],
    gain: 0.6,
    room: 0.12,
  },
  forge: {
    voices: [...ring(820, 0.7, 0.4), ...ring(1240, 0.5, 0.2, 0.01), thump(130, 0.18, 0.8), hiss(8000, 2000, 0.1, 0.5)],
    room: 0.25,
    gain: 0.8,
  },
  level: {
    voices: [
      ...run([-9, -5, -2, 3, 7], 0.07, 0.9, 'bell', 0.3),
      { wave: 'saw', f: [110, 440], t: [0, 0.5], gain: 0.16, low: [400, 5000], attack: 0.1, decay: 2 },
    ],
    room: 0.45,
    gain: 0.75,
  },
  star: { voices: [...run([10, 15, 22], 0.06, 0.8), hiss(4000, 12000, 0.5, 0.12, 0, 0.1)], room: 0.4, gain: 0.65 },
  draw: {
    voices: [
      {
        wave: 'saw',
        f: [60, 480],
        t: [0, 1.3],
        gain: 0.25,
        low: [200, 6000],
        attack: 0.7,
        decay: 0.5,
        wobble: [0.02, 7],
      },
      hiss(400, 9000, 1.35, 0.4, 0, 0.9, 0.6),
      thump(110, 0.6, 1, 1.3),
      ...run([-2, 3, 7, 10, 15], 0.03, 1.3, 'bell', 0.25, 1.3),
    ],
    room: 0.5,
    gain: 0.85,
  },
  // blows and shots
  hit_blade: { voices: [hiss(9000, 1800, 0.14, 0.8), ...ring(2100, 0.22, 0.22), thump(190, 0.13, 0.7)], gain: 0.8 },
  hit_heavy: { voices: [thump(120, 0.36, 0.8), hiss(5200, 500, 0.24, 1.5), ...ring(520, 0.25, 0.36)], gain: 0.95 },
  hit_energy: {
    voices: [
      { wave: 'saw', f: [1500, 140], t: [0, 0.17], gain: 0.5, low: [7000, 900], decay: 4 },
      hiss(7000, 1200, 0.14, 0.5),
      thump(170, 0.12, 0.6),
    ],
    gain: 0.75,
  },
  hit_claw: {
    voices: [
      hiss(7000, 1500, 0.07, 0.8),
      hiss(8000, 1200, 0.08, 0.7, 0.045),
      hiss(6000, 900, 0.11, 0.7, 0.09),
      thump(160, 0.14, 0.5, 0.05),
    ],
    gain: 0.8,
  },
  swing: { voices: [hiss(600, 3200, 0.12, 0.6, 0, 0.07, 1.5), hiss(3200, 500, 0.12, 0.5, 0.1, 0.01, 4)], gain: 0.5 },
  shot: {
    voices: [
      hiss(9000, 700, 0.16, 1),
      thump(230, 0.14, 0.9),
      { wave: 'square', f: [900, 90], t: [0, 0.06], gain: 0.4, decay: 3 },
    ],
    room: 0.14,
    gain: 0.8,
  },
  laser: {
    voices: [
      { wave: 'saw', f: [2600, 260], t: [0, 0.24], gain: 0.45, low: [9000, 1800], decay: 3 },
      { wave: 'square', f: [1300, 130], t: [0, 0.2], gain: 0.2, decay: 4 },
    ],
    room: 0.15,
    gain: 0.65,
  },
  arrow: {
    voices: [
      { wave: 'pluck', f: [150, 150], t: [0, 0.25], gain: 0.7, decay: 6 },
      hiss(1200, 6000, 0.2, 0.4, 0.02, 0.05, 3),
    ],
    gain: 0.6,
  },
  explosion: {
    voices: [
      thump(88, 0.9, 1.1),
      hiss(5000, 120, 1, 1, 0, 0.004, 4),
      { wave: 'noise', f: [900, 120], t: [0.02, 0.7], gain: 0.6, low: [1600, 200], decay: 4 },
    ],
    room: 0.3,
    gain: 1,
  },
  // skills
  nova: {
    voices: [
      { wave: 'saw', f: [90, 700], t: [0, 0.3], gain: 0.3, low: [400, 6000], attack: 0.2, decay: 1 },
      thump(100, 0.7, 1, 0.28),
      hiss(8000, 400, 0.7, 0.6, 0.28),
      ...ring(660, 0.9, 0.15, 0.28),
    ],
    room: 0.4,
    gain: 0.9,
  },
  holy: {
    voices: [
      ...run([-9, -2, 3, 7, 10, 15], 0.05, 1.2, 'sine', 0.25),
      ...run([15, 19, 22], 0.09, 0.8, 'bell', 0.14, 0.2),
      hiss(3000, 10000, 1, 0.1, 0, 0.4, 2),
    ],
    room: 0.6,
    gain: 0.75,
  },
  thunder: {
    voices: [
      hiss(12000, 2000, 0.08, 1),
      hiss(9000, 1500, 0.06, 0.9, 0.07),
      thump(75, 1, 1, 0.05),
      hiss(1800, 100, 1.2, 0.9, 0.08, 0.01, 3),
    ],
    room: 0.35,
    gain: 0.95,
  },
  fire: {
    voices: [
      hiss(900, 3500, 0.35, 0.8, 0, 0.15, 1),
      hiss(3800, 500, 0.7, 0.8, 0.25, 0.02, 3),
      { wave: 'noise', f: [300, 140], t: [0, 0.9], gain: 0.4, low: [900, 300], attack: 0.1, decay: 2 },
    ],
    gain: 0.75,
  },
  frost: {
    voices: [
      ...run([22, 27, 31, 34, 29], 0.035, 0.5, 'bell', 0.2),
      hiss(11000, 4000, 0.5, 0.4),
      ...ring(3100, 0.6, 0.12, 0.06),
    ],
    room: 0.4,
    gain: 0.7,
  },
  poison: {
    voices: [0, 0.1, 0.17, 0.29, 0.38, 0.5]
      .map(
        (t, i): Voice => ({
          wave: 'sine',
          f: [180 + (i % 3) * 70, 420 + (i % 2) * 160],
          t: [t, 0.1],
          gain: 0.5,
          attack: 0.01,
          decay: 2,
        }),
      )
      .concat(hiss(2500, 900, 0.7, 0.25, 0, 0.1, 2)),
    gain: 0.6,
  },
  heal: {
    voices: [...run([3, 7, 10, 14, 19], 0.09, 0.9, 'sine', 0.3), ...run([15, 19, 26], 0.13, 0.6, 'bell', 0.12, 0.1)],
    room: 0.5,
    gain: 0.65,
  },
  shield: {
    voices: [
      { wave: 'tri', f: [220, 660], t: [0, 0.5], gain: 0.5, attack: 0.05, decay: 2, wobble: [0.02, 12] },
      ...ring(990, 0.8, 0.2, 0.1),
      hiss(1000, 7000, 0.4, 0.25, 0, 0.15, 2),
    ],
    room: 0.35,
    gain: 0.65,
  },
  buff: {
    voices: [
      ...run([-2, 3, 10], 0.07, 0.4, 'square', 0.14).map((v): Voice => ({ ...v, low: [3000, 1500] })),
      ...run([10, 15, 22], 0.07, 0.5, 'bell', 0.2),
    ],
    room: 0.25,
    gain: 0.6,
  },
  debuff: {
    voices: run([3, -2, -9], 0.09, 0.45, 'saw', 0.2).map((v): Voice => ({ ...v, low: [2200, 500], wobble: [0.02, 9] })),
    room: 0.25,
    gain: 0.6,
  },
  stun: {
    voices: [0, 0.12, 0.24, 0.36]
      .map(
        (t, i): Voice => ({
          wave: 'bell',
          f: [note(12 + (i % 2) * 5), note(10 + (i % 2) * 5)],
          t: [t, 0.3],
          gain: 0.3,
          wobble: [0.03, 14],
          pan: i % 2 ? 0.5 : -0.5,
        }),
      )
      .concat(thump(200, 0.12, 0.6)),
    gain: 0.6,
  },
  psi: {
    voices: [
      { wave: 'sine', f: [300, 1200], t: [0, 0.6], gain: 0.4, wobble: [0.09, 17], attack: 0.1, decay: 2 },
      { wave: 'sine', f: [1210, 290], t: [0.05, 0.6], gain: 0.3, wobble: [0.07, 13], decay: 2 },
      hiss(1500, 5000, 0.5, 0.15, 0, 0.2, 2),
    ],
    room: 0.5,
    gain: 0.65,
  },
  summon: {
    voices: [
      { wave: 'saw', f: [55, 110], t: [0, 1.1], gain: 0.35, low: [300, 2600], attack: 0.5, decay: 1 },
      ...run([-21, -14, -9, -2, 3], 0.14, 0.9, 'tri', 0.2),
      hiss(500, 6000, 1.1, 0.25, 0, 0.7, 1),
    ],
    room: 0.55,
    gain: 0.8,
  },
  rage: {
    voices: [
      {
        wave: 'saw',
        f: [90, 150],
        t: [0, 0.6],
        gain: 0.6,
        low: [1800, 4500],
        drive: 1,
        wobble: [0.06, 31],
        attack: 0.05,
        decay: 2,
      },
      thump(90, 0.5, 0.4),
      hiss(3600, 1200, 0.5, 0.9),
    ],
    room: 0.2,
    gain: 0.8,
  },
  death: {
    voices: [
      { wave: 'saw', f: [260, 50], t: [0, 0.8], gain: 0.4, low: [2400, 200], decay: 2.5, wobble: [0.03, 8] },
      hiss(2400, 200, 0.9, 0.5, 0.05),
      thump(85, 0.4, 0.8, 0.45),
    ],
    room: 0.3,
    gain: 0.75,
  },
  /** Five pairs of boots, never quite together. */
  march: {
    voices: [0, 1, 2, 3].flatMap((beat) =>
      [0, 0.028, 0.055, 0.09, 0.02].flatMap((late, i): Voice[] => {
        // Steps are 0.31 seconds apart, each pair has its own delay, and every second beat comes
        // 12 milliseconds late. The third pair on the second beat lands at 0.31 + 0.055 + 0.012 =
        // 0.377.
        const at = beat * 0.31 + late + (beat % 2) * 0.012;
        // Spreads the five pairs from -0.7 to 0.7, the third in the middle.
        const pan = (i - 2) * 0.35;
        // Each pair has its own pitch, a little lower on every second beat, like a left and a
        // right foot. The scrape follows the thump by 8 milliseconds. Metal rings for one pair a
        // beat, the one whose index equals the beat, so the fifth pair has none.
        return [
          { ...thump(105 + i * 14 - (beat % 2) * 12, 0.1, 0.25, at), pan },
          { ...hiss(3200 + i * 300, 900, 0.07, 0.8, at + 0.008), pan },
          ...(i === beat ? ring(2300 + i * 260, 0.09, 0.04, at + 0.03) : []),
        ];
      }),
    ),
    room: 0.12,
  },
  // the summoning: a card that lands, and one worth a cheer
  card: {
    voices: [
      hiss(900, 7000, 0.16, 0.5, 0, 0.1, 1),
      thump(210, 0.14, 0.6, 0.15),
      ...run([10, 17], 0.05, 0.6, 'bell', 0.3, 0.15),
    ],
    room: 0.3,
  },
  best: {
    voices: [
      hiss(500, 11000, 0.5, 0.5, 0, 0.4, 1),
      thump(80, 0.9, 1, 0.45),
      hiss(9000, 2500, 1.3, 0.35, 0.45),
      ...[-9, -5, -2, 3, 7, 10].map(
        (s, i): Voice => ({
          wave: 'saw',
          f: [note(s), note(s)],
          t: [0.45 + i * 0.012, 1.5],
          gain: 0.13,
          low: [5200, 1500],
          attack: 0.01,
          decay: 2,
          pan: (i - 2.5) / 4,
        }),
      ),
      ...run([15, 19, 22, 27, 31, 34], 0.07, 0.9, 'bell', 0.22, 0.5),
    ],
    room: 0.5,
  },
  // endings
  victory: {
    voices: [
      ...[
        [0, -9],
        [0.16, -9],
        [0.32, -9],
        [0.48, -5],
        [0.8, -7],
        [1.02, -5],
        [1.3, -2],
      ].flatMap(([t, s], i, a): Voice[] =>
        [0, 7, 12].map((o) => ({
          wave: 'saw',
          f: [note(s! + o), note(s! + o)],
          t: [t!, i === a.length - 1 ? 1.5 : 0.3],
          gain: 0.2,
          low: [3600, 1400],
          attack: 0.012,
          decay: 2,
          pan: (o - 6) / 14,
        })),
      ),
      thump(90, 0.4, 0.8),
      thump(90, 0.6, 1, 1.3),
      hiss(9000, 3000, 1.4, 0.25, 1.3),
    ],
    room: 0.45,
    gain: 0.85,
  },
  defeat: {
    voices: [
      [0, 3],
      [0.35, 2],
      [0.7, -2],
      [1.15, -9],
    ].flatMap(([t, s], i): Voice[] =>
      [0, -12, 3].map((o) => ({
        wave: 'tri',
        f: [note(s! + o - 5), note(s! + o - 5)],
        t: [t!, i === 3 ? 1.7 : 0.6],
        gain: 0.3,
        low: [1800, 700],
        attack: 0.03,
        decay: 2,
      })),
    ),
    room: 0.55,
    gain: 0.75,
  },
};

/** Music: chords as semitones from A, one a bar; every part is worked out from them. */
interface Tune {
  /**
   * A bar has four beats, so 90 makes bars of 2.67 seconds.
   */
  bpm: number;
  /**
   * The first tone is the root that the bass plays. Give exactly three tones: the broken chord
   * reads indices 0 to 2, and a fourth would push the pad's pan beyond 1, where the square root in
   * play gives NaN and spoils the mix.
   */
  chords: number[][];
  /**
   * Decides more than the drums: war also changes the bass, the broken chord, the filter of the
   * pad and the wave of the melody. Soft and none differ only in the beats themselves.
   */
  drums: 'none' | 'soft' | 'war';
  /** Bars of notes: semitones from A4, and how many beats each lasts if not one. */
  melody: string;
  /**
   * The wave of the long chords; bass and melody don't follow it.
   */
  pad: Voice['wave'];
}
/**
 * In a melody, bars are parted by | and notes by exactly one space. A second space would make an
 * empty entry, which reads as tone 0 for one beat and makes the bar too long. A bar adds up to
 * four beats: 7:1.5 3:.5 5 7 is 1.5 + 0.5 + 1 + 1.
 */
export const TUNES: Record<string, Tune> = {
  lobby: {
    bpm: 84,
    chords: [
      [0, 3, 7],
      [-4, 0, 3],
      [-9, -5, -2],
      [-2, 2, 5],
      [0, 3, 7],
      [-4, 0, 3],
      [-7, -4, 0],
      [-5, -1, 2],
    ],
    drums: 'soft',
    melody:
      '7:1.5 3:.5 5 7 | 12:3 10 | 10:1.5 7:.5 3 5 | 5:2 2:2 | 7:1.5 3:.5 5 7 | 15:2 14 12 | 8:1.5 12:1.5 8 | 7:2 11:2',
    pad: 'tri',
  },
  battle: {
    bpm: 132,
    chords: [
      [0, 3, 7],
      [0, 3, 7],
      [-4, 0, 3],
      [-2, 2, 5],
      [0, 3, 7],
      [3, 7, 10],
      [-4, 0, 3],
      [-5, -1, 2],
    ],
    drums: 'war',
    melody:
      '12:1.5 12:.5 15 14 | 12:3 7 | 8:1.5 8:.5 12 15 | 14:3 10 | 12:1.5 14:.5 15 17 | 19:3 15 | 17:1.5 15:.5 14 12 | 11:2 14:2',
    pad: 'saw',
  },
  boss: {
    bpm: 144,
    chords: [
      [0, 3, 7],
      [1, 5, 8],
      [0, 3, 7],
      [-2, 1, 5],
      [0, 3, 6],
      [1, 5, 8],
      [-4, 0, 3],
      [-5, -1, 2],
    ],
    drums: 'war',
    melody:
      '12 12:.5 13:.5 12:2 | 13 17 13:2 | 12 12:.5 13:.5 12 15 | 10:2 13:2 | 12 15 18:2 | 17 13 20:2 | 20 17 15:2 | 19:2 23:2',
    pad: 'saw',
  },
  arena: {
    bpm: 138,
    chords: [
      [-2, 2, 5],
      [0, 3, 7],
      [-4, 0, 3],
      [3, 7, 10],
      [-2, 2, 5],
      [0, 3, 7],
      [-7, -4, 0],
      [-5, -1, 2],
    ],
    drums: 'war',
    melody:
      '10:.5 10:.5 14 17:2 | 15:1.5 14:.5 12:2 | 12:.5 12:.5 15 20:2 | 19:3 15 | 17:.5 17:.5 14 10:2 | 12:1.5 14:.5 15:2 | 17 15 14 12 | 11:2 14:2',
    pad: 'saw',
  },
  voyage: {
    bpm: 100,
    chords: [
      [3, 7, 10],
      [-2, 2, 5],
      [0, 3, 7],
      [-4, 0, 3],
      [3, 7, 10],
      [-2, 2, 5],
      [-4, 0, 3],
      [-2, 2, 5],
    ],
    drums: 'soft',
    melody:
      '10 7:.5 10:.5 15:2 | 14 10 14 17 | 15:2 12 10 | 12:3 8 | 10 7:.5 10:.5 15:2 | 17 14 17 19 | 20:1.5 19:.5 17 15 | 14:4',
    pad: 'tri',
  },
  shrine: {
    bpm: 92,
    chords: [
      [-4, 0, 3],
      [-2, 2, 5],
      [0, 3, 7],
      [0, 5, 7],
      [-4, 0, 3],
      [-2, 2, 5],
      [3, 7, 10],
      [0, 3, 7],
    ],
    drums: 'soft',
    melody:
      '8:1.5 12:.5 15:2 | 14:1.5 12:.5 10:2 | 12 15 19:2 | 17:2 15:2 | 8:1.5 12:.5 15:2 | 14:1.5 15:.5 17:2 | 19:2 15 14 | 12:4',
    pad: 'sine',
  },
  story: {
    bpm: 70,
    chords: [
      [0, 3, 7],
      [-4, 0, 3],
      [-7, -4, 0],
      [-5, -1, 2],
    ],
    drums: 'none',
    melody: '12:2 10 7 | 8:2 12:2 | 8:1.5 5:.5 8:2 | 7:2 11:2',
    pad: 'sine',
  },
  loading: {
    bpm: 90,
    chords: [
      [-4, 0, 3],
      [-2, 2, 5],
      [0, 3, 7],
      [3, 7, 10],
    ],
    drums: 'none',
    melody: '12 15 12:2 | 14 17 14:2 | 15 19 15:2 | 19:3 15',
    pad: 'tri',
  },
};

/**
 * Walks through the chords twice and, for each bar, adds pad, bass, broken chord, melody and drums
 * to one flat list of voices with absolute times. The order of adding has no bearing on when a
 * voice sounds, as each carries its own start. The length returned is the musical one, without the
 * notes that ring past it.
 */
export function tune(t: Tune): { sound: Sound; length: number } {
  const beat = 60 / t.bpm,
    bar = beat * 4,
    v: Voice[] = [];
  const rounds = 2;
  // Read once before the rounds, since both play the same notes. The result is indexed like the
  // chords, one list of notes a bar.
  const bars = t.melody.split('|').map((notes) =>
    notes
      .trim()
      .split(' ')
      .map((entry): [tone: number, beats: number] => {
        // An entry without a colon splits into one number, so the default of one beat applies: 10
        // becomes [10, 1], and 7:1.5 becomes [7, 1.5].
        const [tone, beats = 1] = entry.split(':').map(Number) as [number, number?];
        return [tone, beats];
      }),
  );
  for (let r = 0; r < rounds; r++)
    t.chords.forEach((c, b) => {
      // Start of this bar in seconds from the beginning of the piece. With eight chords, the third
      // bar of the second round begins after (1 * 8 + 2) = 10 bars.
      const at = (r * t.chords.length + b) * bar;
      c.forEach((s, i) => {
        // Each tone sounds twice, 0.4 percent too low and too high, which makes the pad shimmer.
        // The same d moves the two apart in the stereo picture by 0.24 to either side. They last
        // 1.04 bars because a voice fades out over its last twelfth, and the overlap softens the
        // dip before the next chord.
        for (const d of [-0.004, 0.004])
          v.push({
            wave: t.pad,
            f: [note(s - 12) * (1 + d), note(s - 12) * (1 + d)],
            t: [at, bar * 1.04],
            gain: 0.075,
            low: [t.drums === 'war' ? 900 : 700, t.drums === 'war' ? 1700 : 1100],
            attack: 0.18,
            decay: 0.5,
            pan: (i - 1) * 0.5 + d * 60,
          });
      });
      // Two octaves below the written chord: a root of 0 becomes 110 Hz.
      const root = c[0]! - 24;
      // War drives the bass in eight half beats, each 0.45 of a beat long so that a small gap
      // parts them, and the last jumps up an octave to lead into the next bar. Otherwise two long
      // notes suffice, at 0 and 2.5 beats; the second ends at 3.9, still within the bar.
      if (t.drums === 'war')
        for (let i = 0; i < 8; i++)
          v.push({
            wave: 'saw',
            f: [note(root + (i === 7 ? 12 : 0)), note(root + (i === 7 ? 12 : 0))],
            t: [at + (i * beat) / 2, beat * 0.45],
            gain: 0.2,
            low: [900, 250],
            decay: 3,
          });
      else
        for (const i of [0, 2.5])
          v.push({ wave: 'tri', f: [note(root), note(root)], t: [at + i * beat, beat * 1.4], gain: 0.26, decay: 2 });
      // broken chord
      const seq = [0, 1, 2, 1, 0, 2, 1, 2];
      // Two notes a beat, the fourth and the eighth raised by an octave. The chord 0 3 7 is played
      // as 0 3 7 15 0 7 3 19, from side to side in turn.
      for (let i = 0; i < 8; i++)
        v.push({
          wave: t.drums === 'war' ? 'pluck' : 'bell',
          f: [note(c[seq[i]!]! + (i % 4 === 3 ? 12 : 0)), note(c[seq[i]!]! + (i % 4 === 3 ? 12 : 0))],
          t: [at + (i * beat) / 2, beat * 0.9],
          gain: 0.085,
          decay: 5,
          pan: i % 2 ? 0.4 : -0.4,
        });
      // first a plucked hint of the melody, then the melody itself
      let beats = 0;
      // Needs a bar of melody for each chord; with fewer bars this loop would throw on undefined.
      for (const [tone, beatsLong] of bars[b]!) {
        // Notes are held longer than written: 1.3 times for the plucked round, whose strings ring
        // on, and 1.05 for the second, just enough to join one note to the next.
        const when: [number, number] = [at + beats * beat, beatsLong * beat * (r ? 1.05 : 1.3)];
        const war = t.drums === 'war';
        // The second round doubles the melody an octave lower, at less gain and on the other side
        // of the middle. War uses square waves for both, otherwise a sine sings above a triangle.
        if (r === 0)
          v.push({ wave: 'pluck', f: [note(tone), note(tone)], t: when, gain: 0.12, low: [3200, 1400], decay: 3 });
        else
          for (const [octave, gain] of [
            [0, war ? 0.075 : 0.13],
            [-12, war ? 0.05 : 0.045],
          ] as const)
            v.push({
              wave: war ? 'square' : octave ? 'tri' : 'sine',
              f: [note(tone + octave), note(tone + octave)],
              t: when,
              gain,
              low: [3000, 1600],
              attack: 0.03,
              decay: 1.4,
              wobble: [0.006, 5.5],
              pan: octave ? 0.25 : -0.1,
            });
        // Moves on by the written length, not the held one, or the overlaps would push later notes
        // off the beat.
        beats += beatsLong;
      }
      if (t.drums === 'soft') {
        // The two thumps fall together with the two bass notes of this branch, at 0 and 2.5 beats.
        v.push(thump(95, 0.25, 0.3, at), thump(85, 0.25, 0.2, at + beat * 2.5));
        // Soft ticks between the beats, at 0.5, 1.5, 2.5 and 3.5.
        for (let i = 0; i < 4; i++) v.push(hiss(9000, 6000, 0.05, 0.07, at + (i + 0.5) * beat));
      }
      if (t.drums === 'war') {
        // The deep drum plays on the first and third beats, and again half a beat before the
        // second strong hit and before the next bar.
        for (const i of [0, 1.5, 2, 3.5]) v.push(thump(105, 0.22, 0.55, at + i * beat));
        // The backbeat on the second and fourth beats: noise for the snap, a short higher thump
        // for the body.
        for (const i of [1, 3])
          v.push(hiss(5200, 1500, 0.16, 0.32, at + i * beat), thump(210, 0.1, 0.25, at + i * beat));
        // Ticks on every half beat, louder off the beat than on it.
        for (let i = 0; i < 8; i++) v.push(hiss(12000, 8000, 0.04, i % 2 ? 0.12 : 0.07, at + (i * beat) / 2));
        // Every fourth bar closes with a roll in quarter beats over its last beat, falling through
        // 170, 148, 126 and 104 Hz.
        if (b % 4 === 3) for (let i = 0; i < 4; i++) v.push(thump(170 - i * 22, 0.2, 0.4, at + (3 + i / 4) * beat));
      }
    });
  // For lobby, 84 beats a minute and eight chords give 16 bars of 2.86 seconds, about 45.7 in all.
  // Pad and broken chord of the last bar reach beyond that, so whoever renders the piece has to
  // allow extra time and fold the rest over the start, or the repeat would cut them off.
  return { sound: { voices: v, room: 0.28, gain: 0.8 }, length: bar * t.chords.length * rounds };
}
