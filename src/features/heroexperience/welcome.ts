/*
 * Opens the view for new heroes with a single hero, whose star comes from the hero table; an id
 * without a row shows nothing.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { heroTable } from '#core/tables/t_hero';
import { ViewManager } from '#ui/ViewManager';

/** Shows a hero who has just come. */
export function welcome(heroId: number): void {
  const hero = heroTable.get(heroId);
  if (!hero) return;
  ViewManager.showView(ModuleType.EvocationMainView, PanelType.EvocationNewHeroShowView, {
    worth: [{ heroId, star: hero.star, isNew: true }],
    heroes: [],
  });
}
