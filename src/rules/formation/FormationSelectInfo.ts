import type { CopyRow } from '#core/tables/t_copy';
import type { HeroItemData } from '../heroes/HeroItemData';
import type { PositionMap } from './FormationTeams';

/** How a fight asks for the party that goes. */
export interface FormationSelectInfo {
  copyCfg?: CopyRow;
  /** When false, the choice holds for this fight only. */
  isSave?: boolean;
  isTip?: boolean;
  isAutoClose?: boolean;
  /** So many heroes of a race must take part. */
  needs?: { race: number; least: number };
  /** The races of those who wait there. */
  foes?: readonly number[];
  /** Also gets which lent heroes stand where, and the cell of the story's hero: 0 for none. */
  afterSaveHandler?: (
    arrangeId: number,
    cells: PositionMap,
    lent: ReadonlyMap<number, HeroItemData>,
    hasSupport: boolean,
    supportCell: number,
  ) => void;
}
