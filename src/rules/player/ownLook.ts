import { Cache } from '#core/cache/Cache';
import { dressShowTable } from '#core/tables/t_dress_show';
import type { TPlayerRole } from '#protocol/playerrows';

const AVATAR = 1;
const FRAME = 2;
const USUAL_FRAME = 20001;

const isBetter = (one: TPlayerRole, other: TPlayerRole): boolean =>
  one.star === other.star ? one.level > other.level : one.star > other.star;

/** What others see the player wear, by kind of dress. Who has chosen nothing wears the face of the best hero. */
export function ownLook(): Record<number, number> {
  const worn = Cache.playerZone?.playerDressShow?.equipMap ?? {};
  const best = Cache.player.roles.reduce<TPlayerRole | undefined>(
    (most, each) => (most && !isBetter(each, most) ? most : each),
    undefined,
  );
  const usual = dressShowTable.where({ heroId: best?.heroId ?? 0 }).find(({ type }) => type === AVATAR);
  return { [FRAME]: USUAL_FRAME, ...worn, [AVATAR]: worn[AVATAR] || usual?.id || 0 };
}
