import type { DataValue } from './DataReader';
import type { TableHandle } from './TableHandle';

/** Everything that the data files hold, by name: tables, and entries of the client configuration. */
export class ConfigMap {
  static readonly instance = new Map<string, TableHandle | DataValue>();
}
