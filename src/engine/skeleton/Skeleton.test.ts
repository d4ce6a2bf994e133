/*
 * Puts a two-bone figure through its poses and compares the corners in its meshes, their order and
 * the events told with values worked out by hand. Nothing is rendered, so the tests move time with
 * advance and let waiting events out with timer.flush.
 */
import { type Mesh, Texture } from 'pixi.js';
import { expect, test } from 'vitest';
import { timer } from '../stage/Timer';
import type { SkeletonFile } from './format';
import { Skeleton } from './Skeleton';

/** An arm of two bones; its hand opens halfway through. */
const arm: SkeletonFile = {
  width: 40,
  height: 100,
  sheet: 'arm.png',
  scale: 2,
  parts: {
    hand: { frame: [0, 0, 20, 20], y: 10 },
    open: { frame: [20, 0, 20, 20], y: 10 },
    sleeve: {
      frame: [0, 0, 20, 20],
      skin: {
        uvs: [0, 0, 1, 0, 1, 1],
        triangles: [0, 1, 2],
        corners: [
          [['upper', 0, 0, 1]],
          [['lower', 0, 0, 1]],
          [
            ['upper', 0, 20, 0.5],
            ['lower', 0, 0, 0.5],
          ],
        ],
      },
    },
  },
  bones: [{ name: 'upper' }, { name: 'lower', parent: 'upper', y: 50 }],
  slots: [
    { name: 'sleeve', bone: 'upper' },
    { name: 'hand', bone: 'lower', part: 'hand' },
  ],
  animations: {
    swing: {
      duration: 100,
      bones: {
        upper: {
          rotation: [
            [0, 0],
            [100, 90],
          ],
        },
        lower: { scaleY: [[0, 2]] },
      },
      slots: { hand: { part: [[50, 'open']] }, sleeve: { part: [[0, 'sleeve']] } },
      events: [
        [0, 'start'],
        [60, 'blow'],
      ],
    },
    rest: { duration: 0 },
  },
};

const cornersOf = (mesh: unknown): number[] => [...(mesh as Mesh).geometry.getBuffer('aPosition').data].map(Math.round);

test('parts follow their bones, bend with several, and give way to others', () => {
  const figure = new Skeleton(arm, Texture.WHITE);
  expect(figure.children).toHaveLength(1);
  // Half of 20 pixels at scale 2 is 5, and the hand's centre lies 10 below the lower bone at 50,
  // so y runs from 55 to 65.
  expect(cornersOf(figure.children[0])).toEqual([-5, 55, 5, 55, 5, 65, -5, 65]);
  const hand = (figure.children[0] as Mesh).geometry;

  figure.play('swing', false).advance(100);
  // the slot that was empty at first is drawn at the back
  expect(cornersOf(figure.children[0])).toEqual([0, 0, -50, 0, -35, 0]);
  // Doubled scaleY puts the hand 60 to 80 from the upper bone, and the quarter turn makes (x, y)
  // into (-y, x).
  expect(cornersOf(figure.children[1])).toEqual([-60, -5, -60, 5, -80, 5, -80, -5]);
  expect((figure.children[1] as Mesh).geometry).not.toBe(hand);
});

test('animations tell their moments once a round, and their end unless they loop', () => {
  const figure = new Skeleton(arm, Texture.WHITE);
  const told: string[] = [];
  for (const event of ['start', 'blow', 'end']) figure.events.on(event, told, () => told.push(event));
  figure.play(0, true);
  // Time goes 40, 80, 20, 60, 0: a step ending exactly on 60 tells blow, and landing on 100
  // already begins the third round.
  for (let i = 0; i < 5; i++) figure.advance(40);
  timer.flush();
  expect(told).toEqual(['start', 'blow', 'start', 'blow', 'start']);

  told.length = 0;
  figure.speed = 2;
  figure.play('swing', false);
  figure.advance(60);
  // At double speed the first step passed the end, so this one must not tell it again.
  figure.advance(60);
  timer.flush();
  expect(told).toEqual(['start', 'blow', 'end']);
  expect(figure.playing).toBe(false);
  expect(() => figure.play('dance')).toThrow('dance');
});
