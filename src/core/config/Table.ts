import { ConfigMgr } from './ConfigMgr';
import type { KeyValue } from './DataReader';
import { type Row, rowClasses } from './Row';
import type { TableHandle } from './TableHandle';

/** A table whose rows have named columns. Generated code makes one for each table. */
export class Table<T extends Row> {
  private handle?: TableHandle;

  constructor(
    readonly name: string,
    rowClass: { prototype: T },
  ) {
    rowClasses.set(name, rowClass);
  }

  /** The row of an id. */
  get(id: KeyValue): T | undefined {
    this.handle ??= ConfigMgr.getCfg(this.name);
    return this.handle?.first(0, id) as T | undefined;
  }
  /** The rows under a path of the first key. */
  list(...path: KeyValue[]): readonly T[] {
    return this.by(0, ...path);
  }
  /** The rows under a path of another key. */
  by(key: number, ...path: KeyValue[]): readonly T[] {
    return ConfigMgr.getConfig(this.name, key, null, path) as readonly T[];
  }
  /** Every row, in the order of the first key. */
  all(): readonly T[] {
    return ConfigMgr.getAllConfig(this.name) as readonly T[];
  }
}
