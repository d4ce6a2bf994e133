import { dressShowTable } from '#core/tables/t_dress_show';
import { DressType, USUAL_FRAME } from './DressType';

interface Owned {
  heroId: number;
  star: number;
  level: number;
}

/** What somebody shows who has chosen nothing: the face of the best hero, in the frame that everybody has. */
export function usualLook(heroes: readonly Owned[]): Record<number, number> {
  const [best] = heroes.toSorted((a, b) => b.star - a.star || b.level - a.level);
  const face = dressShowTable.where({ heroId: best?.heroId ?? 0 }).find(({ type }) => type === DressType.Avatar);
  return { [DressType.Avatar]: face?.id ?? 0, [DressType.Frame]: USUAL_FRAME };
}
