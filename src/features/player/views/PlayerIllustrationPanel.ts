/*
 * Shows the heroes of a race in rows by rarity, highest first. Choosing a race runs updateView,
 * which also runs when the player's heroes or the hero stories change. Red dots are renewed for
 * the five races each time, not just for the chosen one.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type { PlayerIllustrationPanel as Fields } from '#ui/fields/Player';
import { BaseTabView } from '#ui/views/BaseTabView';
import type { PhyleIconList } from '#widgets/cells/listCells';
import type { BookRow } from './PlayerHeroItem';

const RARITIES = [5, 4, 3, 2, 1];
const PHYLES = [1, 2, 3, 4, 5];

/** The book of all heroes, by race. */
export class PlayerIllustrationPanel extends BaseTabView<Fields> {
  private get phyles(): PhyleIconList {
    return this.view.phyleIconList;
  }
  override initOptUI(): void {
    this.phyles.DeleteNum = [0];
    this.phyles.setChangeHandler(this, this.updateView);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.PlayerHerosUpdated, this, this.updateView);
    this.addAutoLocalEvent(LocalEventName.HeroStoryInfoUpdate, this, this.updateView);
  }
  override updateAll(data?: { index?: number }): void {
    // choosing a race also fills the rows
    this.phyles.selectedIndex = data?.index ?? 0;
    this.view.list_rarity.scrollToView(0, false, true);
  }
  private updateView(): void {
    const phyle = this.phyles.selectedValue;
    Cache.player.selectedPhyle = phyle;
    // A rarity without heroes gets no row: a race with heroes of rarity 5 and 3 only has two rows.
    const rows = RARITIES.filter((rarity) => HeroConfig.getIlluHeros(phyle, rarity).length);
    this.view.list_rarity.data = rows.map((rarity): BookRow => ({ phyle, rarity }));
    // Places count from 0 and races from 1, so the dot of race 1 goes to place 0.
    PHYLES.forEach((each, place) => {
      this.phyles.setCompRedTip(place, Cache.player.isRedIllustrationByPhyle(each));
    });
  }
}
