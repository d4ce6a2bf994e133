import { expect, test } from 'vitest';
import { ProgressBar } from './ProgressBar';

test.each([
  [0, 0],
  [10, 20],
  [30, 40],
  [75, 80],
  [120, 100],
])('a value of %i between milestones fills %i of 100', (value, shown) => {
  const bar = new ProgressBar();
  bar.setSize(200, 20);
  bar.setSection([10, 50, 100], [40, 120, 200]);
  bar.setValue(value, 100, 0);
  expect(bar.value).toBe(shown);
});
