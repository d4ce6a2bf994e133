/*
 * Opens the book at its first page, presses back twice within a single turn and checks which page
 * and button are left at the end.
 */
import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { heroTable } from '#core/tables/t_hero';
import { heroStoryTable } from '#core/tables/t_hero_story';
import { Tween } from '#engine/stage/Tween';
import { openGame, press } from '../../../test/openWidgets';

test('whoever goes back to the cover with two quick presses finds it there', async () => {
  await openGame(['HeroStory']);
  await import('./screens');
  const { HeroStoryModule } = await import('./HeroStoryModule');
  vi.spyOn(Cache.heroStory, 'isUnlock').mockReturnValue(true);
  const hero = heroTable.get(heroStoryTable.all()[0]!.heroId)!;
  const book = new HeroStoryModule();
  book.show({ hero });
  const { btn_open, btn_last, c_show } = book.view;
  press(btn_open);
  Tween.advance(1000);
  press(btn_last);
  Tween.advance(250);
  // This press asks for page -1, which turnTo ignores, so the first turn runs on to its end at 500
  // and shows page 0.
  press(btn_last);
  Tween.advance(1000);
  expect([c_show.selectedIndex, btn_open.visible]).toEqual([0, true]);
});
