import { type Loading, WorldLoader } from '#engine/world/WorldLoader';
import { hierarchyUrls, type InnerUrl } from './hierarchyUrls';
import { ParseJsonByte } from './ParseJsonByte';
import type { NodeData } from './Scene3DUtils';

interface HierarchyDocument {
  version: string;
  data: NodeData;
}

/** A document counts as this share of the progress; the files that it names are the rest. */
const OWN_SHARE = 1 / 3;

/** Reads a document in its binary form or as text, by the ending of its address. */
export async function readDocument<T>(url: string, loading?: Loading): Promise<T> {
  const onProgress = (share: number): void => loading?.onProgress(share * OWN_SHARE);
  const bytes = await WorldLoader.bytes(url, { priority: loading?.priority, onProgress });
  const isBinary = url.split('?')[0]!.endsWith('data');
  return (isBinary ? ParseJsonByte.parse(bytes) : JSON.parse(new TextDecoder().decode(bytes))) as T;
}

/** A failed file that several documents need is reported once. */
const told = new WeakSet<Error>();

/**
 * Loads the files that a document names. Missing ones are left out: a figure without its texture is still a figure.
 * In their progress the document itself counts as `own` files that are done.
 */
export async function loadInner(url: string, named: readonly InnerUrl[], loading: Loading, own = 0): Promise<void> {
  const files = [...new Map(named.map((file) => [file.url, file])).values()];
  loading.parts = files.map((file) => file.url);
  const shares = files.map(() => 0);
  const tell = (): void => {
    const done = shares.reduce((sum, each) => sum + each, own) / (files.length + own);
    if (done < 1) loading.onProgress(OWN_SHARE + done * (1 - OWN_SHARE));
  };
  if (own) tell();
  await Promise.all(
    files.map(async (file, i) => {
      const onProgress = (share: number): void => {
        shares[i] = share;
        tell();
      };
      try {
        await WorldLoader.load(file.url, { ...file, priority: loading.priority, onProgress });
      } catch (reason) {
        const error = reason as Error;
        if (!told.has(error)) console.warn(`${url} goes without ${file.url}: ${error.message}`);
        told.add(error);
        onProgress(1);
      }
    }),
  );
}

/** A model or scene document with everything that it names. */
export async function readHierarchy(url: string, loading: Loading): Promise<HierarchyDocument> {
  const document = await readDocument<HierarchyDocument>(url, loading);
  await loadInner(url, hierarchyUrls(document.data, url), loading);
  return document;
}
