/** Records of JSON in files of their own. What one deed changes is kept as a whole or not at all. */
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** What belongs together while it is written. */
const TOGETHER = 'together';

export class Store {
  /** The texts last written, so that a deed that changed nothing writes nothing. */
  private readonly written = new Map<string, string>();

  constructor(private readonly folder: string) {
    mkdirSync(folder, { recursive: true });
    const whole = this.fileOf(TOGETHER);
    // a crash came between the first file and the last
    if (existsSync(whole)) {
      for (const [name, text] of JSON.parse(readFileSync(whole, 'utf8')) as [string, string][])
        this.replace(name, text);
      rmSync(whole);
    }
    for (const file of readdirSync(folder)) {
      if (file.endsWith('.part')) rmSync(join(folder, file));
      else if (file.endsWith('.json')) this.written.set(file.slice(0, -5), readFileSync(join(folder, file), 'utf8'));
    }
  }

  get names(): string[] {
    return [...this.written.keys()];
  }
  /** The record as it was last kept. */
  read<T>(name: string): T | undefined {
    const text = this.written.get(name);
    return text === undefined ? undefined : (JSON.parse(text) as T);
  }
  keep(records: ReadonlyMap<string, object>): void {
    const texts = [...records].map(([name, record]) => [name, JSON.stringify(record)] as const);
    const changed = texts.filter(([name, text]) => this.written.get(name) !== text);
    if (changed.length > 1) this.replace(TOGETHER, JSON.stringify(changed));
    for (const [name, text] of changed) {
      this.replace(name, text);
      this.written.set(name, text);
    }
    if (changed.length > 1) rmSync(this.fileOf(TOGETHER));
  }

  private fileOf(name: string): string {
    return join(this.folder, `${name}.json`);
  }
  /** Written under another name, then renamed: the file is always the old text or the new one. */
  private replace(name: string, text: string): void {
    writeFileSync(`${this.fileOf(name)}.part`, text);
    renameSync(`${this.fileOf(name)}.part`, this.fileOf(name));
  }
}
