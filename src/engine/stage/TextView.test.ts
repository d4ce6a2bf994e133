/*
 * Checks how many faces a growing text asks for, and when pages of signs are unloaded. Both tests
 * work on the static state of `Glyphs`, which outlives each of them.
 */
import { Container } from 'pixi.js';
import { expect, test, vi } from 'vitest';
import type { GlyphPage } from './GlyphPage';
import { Glyphs } from './Glyphs';
import { TextView } from './TextView';

test('numbers that change while they grow need few sizes of signs', () => {
  vi.stubGlobal('document', {});
  const part = new Container();
  const text = part.addChild(new TextView());
  const layout = { lines: [], width: 0, height: 0, lineHeight: 40 };
  // The enlargement is rounded to halves and ends at 2, so these scales ask only for 1, 1.5 and 2:
  // 1.24 still counts as 1, 1.26 as 1.5.
  for (let scale = 1; scale < 3; scale += 0.01) {
    part.scale.set(scale);
    text.draw(layout, { font: 'num', size: 40, color: '' }, '');
    text.drawNow();
  }
  vi.unstubAllGlobals();
  expect(Glyphs.faces.size).toBeLessThan(5);
});

test('pages of signs that are full or too coarse leave the graphics card when texts have had time to change', () => {
  const page = () => ({ flush() {}, unload: vi.fn(), place: vi.fn() }) as unknown as GlyphPage;
  const isGone = (each: GlyphPage): boolean => vi.mocked(each.unload).mock.calls.length > 0;
  const fill = (): GlyphPage => {
    const first = page();
    Glyphs.pages = [first, ...Array.from({ length: 11 }, page)];
    Glyphs.next = page();
    Glyphs.room(9, 9);
    return first;
  };
  const first = fill();
  // Texts may still show signs of this page, so it stays until the pages have filled up once more.
  expect(isGone(first)).toBe(false);
  const second = fill();
  expect([first, second].map(isGone)).toEqual([true, false]);
  // another resolution draws all texts anew at once
  const [last] = Glyphs.pages as [GlyphPage];
  Glyphs.reset(2);
  expect([second, last].map(isGone)).toEqual([true, true]);
});
