/*
 * Finds the row of the assistant table for a type and level, and builds image addresses from the
 * picture named in a type's level 1 row.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { type AssistantRow, assistantTable } from '#core/tables/t_assistant';

export const rowOf = (type: number, level = 1): AssistantRow | undefined => assistantTable.where({ type, level })[0];
/** A companion's face, wide picture or full length. */
export const pictureOf = (type: number, kind: 'icon' | 'pic1' | 'pic2'): string =>
  URLManager.getImgUrl(`${kind}/${rowOf(type)?.picture}.png`, PackNameEnum.Assistant);
