import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import opentype from 'opentype.js';
import subsetFont from 'subset-font';
import { expect, test } from 'vitest';
import { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { GTextField } from '#engine/interface/GTextField';
import '#engine/interface/library';
import { PackageShelf } from '#engine/interface/PackageShelf';
import { UIPackage } from '#engine/interface/UIPackage';
import { readPanels } from '../../../tools/interface/Panels';
import { EARLY, LATE, WELCOME, WELCOME_TITLES, without } from './characters';

// invented names stand in the code
test.each(['content/interface', 'content/tables', 'src', 'sandbox'])('the fonts have the signs of %s', (folder) => {
  const path = join(import.meta.dirname, '../../..', folder);
  const missing = new Set<string>();
  for (const name of readdirSync(path, { recursive: true, encoding: 'utf8' })) {
    if (!/\.(ui|json|ts)$/.test(name) || name.endsWith('.test.ts')) continue;
    for (const sign of readFileSync(join(path, name), 'utf8').match(/[\p{Script=Han}\p{Script=Hiragana}›•¥丶]/gu) ??
      []) {
      if (![WELCOME, ...EARLY, ...LATE].some((part) => part.has(sign))) missing.add(sign);
    }
  }
  expect([...missing].join(''), 'add them to rare.txt').toBe('');
});

test.each([
  ['ruizi', WELCOME],
  ['ruizi-0', without(EARLY[0]!, WELCOME)],
  ['ruizi-8', LATE[3]!],
  ['hy', WELCOME_TITLES],
])('%s draws all signs of its list', async (name, signs) => {
  const packed = readFileSync(join(import.meta.dirname, `../files/font/${name}.woff2`));
  const sfnt = await subsetFont(packed, [...signs].join(''), { targetFormat: 'truetype' });
  const font = opentype.parse(sfnt.buffer.slice(sfnt.byteOffset, sfnt.byteOffset + sfnt.length));
  expect([...signs].filter((sign) => !font.charToGlyphIndex(sign)).join('')).toBe('');
});

const SIGNS = /[\p{Script=Han}\p{Punctuation}]/gu;
const MAIN = new Set([WELCOME, ...EARLY].flatMap((signs) => [...signs]));
/** What opens up to the first fight. */
const SCREENS = ['Common', 'CreateRole', 'Home', 'HomeIcon', 'Navbar', 'Story', 'Guide', 'Map', 'Handup', 'Formation'];
const FIGHTS = ['Copy', 'Fight', 'FightResult', 'GetItem'];
type Case = [screen: string, known: Set<string>, list: string];
test.each<Case>([
  ['Login', WELCOME, 'welcome.txt'],
  ...[...SCREENS, ...FIGHTS].map((name): Case => [name, MAIN, 'first.txt']),
])('the screen %s needs no sign that comes later', (name, known, list) => {
  const panels = readFileSync(join(import.meta.dirname, `../../interface/${name}.ui`), 'utf8');
  const missing = new Set(panels.match(SIGNS)?.filter((sign) => !known.has(sign)));
  expect([...missing].join(''), `add them to ${list}`).toBe('');
});

test('nothing that is told on the way to the first screen needs a sign that comes later', () => {
  const root = join(import.meta.dirname, '../../..');
  const read = (path: string): string => readFileSync(join(root, path), 'utf8');
  const code = ['src/loader', 'src/features/login', 'src/scene/loading', 'src/scene/preload'].flatMap((folder) =>
    readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' })
      .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
      // the log isn't drawn
      .map((name) => read(`${folder}/${name}`).replace(/LogUtil\..*/g, '')),
  );
  const advice = read('content/tables/t_random_text.json').match(/"copyType":2,.*/g)!;
  const names = read('src/core/values/randomNameWords.ts');
  const told = [
    ...code,
    ...advice,
    read('content/interface/Issm.ui'),
    read('src/rules/player/playTime.ts'),
    names,
  ].join('');
  const missing = new Set(told.match(SIGNS)?.filter((sign) => !MAIN.has(sign)));
  expect([...missing].join(''), 'add them to first.txt').toBe('');
});

test('what is told before the sign-in screen comes needs no sign that comes later', () => {
  const loader = join(import.meta.dirname, '../../../src/loader');
  const files = ['page/LoadingView', 'signin/SignIn', 'signin/ServerList', 'signin/SdkMgr'];
  const code = files.map((name) => readFileSync(join(loader, `${name}.ts`), 'utf8')).join('');
  const told = [...code.matchAll(/(?:Tips, |Hint, |tell\(|failed\(| = )'([^']+)'/g)].map(([, text]) => text).join('');
  const missing = new Set(told.match(SIGNS)?.filter((sign) => !WELCOME.has(sign)));
  expect([...missing].join(''), 'add them to welcome.txt').toBe('');
});

const MAIN_TITLES = new Set([...WELCOME_TITLES, ...EARLY[0]!]);
test.each<Case>([
  ['Login', WELCOME_TITLES, 'welcomeTitles.txt'],
  ...[...SCREENS, ...FIGHTS].map((name): Case => [name, MAIN_TITLES, 'titles.txt']),
])('the titles of %s need no sign that comes later', (name, known, list) => {
  const { packages } = readPanels();
  for (const { name, items } of packages) PackageShelf.add({ id: name, name, res: 1, atlases: [], items });
  const missing = new Set<string>();
  const read = (part: GObject): void => {
    if (part instanceof GTextField && part.font === 'hy')
      for (const sign of part.text.match(SIGNS) ?? []) if (!known.has(sign)) missing.add(sign);
    if (part instanceof GComponent) part.children.forEach(read);
  };
  for (const [key, { t }] of Object.entries(PackageShelf.byName.get(name)!.description.items))
    if (t === 'comp') read(UIPackage.createObject(name, key)!);
  expect([...missing].join(''), `add them to ${list}`).toBe('');
});
