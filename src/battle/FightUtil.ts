import { Framework } from '#core/device/Framework';
import { URLManager } from '#core/screens/URLManager';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { monsterTable } from '#core/tables/t_monster';
import type { Identity } from '#net/Identity';
import type { SFightAttribute } from '#protocol/cards';
import type { SFightInfo, SFightSide, SMapFightEntity, SMapFightPlayer } from '#protocol/fight';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { lookIn } from '#rules/heroes/skins';
import { AIUtils } from '#scene/ai/AIUtils';

/** Who somebody on the field is. */
export interface Shown {
  heroId: number;
  level: number;
  star: number;
  monsterId: number;
  skinId: number;
}
interface Look {
  hero?: HeroRow;
  model: string;
  scale: number;
  headHeight: number;
  isBoss: boolean;
}

/** Only attributes up to this number change in battles. */
const CHANGING = 20;
/** Stands for the life with which a fighter begins, which has no attribute code of its own. */
export const CURRENT_LIFE = 9999;
/** Metres from the foot of a figure to its bar. */
const HEAD = 2;

/** Reads what the server tells of those on the field. */
export class FightUtil {
  /** The monster's own look where it has one, else that of the hero. */
  static getEntityModelAndName({ heroId, monsterId, skinId }: Omit<Shown, 'level' | 'star'>): Look {
    const hero = heroTable.get(heroId);
    const monster = monsterTable.get(monsterId);
    const own = monster?.model ? monster : undefined;
    const row = own ?? hero;
    const scale = ((AIUtils.isMoveX ? row?.scaleHorizontal : row?.scale) || 100) / 100;
    if (!row) Framework.logError(`getEntityModelAndName 找不到英雄数据 id =${heroId}`);
    const model = own?.model || (hero ? lookIn(hero, skinId).model : '');
    return {
      hero,
      model: model && URLManager.getHeroUrl(model),
      scale,
      headHeight: (own?.headHeight || HEAD) * scale,
      isBoss: !!monster?.boss,
    };
  }
  /** How a fighter is shown goes by numbers. */
  static changeShowsToHero(shows: Readonly<Record<number, number>>): Shown {
    const { 1: heroId = 0, 2: level = 0, 3: star = 0, 4: monsterId = 0, 5: skinId = 0 } = shows;
    return { heroId, level, star, monsterId, skinId };
  }
  /** From which side a replay is seen: the one nearer to the first row, else the second. */
  static chooseSelfEntityId({ sides }: SFightInfo): Identity | undefined {
    const [first, second] = sides as SFightSide[];
    const nearest = (side?: SFightSide): number =>
      Math.min(...((side?.entities ?? []) as SMapFightEntity[]).map(({ pos }) => pos.y));
    const own = nearest(first) < nearest(second) ? first : second;
    return (own?.player as SMapFightPlayer | undefined)?.entityId;
  }
  /** Battles name attributes by number. */
  static updateAttr(
    attributes: (SFightAttribute & { currentLife?: number }) | undefined,
    id: number,
    value: number,
  ): void {
    const field = id < CHANGING ? AttrUtil.attrMap[id] : id === CURRENT_LIFE ? 'currentLife' : undefined;
    if (attributes && field) attributes[field] = value;
  }
}
