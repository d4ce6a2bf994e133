import { Cache } from '#core/cache/Cache';
import type { SteleHeroItem } from '#ui/fields/Stele';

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
  places.forEach(({ heroModel, txt_level: level }, i) => {
    const role = Cache.player.getRole(squad[i + 1] ?? 0);
    heroModel.role = role;
    level.text = role ? `Lv.${role.level}` : '';
  });
  txt_level.text = `Lv.${Cache.stele.level}`;
}
