import { dressShowTable } from '#core/tables/t_dress_show';
import { DressType, USUAL_FRAME } from './DressType';

interface Owned {
  heroId: number;
  star: number;
  level: number;
}

/** The look of somebody who has chosen nothing: the best hero's face and the usual frame. */
export function usualLook(heroes: readonly Owned[]): Record<number, number> {
  const [best] = heroes.toSorted((a, b) => b.star - a.star || b.level - a.level);
  const face = dressShowTable.where({ heroId: best?.heroId ?? 0 }).find(({ type }) => type === DressType.Avatar);
  return { [DressType.Avatar]: face?.id ?? 0, [DressType.Frame]: USUAL_FRAME };
}
