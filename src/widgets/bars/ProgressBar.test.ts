/*
 * Checks that milestones bend the bar's fill, while its text goes on telling the value that was
 * asked for.
 */
import { beforeAll, expect, test } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Tween } from '#engine/stage/Tween';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { openWidgets } from '../../../test/openWidgets';
import { ProgressBar } from './ProgressBar';

beforeAll(openWidgets);

// A value of 30 lies halfway from 10 to 50, thus at 80 px between 40 and 120; 80 of 200 px is 40
// of 100. Beyond the total, 120 counts as 100.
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

test('the text beside milestones tells the true value, and counts along on the way', () => {
  const bar = FuiUtil.createComponent(PackNameEnum.Common, 'ProgressBar') as unknown as ProgressBar;
  bar.setSection([10, 50, 100], [40, 120, 200]);
  bar.titleType = 'value';
  bar.setValue(30, 100, 400);
  // Half of the 400 ms gives half of 30.
  Tween.advance(200);
  expect(bar.title).toBe('15');
  const texts = (['value', 'ratio', 'percent'] as const).map((titleType) => {
    bar.titleType = titleType;
    bar.setValue(30, 100, 0);
    return bar.title;
  });
  expect(texts).toEqual(['30', '30/100', '30%']);
});
