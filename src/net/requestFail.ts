import { Lang } from '#core/config/Lang';
import { Network } from './Network';

/**
 * Tells of a refusal in the usual words of its code, with what the server adds, such as how long to wait; one that the
 * tables have no words for is still told.
 */
export const requestFail = (code: number, text = ''): void => Network.showErrorMsg(code, text, Lang.get('失败'));
