import { type CopyTianJieRow, copyTianJieTable } from '#core/tables/t_copy_tian_jie';
import type { CopyTianJiePoolRow } from '#core/tables/t_copy_tian_jie_pool';

export const TIANJIE = 1601;
export const LAST_SECTION = 10;
export const STARS = 3;

export const getSection = (chapter: number, section: number): CopyTianJieRow | undefined =>
  copyTianJieTable.where({ chapter, section })[0];
/** One prayer in so many is certain to be good. */
export const cycleOf = ({ protectionList: [first] }: CopyTianJiePoolRow): number => first?.prayers || 1;
/** What so many prayers cost, in diamonds or in feathers. */
export function pricesOf({ costsList }: CopyTianJiePoolRow, times: number) {
  const cost = costsList.find((each) => each.times === times);
  return (
    cost && {
      diamonds: { id: cost.diamond, count: cost.diamonds },
      feathers: { id: cost.feather, count: cost.feathers },
    }
  );
}
