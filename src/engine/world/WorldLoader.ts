import { loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import type { Resource } from './Resource';
import type { Sprite3D } from './scene/Sprite3D';

/** What files give: something shared for drawing, or a model or scene to be copied. */
export type Loaded = Resource | Sprite3D;
export type Progress = (share: number) => void;

export interface LoadOptions {
  /** Needed where the ending of the address doesn't tell. */
  type?: string;
  constructParams?: unknown;
  propertyParams?: unknown;
  onProgress?: Progress;
  /** 0 is the most urgent. */
  priority?: number;
}

/** A file that is loading. */
export interface Loading extends LoadOptions {
  onProgress: Progress;
  /** Becomes smaller when something needs the file sooner. */
  priority: number;
  /** Addresses of what it needs, as soon as they are known. */
  parts?: readonly string[];
}
export type Reader = (url: string, loading: Loading) => Promise<Loaded>;

/** Everybody who waits for the same file. */
interface Request {
  loading: Loading;
  listeners: Progress[];
  result: Promise<Loaded>;
}

/** How often a file is tried again on a bad connection, each time with the loader's own retries. */
const PATIENCE = 10;

/** Loads everything that 3D scenes are made of, each address once. */
export class WorldLoader {
  private static readonly readers = new Map<string, Reader>();
  private static readonly types = new Map<string, string>();
  private static readonly cache = new Map<string, Loaded>();
  private static readonly requests = new Map<string, Request>();
  private static isSweepDue = false;

  /** Teaches the loader a kind of file. */
  static register(type: string, reader: Reader, ...endings: string[]): void {
    WorldLoader.readers.set(type, reader);
    for (const ending of endings) WorldLoader.types.set(ending, type);
  }

  /** A file that can't be had rejects, and may be asked for again. */
  static load<T extends Loaded>(url: string, options: LoadOptions = {}): Promise<T> {
    const { onProgress, priority = 1 } = options;
    const ready = WorldLoader.getRes<T>(url);
    if (ready) {
      onProgress?.(1);
      return Promise.resolve(ready);
    }
    let request = WorldLoader.requests.get(url);
    if (!request) {
      const reader = WorldLoader.readers.get(options.type ?? WorldLoader.types.get(endingOf(url)) ?? '');
      if (!reader) return Promise.reject(new Error(`nothing reads ${url}`));
      request = WorldLoader.start(url, reader, { ...options, priority });
    } else WorldLoader.hurry(url, priority);
    if (onProgress) request.listeners.push(onProgress);
    return request.result as Promise<T>;
  }

  private static start(url: string, reader: Reader, options: LoadOptions & { priority: number }): Request {
    const listeners: Progress[] = [];
    const onProgress = (share: number): void => {
      for (const listener of listeners) listener(share);
    };
    const loading: Loading = { ...options, onProgress };
    const result = reader(url, loading)
      .then((loaded) => {
        loaded.url = url;
        WorldLoader.cache.set(url, loaded);
        onProgress(1);
        return loaded;
      })
      .finally(() => {
        WorldLoader.requests.delete(url);
        // those who asked for the file get it before anything is freed
        if (WorldLoader.isSweepDue) timer.callLater(WorldLoader, WorldLoader.destroyUnusedResources);
      });
    const request = { loading, listeners, result };
    WorldLoader.requests.set(url, request);
    return request;
  }

  /** Raises the priority of a file and of the files that it needs. */
  private static hurry(url: string, priority: number): void {
    loader.hurry(url, priority);
    const loading = WorldLoader.requests.get(url)?.loading;
    if (!loading || loading.priority <= priority) return;
    loading.priority = priority;
    for (const part of loading.parts ?? []) WorldLoader.hurry(part, priority);
  }

  /** What is loaded already and was not destroyed since. */
  static getRes<T extends Loaded>(url: string): T | undefined {
    const found = WorldLoader.cache.get(url);
    if (!found?.destroyed) return found as T | undefined;
    WorldLoader.cache.delete(url);
    return undefined;
  }

  /** All that is loaded, by address. */
  static get resources(): ReadonlyMap<string, Loaded> {
    return WorldLoader.cache;
  }

  /** Forgets an address. Objects that use the resource keep it. */
  static clearRes(url: string): void {
    WorldLoader.cache.delete(url);
  }

  /** Frees the textures, meshes, clips and materials that nobody refers to any more. */
  static destroyUnusedResources(): void {
    // not while something is loading: its parts aren't referenced yet
    WorldLoader.isSweepDue = WorldLoader.requests.size > 0;
    if (WorldLoader.isSweepDue) return;
    for (let isDone = false; !isDone; ) {
      isDone = true;
      for (const [url, loaded] of WorldLoader.cache) {
        if (loaded.destroyed) WorldLoader.cache.delete(url);
        else if ('referenceCount' in loaded && loaded.referenceCount <= 0) {
          loaded.destroy(); // a material lets go of its textures: look again
          WorldLoader.cache.delete(url);
          isDone = false;
        }
      }
    }
  }

  /** The bytes of a file; they aren't kept, because what is made of them is. */
  static async bytes(url: string, loading?: Pick<LoadOptions, 'priority' | 'onProgress'>): Promise<ArrayBuffer> {
    let bytes: ArrayBuffer | null;
    let left = PATIENCE;
    // a connection may be gone for a while; a file that doesn't exist won't come
    do bytes = await loader.load<ArrayBuffer>(url, 'buffer', loading?.priority, loading?.onProgress);
    while (!bytes && --left > 0 && !loader.isLost(url));
    loader.clearRes(url);
    if (!bytes) throw new Error(`${url} can't be loaded`);
    return bytes;
  }
}

const endingOf = (url: string): string => {
  const path = url.split('?')[0]!;
  return path.slice(path.lastIndexOf('.') + 1).toLowerCase();
};
