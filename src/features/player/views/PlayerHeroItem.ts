/*
 * Draws hero cards and the rows of the book of heroes that are made up of such cards. A row turns
 * its race and rarity into a list of cards, lets each card draw itself, and then adds what only
 * the book knows: grey pictures, its own red dots and the count of collected heroes. Last it
 * measures the cards to set its own height.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import type { PlayerHeroItem as Fields, PlayerIlluHeroListItem as RowFields } from '#ui/fields/Player';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ViewFromData } from '#ui/views/ViewFromData';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/** A hero's card: one of the player's heroes, or an entry of the book of heroes. */
export interface Card {
  heroId: number;
  star: number;
  level?: number;
  /**
   * Set for a hero that the player owns; entries of the book leave it out, and so never count as
   * being in the party.
   */
  role?: TPlayerRole;
}

export class PlayerHeroItem extends ListRenderer<Card, Fields> {
  override clickSound = 'click_hero_card';

  override setData(card: Card): void {
    super.setData(card);
    const { view } = this;
    const hero = heroTable.get(card.heroId);
    if (!hero) return;
    view.loader_heroCard.url = HeroUtil.getCardUrl(hero.id, card.role?.skinId);
    view.loader_camp.url = HeroUtil.getPhyleIconUrl(hero.phyle);
    view.loader_careerIcon.url = HeroUtil.getCareerIconUrl(hero.career);
    view.img_frameStar.color = HeroUtil.getFrameColor(card.star);
    view.txt_heroName.text = hero.name;
    // A missing level and level 0 both leave the text blank.
    view.txt_level.text = card.level ? `LV ${card.level}` : '';
    view.starDisplay.star = card.star;
    const isInParty = !!card.role && Cache.formation.isInArrange(card.role.roleId);
    view.c_battle.selectedIndex = isInParty ? 1 : 0;
    // The party check comes first: it guarantees that `role` is there, and heroes outside the
    // party get no dot.
    RedTipUtil.setCompRedTip(this, isInParty && Cache.hero.checkRedTip(card.role!));
  }
}

/** Below the cards of a row. */
const MARGIN = 8;

export interface BookRow {
  phyle: number;
  rarity: number;
}
/** The heroes of a race and rarity; those that the player never had are grey. */
export class PlayerIlluHeroListItem extends ListRenderer<BookRow, RowFields> {
  override initOptUI(): void {
    const list = this.view.list_heroCards;
    list.animateType = ListAnimation.ScaleIn;
    list.on('clickItem', this, () => {
      const hero = heroTable.get((list.selectedData as Card).heroId);
      if (!hero) return;
      const from = new ViewFromData(hero, ModuleType.Player, PanelType.PlayerIllustration, null, false);
      ViewManager.showView(ModuleType.HeroIllustration, null, from);
    });
  }
  override setData(row: BookRow): void {
    super.setData(row);
    const heroes = HeroConfig.getIlluHeros(row.phyle, row.rarity);
    const { loader_title, txt_count, list_heroCards: cards } = this.view;
    const isKnown = ({ id, star }: HeroRow): boolean => Cache.player.isActivedHero(id, star);
    loader_title.url = URLManager.getCommonRes(`rarity_${row.rarity}`);
    txt_count.text = Lang.get('已收集 {0}/{1}', heroes.filter(isKnown).length, heroes.length);
    cards.data = heroes.map(({ id, star }): Card => ({ heroId: id, star }));
    // Must follow the assignment of `data`, since it works on the cards made from it. The dot set
    // here replaces the one from the card's own `setData`, which is off without a `role`.
    heroes.forEach((hero, i) => {
      const card = cards.getChildAt(i);
      if (!card) return;
      const { loader_heroCard, loader_camp } = (card as PlayerHeroItem).view;
      loader_heroCard.grayed = loader_camp.grayed = !isKnown(hero);
      RedTipUtil.setCompRedTip(card as PlayerHeroItem, Cache.player.isRedHero(hero));
    });
    this.visible = heroes.length > 0;
    // Positions have to be settled before the last card is measured.
    cards.layoutNow();
    const last = cards.getChildAt(heroes.length - 1);
    cards.height = last ? last.y + last.height : 0;
    cards.doAnimateShow();
    // With the list at y 40 and a last card at y 200 that is 150 high, the list becomes 350 and
    // the row 398. Without cards the row is hidden and takes no height.
    this.height = last ? cards.y + cards.height + MARGIN : 0;
  }
}
