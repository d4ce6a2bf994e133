import { expect, test, vi } from 'vitest';
import { GComponent } from '#engine/interface/GComponent';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { Pool3D } from '#scene/models/Pool3D';
import { UI3DEffect } from './UI3DEffect';

test('hidden effects come back, unless they end by themselves', () => {
  vi.spyOn(Pool3D, 'get').mockImplementation((_url, _isWanted, take) => take(new Sprite3D('glow')));
  vi.spyOn(Pool3D, 'remove').mockReturnValue();
  const button = new GComponent();
  const effects = new UI3DEffect(button);
  const [lasting, short] = [0, 2000].map((time) => effects.addEffect3d(`glow${time}`, button, time));
  effects.hideEffect3d();
  expect([lasting!.active, short!.active]).toEqual([false, false]);
  effects.showEffect3d();
  expect([lasting!.active, short!.isDispose]).toEqual([true, true]);
  effects.dispose();
});
