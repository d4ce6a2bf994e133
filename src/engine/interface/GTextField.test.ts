/*
 * Checks that a press finds nothing at a text until a click listener is added, and then finds the
 * text itself.
 */
import { expect, test } from 'vitest';
import { GComponent } from './GComponent';
import { GTextField } from './GTextField';

test('words take touches as soon as somebody waits for them', () => {
  const panel = new GComponent();
  panel.setSize(100, 100);
  const words = panel.addChild(new GTextField());
  words.autoSize = 'none';
  words.setSize(100, 100);
  expect(panel.hit(50, 50)).toBe(null);
  words.on('click', null, () => {});
  expect(panel.hit(50, 50)).toBe(words);
});
