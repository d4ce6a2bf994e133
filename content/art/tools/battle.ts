/** A battle of five against five on each ground, to judge the looks:  npx tsx content/art/tools/battle.ts arena,forge */
import { mkdir } from 'node:fs/promises';
import { effectAtlas } from '../fx/atlas';
import { GROUNDS, type Ground } from '../maps/grounds';
import { glbFolder } from '../steps/sculpt';
import { openStudio } from '../studio/browser';
import type { Actor } from '../studio/scene';
import { buildSet } from '../studio/sets';
import { contactSheet } from './contactSheet';

/**
 * The order matters: a name's index picks its place in SPOTS and its clip, so either list may hold
 * at most five names.
 */
const OURS = ['captain', 'warden', 'sniper', 'medic', 'oracle'];
const THEIRS = ['direwolf', 'butcher', 'naga', 'beholder', 'succubus'];
const SPOTS = [
  [-0.95, 1.6],
  [0.95, 1.6],
  [-2.1, 3.4],
  [0, 3.6],
  [2.1, 3.4],
];

/**
 * Mirrors one layout for both teams: side 1 puts a figure at positive z and turns it by 180
 * degrees, side -1 puts it at negative z unturned. So 'captain' stands at z 1.6 and 'naga', third
 * of the others, at z -3.4. Even indexes attack and odd ones idle, all frozen at the same moment.
 */
const stand = (names: string[], side: 1 | -1): Actor[] =>
  names.map((name, i) => ({
    url: `/${name}.glb`,
    at: [SPOTS[i][0], 0.02, side * SPOTS[i][1]],
    turn: side > 0 ? 180 : 0,
    clip: i % 2 ? 'idle' : 'attack',
    time: 0.36,
  }));

const studio = await openStudio('scene', await glbFolder());
studio.files.set('/sheet.png', await effectAtlas());
const shots: Buffer[] = [];
// Without an argument the optional chain gives undefined, and all of GROUNDS are drawn.
for (const kind of (process.argv[2]?.split(',') as Ground[]) ?? GROUNDS) {
  const set = await buildSet(studio, kind, 420, 800, 0.26);
  shots.push(
    await studio.shoot({
      ...set,
      actors: [...stand(OURS, 1), ...stand(THEIRS, -1)],
      effects: [{ name: 'pillar', race: 'god', at: [0, 0, -3.6], age: 0.4 }],
      camera: { from: [1.2, 6.7, 12.2], look: [-0.05, 1.25, 0], fov: 43 },
    }),
  );
}
await studio.close();
await mkdir('build/art', { recursive: true });
await contactSheet('build/art/battle.png', shots, Math.min(4, shots.length));
