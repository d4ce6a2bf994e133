import { expect, test, vi } from 'vitest';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { heroTable } from '#core/tables/t_hero';
import { useSession } from '#net/calls';
import type { GButton } from '#ui/parts/GButton';
import { ViewManager } from '#ui/ViewManager';
import type { ShowData } from '#ui/views/BaseGUIView';
import { ViewFromData } from '#ui/views/ViewFromData';
import { openGame, press } from '../../../test/openWidgets';

test('whoever reads the story of a hero just summoned still comes back to the others', async () => {
  await openGame(['HeroIllustration']);
  useSession({ send() {}, showErrorMsg() {} });
  const { HeroIllustrationModule } = await import('./HeroIllustrationModule');
  const page = new HeroIllustrationModule();
  const hero = heroTable.all()[0]!;
  const summoned = [ModuleType.EvocationMainView, PanelType.EvocationRewardEndShowView] as const;
  // closing the story opens the page once more
  for (const data of [new ViewFromData(hero, ...summoned), { hero }]) {
    page.show(data as unknown as ShowData);
    ViewManager.addToShow(ModuleType.HeroIllustration);
  }
  const shown = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  press(page.view.getChild<GButton>('btn_close')!);
  expect(shown).toHaveBeenCalledWith(...summoned, null);
});
