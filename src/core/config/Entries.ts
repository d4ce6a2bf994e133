import { ConfigMgr } from './ConfigMgr';

/** The members of an entry of the client's own settings. Generated code makes one for each entry. */
export class Entries<T> {
  constructor(readonly name: string) {}

  get(key: string | number): T | undefined {
    return ConfigMgr.clientCfg<Record<string, T>>(this.name)?.[key];
  }
  all(): T[] {
    return Object.values(ConfigMgr.clientCfg<Record<string, T>>(this.name) ?? {});
  }
}
