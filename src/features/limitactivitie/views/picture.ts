/*
 * Builds the URL of an image in the LimitActivitie package.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';

export const picture = (name: string): string => URLManager.getImgUrl(name, PackNameEnum.LimitActivitie);
