/**
 * A sheet of portraits, to judge looks:  npx tsx content/art/tools/sheet.ts icon captain,oracle [width] [columns]
 * The first word is a kind of portrait; names may also be a pattern such as /^monster/.
 */
import { mkdir } from 'node:fs/promises';
import { everybody } from '../cast/cast';
import { buildCharacter } from '../figure/character';
import { openStudio } from '../studio/browser';
import { PORTRAIT } from '../studio/portrait';
import { contactSheet } from './contactSheet';

const [kind = 'icon', which = '/./', wide, columns] = process.argv.slice(2);
const all = everybody;
const pattern = which.startsWith('/') && new RegExp(which.slice(1, -1));
const names = pattern ? Object.keys(all).filter((n) => pattern.test(n)) : which.split(',');
const shot = PORTRAIT[kind as keyof typeof PORTRAIT];
const width = Number(wide ?? shot.width);
const height = Math.round((width * shot.height) / shot.width);
const studio = await openStudio('stage', '.');
const shots: Buffer[] = [];
for (const name of names) {
  const { glb, race } = await buildCharacter(name, all[name]);
  studio.files.set('/one.glb', glb);
  shots.push(await studio.shoot({ ...shot, url: `/one.glb?${name}`, race, width, height }));
}
await studio.close();
await mkdir('build/art', { recursive: true });
await contactSheet(`build/art/${kind}.png`, shots, Number(columns ?? Math.ceil(Math.sqrt(shots.length))));
