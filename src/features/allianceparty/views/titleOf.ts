import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { missionTable } from '#core/tables/t_mission';

/** A packet's title is the description of the mission that brought it. */
export const titleOf = (taskId: number): string => missionTable.get(taskId)?.text ?? '';
export const pictureOf = (name: string): string => URLManager.getImgUrl(name, PackNameEnum.AllianceParty);
