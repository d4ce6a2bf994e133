/** The developers' web server: their tools in the game save a chapter's way here, and the list of shaders. */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import type { IncomingHttpHeaders, IncomingMessage, ServerResponse } from 'node:http';
import { dirname, join } from 'node:path';
import { checkpointEntries } from '#core/tables/c_checkpoint';

interface Place {
  x: number;
  y: number;
}
interface Variant {
  defineNames: string[];
  passIndex: number;
  subShaderIndex: number;
}
const ROOT = '/admin/client4Map/';
const WAYS = 'content/tables/c_mapChapter.json';
const SHADERS = 'src/render/firstNeeded.json';
/** Limits: characters of a request, points on each side of a map, and variants in the list. */
const LONGEST = 1_000_000;
const WIDEST = 4096;
const MOST = 2000;

const isWhole = (value: unknown, least: number, most: number): value is number =>
  Number.isInteger(value) && (value as number) >= least && (value as number) <= most;
const isName = (value: unknown): boolean => typeof value === 'string' && /^\w{1,60}$/.test(value);
const isPlace = (value: Place): boolean => isWhole(value?.x, -WIDEST, WIDEST) && isWhole(value?.y, -WIDEST, WIDEST);
const isVariant = (value: Variant): boolean =>
  isWhole(value?.passIndex, 0, 99) &&
  isWhole(value.subShaderIndex, 0, 99) &&
  Array.isArray(value.defineNames) &&
  value.defineNames.every(isName);

/** Whether a page of this very server asks, and none that has only given its name to this machine. */
export const isOwnPage = ({ host = '', origin }: IncomingHttpHeaders): boolean =>
  /^(localhost|127\.0\.0\.1):\d+$/.test(host) && origin === `http://${host}`;

export class Workshop {
  /**
   * `sources` is the project, whose files change. Tests name another folder, which gets the changed files. Without any,
   * nothing can be saved.
   */
  constructor(private readonly sources?: string) {}

  /** Answers the tools of the page that this very server has sent; false for all other addresses. */
  async serve({ pathname }: URL, request: IncomingMessage, response: ServerResponse): Promise<boolean> {
    if (!pathname.startsWith(ROOT)) return false;
    const type = request.headers['content-type'] ?? '';
    if (request.method !== 'POST' || !isOwnPage(request.headers) || !type.startsWith('application/json')) {
      response.writeHead(403).end();
      return true;
    }
    let answer: object;
    try {
      let body = '';
      for await (const part of request) if (body.length <= LONGEST) body += part;
      if (body.length > LONGEST) throw new Error('the request is too long');
      answer = { errno: 0, data: this.answer(pathname.slice(ROOT.length), JSON.parse(body)) };
    } catch (error) {
      console.warn(`${pathname}: ${(error as Error).message}`);
      answer = { errno: 1 };
    }
    response.writeHead(200, { 'content-type': 'application/json; charset=utf-8' }).end(JSON.stringify(answer));
    return true;
  }

  private answer(name: string, request: unknown): unknown {
    const { area, chapter, data } = (request ?? {}) as { area?: unknown; chapter?: unknown; data?: unknown };
    if (name === 'saveShaderCompile') return this.saveShaders(data);
    if (name !== 'getChapter' && name !== 'saveChapter') throw new Error('there is nothing of that name');
    const most = isWhole(area, 1, 999) && isWhole(chapter, 1, 999) && checkpointEntries.get(`2_${area}_${chapter}`);
    if (!most) throw new Error('there is no such chapter');
    const key = `${area}_${chapter}`;
    if (name === 'getChapter') return this.ways().find((row) => row.key === key)?.value ?? [];
    if (!Array.isArray(data) || data.length > most || !data.every(isPlace)) throw new Error('this is no way');
    this.saveWay(
      key,
      (data as Place[]).map(({ x, y }) => ({ x, y })),
    );
    return undefined;
  }

  private read(file: string): string {
    const own = join(this.sources ?? '.', file);
    return readFileSync(existsSync(own) ? own : file, 'utf8');
  }
  private write(file: string, text: string): void {
    if (this.sources === undefined) throw new Error('this server changes no sources');
    const path = join(this.sources, file);
    mkdirSync(dirname(path), { recursive: true });
    writeFileSync(path, text);
  }
  private ways(): { key: string; value: Place[] }[] {
    return JSON.parse(this.read(WAYS)).rows;
  }
  /** The other lines stay as they are. */
  private saveWay(key: string, value: Place[]): void {
    const line = JSON.stringify({ key, value });
    const text = this.read(WAYS);
    const known = new RegExp(`^\\{"key":"${key}",.*\\}(?=,?$)`, 'm');
    this.write(WAYS, known.test(text) ? text.replace(known, line) : text.replace(/\n\]\n\}\s*$/, `,\n${line}$&`));
  }
  private saveShaders(data: unknown): void {
    const shaders = Object.entries((data ?? {}) as Record<string, Variant[]>);
    const isList = shaders.every(([name, list]) => isName(name) && Array.isArray(list) && list.every(isVariant));
    const variants = shaders.flatMap(([name, list]) => (isList ? list.map((variant) => ({ ...variant, name })) : []));
    if (!variants.length || variants.length > MOST) throw new Error('this is no list of shaders');
    const lines = variants.map(({ name, subShaderIndex, passIndex, defineNames }) =>
      JSON.stringify([name, subShaderIndex, passIndex, ...defineNames]),
    );
    this.write(SHADERS, `[\n${lines.join(',\n')}\n]\n`);
  }
}
