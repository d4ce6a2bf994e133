import { beforeAll, expect, test } from 'vitest';
import { openWidgets } from '../../../test/openWidgets';
import { ModuleDescWindow } from './ModuleDescWindow';

beforeAll(openWidgets);

test('a help window is as high as its text, within bounds', () => {
  const window = new ModuleDescWindow();
  const heights = [1, 12, 80].map((lines) => {
    window.show({ desc: Array(lines).fill('每日五点重置挑战次数').join('\n') });
    return window.height;
  });
  expect(heights[0]).toBe(300);
  expect(heights[1]).toBeGreaterThan(350);
  expect(heights[1]).toBeLessThan(600);
  expect(heights[2]).toBe(600);
});
