/** Moments of every clip, to judge the moves:  npx tsx content/art/tools/moves.ts sniper,naga */
import { mkdir } from 'node:fs/promises';
import { everybody } from '../cast/cast';
import { buildCharacter } from '../figure/character';
import { openStudio } from '../studio/browser';
import { contactSheet } from './contactSheet';

/**
 * Each clip with its moments in seconds. They add up to 17 pictures a figure, which become its row
 * on the sheet.
 */
const MOMENTS: [string, number[]][] = [
  ['idle', [0.3]],
  ['run', [0.05, 0.2]],
  ['attack', [0.22, 0.34, 0.5]],
  ['skill01', [0.3, 0.55, 0.8]],
  ['skill02', [0.5, 0.85, 1.1]],
  ['show', [1.2]],
  ['hurt', [0.1]],
  ['die', [0.5, 1.25]],
  ['mobileAttack', [0.36]],
];
const VIEW = { width: 190, height: 190, turn: -35, back: '#5a6478', fov: 30 };

const all = everybody;
const studio = await openStudio('stage', '.');
const shots: Buffer[] = [];
const names = process.argv[2].split(',');
for (const name of names) {
  // The model goes under the same address that the shots below ask for, so it must be stored
  // before the first of them.
  studio.files.set(`/${name}.glb`, (await buildCharacter(name, all[name])).glb);
  for (const [clip, times] of MOMENTS) {
    for (const time of times) {
      shots.push(
        await studio.shoot({ ...VIEW, url: `/${name}.glb`, clip, time, look: [0, 0.85, 0], from: [0, 2.2, 5.6] }),
      );
    }
  }
}
await studio.close();
await mkdir('build/art', { recursive: true });
// Each figure adds the same number of shots, so the quotient is the number of moments and each
// figure gets a row of its own: 34 shots of 2 names make 17 columns.
await contactSheet('build/art/moves.png', shots, shots.length / names.length);
