/**
 * Effects as the client shows them, a row each:
 *   npx tsx content/art/tools/effects.ts                      all of one race
 *   npx tsx content/art/tools/effects.ts heal,summon demon    some, in the colours of another
 *   npx tsx content/art/tools/effects.ts UI_shengji_01        those of the interface
 */
import { mkdir } from 'node:fs/promises';
import { worldSite } from '../../../test/world/site';
import { openBrowser } from '../../../tools/chromium';
import { effectDocument, sheetMaterials } from '../../../tools/world/effect';
import { interfaceEffect } from '../../../tools/world/interfaceEffects';
import { effectAtlas } from '../fx/atlas';
import { effects, TINT } from '../fx/effects';
import { contactSheet } from './contactSheet';

const MOMENTS = [0.05, 0.12, 0.25, 0.4, 0.6, 0.85, 1.2];
/** Where blows land. */
const CHEST = 0.9;

const [wanted, race = 'human'] = process.argv.slice(2);
const battle = effects(TINT[race as keyof typeof TINT]);
const names = wanted?.split(',') ?? Object.keys(battle);

const files: Record<string, Uint8Array> = sheetMaterials(await effectAtlas());
const manner = { materials: '', looping: false, scale: 1 };
for (const name of names) {
  const effect = battle[name];
  files[`${name}.lhdata`] = effect ? effectDocument(name, effect, manner) : interfaceEffect(name, '');
}

const browser = await openBrowser();
try {
  const page = await browser.newPage();
  const site = await worldSite('content/art/tools/effectPage.ts', ['captain'], files);
  await site.open(page);
  await page.waitForFunction('window.strip');
  const rows: Buffer[] = [];
  for (const name of names) {
    const height = /hit|muzzle|buff/.test(name) ? CHEST : 0;
    const given = [`${name}.lhdata`, MOMENTS, height, !battle[name]].map((value) => JSON.stringify(value));
    const url = (await page.evaluate(`strip(${given})`)) as string;
    rows.push(Buffer.from(url.split(',')[1]!, 'base64'));
  }
  await mkdir('build/art', { recursive: true });
  await contactSheet('build/art/effects.png', rows, 1);
} finally {
  await browser.close();
}
