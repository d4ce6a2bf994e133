import { expect, test, vi } from 'vitest';
import { guideTable } from '#core/tables/t_guide';
import { stage } from '#engine/stage/Stage';
import { Tween } from '#engine/stage/Tween';
import { IconResId } from '#widgets/IconResId';
import { openGame, press } from '../../../test/openWidgets';
import { HomeHero } from './views/HomeHero';
import { HomeModule } from './views/HomeModule';

test('a folded bar slides back when the tutorial points at one of its icons', async () => {
  await openGame(['Home', 'HomeIcon']);
  vi.spyOn(HomeHero.prototype, 'onShow').mockReturnValue();
  const home = new HomeModule();
  home.show();
  home.addIcon(IconResId.PowerAngel);
  const icon = home.getIcon(IconResId.PowerAngel)!;
  const isOnPage = (): boolean => {
    Tween.advance(1000);
    return icon.localToGlobal().x < stage.width;
  };
  press(home.view.btn_topSwitch);
  expect(isOnPage()).toBe(false);
  const [step] = guideTable.where({ target: String(IconResId.PowerAngel) });
  expect(home.guideTarget(step!)).toBe(icon);
  expect(isOnPage()).toBe(true);
});
