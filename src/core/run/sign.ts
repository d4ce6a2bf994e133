import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { settings } from './settings';

/** Requests to the operator's back end carry the digest of their values and the key that both sides share. */
export function sign(...values: string[]): string {
  return bytesToHex(md5(utf8ToBytes(values.join('') + settings.signKey)));
}
