/*
 * Checks how a fight is framed for each way of seeing it: the standing fighters end up centred,
 * and the cells of a party stay apart across the screen.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { expect, test } from 'vitest';
import { timer } from '#engine/stage/Timer';
import { Camera } from '#engine/world/scene/Camera';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import type { Format } from '#scene/fighters/Format';
import { CELLS } from '../../../sandbox/game/fights/Fighter';
import { AIUtils } from '../ai/AIUtils';
import { CameraPoses } from './CameraPoses';

/** Metres from the camera's carrier to the own back row. */
const START = 5;

test('those who still stand are in the middle of the picture, from above as from the side', () => {
  const camera = new Scene3D().addChild(new Camera());
  const poses = new CameraPoses(camera);
  const fighterAt = (x: number, isStanding: boolean): Sprite3D => {
    const fighter = Object.assign(new Sprite3D(), { headHeight: 1, isStanding });
    fighter.transform.position = new Vector3(x, 0, 8);
    return fighter;
  };
  // The one who has fallen must not count: with him the middle between the outermost would be at x
  // 0 instead of 2.
  const [left, right, fallen] = [fighterAt(3, true), fighterAt(1, true), fighterAt(-3, false)];
  const seen = ({ transform }: Sprite3D): number =>
    camera.worldToNormalizedViewportPoint(transform.position, new Vector3()).x;
  for (const beside of [undefined, 'party', 'duel'] as const) {
    // Without animation the pose is taken at once; during an animated turn follow() would not
    // place the camera itself. Each call begins with a fresh copy of the pose, free of the drift
    // from the round before.
    poses.fightCameraAngle(false, beside);
    // 9.6 seconds in steps of 16 ms, each covering 2.4% of the remaining way, so the drift has
    // come to rest.
    for (let i = 0; i < 600; i++) {
      timer.advance(16);
      poses.follow([{ members: new Map([left, right, fallen].map((each, i) => [`${i}`, each])) } as unknown as Format]);
    }
    // One digit of precision allows the middle to be off by less than 0.05 of the screen's width.
    expect((seen(left) + seen(right)) / 2).toBeCloseTo(0.5, 1);
  }
});

test('nobody of a party stands right before another, not even in front of a boss', () => {
  const camera = new Scene3D().addChild(new Camera());
  const poses = new CameraPoses(camera);
  for (const beside of [undefined, 'party'] as const) {
    poses.fightCameraAngle(false, beside);
    const seen = CELLS.map(([x, y]) =>
      camera.worldToNormalizedViewportPoint(AIUtils.sgposToCpos({ x, y }, START), new Vector3()),
    );
    // Once sorted, the smallest gap between any two must be one between neighbours.
    const across = seen.map(({ x }) => x).sort((a, b) => a - b);
    // The slice shifts the list by one, so index i is the left neighbour: 0.3, 0.36 and 0.45 give
    // gaps of 0.06 and 0.09.
    const gaps = across.slice(1).map((x, i) => x - across[i]!);
    expect(Math.min(...gaps)).toBeGreaterThan(0.04);
  }
});
