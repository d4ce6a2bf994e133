import { Container } from 'pixi.js';
import { expect, test, vi } from 'vitest';
import { Glyphs } from './Glyphs';
import { TextView } from './TextView';

test('numbers that change while they grow need few sizes of signs', () => {
  vi.stubGlobal('document', {});
  const part = new Container();
  const text = part.addChild(new TextView());
  const layout = { lines: [], width: 0, height: 0, lineHeight: 40 };
  for (let scale = 1; scale < 3; scale += 0.01) {
    part.scale.set(scale);
    text.draw(layout, { font: 'num', size: 40, color: '' }, '');
    text.drawNow();
  }
  vi.unstubAllGlobals();
  expect(Glyphs.faces.size).toBeLessThan(5);
});
