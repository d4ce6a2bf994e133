import { loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import type { Resource } from './Resource';
import type { Sprite3D } from './Sprite3D';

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
export type Reader = (url: string, options: LoadOptions) => Promise<Loaded>;

/** Loads everything that 3D scenes are made of, each address once. */
export class WorldLoader {
  private static readonly readers = new Map<string, Reader>();
  private static readonly types = new Map<string, string>();
  private static readonly cache = new Map<string, Loaded>();
  private static isSweepDue = false;
  private static readonly loading = new Map<string, Promise<Loaded>>();

  /** Teaches the loader a kind of file. */
  static register(type: string, reader: Reader, ...endings: string[]): void {
    WorldLoader.readers.set(type, reader);
    for (const ending of endings) WorldLoader.types.set(ending, type);
  }

  /** Whether the address leads to a file for 3D scenes. */
  static knows(url: string): boolean {
    return WorldLoader.types.has(endingOf(url));
  }

  static load<T extends Loaded>(url: string, options: LoadOptions = {}): Promise<T> {
    const ready = WorldLoader.getRes<T>(url);
    if (ready) return Promise.resolve(ready);
    let loading = WorldLoader.loading.get(url);
    if (!loading) {
      const type = options.type ?? WorldLoader.types.get(endingOf(url));
      const reader = WorldLoader.readers.get(type ?? '');
      if (!reader) return Promise.reject(new Error(`nothing reads ${url}`));
      loading = reader(url, options)
        .then((loaded) => {
          loaded.url = url;
          WorldLoader.cache.set(url, loaded);
          return loaded;
        })
        .finally(() => {
          WorldLoader.loading.delete(url);
          // whoever asked for it gets it first
          if (WorldLoader.isSweepDue) timer.callLater(WorldLoader, WorldLoader.destroyUnusedResources);
        });
      WorldLoader.loading.set(url, loading);
    }
    return loading as Promise<T>;
  }

  /** What is loaded already and was not destroyed since. */
  static getRes<T extends Loaded>(url: string): T | undefined {
    const found = WorldLoader.cache.get(url);
    if (!found?.destroyed) return found as T | undefined;
    WorldLoader.cache.delete(url);
    return undefined;
  }

  /** Forgets an address; what uses the resource keeps it. */
  static clearRes(url: string): void {
    WorldLoader.cache.delete(url);
  }

  /** Frees the textures, meshes, clips and materials that nobody refers to any more. */
  static destroyUnusedResources(): void {
    // what belongs to something that is still being loaded isn't referred to yet
    WorldLoader.isSweepDue = WorldLoader.loading.size > 0;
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
  static async bytes(url: string, priority?: number): Promise<ArrayBuffer> {
    const bytes = await loader.load<ArrayBuffer>(url, 'buffer', priority);
    loader.clearRes(url);
    if (!bytes) throw new Error(`${url} can't be loaded`);
    return bytes;
  }
}

const endingOf = (url: string): string => {
  const path = url.split('?')[0]!;
  return path.slice(path.lastIndexOf('.') + 1).toLowerCase();
};
