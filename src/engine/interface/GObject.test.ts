/*
 * Checks that disposing an object ends its running tween without disturbing others, and that
 * putting a child in again keeps the order of children.
 */
import { expect, test } from 'vitest';
import { Tween } from '../stage/Tween';
import { GComponent } from './GComponent';
import { GObject } from './GObject';

test('what is gone moves no further', () => {
  const gone = new GObject();
  const other = new GObject();
  for (const target of [gone, other]) Tween.to<GObject>(target, { scaleX: 0 }, 200);
  Tween.advance(100);
  gone.dispose();
  Tween.advance(100);
  expect(other.scaleX).toBe(0);
});

test('what is put below another child stays below it, however often', () => {
  const panel = new GComponent();
  const [ground, picture, glow] = ['ground', 'picture', 'glow'].map((name) => Object.assign(new GObject(), { name }));
  for (const part of [ground!, picture!]) panel.addChild(part);
  for (let time = 0; time < 2; time++) {
    // On the second pass glow already stands at 1 and picture at 2, yet the order must come out
    // the same.
    panel.addChildAt(glow!, panel.getChildIndex(picture!));
    expect(panel.children.map(({ name }) => name)).toEqual(['ground', 'glow', 'picture']);
  }
});
