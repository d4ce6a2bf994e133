import { type UpdateCodeName, type UpdateCodeRow, updateCodeTable } from '../tables/t_update_code';

/** Reasons by which the server explains a change of the bag. */
export class UpdateCodeConfig {
  static getCode(name: UpdateCodeName): number {
    return updateCodeTable.where({ name })[0]?.code ?? 0;
  }
  static getById(id: number): UpdateCodeRow | undefined {
    return updateCodeTable.get(id);
  }
}
