import { Framework } from '../device/Framework';
import { ConfigMap } from './ConfigMap';
import { DataFiles } from './DataFiles';
import { DataReader, type DataValue } from './DataReader';
import { TableHandle } from './TableHandle';

/** The one reader of the data files. Opening a table file costs its directory; the rest is read when asked for. */
export class ConfigParse {
  private static readonly opened = new Set<string>();

  /** Opens a file when it has arrived and answers the entry of that name. */
  static entry(file: string, name: string): TableHandle | DataValue | undefined {
    if (!ConfigParse.opened.has(file)) {
      const bytes = DataFiles.take(file);
      if (!bytes) return undefined;
      ConfigParse.open(file, bytes);
    }
    return ConfigMap.instance.get(name);
  }

  static open(file: string, bytes: Uint8Array): void {
    ConfigParse.opened.add(file);
    try {
      const reader = new DataReader(bytes);
      if (file === 'clientCfg') ConfigParse.readEntries(reader);
      else ConfigParse.readDirectory(reader);
    } catch (error) {
      Framework.logError(`配置文件损坏：${file}`, error);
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
    const texts: string[] = [];
    for (let left = reader.u16(); left > 0; left--) texts.push(reader.text());
    const top = reader.value((index) => texts[index] ?? '') as Record<string, DataValue>;
    for (const [name, value] of Object.entries(top)) ConfigMap.instance.set(name, value);
  }

  private static readDirectory(reader: DataReader): void {
    reader.pos = reader.u32();
    for (let left = reader.u32(); left > 0; left--) {
      const name = reader.text();
      ConfigMap.instance.set(name, new TableHandle(name, reader, reader.u32()));
    }
  }
}
