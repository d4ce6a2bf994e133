/*
 * Drives a progress bar through `Tween.advance` and records what reaches `update`, so no real time
 * passes. The cases cover interrupted movements, the empty state and a maximum of 0.
 */
import { expect, test, vi } from 'vitest';
import { Tween } from '../stage/Tween';
import { GComponent } from './GComponent';
import { GProgressBar } from './GProgressBar';

test('a value that is set while the bar still moves stays', () => {
  const bar = new GProgressBar();
  const seen: number[] = [];
  bar.update = (value) => void seen.push(value);
  bar.tweenValue(3, 800);
  Tween.advance(400);
  bar.value = 1;
  Tween.advance(800);
  expect([bar.value, seen.at(-1)]).toEqual([1, 1]);
});

test('a bar that is sent elsewhere on its way goes on from where it is', () => {
  const bar = new GProgressBar();
  const seen: number[] = [];
  bar.tweenValue(80, 800);
  Tween.advance(400);
  const draw = bar.update;
  bar.update = (value) => {
    seen.push(value);
    draw.call(bar, value);
  };
  // Setting the maximum redraws at the place reached, which gives the first 40; halfway from there
  // to 60 comes 50.
  bar.max = 200;
  bar.tweenValue(60, 400);
  Tween.advance(200);
  Tween.advance(200);
  expect(seen).toEqual([40, 50, 60]);
});

test('a bar is empty until it has a value', () => {
  const bar = new GProgressBar();
  const part = new GComponent();
  part.name = 'bar';
  part.setSize(100, 10);
  bar.addChild(part);
  bar.constructFromXML({});
  expect(part.visible).toBe(false);
  bar.value = 50;
  // The first update takes the width of 100 as the full one, so 50 of 100 leaves 50.
  expect([part.visible, part.width]).toEqual([true, 50]);
});

test('a bar without a goal says nothing, not 0/0', () => {
  const bar = new GProgressBar();
  const title = vi.spyOn(bar, 'title', 'set');
  bar.max = 0;
  bar.value = 0;
  expect(title).toHaveBeenLastCalledWith('');
  // The value of 0 is kept, and a new maximum alone renews the title.
  bar.max = 4;
  expect(title).toHaveBeenLastCalledWith('0/4');
});
