import { expect, it } from 'vitest';
import { timer } from '#engine/stage/Timer';
import { device } from '#engine/world/drawing/Device';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { Scene3D } from './Scene3D';

it('pictures move over surfaces also where no script and no figure does, once a frame', () => {
  const scene = new Scene3D();
  for (let frame = 0; frame < 2; frame++) {
    device.frame++;
    timer.advance(250);
    scene._draw();
    scene._draw();
  }
  expect(scene._shaderValues.getNumber(Shader3D.propertyNameToID('u_Time'))).toBe(0.5);
});
