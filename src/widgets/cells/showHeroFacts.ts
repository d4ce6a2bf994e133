/*
 * Fills the parts of a hero view from one table row: pictures by urls built from ids and numbers,
 * names through the language table. It keeps no state and sets every part on each call, so a view
 * can go from one hero to the next without leftovers.
 */
import { Lang } from '#core/config/Lang';
import { URLManager } from '#core/screens/URLManager';
import type { HeroRow } from '#core/tables/t_hero';
import type { Controller } from '#engine/interface/Controller';
import type { GLoader } from '#engine/interface/GLoader';
import type { GTextField } from '#engine/interface/GTextField';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { CareerName, PhyleName } from '#rules/heroes/names';

interface Fields extends Record<'txt_name' | 'txt_phyle' | 'txt_career' | 'txt_positioning' | 'txt_voice', GTextField> {
  /** The home of its race. */
  loader_hero_bg: GLoader;
  loader_phyle: GLoader;
  loader_career: GLoader;
  loader_rarity: GLoader;
  c_cv: Controller;
}

/** Shows the facts about a kind of hero that are the same for every owner. */
export function showHeroFacts(view: Fields, hero: HeroRow): void {
  view.loader_hero_bg.url = HeroUtil.getHeroBgUrl(hero.id);
  view.txt_name.text = hero.name;
  view.loader_phyle.url = HeroUtil.getPhyleIconUrl(hero.phyle);
  view.loader_career.url = HeroUtil.getCareerIconUrl(hero.career);
  view.loader_rarity.url = URLManager.getCommonRes(`rarity_${hero.rarity}`);
  // A number without an entry in the name table gives an empty text instead of "undefined".
  view.txt_phyle.text = Lang.get(PhyleName[hero.phyle] ?? '');
  view.txt_career.text = Lang.get(CareerName[hero.career] ?? '');
  view.txt_positioning.text = hero.positioning;
  view.txt_voice.text = hero.voiceActor;
  // Page 1 is chosen when a voice actor is named and page 0 when that text is empty.
  view.c_cv.selectedIndex = hero.voiceActor ? 1 : 0;
}
