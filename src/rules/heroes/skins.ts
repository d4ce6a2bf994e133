import type { HeroRow } from '#core/tables/t_hero';
import { type SkinShopRow, skinShopTable } from '#core/tables/t_skin_shop';

/** Skins that are sold; others are presents. */
const SOLD_KINDS = [0, 2];
/** The battle in which a skin is tried on. */
export const SKIN_TRIAL = 2101;
/** What each skin adds to its hero: attribute, and by how many percent. */
export const SKIN_BONUSES: readonly (readonly [code: number, percent: number])[] = [
  [1, 1],
  [0, 2],
  [14, 3],
];

export const skinsOnSale = (): SkinShopRow[] =>
  skinShopTable.all().filter(({ payKind }) => SOLD_KINDS.includes(payKind));

/** Names of a hero's pictures and figures. */
export type HeroLook = Pick<HeroRow, 'icon' | 'picture' | 'model' | 'skeleton'>;
/** How a hero looks in a skin; in its own clothes without one. */
export function lookIn(hero: HeroRow, skinId = 0): HeroLook {
  const look = skinId ? skinShopTable.get(skinId)?.look : '';
  return look ? { icon: look, picture: look, model: look, skeleton: look } : hero;
}
