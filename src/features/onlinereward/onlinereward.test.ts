import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { UIPackage } from '#engine/interface/UIPackage';
import { openWidgets, shownIn } from '../../../test/openWidgets';
import './onlinereward';
import { OnlineDiamondRewardWindow } from './views/OnlineDiamondRewardWindow';

test('when their time has come, the diamonds lie there to be taken', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/OnlineDiamondReward.bin', 'utf8'));
  const left = vi.spyOn(Cache.onlineDiamond, 'secondsLeft', 'get').mockReturnValue(60);
  const window = new OnlineDiamondRewardWindow();
  const seen = (): string[] => shownIn(window).map(({ name }) => name);
  window.show();
  expect(seen()).toContain('txt_timeVariable');
  left.mockReturnValue(0);
  window.updateAll();
  expect(seen()).toEqual(expect.arrayContaining(['rewardBaseItem', 'btn_claim']));
  expect(seen()).not.toContain('txt_timeVariable');
  window.hide();
});
