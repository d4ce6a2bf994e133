import { Lang } from '#core/config/Lang';
import { Network } from './Network';

/** Tells of a refusal in the usual words of its code; one that the tables have no words for is still told. */
export const requestFail = (code: number): void => Network.showErrorMsg(code, '', Lang.get('失败'));
