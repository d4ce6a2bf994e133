import { hierarchyUrls, type InnerUrl } from './hierarchyUrls';
import { ParseJsonByte } from './ParseJsonByte';
import type { NodeData } from './Scene3DUtils';
import { type LoadOptions, WorldLoader } from './WorldLoader';

interface HierarchyDocument {
  version: string;
  data: NodeData;
}

/** Reads a document in its binary form or as text, by the ending of its address. */
export async function readDocument<T>(url: string, priority?: number): Promise<T> {
  const bytes = await WorldLoader.bytes(url, priority);
  const isBinary = url.split('?')[0]!.endsWith('data');
  return (isBinary ? ParseJsonByte.parse(bytes) : JSON.parse(new TextDecoder().decode(bytes))) as T;
}

/** Loads what a document names. The document itself is the first third of the work. */
export async function loadInner(files: readonly InnerUrl[], { onProgress, priority }: LoadOptions): Promise<void> {
  const tell = (done: number): void => onProgress?.(1 / 3 + ((done / Math.max(1, files.length)) * 2) / 3);
  let done = 0;
  tell(0);
  await Promise.all(files.map((file) => WorldLoader.load(file.url, { ...file, priority }).then(() => tell(++done))));
}

/** A model or scene document with everything that it names. */
export async function readHierarchy(url: string, options: LoadOptions): Promise<HierarchyDocument> {
  const document = await readDocument<HierarchyDocument>(url, options.priority);
  await loadInner(hierarchyUrls(document.data, url), options);
  return document;
}
