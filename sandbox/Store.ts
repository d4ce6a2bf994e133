/** Records of JSON in files of their own. What one deed changes is kept as a whole or not at all. */
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** What belongs together while it is written. */
const TOGETHER = 'together';

/** A record whose families can be kept each by itself: a deed changes few of many. */
export interface Kept {
  families?: Record<string, unknown>;
}
/** What a deed used of a record; everything where nothing is named. */
export interface Used {
  record: Kept;
  families?: Iterable<string>;
}
/** The texts last written: of the record without its families, and of each family. */
interface Texts {
  own: string;
  families: Map<string, string>;
}
const ownText = (record: Kept): string => JSON.stringify({ ...record, families: undefined });
function textsOf(record: Kept): Texts {
  const families = Object.entries(record.families ?? {}).map(([name, state]) => [name, JSON.stringify(state)] as const);
  return { own: ownText(record), families: new Map(families) };
}
function whole({ own, families }: Texts): string {
  const parts = [...families].map(([name, text]) => `${JSON.stringify(name)}:${text}`);
  return `${own.slice(0, -1)}${own.length > 2 ? ',' : ''}"families":{${parts.join()}}}`;
}

export class Store {
  /** Lets a deed that changed nothing write nothing, and a refused one leave no trace. */
  private readonly written = new Map<string, Texts>();
  /** Names of records that could not be read. Their files are put aside. */
  readonly damaged: string[] = [];

  /** Without a folder nothing is written. */
  constructor(private readonly folder?: string) {
    if (!folder) return;
    mkdirSync(folder, { recursive: true });
    // the process ended after it had written the first file and before the last
    if (existsSync(this.fileOf(TOGETHER))) {
      for (const [name, text] of this.open<[string, string][]>(TOGETHER) ?? []) this.replace(name, text);
      rmSync(this.fileOf(TOGETHER), { force: true });
    }
    for (const file of readdirSync(folder)) {
      if (file.endsWith('.part')) rmSync(join(folder, file));
      if (!file.endsWith('.json')) continue;
      const name = file.slice(0, -5);
      const record = this.open<Kept>(name);
      if (record) this.written.set(name, textsOf(record));
    }
  }
  /**
   * Reads a file. One that a power cut or an editor has spoiled counts as missing, so that all other players can still
   * play.
   */
  private open<T extends object>(name: string): T | undefined {
    const file = this.fileOf(name);
    try {
      const record = JSON.parse(readFileSync(file, 'utf8')) as T;
      if (Object.keys(record).length) return record;
    } catch {}
    console.warn(`${file} is damaged and was renamed to ${name}.json.damaged`);
    renameSync(file, `${file}.damaged`);
    this.damaged.push(name);
    return undefined;
  }

  get names(): string[] {
    return [...this.written.keys()];
  }
  /** The record as it was last kept. */
  read<T>(name: string): T | undefined {
    const texts = this.written.get(name);
    return texts && (JSON.parse(whole(texts)) as T);
  }
  keep(records: ReadonlyMap<string, Used>): void {
    const changed = [...records].flatMap(([name, used]) => {
      const texts = this.changed(name, used);
      return texts ? [[name, texts] as const] : [];
    });
    if (this.folder) this.write(changed.map(([name, texts]) => [name, whole(texts)]));
    for (const [name, texts] of changed) this.written.set(name, texts);
  }
  /** Makes a record as it was last kept; false when it never was. */
  restore(name: string, { record, families = Object.keys(record.families ?? {}) }: Used): boolean {
    const before = this.written.get(name);
    if (!before) return false;
    if (ownText(record) !== before.own) {
      const own = JSON.parse(before.own) as object;
      for (const field of Object.keys(record))
        if (field !== 'families' && !(field in own)) Reflect.deleteProperty(record, field);
      Object.assign(record, own);
    }
    const states = record.families ?? {};
    for (const family of families) {
      const text = before.families.get(family);
      if (text === undefined) Reflect.deleteProperty(states, family);
      else if (JSON.stringify(states[family]) !== text) states[family] = JSON.parse(text);
    }
    return true;
  }

  /** The texts of a record that isn't as it was. */
  private changed(name: string, { record, families }: Used): Texts | undefined {
    const before = this.written.get(name);
    if (!before || !families) return textsOf(record);
    const own = ownText(record);
    const states = record.families ?? {};
    const texts = new Map(before.families);
    let isSame = own === before.own;
    for (const family of families) {
      const text = family in states ? JSON.stringify(states[family]) : undefined;
      if (text === before.families.get(family)) continue;
      isSame = false;
      if (text === undefined) texts.delete(family);
      else texts.set(family, text);
    }
    return isSame ? undefined : { own, families: texts };
  }
  private write(texts: [name: string, text: string][]): void {
    if (texts.length > 1) this.replace(TOGETHER, JSON.stringify(texts));
    for (const [name, text] of texts) this.replace(name, text);
    if (texts.length > 1) rmSync(this.fileOf(TOGETHER));
  }
  private fileOf(name: string): string {
    return join(this.folder!, `${name}.json`);
  }
  /** Writes a new file and renames it, so that the file holds either the old text or the new one, never a part. */
  private replace(name: string, text: string): void {
    writeFileSync(`${this.fileOf(name)}.part`, text);
    renameSync(`${this.fileOf(name)}.part`, this.fileOf(name));
  }
}
