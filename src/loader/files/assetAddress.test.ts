import { expect, test } from 'vitest';
import { page } from '#core/run/globals';
import { assetAddress, scriptAddress, setServerUrl, versions } from './assetAddress';

const release = { fileVersion: '1.0', startTime: 5, cdnPath: 'https://cdn/kolt/', phpFlag: 'https://office' };

test.each([
  ['assets/a/b.png', {}, 'https://cdn/kolt/s1/assets/a/b.png?v=b7'],
  ['assets/a/new.png', {}, 'https://cdn/kolt/s1/assets/a/new.png?v=1.0'],
  ['assets3d/a/b.lm', {}, 'https://cdn/kolt/s1/assets3d/a/b.lm?v=w3'],
  ['assets/a/b.png?v=2', {}, 'assets/a/b.png?v=2'],
  ['https://office/point.php', {}, 'https://office/point.php'],
  ['https://else/x.png', {}, 'https://else/x.png?v=1.0'],
  ['assets/a/b.png', { isDebug: true }, 'assets/a/b.png?v=5'],
  ['assets/a/b.png', { isNative: true }, 'https://cdn/kolt/s1/assets/a/b.png'],
])('%s with %o', (url, more, address) => {
  page.params = { ...release, ...more };
  versions.map = { 'assets/a/': { 'b.png': 'b7' }, 'assets3d/': { '': 'w3' } };
  setServerUrl('s1');
  expect(assetAddress(url)).toBe(address);
  expect(scriptAddress('js/Game.js')).toMatch(/^js\/Game\.js/);
});
