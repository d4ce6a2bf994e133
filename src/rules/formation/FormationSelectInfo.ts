import type { CopyRow } from '#core/tables/t_copy';
import type { PositionMap } from './FormationCache';

/** How a fight asks for the party that goes. */
export interface FormationSelectInfo {
  copyCfg?: CopyRow;
  /** Without it the choice holds for this fight only. */
  isSave?: boolean;
  isTip?: boolean;
  isAutoClose?: boolean;
  afterSave?: (arrangeId: number, cells: PositionMap) => void;
}
