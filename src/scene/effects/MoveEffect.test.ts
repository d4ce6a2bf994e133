/*
 * Checks that the delay of a shot runs on the battle's clock, which a scale of 0 stops, while
 * tweens go on by themselves.
 */
import { expect, test, vi } from 'vitest';
import { Tween } from '#engine/stage/Tween';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { FightTimer } from '../FightTimer';
import { Pool3D } from '../models/Pool3D';
import { EffectMgr } from './EffectMgr';

test('a shot that a close-up holds back is seen on its whole way afterwards', () => {
  // The model arrives during the call, so `play` can start at once.
  vi.spyOn(Pool3D, 'get').mockImplementationOnce((_url, _wanted, done) => done(new Sprite3D()));
  const shot = EffectMgr.createMoveEffect('bullet', 0, 0, 0);
  const pass = (milliseconds: number): unknown[] => {
    FightTimer.timer.advance(milliseconds);
    Tween.advance(milliseconds);
    return [shot.active, shot.transform.localPositionZ];
  };
  FightTimer.scale = 0;
  shot.moveTo(0, 0, 9, 300, 700);
  expect(pass(2000)).toEqual([false, 0]);
  FightTimer.scale = 1;
  expect(pass(699)).toEqual([false, 0]);
  expect(pass(1)[0]).toBe(true);
  // About half of the 300 ms have passed, so the shot is about halfway to 9.
  expect(pass(150)[1]).toBeCloseTo(4.5, 1);
});
