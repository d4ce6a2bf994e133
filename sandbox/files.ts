/** Serves files from several folders as one tree, compressed where that helps. */
import { readFile, stat } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join, normalize, sep } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants } from 'node:zlib';

/**
 * Looked up by the extension exactly as written, so '.PNG' finds nothing here. What isn't listed
 * goes out as application/octet-stream.
 */
const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.svg': 'image/svg+xml',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
  '.woff2': 'font/woff2',
};
/**
 * These formats are compressed already: brotli would cost time and save next to nothing.
 */
const PACKED = new Set(['.png', '.jpg', '.webp', '.mp3', '.ogg', '.woff2', '.gz', '.br']);

const compress = promisify(brotliCompress);

/** By their files: tests start one sandbox after the other. */
const squeezed = new Map<string, { stamp: number; bytes: Buffer }>();

/** A folder on disk and the path of the page below which it appears. */
export interface Mount {
  /**
   * Compared as a plain prefix and then cut off: with path '/art/' and folder 'pictures',
   * '/art/a/b.png' is read from 'pictures/a/b.png'.
   */
  path: string;
  folder: string;
}

export class Files {
  constructor(
    private readonly mounts: Mount[],
    /** Files change while they are worked on, though their versions don't. */
    private readonly areChanging = false,
  ) {}

  /** Answers the request if one of the folders has the file; the first one wins. */
  async serve(address: URL, request: IncomingMessage, response: ServerResponse): Promise<boolean> {
    let path: string;
    try {
      // Decoded before it is normalized, so that an encoded '..' is resolved too before the path
      // is compared with the mounts. Windows answers with backslashes, hence the way back to '/'.
      path = normalize(decodeURIComponent(address.pathname)).split(sep).join('/');
    } catch {
      // A malformed escape such as '%zz' makes the decoding throw; it counts as a file that nobody
      // has.
      return false;
    }
    if (path.endsWith('/')) path += 'index.html';
    for (const mount of this.mounts) {
      if (!path.startsWith(mount.path)) continue;
      const file = join(mount.folder, path.slice(mount.path.length));
      // A missing file or a folder isn't an error here: the next mount is tried.
      const found = await stat(file).catch(() => undefined);
      if (found?.isFile()) {
        await this.send(
          file,
          found.mtimeMs,
          !this.areChanging && (address.searchParams.has('v') || path.includes('/chunks/')),
          request,
          response,
        );
        return true;
      }
    }
    return false;
  }

  private async send(
    file: string,
    stamp: number,
    lasting: boolean,
    request: IncomingMessage,
    response: ServerResponse,
  ): Promise<void> {
    // The time of the last change in base 36: 1000 becomes "rs". The quotes belong to the tag.
    const tag = `"${stamp.toString(36)}"`;
    const headers: Record<string, string> = {
      'content-type': TYPES[extname(file)] ?? 'application/octet-stream',
      'cache-control': lasting ? 'public, max-age=31536000, immutable' : 'no-cache',
      etag: tag,
      vary: 'accept-encoding',
    };
    // Compared before anything is read or compressed, so an unchanged file costs one stat.
    if (request.headers['if-none-match'] === tag) {
      response.writeHead(304, headers).end();
      return;
    }
    const packs = !PACKED.has(extname(file)) && /\bbr\b/.test(String(request.headers['accept-encoding']));
    if (packs) headers['content-encoding'] = 'br';
    const bytes = packs ? await squeeze(file, stamp) : await readFile(file);
    // Counted after compression, since it must fit the bytes that are sent. HEAD gets the same
    // headers without them.
    headers['content-length'] = String(bytes.length);
    response.writeHead(200, headers).end(request.method === 'HEAD' ? undefined : bytes);
  }
}

async function squeeze(file: string, stamp: number): Promise<Buffer> {
  const known = squeezed.get(file);
  // A changed file has another stamp and replaces its entry, so old versions don't pile up.
  if (known?.stamp === stamp) return known.bytes;
  const bytes = await compress(await readFile(file), { params: { [constants.BROTLI_PARAM_QUALITY]: 6 } });
  squeezed.set(file, { stamp, bytes });
  return bytes;
}
