import { unzlibSync } from 'fflate';

/** Data files that have arrived, inflated and ready to be opened. */
export const DataFiles = {
  files: new Map<string, Uint8Array>(),

  /** Inflates where the browser does it beside the page's own work; the frame loop goes on meanwhile. */
  async put(name: string, bytes: Uint8Array<ArrayBuffer>, compressed = true): Promise<void> {
    this.files.set(name, compressed ? await inflate(bytes) : bytes);
  },
  take(name: string): Uint8Array | undefined {
    const bytes = this.files.get(name);
    this.files.delete(name);
    return bytes;
  },
};

async function inflate(bytes: Uint8Array<ArrayBuffer>): Promise<Uint8Array> {
  if (typeof DecompressionStream === 'undefined') return unzlibSync(bytes);
  const stream = new Blob([bytes]).stream().pipeThrough(new DecompressionStream('deflate'));
  return new Uint8Array(await new Response(stream).arrayBuffer());
}
