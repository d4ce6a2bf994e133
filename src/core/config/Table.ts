import { ConfigMgr } from './ConfigMgr';
import { type Row, type RowClass, rowClasses } from './Row';
import type { KeyValue, TableHandle } from './TableHandle';

/** A table whose rows have named columns. Generated code makes one for each table. */
export class Table<T extends Row> {
  private handle?: TableHandle;

  constructor(
    readonly name: string,
    rowClass: RowClass<T>,
  ) {
    rowClasses.set(name, rowClass);
  }

  /** The row of an id. */
  get(id: KeyValue): T | undefined {
    this.handle ??= ConfigMgr.getCfg(this.name);
    return this.handle && (this.read(() => this.handle!.first(0, id)) as T | undefined);
  }
  /** The rows under a path of the first key. */
  list(...path: KeyValue[]): readonly T[] {
    return ConfigMgr.getConfig(this.name, 0, path) as readonly T[];
  }
  /** The rows under a path of another key. */
  by(key: number, ...path: KeyValue[]): readonly T[] {
    return ConfigMgr.getConfig(this.name, key, path) as readonly T[];
  }
  all(): readonly T[] {
    return ConfigMgr.getAllConfig(this.name) as readonly T[];
  }

  private read<R>(look: () => R): R | undefined {
    try {
      return look();
    } catch {
      // the table's damage is told by the slower way
      ConfigMgr.getAllConfig(this.name);
      return undefined;
    }
  }
}
