/*
 * Talks over HTTP to one running sandbox that these tests share, along with a temporary folder
 * that takes the changed sources. `Workshop` reads a source from that folder once it has been
 * written there, and from the project before that, so the project's own files stay as they are.
 * `ask` sends a request as the server's own page would, and `errnoOf` reduces the answer to its
 * number, 0 for success. The last test reads the table that the first one saved, so their order
 * matters.
 */
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type Sandbox, startSandbox } from './sandbox';

const WAYS = 'content/tables/c_mapChapter.json';
const SHADERS = 'src/render/firstNeeded.json';
let sandbox: Sandbox;
let folder: string;
beforeAll(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  folder = mkdtempSync(join(tmpdir(), 'workshop-'));
  sandbox = await startSandbox({ port: 0, players: join(folder, 'players'), sources: folder });
});
afterAll(async () => {
  await sandbox.close();
  rmSync(folder, { recursive: true });
  vi.restoreAllMocks();
});

const ask = (
  name: string,
  body: object,
  headers: object = { origin: sandbox.address.slice(0, -1) },
): Promise<Response> =>
  fetch(`${sandbox.address}admin/client4Map/${name}`, {
    method: 'POST',
    headers: { 'content-type': 'application/json', ...headers },
    body: JSON.stringify(body),
  });
const errnoOf = async (name: string, body: object): Promise<number> => (await (await ask(name, body)).json()).errno;
const WAY = [
  { x: 1, y: 2 },
  { x: 30, y: 40 },
];

test('a saved way takes the place of the old one, and all else stays as it was', async () => {
  const before = readFileSync(WAYS, 'utf8').split('\n');
  expect(await errnoOf('saveChapter', { area: 1, chapter: 2, data: WAY })).toBe(0);
  expect(await (await ask('getChapter', { area: 1, chapter: 2 })).json()).toEqual({ errno: 0, data: WAY });
  const after = readFileSync(join(folder, WAYS), 'utf8').split('\n');
  const changed = after.filter((line, i) => line !== before[i]);
  // The pattern in `saveWay` leaves the comma after a row out of its match, so the old comma
  // follows the new row.
  expect(changed).toEqual([`${JSON.stringify({ key: '1_2', value: WAY })},`]);
  expect(after.length).toBe(before.length);
});

test.each([
  ['saveChapter', { area: 99, chapter: 1, data: WAY }],
  ['saveChapter', { area: '1', chapter: '1', data: WAY }],
  ['saveChapter', { area: 1, chapter: 1, data: [{ x: 0.5, y: 1 }] }],
  ['saveChapter', { area: 1, chapter: 1, data: Array(11).fill(WAY[0]) }],
  ['saveChapter', { area: 1, chapter: 1 }],
  ['saveShaderCompile', { data: {} }],
  ['saveShaderCompile', { data: { Toon: [{ defineNames: ['a b'], passIndex: 0, subShaderIndex: 0 }] } }],
  ['../../players', {}],
])('%s refuses %j', async (name, body) => {
  // `fetch` resolves `../../players` to a path outside the workshop's root, where the answer need
  // not be JSON; a failed parse counts as refused.
  expect(await errnoOf(name, body).catch(() => 'nothing')).not.toBe(0);
});

test('shaders go into the list that the game compiles first', async () => {
  const data = { Toon: [{ defineNames: ['FOG', 'BONE'], passIndex: 1, subShaderIndex: 0, name: 'not asked for' }] };
  expect(await errnoOf('saveShaderCompile', { data })).toBe(0);
  // The key `Toon` wins over the variant's own `name`, and the sub-shader's 0 comes before the
  // pass's 1.
  expect(JSON.parse(readFileSync(join(folder, SHADERS), 'utf8'))).toEqual([['Toon', 0, 1, 'FOG', 'BONE']]);
});

test('nobody but the own page is heard', async () => {
  const body = { area: 1, chapter: 3, data: WAY };
  expect((await ask('saveChapter', body, { origin: 'http://elsewhere.example' })).status).toBe(403);
  expect((await ask('saveChapter', body, {})).status).toBe(403);
  expect(readFileSync(join(folder, WAYS), 'utf8')).not.toContain(`"1_3","value":${JSON.stringify(WAY)}`);
  expect(existsSync(join(folder, 'players', 'content'))).toBe(false);
});
