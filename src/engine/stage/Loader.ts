import { Texture } from 'pixi.js';
import { BitmapSource } from './BitmapSource';
import { Icons } from './Icons';
import { readPieces } from './readPieces';
import { UnreadableError } from './UnreadableError';

export type LoadKind = 'text' | 'json' | 'buffer' | 'image' | 'bitmap';

export interface LoadItem {
  url: string;
  kind: LoadKind;
}

/** What arrived isn't JSON, a picture or what was meant. The browser would return it again from its cache. */
const isDamaged = ({ name }: Error): boolean => name === 'SyntaxError' || name === 'InvalidStateError';

interface Request extends LoadItem {
  /** 0 is the most urgent. */
  priority: number;
  progress?: (share: number) => void;
  /** Tries without success. */
  failed: number;
  settle(value: unknown): void;
}

const NOT_FOUND = 404;
/** Further tries for a file that the server doesn't have, or for which it sends something else. */
const TRIES_IN_VAIN = 2;
/** Each further try waits for one delay more, up to so many, since a host that refuses pages is asked for ever. */
const MOST_DELAYS = 10;
/** After so many milliseconds in which nothing of it arrives a file is requested again; sooner if it lies elsewhere, too. */
const SILENCE = 30_000;
const SOON = 10_000;
/** Milliseconds between checks whether everything has loaded: one file often leads to another. */
const LOOK = 200;

/**
 * Fetches files: the urgent ones first, a few at a time, each with some retries. What arrived is kept until it is
 * cleared, so that asking again costs nothing. A file that can't be had gives null.
 */
export class Loader {
  /** Files that come at the same time. */
  maxLoader = 5;
  /** Further tries after a failure. */
  retryNum = 1;
  /** Milliseconds before a further try. */
  retryDelay = 500;
  /** Turns an address into the full, versioned one. */
  formatURL: (url: string) => string = (url) => url;
  /** Where a file lies as well that has this full address; the same where there is no other. */
  copyOf: (address: string) => string = (address) => address;
  /** Whether a file is the one that its address means. Another one is asked for once more, past the browser's cache. */
  isMeant: (address: string, file: Uint8Array) => boolean = () => true;
  /** Hears when a host refuses, is silent or sends something else than the file. */
  unanswered: () => void = () => {};
  /** Reads pictures that the browser doesn't know, by the ending of their address. */
  readonly pictureReaders = new Map<string, (file: ArrayBuffer, url: string) => Texture>();
  /** Pieces of files that have arrived: while this number stands still, the network is silent. */
  pieces = 0;
  private readonly kept = new Map<string, unknown>();
  private readonly pending = new Map<string, Promise<unknown>>();
  private readonly waiting: Request[] = [];
  /** Those that failed and wait for a further try. */
  private readonly resting = new Set<Request>();
  /** Addresses for which the server had no file when last asked, or something else. */
  private readonly lost = new Set<string>();
  /** Addresses whose cached file was damaged. */
  private readonly doubtful = new Set<string>();
  /** How many objects show each file. */
  private readonly holders = new Map<string, number>();
  private running = 0;
  private starts = false;

  /** `progress` hears which share of the file has arrived, where it is the first to ask for it. */
  load<T>(url: string, kind: LoadKind, priority = 1, progress?: (share: number) => void): Promise<T | null> {
    if (this.kept.has(url)) return Promise.resolve(this.kept.get(url) as T);
    let pending = this.pending.get(url);
    if (!pending) {
      pending = new Promise((settle) => this.waiting.push({ url, kind, priority, progress, failed: 0, settle }));
      this.pending.set(url, pending);
      this.start();
    } else this.hurry(url, priority);
    return pending as Promise<T | null>;
  }
  /** Raises the priority of a file that is still waiting. */
  hurry(url: string, priority: number): void {
    const waiting = [...this.waiting, ...this.resting].find((request) => request.url === url);
    if (waiting) waiting.priority = Math.min(waiting.priority, priority);
  }

  /** Loads a group, telling how far it is; answers whether every file arrived. */
  async loadAll(items: LoadItem[], priority = 1, progress?: (share: number) => void): Promise<boolean> {
    let arrived = 0;
    const results = await Promise.all(
      items.map(async ({ url, kind }) => {
        const result = await this.load(url, kind, priority);
        progress?.(++arrived / items.length);
        return result;
      }),
    );
    return results.every((result) => result !== null);
  }

  /** The full addresses under which a file may be had, the best one first. */
  placesOf(url: string): string[] {
    const address = this.formatURL(url);
    return [...new Set([address, this.copyOf(address)])];
  }
  get isBusy(): boolean {
    return this.pending.size > 0;
  }
  /** Waits until nothing else is loading: for files that aren't urgent. */
  async rest(): Promise<void> {
    do await new Promise((look) => setTimeout(look, LOOK));
    while (this.isBusy);
  }
  getRes<T>(url: string): T | undefined {
    return this.kept.get(url) as T | undefined;
  }
  /** Notes that an object shows this file. */
  hold(url: string): void {
    this.holders.set(url, (this.holders.get(url) ?? 0) + 1);
  }
  /** Frees a file when nothing shows it any more. */
  letGo(url: string): void {
    const left = (this.holders.get(url) ?? 1) - 1;
    if (left) this.holders.set(url, left);
    else {
      this.holders.delete(url);
      this.clearRes(url);
    }
  }
  /** Whether a file is really missing or damaged, not just unreachable for now. */
  isLost(url: string): boolean {
    return this.lost.has(url);
  }
  /** Bypasses the browser's cache next time, since its copy is damaged. */
  doubt(url: string): void {
    this.clearRes(url);
    this.doubtful.add(url);
  }
  clearRes(url: string): void {
    const kept = this.kept.get(url);
    this.kept.delete(url);
    if (kept instanceof Texture && !Icons.remove(kept)) kept.destroy(true);
  }

  /** A screen that opens asks for many files, and should be seen before they are requested. */
  private start(): void {
    // a page in the background would wait for a second
    if (globalThis.document?.hidden !== false) this.next();
    else if (!this.starts) {
      this.starts = true;
      setTimeout(() => {
        this.starts = false;
        this.next();
      });
    }
  }
  private next(): void {
    while (this.running < this.maxLoader && this.waiting.length) {
      const urgent = Math.min(...this.waiting.map(({ priority }) => priority));
      const [request] = this.waiting.splice(
        this.waiting.findIndex(({ priority }) => priority === urgent),
        1,
      );
      this.running++;
      void this.run(request!);
    }
  }

  private async run(request: Request): Promise<void> {
    const { url, kind, progress, settle, failed } = request;
    let result: unknown = null;
    let isLost = false;
    let triesAgain = false;
    this.lost.delete(url);
    try {
      const places = this.placesOf(url);
      const silence = failed || places.length === 1 ? SILENCE : SOON;
      result = await this.fetch(places[failed % places.length]!, kind, silence, progress, this.doubtful.delete(url));
    } catch (error) {
      const isMissing = (error as Error).cause === NOT_FOUND;
      isLost = isMissing || isDamaged(error as Error);
      if (isDamaged(error as Error)) this.doubtful.add(url);
      if (error instanceof UnreadableError) console.warn(`${url}: ${error.message}`);
      else {
        if (!isMissing) this.unanswered();
        // read each time, since the start allows more retries than the game
        triesAgain = failed < (isLost ? Math.min(TRIES_IN_VAIN, this.retryNum) : this.retryNum);
      }
    }
    this.running--;
    if (triesAgain) this.rests(request);
    else {
      if (result !== null) this.kept.set(url, result);
      else if (isLost) this.lost.add(url);
      this.pending.delete(url);
      settle(result);
    }
    this.next();
  }
  /** Others load meanwhile: files of a host that is silent would keep everything from the player. */
  private rests(request: Request): void {
    this.resting.add(request);
    const delay = this.retryDelay * Math.min(++request.failed, MOST_DELAYS);
    setTimeout(() => {
      this.resting.delete(request);
      this.waiting.push(request);
      this.next();
    }, delay);
  }

  private async fetch(
    url: string,
    kind: LoadKind,
    silence: number,
    progress?: (share: number) => void,
    isAnew = false,
  ): Promise<unknown> {
    const silent = new AbortController();
    let waiting = setTimeout(() => silent.abort(), silence);
    const hear = (share: number): void => {
      clearTimeout(waiting);
      waiting = setTimeout(() => silent.abort(), silence);
      this.pieces++;
      progress?.(share);
    };
    const cache = isAnew ? 'reload' : 'default';
    const file = await fetch(url, { cache, signal: silent.signal })
      .then((answer) => {
        // an error page isn't the file
        if (!answer.ok) throw new Error(`${answer.status} ${url}`, { cause: answer.status });
        return readPieces(answer, hear);
      })
      .finally(() => clearTimeout(waiting));
    if (!isAnew && !this.isMeant(url, new Uint8Array(file))) throw new SyntaxError(`another file came for ${url}`);
    if (kind === 'buffer') return file;
    if (kind === 'text' || kind === 'json') {
      const text = new TextDecoder().decode(file);
      return kind === 'json' ? JSON.parse(text) : text;
    }
    const reader = kind === 'image' && this.pictureReaders.get(/\.(\w+)($|\?)/.exec(url)?.[1]?.toLowerCase() ?? '');
    if (reader) return reader(file, url);
    const bitmap = await createImageBitmap(new Blob([file]), { premultiplyAlpha: 'premultiply' });
    if (kind === 'bitmap') return bitmap;
    return Icons.add(bitmap) ?? textureOf(bitmap);
  }
}

/** WebGL ignores the premultiply flag for bitmaps, so they come premultiplied. */
const textureOf = (bitmap: ImageBitmap): Texture =>
  new Texture({ source: new BitmapSource({ resource: bitmap, alphaMode: 'premultiplied-alpha' }) });

export const loader = new Loader();
