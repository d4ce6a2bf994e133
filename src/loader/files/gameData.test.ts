/*
 * Runs openData against a fetch that answers by cache mode, to show when a second request with
 * reload follows the first. The table's version comes from the digest of the packed bytes, while
 * what DataFiles hands out is unpacked and compared as text.
 */
import { createHash } from 'node:crypto';
import { zlibSync } from 'fflate';
import { expect, test, vi } from 'vitest';
import { DataFiles } from '#core/config/DataFiles';
import { page } from '#core/run/globals';
import { versions } from './assetAddress';
import { dataAddress, openData } from './gameData';

const file = (text: string): Uint8Array => zlibSync(new TextEncoder().encode(text));
const asked: (string | undefined)[] = [];
function answer(files: Record<string, Uint8Array>): void {
  asked.length = 0;
  vi.stubGlobal('fetch', async (_url: string, { cache }: RequestInit) => {
    asked.push(cache);
    return new Response(files[cache!] as BodyInit);
  });
}

test('tables of another release that the browser kept under the same address are asked for anew', async () => {
  page.params = {};
  const [kept, meant] = [file('old prices'), file('prices')];
  const name = dataAddress('prices').split('/').at(-1)!;
  const folder = dataAddress('prices').slice(0, -name.length);
  // assetAddress looks versions up by folder with its trailing slash, then by file name, so the
  // address is split the same way.
  versions.map = { [folder]: { [name]: createHash('md5').update(meant).digest('hex').slice(0, 8) } };
  const read = async (): Promise<string> => {
    expect(await openData('prices')).toBe(true);
    return new TextDecoder().decode(DataFiles.take('prices'));
  };
  answer({ default: kept, reload: meant });
  // The array is filled from left to right, so asked is read only after the load has finished.
  expect([await read(), ...asked]).toEqual(['prices', 'default', 'reload']);
  answer({ default: meant });
  expect([await read(), ...asked]).toEqual(['prices', 'default']);
  // while the update is being copied, the server has no other
  answer({ default: kept, reload: kept });
  expect(await read()).toBe('old prices');
  vi.unstubAllGlobals();
});
