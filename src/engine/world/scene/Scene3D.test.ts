/*
 * Checks two rules of Scene3D's `_draw`: the clock of a scene without scripts advances once a
 * frame, and a camera with nothing to show opens the surface only if it has to clear something.
 */
import { expect, it, vi } from 'vitest';
import { timer } from '#engine/stage/Timer';
import { device } from '#engine/world/drawing/Device';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { Camera, CameraClearFlags } from './Camera';
import { Scene3D } from './Scene3D';

it('pictures move over surfaces also where no script and no figure does, once a frame', () => {
  const scene = new Scene3D();
  for (let frame = 0; frame < 2; frame++) {
    device.frame++;
    timer.advance(250);
    scene._draw();
    // A second drawing in the same frame must not add time: two frames of 250 ms give 0.5 s, not
    // 1.
    scene._draw();
  }
  expect(scene._shaderValues.getNumber(Shader3D.propertyNameToID('u_Time'))).toBe(0.5);
});

it('a camera that sees nothing clears the depth of what was drawn before, but opens no surface for it', () => {
  const begin = vi.spyOn(device, 'begin').mockReturnValue();
  vi.spyOn(device, 'end').mockReturnValue();
  const draw = vi.spyOn(Camera.prototype, '_draw').mockReturnValue();
  const scene = new Scene3D();
  const [ground, depth] = [CameraClearFlags.SolidColor, CameraClearFlags.DepthOnly].map((clearFlag) =>
    scene.addChild(Object.assign(new Camera(), { clearFlag })),
  );
  scene._draw();
  // Neither camera has anything to show. The first opens the surface to clear its colour, and only
  // because it is open does the second have depth to clear.
  expect(draw.mock.contexts).toEqual([ground, depth]);
  ground!.enableRender = false;
  draw.mockClear();
  begin.mockClear();
  scene._draw();
  expect([draw, begin].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
  vi.restoreAllMocks();
});
