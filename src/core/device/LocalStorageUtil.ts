import { readRecord } from '../values/readRecord';

/** Every key of the game ends like this on the device. */
const SUFFIX = '_1';

/** What stands in for the device's storage where it is closed, for the life of the page. */
const memory = new Map<string, string>();

/** The device's own. */
function deviceStorage(): Storage | undefined {
  try {
    // in private windows even reading the property may throw
    return globalThis.localStorage;
  } catch {
    return undefined;
  }
}
function storage(): Pick<Storage, 'getItem' | 'setItem' | 'clear'> {
  return (
    deviceStorage() ?? {
      getItem: (key) => memory.get(key) ?? null,
      setItem: (key, value) => void memory.set(key, value),
      clear: () => memory.clear(),
    }
  );
}

/** Small texts kept on the device. */
export class LocalStorageUtil {
  static getWarpKey(key: string | number): string {
    return `${key}${SUFFIX}`;
  }
  static setItem(key: string | number, value: string | number): void {
    // what didn't fit earlier is out of date now
    memory.delete(LocalStorageUtil.getWarpKey(key));
    try {
      storage().setItem(LocalStorageUtil.getWarpKey(key), String(value));
    } catch {
      // the device is full: the value is kept until the page closes
      memory.set(LocalStorageUtil.getWarpKey(key), String(value));
    }
  }
  static getItem(key?: string | number | null): string | null {
    if (!key && key !== 0) return '';
    const stored = LocalStorageUtil.getWarpKey(key);
    return memory.get(stored) ?? storage().getItem(stored);
  }
  /** What was kept as JSON; nothing where that is damaged, or was written by another version of the game. */
  static readRecord(key: string): Record<string, unknown> {
    return readRecord(LocalStorageUtil.getItem(key));
  }
  static isExists(key: string | number): boolean {
    return !!LocalStorageUtil.getItem(key);
  }
  static check(key: string | number, value: string): boolean {
    return LocalStorageUtil.getItem(key) === value;
  }
  static remove(key: string | number): void {
    memory.delete(LocalStorageUtil.getWarpKey(key));
    LocalStorageUtil.setItem(key, '');
  }
  static clear(): void {
    storage().clear();
    memory.clear();
  }
  static isLocalStorageSupported(): boolean {
    return !!deviceStorage();
  }
  /** The dialog of this key says nothing for the rest of the day, as the device counts it. */
  static silence(key: string | number): void {
    LocalStorageUtil.setItem(key, Date.now());
  }
  /** Whether a dialog that was silenced for the rest of a day must ask again. */
  static isAlertExpire(key?: string | number | null): boolean {
    const mark = LocalStorageUtil.getItem(key);
    if (!mark || !key) return true;
    if (new Date(Number(mark)).toDateString() === new Date().toDateString()) return false;
    LocalStorageUtil.remove(key);
    return true;
  }
}
