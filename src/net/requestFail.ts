import { Lang } from '#core/config/Lang';
import type { Refused } from './calls';
import { Network } from './Network';

/** Tells of a refusal; one that the tables have no words for is still told. */
export const requestFail: Refused = (code, text) => Network.showErrorMsg(code, text, Lang.get('失败'));
