/*
 * Checks the way back through two stacked pages: the illustration opened from a summoning view,
 * and the story opened over it. Both are closed in turn, and the recorded showView calls tell
 * where the player ends up.
 */
import { expect, test, vi } from 'vitest';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { heroTable } from '#core/tables/t_hero';
import { heroStoryTable } from '#core/tables/t_hero_story';
import { useSession } from '#net/calls';
import type { GButton } from '#ui/parts/GButton';
import { ViewManager } from '#ui/ViewManager';
import type { ShowData } from '#ui/views/BaseGUIView';
import { ViewFromData } from '#ui/views/ViewFromData';
import { openGame, press } from '../../../test/openWidgets';

test('whoever reads the story of a hero just summoned still comes back to the others', async () => {
  await openGame(['HeroIllustration', 'HeroStory']);
  useSession({ send() {}, showErrorMsg() {} });
  await import('../herostory/screens');
  const { HeroIllustrationModule } = await import('./HeroIllustrationModule');
  const { HeroStoryModule } = await import('../herostory/HeroStoryModule');
  const hero = heroTable.get(heroStoryTable.all()[0]!.heroId)!;
  const summoned = [ModuleType.EvocationMainView, PanelType.EvocationRewardEndShowView] as const;
  const [page, story] = [new HeroIllustrationModule(), new HeroStoryModule()];
  page.show(new ViewFromData(hero, ...summoned) as unknown as ShowData);
  story.show({ hero });
  // Set after both pages are open, so that just the calls made by closing are recorded, and no
  // view really opens.
  const shown = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // The story lies on top and is closed first.
  for (const { view } of [story, page]) press(view.getChild<GButton>('btn_close')!);
  // A single call: the story opens nothing, and the illustration returns to the summoning view
  // with null as extData.
  expect(shown.mock.calls).toEqual([[...summoned, null]]);
});
