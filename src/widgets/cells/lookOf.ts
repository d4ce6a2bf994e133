import { URLManager } from '#core/screens/URLManager';
import { heroTable } from '#core/tables/t_hero';
import { monsterTable } from '#core/tables/t_monster';

/** Name and pictures of a foe: its own where it has a model of its own, else those of the hero that it borrows. */
export function lookOf(monsterId: number): { name: string; icon: string; picture: string } {
  const monster = monsterTable.get(monsterId);
  const hero = heroTable.get(monster?.heroId ?? 0);
  const [icon, picture] = monster?.model ? [monster.model, monster.model] : [hero?.icon, hero?.picture || hero?.icon];
  return {
    name: monster?.name || hero?.name || '',
    icon: icon ? URLManager.getIconHeroUrl(icon) : '',
    picture: picture ? URLManager.getHeroPictureUrl(picture) : '',
  };
}
