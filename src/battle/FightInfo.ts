import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { monsterTable } from '#core/tables/t_monster';
import type { Identity } from '#net/Identity';
import type { SFightInfo, SFightSide, SMapFightEntity, SMapFightPlayer } from '#protocol/fight';
import { lookIn } from '#rules/heroes/skins';

/** Codes under which the server tells how a fighter looks. */
enum Show {
  Hero = 1,
  Monster = 4,
  Skin = 5,
}
export interface Look {
  hero?: HeroRow;
  model: string;
  name: string;
  scale: number;
  headHeight: number;
  isBoss: boolean;
}

/** The monster's own look where it has one, else that of its hero. */
export function lookOf({ entityShows }: SMapFightEntity): Look {
  const hero = heroTable.get(entityShows[Show.Hero] ?? 0);
  const monster = monsterTable.get(entityShows[Show.Monster] ?? 0);
  return {
    hero,
    model: monster?.model || (hero ? lookIn(hero, entityShows[Show.Skin]).model : ''),
    name: monster?.name || hero?.name || '',
    scale: ((monster ?? hero)?.scale || 100) / 100,
    headHeight: monster?.headHeight || 1.7,
    isBoss: !!monster?.boss,
  };
}

/** From which side a replay is seen: the one nearer to the first row, else the second. */
export function ownerOf({ sides }: SFightInfo): Identity | undefined {
  const [first, second] = sides as SFightSide[];
  const nearest = (side?: SFightSide): number =>
    Math.min(...((side?.entities ?? []) as SMapFightEntity[]).map(({ pos }) => pos.y));
  const own = nearest(first) < nearest(second) ? first : second;
  return (own?.player as SMapFightPlayer | undefined)?.entityId;
}
