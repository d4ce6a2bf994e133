import { Framework } from '../device/Framework';
import { ConfigParse } from './ConfigParse';
import type { DataValue } from './DataReader';
import type { Row } from './Row';
import { type KeyValue, TableHandle } from './TableHandle';

const PRELOADED = 'preloadData';

interface SplitFile {
  dataName: string;
  cfgs: string[];
  level: number;
}

/** The way into the configuration. Tables whose file has not arrived answer as if they were empty. */
export class ConfigMgr {
  /** Asks for a data file that was left out at the start; whoever loads files takes this over. */
  static fetchFile: (file: string) => void = () => {};
  private static files?: Map<string, string>;

  static get splitFiles(): SplitFile[] {
    return Object.values((ConfigMgr.clientCfg('splitConfig') ?? {}) as unknown as Record<string, SplitFile>);
  }

  static getCfg(name: string): TableHandle | undefined {
    const file = ConfigMgr.fileOf(name) ?? PRELOADED;
    const entry = ConfigParse.entry(file, name);
    if (entry === undefined && file !== PRELOADED) ConfigMgr.fetchFile(file);
    return entry instanceof TableHandle ? entry : undefined;
  }
  static hasCfg(name: string): boolean {
    return !!ConfigMgr.getCfg(name);
  }

  /** Rows under one key value, or under a path of them. */
  static getConfig(name: string, key: number, value: KeyValue | readonly KeyValue[]): readonly Row[] {
    return ConfigMgr.safely(name, (table) => table.find(key, Array.isArray(value) ? value : [value as KeyValue])) ?? [];
  }
  static getFirst(name: string, key: number, value: KeyValue): Row | undefined {
    return ConfigMgr.safely(name, (table) => table.first(key, value));
  }
  static getAllConfig(name: string): readonly Row[] {
    return ConfigMgr.safely(name, (table) => table.all()) ?? [];
  }
  static getConfigTotalCount(name: string): number {
    return ConfigMgr.safely(name, (table) => table.total) ?? 0;
  }

  /** An entry of the client configuration. */
  static clientCfg<T = DataValue>(name: string): T | undefined {
    return ConfigParse.entry('clientCfg', name) as T | undefined;
  }

  private static fileOf(table: string): string | undefined {
    if (!ConfigMgr.files) {
      const split = ConfigMgr.splitFiles;
      if (!split.length) return undefined;
      ConfigMgr.files = new Map(split.flatMap(({ dataName, cfgs }) => cfgs.map((name) => [name, dataName] as const)));
    }
    return ConfigMgr.files.get(table);
  }

  /** A damaged table is told once and then counts as empty. */
  private static safely<T>(name: string, read: (table: TableHandle) => T): T | undefined {
    const table = ConfigMgr.getCfg(name);
    if (!table) return undefined;
    try {
      return read(table);
    } catch (error) {
      Framework.logError(`配置表损坏：${name}`, error);
      return undefined;
    }
  }
}
