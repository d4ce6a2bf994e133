import { isForPlayers } from '../run/settings';

const textOf = (args: unknown[]): string => args.map((arg) => `${arg} `).join('');

/** The debug flag of this run, and errors, each told once. */
export class Framework {
  /** Errors of release runs, until the report takes them. */
  static readonly reports: string[] = [];
  private static debug = false;
  private static readonly known = new Set<string>();

  static init(isDebug: boolean): void {
    Framework.debug = isDebug;
  }
  static get isDebug(): boolean {
    return Framework.debug;
  }
  static log(...args: unknown[]): void {
    if (Framework.debug) console.log(`Framework Log:${textOf(args)}`);
  }
  static logError(...args: unknown[]): void {
    const text = textOf(args);
    if (Framework.known.has(text)) return;
    Framework.known.add(text);
    if (Framework.debug || !isForPlayers) console.error('出错了:', ...args);
    if (!Framework.debug) {
      Framework.reports.push(`出错了：${text}`);
      return;
    }
    if (typeof alert !== 'function') throw new Error(`出错了:\n${text}`);
    alert(`出错了:\n${text}`);
  }
}
