import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex } from '@noble/hashes/utils.js';

/** Tables and panels must fit each other and the scripts. Their versions are the beginnings of their digests. */
const VERSIONED = /\/(?:data|fui)\/.*\?v=([\da-f]{8})$/;

/** Some hosts send a page in place of what they lack. */
const PAGE = /^\s*<(!doctype|html)/i;
const START = 20;

/**
 * Whether a file is the one that its address means. Whoever asked while an update was being copied got that of another
 * release, and the browser would keep it for good.
 */
export function isMeant(address: string, file: Uint8Array): boolean {
  if (PAGE.test(new TextDecoder().decode(file.subarray(0, START)))) return false;
  const [, version = ''] = VERSIONED.exec(address) ?? [];
  return !version || bytesToHex(md5(file)).startsWith(version);
}
