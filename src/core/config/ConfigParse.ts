import { Framework } from '../device/Framework';
import { type ConfigEntry, ConfigMap } from './ConfigMap';
import { DataFiles } from './DataFiles';
import { DataReader, type DataValue } from './DataReader';
import { TableHandle } from './TableHandle';

/** Files that are read whole: the client's own settings rather than tables. */
const WHOLE = ['clientCfg', 'ui'];
const ANIMATION = 'animation';

/** The one reader of the data files. Opening a table file costs its directory; the rest is read when asked for. */
export class ConfigParse {
  private static readonly opened = new Set<string>();

  /** Opens a file once it has arrived, and answers the entry of that name. */
  static parseArrayBuffer(fileName: string, cfsName: string): ConfigEntry | undefined {
    if (!ConfigParse.opened.has(fileName)) {
      const bytes = DataFiles.take(fileName);
      if (!bytes) return undefined;
      ConfigParse.open(fileName, bytes);
    }
    return ConfigMap.instance.get(cfsName);
  }
  static isOpen(fileName: string): boolean {
    return ConfigParse.opened.has(fileName);
  }

  static open(fileName: string, bytes: Uint8Array): void {
    ConfigParse.opened.add(fileName);
    try {
      const reader = new DataReader(bytes);
      if (WHOLE.includes(fileName)) ConfigParse.readEntries(reader);
      else if (fileName === ANIMATION) ConfigParse.readAnimations(reader);
      else ConfigParse.readDirectory(reader);
    } catch (error) {
      Framework.logError(`配置文件损坏：${fileName}`, error);
    }
  }

  /** Folder path to file name to version. */
  static parseFilesVersion(bytes: Uint8Array): Record<string, Record<string, string>> {
    const reader = new DataReader(bytes);
    const folders: Record<string, Record<string, string>> = {};
    for (let left = reader.u16(); left > 0; left--) {
      const count = reader.u16();
      const files: Record<string, string> = {};
      folders[reader.text()] = files;
      for (let i = 0; i < count; i++) {
        const name = reader.text();
        files[name] = reader.text();
      }
    }
    return folders;
  }

  private static readEntries(reader: DataReader): void {
    const texts = reader.readStrList();
    const top = reader.readObject((index) => texts[index] ?? '') as Record<string, DataValue>;
    for (const [name, value] of Object.entries(top)) ConfigMap.instance.set(name, value);
  }

  private static readAnimations(reader: DataReader): void {
    reader.pos = 4;
    for (let left = reader.u32(); left > 0; left--) {
      const name = reader.text();
      ConfigMap.instance.set(name, { name, pos: reader.u32(), bytes: reader.bytes });
    }
  }

  private static readDirectory(reader: DataReader): void {
    reader.pos = reader.u32();
    for (let left = reader.u32(); left > 0; left--) {
      const name = reader.text();
      ConfigMap.instance.set(name, new TableHandle(name, reader, reader.u32()));
    }
  }
}

// the developers' tools, which aren't part of the game's scripts, read the same tables
Object.assign(globalThis, { ConfigParse });
