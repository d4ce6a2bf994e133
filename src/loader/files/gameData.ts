import { ConfigMgr } from '#core/config/ConfigMgr';
import { DataFiles } from '#core/config/DataFiles';
import { Paramas } from '#core/run/Paramas';
import { loader } from '#engine/stage/Loader';

/** New players need no tables of higher levels at the start; those follow once the game has been entered. */
const FIRST_LEVELS = 15;

export const dataAddress = (name: string): string => `${Paramas.dataFoler}${name}.data`;

/** Hands a data file to the reader of tables, loading it where that has not happened; false where it can't be had. */
export async function openData(name: string): Promise<boolean> {
  const url = dataAddress(name);
  const file = await loader.load<ArrayBuffer>(url, 'buffer', 0);
  loader.clearRes(url);
  if (file) await DataFiles.put(name, new Uint8Array(file), !Paramas.get('isUnCompressBinary'));
  return !!file;
}

/** The files of tables that this player needs at once. */
export function splitFiles(): string[] {
  const isNew = !!Paramas.number('isFirstLogin');
  return ConfigMgr.splitFiles.filter(({ level }) => level <= FIRST_LEVELS || !isNew).map(({ dataName }) => dataName);
}
