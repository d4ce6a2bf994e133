import { ConfigMgr } from '#core/config/ConfigMgr';
import { DataFiles } from '#core/config/DataFiles';
import { Paramas } from '#core/run/Paramas';
import { loader } from '#engine/stage/Loader';

/** New players need no tables of higher levels at the start; those follow once the game has been entered. */
const FIRST_LEVELS = 15;
/** How often a damaged file is loaded. */
const TRIES = 2;

export const dataAddress = (name: string): string => `${Paramas.dataFoler}${name}.data`;

/** Loads a data file if needed and gives it to the reader of tables; false when it is damaged. */
export async function openData(name: string): Promise<boolean> {
  const url = dataAddress(name);
  for (let tries = 0; tries < TRIES; tries++) {
    const file = await loader.load<ArrayBuffer>(url, 'buffer', 0);
    loader.clearRes(url);
    if (!file) return false;
    if (await DataFiles.put(name, new Uint8Array(file), !Paramas.getParam('isUnCompressBinary'))) return true;
    loader.doubt(url);
  }
  return false;
}

/** The files of tables that this player needs at once. */
export function splitFiles(): string[] {
  const isNew = !!Paramas.number('isFirstLogin');
  return ConfigMgr.splitFiles.filter(({ level }) => level <= FIRST_LEVELS || !isNew).map(({ dataName }) => dataName);
}
