/** The cards that fly out of the gate. */
import { KeyframeType } from '#engine/world/animation/KeyframeNode';
import type { Effect, Emitter } from '../../../content/art/fx/effects';
import { move, plate } from '../../../content/art/geo/loft';
import type { Piece } from '../paintedMesh';
import type { ClipNode } from '../writeClip';
import { BRASS } from './gate';
import { flow, track, turned } from './motions';
import { FORWARD, type Tint } from './space';

/** Cards wait before they fly, so that each can begin in its own turn. */
export const CARD_WAITS = 7;
/**
 * How long a card is under way. The clip ends its flight at CARD_WAITS + FLIGHT, but `arrival`
 * delays its bursts by FLIGHT alone, so the effect has to start when the wait is over for both to
 * meet.
 */
export const FLIGHT = 0.42;
/**
 * A rectangle with its corners cut off, clockwise from the left. `w` and `h` are half sizes: 0.36
 * and 0.5 give a card 0.72 wide and 1 high. `cut` has to stay below both, or the edges cross.
 */
const corner = (w: number, h: number, cut: number): [number, number][] => [
  [-w, h - cut],
  [-w + cut, h],
  [w - cut, h],
  [w, h - cut],
  [w, -h + cut],
  [w - cut, -h],
  [-w + cut, -h],
  [-w, -h + cut],
];
/** `inner` is how far the notches between the points are from its middle. */
const starlet = (x: number, y: number, r: number, points = 5, inner = 0.45, turn = 0): [number, number][] =>
  Array.from({ length: points * 2 }, (_, i) => {
    // Points and notches take turns, so each corner is half a point further: 36 degrees with five
    // points. Sine for x and cosine for y put the first point at the top and go clockwise, as
    // `corner` does.
    const angle = (i / points) * Math.PI + turn;
    const far = i % 2 ? r * inner : r;
    return [x + Math.sin(angle) * far, y + Math.cos(angle) * far];
  });
/**
 * With `inner` at 1 the notches are as far out as the points, which makes an even outline of 24
 * corners.
 */
const round = (y: number, r: number): [number, number][] => starlet(0, y, r, 12, 1);
/** Flat pieces before one another. */
const flat = (outline: [number, number][], z: number, thick: number, scale = 1): Piece['shape'] =>
  move(plate(outline, thick, thick * 0.3), (x, y, depth) => [x * scale, y * scale, depth + z]);
/**
 * Layers from the rim towards the viewer, who is at +z. Each bright line is a glowing shape with a
 * slightly smaller dark one before it: 0.275 against 0.262 leaves an edge 0.013 wide. Their depths
 * must keep rising in this order, or the dark shape covers the line or flickers with it.
 */
export function card(colour: Tint, dark: string, stars: number): Piece[] {
  // Five stars swap the tint for brass, on the rim as well as on the large compass star and the
  // sign on the back.
  const rim = stars === 5 ? BRASS : colour[1];
  // stars stand below it
  const middle = stars ? 0.06 : 0;
  // The row of stars is centred on the card: five stand from -0.236 to 0.236, and with their
  // radius of 0.062 they stay inside the face, which ends at 0.315. A sixth would stick out. With
  // 0 stars the row is empty and the compass stays in the middle.
  return [
    { shape: flat(corner(0.36, 0.5, 0.07), 0, 0.05), colour: rim, surface: 'metal' },
    { shape: flat(corner(0.315, 0.455, 0.05), 0.02, 0.03), colour: dark },
    { shape: flat(corner(0.315, 0.455, 0.05), -0.02, 0.03), colour: dark },
    // a bright line around the face
    { shape: flat(corner(0.275, 0.415, 0.04), 0.03, 0.012), colour: colour[1], surface: 'glow' },
    { shape: flat(corner(0.262, 0.402, 0.036), 0.036, 0.012), colour: dark },
    // the compass of the gate, and its light
    { shape: flat(round(middle, 0.225), 0.042, 0.012), colour: colour[1], surface: 'glow' },
    { shape: flat(round(middle, 0.2), 0.048, 0.012), colour: '#0c0a20' },
    { shape: flat(starlet(0, middle, 0.19, 4, 0.3, Math.PI / 4), 0.056, 0.014), colour: colour[1], surface: 'glow' },
    { shape: flat(starlet(0, middle, 0.275, 4, 0.24), 0.066, 0.02), colour: rim, surface: 'metal' },
    { shape: flat(round(middle, 0.05), 0.08, 0.014), colour: colour[0], surface: 'glow' },
    ...Array.from(
      { length: stars },
      (_, i): Piece => ({
        shape: flat(starlet((i - (stars - 1) / 2) * 0.118, -0.355, 0.062), 0.045, 0.02),
        colour: colour[0],
        surface: 'glow',
      }),
    ),
    // the back bears the sign of the gate
    { shape: flat(starlet(0, 0, 0.22), -0.04, 0.02), colour: rim, surface: 'metal' },
  ];
}
/**
 * Moves, turns and scales the node `card` in three tracks. All take their keys from `way`, so they
 * share the same times, and at share 1 the card rests at the origin, upright, facing the viewer
 * and at `size`.
 */
export const flight = (size: number): ClipNode[] => {
  // Turns a function of the share flown, 0 to 1, into keys. The times from `flow` count from the
  // start of the flight and are moved behind the wait. The key at 0 gives the card its first pose
  // for the wait, and the last one, at 7 + 0.42 + 0.4 = 7.82, repeats the final pose so that it
  // stays.
  const way = (at: (share: number) => number[]): [number, number[]][] => [
    [0, at(0)],
    ...flow(FLIGHT, 14, (t) => at(t / FLIGHT)).map(([time, value]): [number, number[]] => [CARD_WAITS + time, value]),
    [CARD_WAITS + FLIGHT + 0.4, at(1)],
  ];
  // Fast at first, then slowing down: half way through the time, 1 - 0.5 ** 3 = 0.875 of the way
  // is done. The card is then at z = -4.25 and has 67.5 of its 540 degrees left to turn.
  const out = (share: number): number => 1 - (1 - share) ** 3;
  return [
    track(
      KeyframeType.Position,
      ['card'],
      way((t) => [0, 0, -34 * (1 - out(t))]),
    ),
    track(
      KeyframeType.Rotation,
      ['card'],
      way((t) =>
        turned([0, 1, 0], (1 - out(t)) * Math.PI * 3)
          .multiply(turned([0, 0, 1], (1 - out(t)) * 0.8))
          .toArray(),
      ),
    ),
    track(
      KeyframeType.Scale,
      ['card'],
      way((t) => {
        // Next to nothing while the card waits, but not 0, which would give a matrix that can't be
        // inverted. In flight it swells to 1.25 times `size` half way and comes back to `size`.
        // Without the `min`, a share rounded to just above 1 would make the sine negative.
        const scale = t ? size * (1 + Math.sin(Math.min(1, t) * Math.PI) * 0.25) : 0.001;
        return [scale, scale, scale];
      }),
    ),
  ];
};

/** One hero: a card that flies out of the gate; light bursts where it stops, and stays around it. */
export const arrival = (colour: Tint, size: number, isBest: boolean): Effect => ({
  length: 0.8,
  parts: [
    {
      sprite: 'glow',
      count: 8,
      over: FLIGHT * 0.6,
      life: [0.25, 0.4],
      at: [0, 0, -9],
      dir: FORWARD,
      speed: [18, 26],
      size: [0.14, 0.16, 0.05],
      colour,
      stretch: 7,
    },
    {
      sprite: 'star',
      count: 1,
      delay: FLIGHT,
      life: [0.45, 0.45],
      at: [0, 0, 0.2],
      size: [size * 0.5, size * 1.1, size * 1.5],
      colour,
      spin: [1, 1],
    },
    {
      sprite: 'ring',
      count: 1,
      delay: FLIGHT,
      life: [0.55, 0.55],
      at: [0, 0, 0.1],
      size: [0.2, size * 1.1, size * 1.5],
      colour,
    },
    {
      sprite: 'glow',
      count: 1,
      delay: FLIGHT,
      life: [12, 12],
      at: [0, 0, -0.3],
      size: [size * 1.5, size * 1.05, size],
      colour: [colour[1], colour[1], colour[1]],
      alpha: 0.8,
    },
    {
      sprite: 'spark',
      count: 10,
      delay: FLIGHT,
      life: [0.6, 1.1],
      at: [0, 0, 0.2],
      wide: 1,
      speed: [1, 3.2],
      drag: 2,
      size: [0.05, 0.22, 0.01],
      colour,
    },
    ...(isBest
      ? [0.45, -0.3].map(
          (speed, i): Emitter => ({
            sprite: 'star',
            count: 1,
            delay: FLIGHT,
            life: [12, 12],
            at: [0, 0, -0.5 - i * 0.2],
            size: [size * 2.2, size * (1.5 + i * 0.3), size * 1.5],
            colour: [colour[1], colour[1], colour[2]],
            spin: [speed, speed],
          }),
        )
      : []),
    ...(isBest
      ? [
          {
            sprite: 'glow',
            count: 1,
            delay: FLIGHT,
            life: [0.5, 0.5],
            at: [0, 0, 0.5],
            size: [1, 6, 7],
            colour,
            alpha: 0.7,
            blend: 'front',
          } satisfies Emitter,
        ]
      : []),
  ],
});
