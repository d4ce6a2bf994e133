import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex } from '@noble/hashes/utils.js';
import { ConfigMgr } from '#core/config/ConfigMgr';
import { DataFiles } from '#core/config/DataFiles';
import { Paramas } from '#core/run/Paramas';
import { loader } from '#engine/stage/Loader';
import { versionOf } from './assetAddress';

/** New players need no tables of higher levels at the start; those follow once the game has been entered. */
const FIRST_LEVELS = 15;
/** How often a damaged or wrong file is loaded. */
const TRIES = 2;

export const dataAddress = (name: string): string => `${Paramas.dataFoler}${name}.data`;

/**
 * Whether it is the file that the list means. Whoever came while an update was being copied has another release's tables
 * under the same address, with other prices or columns, and would keep them for good.
 */
const isMeant = (url: string, bytes: Uint8Array): boolean => bytesToHex(md5(bytes)).startsWith(versionOf(url) ?? '');

/** Loads a data file if needed and gives it to the reader of tables; false when it is damaged. */
export async function openData(name: string): Promise<boolean> {
  const url = dataAddress(name);
  for (let tries = 0; tries < TRIES; tries++) {
    const file = await loader.load<ArrayBuffer>(url, 'buffer', 0);
    loader.clearRes(url);
    if (!file) return false;
    const bytes = new Uint8Array(file);
    // the second one comes from the server itself
    const isRight = tries > 0 || isMeant(url, bytes);
    if (isRight && (await DataFiles.put(name, bytes, !Paramas.getParam('isUnCompressBinary')))) return true;
    loader.doubt(url);
  }
  return false;
}

/** The files of tables that this player needs at once. */
export function splitFiles(): string[] {
  const isNew = !!Paramas.number('isFirstLogin');
  return ConfigMgr.splitFiles.filter(({ level }) => level <= FIRST_LEVELS || !isNew).map(({ dataName }) => dataName);
}
