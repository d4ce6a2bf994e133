import { unzlibSync } from 'fflate';
import { Framework } from '../device/Framework';
import { page } from '../run/globals';

/** Milliseconds before a file that did not arrive is asked for again. */
const PATIENCE = 10_000;

/** Data files on their way from the server to the reader. */
export class DataFiles {
  /** Fetches a file and gives its bytes to `put`, inflated or not. The loader sets it. */
  static fetch: (name: string) => Promise<void> = async () => {};
  private static readonly arrived = new Map<string, Uint8Array>();
  private static readonly asked = new Map<string, number>();

  /** Asks for a file that was left out at the start. Calling it in every frame is fine. */
  static async want(name: string): Promise<void> {
    const now = performance.now();
    if (now - (DataFiles.asked.get(name) ?? -PATIENCE) < PATIENCE) return;
    DataFiles.asked.set(name, now);
    await DataFiles.fetch(name);
  }

  /**
   * Inflates where the browser does it beside the page's own work; the frame loop goes on meanwhile. Answers whether the
   * file could be read.
   */
  static async put(name: string, bytes: Uint8Array<ArrayBuffer>, compressed = true): Promise<boolean> {
    try {
      const start = performance.now();
      DataFiles.arrived.set(name, compressed ? await inflate(bytes) : bytes);
      if (compressed) page.logMsg?.(`${name}解压耗时：${Math.round(performance.now() - start)}`);
      return true;
    } catch (error) {
      // kept as an empty file: its tables are missing, and the game goes on without them
      DataFiles.arrived.set(name, new Uint8Array());
      Framework.logError(`配置文件无法解压：${name}`, error);
      return false;
    }
  }
  static take(name: string): Uint8Array | undefined {
    const bytes = DataFiles.arrived.get(name);
    DataFiles.arrived.delete(name);
    return bytes;
  }
}

async function inflate(bytes: Uint8Array<ArrayBuffer>): Promise<Uint8Array> {
  if (typeof DecompressionStream === 'undefined') return unzlibSync(bytes);
  const stream = new Blob([bytes]).stream().pipeThrough(new DecompressionStream('deflate'));
  return new Uint8Array(await new Response(stream).arrayBuffer());
}
