import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { type TrainRow, trainTable } from '#core/tables/t_train';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';

/** Which lessons the player has passed. */
export class TrainingCache extends CacheBase {
  /** Which lessons are passed, by id. Undefined until the server has sent it. */
  sCompleteTrainCopy?: Record<number, number>;

  isPassed(id: number): boolean {
    return !!this.sCompleteTrainCopy?.[id];
  }
  /** The number of a group, 1 for beginners or 2 for advanced players, if all its lessons are passed; otherwise 0. */
  isPassedTypeMission(progressGroup: number): number {
    return trainTable.where({ progressGroup }).every(({ id }) => this.isPassed(id)) ? progressGroup : 0;
  }
  isOpen({ prerequisite }: TrainRow): boolean {
    return !prerequisite || this.isPassed(prerequisite);
  }
  isAllmissionFinish(): boolean {
    return !this.sCompleteTrainCopy || trainTable.all().every(({ id }) => this.isPassed(id));
  }
  /** Whether the home screen shows the training button. */
  get isOffered(): boolean {
    const level = CopyConfig.getCfgByCopyType(CopyType.Training)?.openLevel ?? 0;
    return Cache.role.level >= level && !this.isAllmissionFinish();
  }
}
