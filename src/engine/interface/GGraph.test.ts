/*
 * Checks that a press inside a surface's hole reaches the panel behind it, for rectangular and
 * round holes alike.
 */
import { expect, test } from 'vitest';
import { GComponent } from './GComponent';
import { GGraph } from './GGraph';

test('presses go through the hole of a surface, round or not', () => {
  const panel = new GComponent();
  panel.setSize(100, 100);
  panel.opaque = true;
  const shade = panel.addChild(new GGraph());
  shade.color = '#000000';
  shade.setSize(100, 100);
  const through = (): boolean[] => [50, 41, 10].map((at) => panel.hit(at, at) === panel);
  expect(through()).toEqual([false, false, false]);
  shade.hole = { x: 40, y: 40, width: 20, height: 20 };
  expect(through()).toEqual([true, true, false]);
  // The circle is centred on 50,50, so 41,41 lies about 12.7 away: outside the radius of 10,
  // though inside the square before it.
  shade.hole = { x: 40, y: 40, width: 20, height: 20, radius: 10 };
  expect(through()).toEqual([true, false, false]);
  expect(shade.graphics.context.instructions).toHaveLength(1);
});
