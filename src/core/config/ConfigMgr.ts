import { Framework } from '../device/Framework';
import { ConfigParse } from './ConfigParse';
import { DataFiles } from './DataFiles';
import type { DataValue, KeyValue } from './DataReader';
import type { Row } from './Row';
import { TableHandle } from './TableHandle';

const PRELOADED = 'preloadData';
const CLIENT = 'clientCfg';
/** Reading a whole table with more rows than this is reported: it should be looked up by a key. */
const LONG = 100;

/** Tables that are needed later stand in files of their own. */
export interface SplitFile {
  dataName: string;
  cfgs: string[];
  level: number;
}

/** Reads the configuration by table names. Tables whose file hasn't arrived yet count as empty. */
export class ConfigMgr {
  private static files?: Map<string, string>;
  private static readonly reported = new Set<string>();

  static get splitFiles(): SplitFile[] {
    return Object.values(ConfigMgr.clientCfg<Record<string, SplitFile>>('splitConfig') ?? {});
  }

  /** The later file that holds a table; most tables stand in none. */
  static getCfsNameInFile(cfsName: string): string | undefined {
    if (!ConfigMgr.files) {
      const split = ConfigMgr.splitFiles;
      if (!split.length) return undefined;
      ConfigMgr.files = new Map(split.flatMap(({ dataName, cfgs }) => cfgs.map((name) => [name, dataName])));
    }
    return ConfigMgr.files.get(cfsName);
  }

  static getCfg(cfsName: string): TableHandle | undefined {
    const file = ConfigMgr.getCfsNameInFile(cfsName) ?? PRELOADED;
    const entry = ConfigParse.parseArrayBuffer(file, cfsName);
    if (entry === undefined && file !== PRELOADED && !ConfigParse.isOpen(file)) void DataFiles.want(file);
    return entry instanceof TableHandle ? entry : undefined;
  }
  static hasCfg(cfsName: string): boolean {
    return !!ConfigMgr.getCfg(cfsName);
  }
  /** Brings the files that were left out at the start, one after the other. */
  static async loadRest(): Promise<void> {
    for (const { dataName } of ConfigMgr.splitFiles) if (!ConfigParse.isOpen(dataName)) await DataFiles.want(dataName);
  }

  /** The rows under one key value, or, without one, under a path of them. */
  static getConfig(
    cfsName: string,
    key: number,
    singleKeyValue: KeyValue | null,
    multyKeyValue: readonly KeyValue[] = [],
  ): readonly Row[] {
    const path = singleKeyValue === null ? multyKeyValue : [singleKeyValue];
    return ConfigMgr.getCfg(cfsName)?.find(key, path) ?? [];
  }
  /** Every row, in the order of the table's first key. */
  static getAllConfig(cfsName: string, noTips = false): readonly Row[] {
    const rows = ConfigMgr.getCfg(cfsName)?.all() ?? [];
    if (rows.length > LONG && !noTips && Framework.isDebug && !ConfigMgr.reported.has(cfsName)) {
      ConfigMgr.reported.add(cfsName);
      console.warn(`全局配置表${cfsName}长度过大，需要进行优化 x${rows.length}`);
    }
    return rows;
  }
  static getConfigTotalCount(cfsName: string): number {
    return ConfigMgr.getCfg(cfsName)?.total ?? 0;
  }

  /** An entry of the client's own settings. */
  static clientCfg<T = DataValue>(cfgName: string): T | undefined {
    return ConfigParse.parseArrayBuffer(CLIENT, cfgName) as T | undefined;
  }
  static sceneCfg<T = DataValue>(mapId: number): T | undefined {
    return ConfigMgr.clientCfg(`${mapId}_scene`);
  }
}
