/** The strip of pictures for the README, taken from the running game: `npm run strip` writes docs/game.webp. */
import { mkdirSync } from 'node:fs';
import sharp from 'sharp';
import { ModuleType } from '#core/screens/ModuleType';
import { Player, pictureOf } from '../../test/Player';
import { settle } from '../../test/waits';
import { buildStale } from '../steps';

const OUT = 'build/strip';
const SIZE = { width: 300, height: 600 };
const GAP = 8;
/** Somebody on the way through the silent temple, whose boss stands long enough to see everything. */
const STAGE = 'account=captain&stage=35&checkpoint=75';

await buildStale();
const { withGame } = await import('../../test/withGame');
mkdirSync(OUT, { recursive: true });
const taken: string[] = [];

await withGame(async (browser, address) => {
  const player = await Player.visit(browser, address.replace('account=player', STAGE));
  const { page } = player;
  const take = async (): Promise<void> => {
    taken.push(`${OUT}/${taken.length}.png`);
    // nothing moves on until it is drawn
    await page.evaluate(() => theGame.rest());
    await pictureOf(page, taken.at(-1)!);
  };
  await player.reaches('loginBtn');
  // the heroes fade in
  await settle(page, 2000);
  await take();
  await player.enter();
  await player.seesHome();
  await player.reaches('btn_zhandou');
  await take();
  await player.press('btn_zhandou');
  await player.until((march) => ViewManager.isShow(march), ModuleType.Handup);
  // until the first monsters appear
  await settle(page, 9000);
  // closes news that may have opened
  await player.reaches('fightBossBtn');
  await take();
  // the camera follows what it has drawn
  await page.evaluate(() => {
    globalThis.drawEvery = 0;
  });
  await player.press('fightBossBtn');
  await player.press('btn_ok');
  await player.reads('02:57');
  await take();
  await player.sees('closeUp');
  await settle(page, 100);
  await take();
});

const pictures = await Promise.all(
  taken.map(async (path, i) => ({
    input: await sharp(path).resize(SIZE.width, SIZE.height).toBuffer(),
    left: i * (SIZE.width + GAP),
    top: 0,
  })),
);
const width = taken.length * (SIZE.width + GAP) - GAP;
await sharp({ create: { width, height: SIZE.height, channels: 4, background: '#0000' } })
  .composite(pictures)
  .webp({ quality: 84 })
  .toFile('docs/game.webp');
console.log('docs/game.webp');
process.exit();
