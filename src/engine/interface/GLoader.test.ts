/*
 * Checks how a loader deals with pictures that arrive late or out of order, how each way of
 * filling sizes and places its content, and that content handed over on stage starts to move. The
 * loading function is replaced in the first test, so the test itself decides when each answer
 * comes.
 */
import { Texture } from 'pixi.js';
import { afterEach, expect, test, vi } from 'vitest';
import { timer } from '../stage/Timer';
import { GImage } from './GImage';
import { GLoader } from './GLoader';
import { GMovieClip } from './GMovieClip';
import { UIPackage } from './UIPackage';

const { loadImage } = UIPackage;
afterEach(() => {
  UIPackage.loadImage = loadImage;
});

/**
 * Each call gives a new texture object on the same white source, so identity tells them apart; the
 * size stands only in the label.
 */
const sized = (width: number, height: number): Texture =>
  Object.assign(new Texture({ source: Texture.WHITE.source }), { label: `${width}x${height}` });

test('only the picture asked for last is shown, and the same address again loads nothing', async () => {
  const answers = new Map<string, (texture: Texture | null) => void>();
  UIPackage.loadImage = vi.fn((url: string) => new Promise<Texture | null>((answer) => answers.set(url, answer)));
  const picture = new GLoader();
  const loaded = vi.fn();
  picture.on('loaded', null, loaded);
  picture.url = 'slow.png';
  picture.url = 'quick.png';
  picture.url = 'quick.png';
  const quick = sized(10, 10);
  answers.get('quick.png')!(quick);
  answers.get('slow.png')!(sized(20, 20));
  // Waits one turn of the event loop, so that the handlers of both answered promises have run
  // before anything is checked.
  await new Promise((done) => setTimeout(done));
  expect(UIPackage.loadImage).toHaveBeenCalledTimes(2);
  expect(loaded).toHaveBeenCalledTimes(1);
  expect((picture.content as GImage).skin!.texture).toBe(quick);
  picture.url = '';
  expect(picture.content).toBeUndefined();
});

// Unscaled, 40 by 20 is centred at (100 - 40) / 2 = 30 and (50 - 20) / 2 = 15; scaled by 2.5 it
// fills 100 by 50 exactly.
test.each([
  ['none', [40, 20], [30, 15]],
  ['fit', [100, 50], [0, 0]],
  ['stretch', [100, 50], [0, 0]],
] as const)('%s', (fill, size, place) => {
  const picture = new GLoader();
  picture.setSize(100, 50);
  picture.fill = fill;
  const image = new GImage();
  image.setSize(40, 20);
  picture.showContent(image);
  expect([image.width, image.height]).toEqual(size);
  expect([image.x, image.y]).toEqual(place);
});

test('a picture that came before it was told to cover its loader covers all of it', () => {
  const picture = new GLoader();
  picture.setSize(100, 100);
  const image = new GImage();
  image.setSize(40, 20);
  picture.showContent(image);
  picture.fill = 'cover';
  // The image ends at the loader's own size, not at the 200 by 100 that scaling it in proportion
  // would give.
  expect([image.x, image.y, image.width, image.height]).toEqual([0, 0, 100, 100]);
});

test('a clip whose package comes when its loader is seen already moves', () => {
  const picture = new GLoader();
  picture.stageChanged(true);
  const clip = new GMovieClip();
  clip.build({ t: 'clip', w: 40, h: 20, frames: 4, ms: 50, layers: [] });
  picture.showContent(clip);
  // One frame lasts 50 ms, so this advance shows frame 1 only if the clip was started when it was
  // handed over.
  timer.advance(50);
  expect(clip.frame).toBe(1);
  picture.dispose();
});
