import { Vector3 } from 'three/src/math/Vector3.js';
import { expect, test } from 'vitest';
import { timer } from '#engine/stage/Timer';
import { Camera } from '#engine/world/scene/Camera';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import type { Format } from '#scene/fighters/Format';
import { CameraPoses } from './CameraPoses';

test('those who still stand are in the middle of the picture, from above as from the side', () => {
  const camera = new Scene3D().addChild(new Camera());
  const poses = new CameraPoses(camera);
  const fighterAt = (x: number, isStanding: boolean): Sprite3D => {
    const fighter = Object.assign(new Sprite3D(), { headHeight: 1, isStanding });
    fighter.transform.position = new Vector3(x, 0, 8);
    return fighter;
  };
  const [left, right, fallen] = [fighterAt(3, true), fighterAt(1, true), fighterAt(-3, false)];
  const seen = ({ transform }: Sprite3D): number =>
    camera.worldToNormalizedViewportPoint(transform.position, new Vector3()).x;
  for (const isAside of [false, true]) {
    poses.fightCameraAngle(false, isAside);
    for (let i = 0; i < 600; i++) {
      timer.advance(16);
      poses.follow([{ members: new Map([left, right, fallen].map((each, i) => [`${i}`, each])) } as unknown as Format]);
    }
    expect((seen(left) + seen(right)) / 2).toBeCloseTo(0.5, 1);
  }
});
