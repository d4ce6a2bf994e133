/*
 * Supplies the windows' opening arguments: the first lesson row, and null for TrainingWindow.
 */
import type { TrainRow } from '#core/tables/t_train';
import type { Samples } from '#ui/samples';

export default {
  TrainSelectWindow: ({ ConfigMgr }) => ConfigMgr.getAllConfig('t_train')[0] as TrainRow,
  TrainingWindow: () => null,
} satisfies Samples;
