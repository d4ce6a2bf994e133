import type { Texture } from 'pixi.js';
import { innerUrl } from '#engine/world/files/hierarchyUrls';
import { EventDispatcher } from '../stage/EventDispatcher';
import { loader } from '../stage/Loader';
import type { SkeletonFile } from './format';
import { Skeleton } from './Skeleton';

interface Parts {
  file: SkeletonFile;
  sheet: Texture;
  address: string;
}

/** What figures are built from: a skeleton file and its sheet. Raises `complete` or `error` after each load. */
export class SkeletonTemplate extends EventDispatcher {
  private parts: Parts | null = null;
  /** Only the newest load counts, in whichever order they finish. */
  private newest = 0;

  async loadAni(url: string): Promise<void> {
    const load = ++this.newest;
    const parts = await loadParts(url);
    if (load !== this.newest) {
      if (parts) loader.letGo(parts.address);
      return;
    }
    this.clearTextures();
    this.parts = parts;
    this.event(parts ? 'complete' : 'error');
  }

  get texture(): Texture | undefined {
    return this.parts?.sheet;
  }
  buildArmature(): Skeleton {
    if (!this.parts) throw new Error('no skeleton has been loaded');
    return new Skeleton(this.parts.file, this.parts.sheet);
  }

  /** Gives the textures back, those on their way too. Figures built from them must be gone. */
  clearTextures(): void {
    this.newest++;
    if (this.parts) loader.letGo(this.parts.address);
    this.parts = null;
  }

  destroy(): void {
    this.clearTextures();
    this.offAll();
  }
}

/** Fetches what a figure needs that will appear soon. */
export async function fetchSkeleton(url: string, priority: number): Promise<void> {
  const file = await loader.load<SkeletonFile>(url, 'json', priority);
  if (file) await loader.load<Texture>(innerUrl(url, file.sheet), 'image', priority);
}

async function loadParts(url: string): Promise<Parts | null> {
  const file = await loader.load<SkeletonFile>(url, 'json');
  if (!file) return null;
  const address = innerUrl(url, file.sheet);
  // held before it has loaded: others who wait for the same sheet may release it at once
  loader.hold(address);
  const sheet = await loader.load<Texture>(address, 'image');
  if (sheet) return { file, sheet, address };
  loader.letGo(address);
  return null;
}
