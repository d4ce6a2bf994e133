import type { Texture } from 'pixi.js';
import { loader } from '../stage/Loader';
import type { SkeletonFile } from './format';
import { Skeleton } from './Skeleton';

/** A new figure from its file and the sheet beside it; none when one of them can't be had. */
export async function loadSkeleton(url: string): Promise<Skeleton | null> {
  const file = await loader.load<SkeletonFile>(url, 'json');
  const sheet = file && (await loader.load<Texture>(sheetOf(url, file), 'image'));
  return sheet ? new Skeleton(file, sheet) : null;
}

/** Frees the files; figures made of them must be gone. */
export function releaseSkeleton(url: string): void {
  const file = loader.getRes<SkeletonFile>(url);
  if (file) loader.clearRes(sheetOf(url, file));
  loader.clearRes(url);
}

const sheetOf = (url: string, { sheet }: SkeletonFile): string => url.slice(0, url.lastIndexOf('/') + 1) + sheet;
