import type { DataValue } from './DataReader';
import type { TableHandle } from './TableHandle';

/** Where an animation stands in its file. */
export interface AnimationEntry {
  name: string;
  pos: number;
  bytes: Uint8Array;
}
export type ConfigEntry = TableHandle | AnimationEntry | DataValue;

/** Everything that the data files hold, by name: tables, and entries of the client configuration. */
export class ConfigMap {
  static readonly instance = new Map<string, ConfigEntry>();
}
