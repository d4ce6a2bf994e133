/*
 * Runs one number of each style through its whole flight, from the first position to its return to
 * the pool. The expected places follow from a start at 300, 500: a critical hit goes 50 to the
 * left and 30 up, a normal one 80 up.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { ObjectPool } from '#core/pool/ObjectPool';
import { GTextField } from '#engine/interface/GTextField';
import { UIPackage } from '#engine/interface/UIPackage';
import { Tween } from '#engine/stage/Tween';
import { openWidgets } from '../../../test/openWidgets';
import { CRITICAL, FightTextManager, HEALED } from './FightTextManager';

test.each([
  [1, '120', 300, 420],
  [CRITICAL, '暴击120', 250, 470],
  [HEALED, '+120', 350, 470],
  [101, '闪避120', 300, 420],
])('a number of kind %i rises as %s and is used again', async (hurtType, text, x, y) => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/FightNum.bin', 'utf8'));
  FightTextManager.showFightText(hurtType, '120', { x: 300, y: 500 });
  const [shown] = FightTextManager.flying;
  expect([shown!.text, shown!.x, shown!.scaleX]).toEqual([text, x, 0]);
  // The first 100 ms end the growth, the next use up the delay of the fade, and 1000 finish it.
  Tween.advance(100);
  Tween.advance(100);
  Tween.advance(1000);
  expect([shown!.y, FightTextManager.flying.size, ObjectPool.getItem(GTextField)]).toEqual([y, 0, shown]);
});
