/*
 * Tests isMeant as the check of a real Loader, with a fetch whose answer depends on the cache
 * mode. Each call of answer makes a fresh Loader and empties the shared list of modes, so asked
 * shows the requests of the latest load alone.
 */
import { createHash } from 'node:crypto';
import { expect, test, vi } from 'vitest';
import { Loader } from '#engine/stage/Loader';
import { isMeant } from './isMeant';

test('what another release had under the same address is asked for anew', async () => {
  const asked: (string | undefined)[] = [];
  const answer = (files: Record<string, string>): Loader => {
    asked.length = 0;
    vi.stubGlobal('fetch', async (_url: string, { cache }: RequestInit) => {
      asked.push(cache);
      return new Response(files[cache!]);
    });
    return Object.assign(new Loader(), { isMeant, retryDelay: 0 });
  };
  const version = createHash('md5').update('prices').digest('hex').slice(0, 8);
  // The digest is compared only for a path with a data or fui folder and a version of eight hex
  // digits.
  const file = `assets/data/zip/a.data?v=${version}`;
  expect([await answer({ default: 'old', reload: 'prices' }).load(file, 'text'), ...asked]).toEqual([
    'prices',
    'default',
    'reload',
  ]);
  expect([await answer({ default: 'prices' }).load(file, 'text'), ...asked]).toEqual(['prices', 'default']);
  // while the update is being copied, the server has no other
  expect(await answer({ default: 'old', reload: 'old' }).load(file, 'text')).toBe('old');
  // some hosts have a page for everything
  const page = { default: '<!DOCTYPE html>', reload: 'hero' };
  // v=1 is no such version, so here it is the beginning of the file, a doctype, that gets the
  // first answer refused.
  expect(await answer(page).load('assets3dBin/model/hero.lh?v=1', 'text')).toBe('hero');
  // other versions are no digests
  expect([await answer({ default: 'a' }).load('assets/fui/a.bin?v=1.0.6', 'text'), ...asked]).toEqual(['a', 'default']);
  vi.unstubAllGlobals();
});
