/*
 * Checks where numbers over fighters end up and what they say. The first two tests raise the same
 * event as a battle and read the positions from `CopyFlyTexts.flying`, which is shared by the
 * whole module. Each test therefore has to clear the texts at its end, or the next one would place
 * its numbers around them.
 */
import { readFileSync } from 'node:fs';
import { Vector3 } from 'three/src/math/Vector3.js';
import { expect, test } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { Identity12 } from '#net/Identity';
import { G } from '#scene/G';
import { openWidgets } from '../../../test/openWidgets';
import { CopyFlyTextMgr } from './CopyFlyTextMgr';
import { CopyFlyTexts } from './CopyFlyTexts';

test('numbers of a melee stand beside each other', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/FightNum.bin', 'utf8'));
  const texts = new CopyFlyTextMgr();
  texts.show();
  // Five fighters stand 30 apart, at x 300 to 420, and are hit twice each, so that without evasion
  // their numbers would lie on top of each other.
  for (let i = 0; i < 10; i++) {
    const at = new Vector3(300 + 30 * (i % 5), 600, 0);
    Dispatcher.raise(LocalEventName.FightTips, '12345', 1 + (i % 2), at, new Identity12(0, 0, 0, 0, i % 5), at);
  }
  const boxes = [...CopyFlyTexts.flying.keys()].map(({ x, y, txt, scaleX }) => {
    const [width, height] = [txt.textWidth * scaleX, txt.textHeight * scaleX];
    return { x, y, width, height };
  });
  expect(boxes).toHaveLength(10);
  // Counts a number once if it reaches more than 9 units into a later one both across and down.
  // Slight contact is allowed, and so are up to three such numbers, as the room near a crowd is
  // limited.
  const covering = boxes.filter((one, i) =>
    boxes.slice(i + 1).some((other) => {
      const aside = (one.width + other.width) / 2 - Math.abs(one.x - other.x);
      return aside > 9 && (one.height + other.height) / 2 - Math.abs(one.y - other.y) > 9;
    }),
  );
  expect(covering.length).toBeLessThan(4);
  // texts that are used again begin where they are put, whatever way they went before
  for (const hurtType of [1, 2, 1]) {
    const text = CopyFlyTexts.show('1', { x: 0, y: 0 }, hurtType)!;
    expect(text.txt.y).toBe(0);
    // Lets the movement finish, which returns the text to `idle`, so the next round gets the same
    // one back after a different movement.
    Tween.advance(5000);
  }
  texts.hide();
});

test('numbers of one moment stand in a column over their fighter', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/FightNum.bin', 'utf8'));
  // `follow` reads this flag on each frame while numbers fly. False leaves them where they were
  // put.
  G.sceneManager = { gameScene: { poses: { isCameraAction: false } } } as never;
  const texts = new CopyFlyTextMgr();
  texts.show();
  const at = new Vector3(300, 700, 0);
  // The first three come 30 milliseconds apart, less than `SOON`, and so climb by 23 each: 700,
  // 677, 654. The last pause of 150 is longer and ends the column.
  for (const pause of [30, 30, 30, 150]) {
    timer.advance(pause);
    Dispatcher.raise(LocalEventName.FightTips, '250', 1, at, new Identity12(0, 0, 0, 0, 1), at);
  }
  expect([...CopyFlyTexts.flying.keys()].slice(0, 3).map(({ x, y }) => [x, y])).toEqual([
    [300, 700],
    [300, 677],
    [300, 654],
  ]);
  expect(CopyFlyTexts.flying.size).toBe(4);
  texts.hide();
});

// Nothing is loaded here: `show` returns undefined unless the package FightNum has been added,
// which the tests above do.
test('each kind of hurt has its word, and a dodge no number', () => {
  const said = [1, 2, 7, 8, 101, 102, 105].map((type) => CopyFlyTexts.show('250', { x: 0, y: 0 }, type)!.txt.text);
  // Kind 105 has no look of its own and takes the usual font and movement, with its word from the
  // shared list.
  expect(said).toEqual(['250', '暴击250', '-250', '克制250', '闪避', '+250', '反弹250']);
  CopyFlyTexts.clear();
});
