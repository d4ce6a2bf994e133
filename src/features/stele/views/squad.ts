/*
 * Fills five fixed places from the squad record and writes the stele's level beside them. Each
 * place looks up its own role from the id it is given.
 */
import { Cache } from '#core/cache/Cache';
import type { SteleHeroItem as Fields } from '#ui/fields/Stele';
import { BaseComponent } from '#ui/parts/BaseComponent';

/** A hero of the squad. */
export class SteleHeroItem extends BaseComponent<Fields> {
  set roleId(roleId: number) {
    const role = Cache.player.getRole(roleId);
    this.view.heroModel.role = role;
    // An id without a role, such as the 0 of an empty place, leaves the text blank.
    this.view.txt_level.text = role ? `Lv.${role.level}` : '';
  }
}

interface Places {
  heroItem_1: SteleHeroItem;
  heroItem_2: SteleHeroItem;
  heroItem_3: SteleHeroItem;
  heroItem_4: SteleHeroItem;
  heroItem_5: SteleHeroItem;
  txt_level: { text: string };
}

/** Shows the five heroes that set the stele's level, and the level. */
export function showSquad({ txt_level, ...view }: Places, squad = Cache.stele.squadInfo?.squad ?? {}): void {
  const places = [view.heroItem_1, view.heroItem_2, view.heroItem_3, view.heroItem_4, view.heroItem_5];
  places.forEach((place, i) => {
    // The squad is keyed from 1, so index 0 reads key 1.
    place.roleId = squad[i + 1] ?? 0;
  });
  txt_level.text = `Lv.${Cache.stele.level}`;
}
