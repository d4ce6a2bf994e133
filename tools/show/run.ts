/**
 * Opens screens of the game, saves their pictures in build/show and tells what is wrong with them.
 *
 *   npm run show                          every screen there is, and a sheet for each family
 *   npm run show -- mail                  every screen of a family
 *   npm run show -- Mail Pack#PackEquip   modules, panels, tabs of a module
 *
 * `--level 60` says how far the player has come; he is kept for the next time, `--new` begins anew.
 * `--days 7` moves the clock ahead by so many, to what runs then. It is always afternoon: at night much is closed.
 * `--size 375x553` gives the page another shape, and the pictures a folder of their own.
 * `--press a,b` presses these parts before the picture; `--play 50` lets a robot press whatever can be pressed.
 * `--motion 8` lays the next eight seconds on a sheet, four pictures of each; `--every 0.5` takes fewer.
 */
import { mkdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { PanelType } from '#core/screens/PanelType';
import { DAY, HOUR, lastOf, ZONE } from '../../sandbox/game/time/calendar';
import { pictureOf } from '../../test/Player';
import { openBrowser } from '../chromium';
import { buildStale } from '../steps';
import { film } from './film';
import { Looker } from './Looker';
import { Robot } from './Robot';
import { familyScreens, readSamples, type Screen, screenOf } from './screens';
import { type Named, writeSheet } from './sheet';

/** When the servers' afternoon begins, and for how long screens are open that close at night. */
const [AFTERNOON, OPEN] = [14 * HOUR, 8 * HOUR];
const { values: options, positionals: names } = parseArgs({
  allowPositionals: true,
  options: {
    level: { type: 'string', default: '60' },
    new: { type: 'boolean', default: false },
    days: { type: 'string', default: '0' },
    size: { type: 'string', default: '' },
    press: { type: 'string', default: '' },
    play: { type: 'string', default: '0' },
    motion: { type: 'string', default: '0' },
    every: { type: 'string', default: '0.25' },
  },
});
const OUT = join('build/show', options.size);
const presses = options.press.split(',').filter(Boolean);
const families = familyScreens();
const wanted = new Map<string, Screen[]>();
for (const name of names.length ? names : families.keys()) {
  if (families.has(name)) wanted.set(name, families.get(name)!);
  else wanted.set('', [...(wanted.get('') ?? []), screenOf(name)]);
}

await buildStale();
const { startSandbox } = await import('../../sandbox/sandbox');
const since = Date.now() - lastOf(Date.now(), DAY, AFTERNOON - ZONE);
const clockAhead = Number(options.days) * DAY + (since < OPEN ? 0 : DAY - since);
const players = `${OUT}/players/${options.level}`;
if (options.new) rmSync(players, { recursive: true, force: true });
mkdirSync(OUT, { recursive: true });
let looker: Looker | undefined;
const sandbox = await startSandbox({
  port: 0,
  players,
  conditions: { level: Number(options.level), settled: true, clockAhead },
  hears: (news) => looker?.hear(news),
});
const address = `${sandbox.address}?account=viewer`;
const known = (await (await fetch(`${sandbox.address}sandbox/players?account=viewer`)).json()) as unknown[];
const browser = await openBrowser();

/** Takes a picture and tells of the screen; nothing where there is none. */
async function look(screen: Screen, isAsked: boolean): Promise<Named | undefined> {
  if (!(await looker!.open(screen))) {
    if (isAsked) console.log(`${screen.name}: doesn't open`);
    for (const fault of looker!.takeHeard()) if (isAsked) console.log(`    ${fault}`);
    return undefined;
  }
  if (await looker!.isClosedTab(screen)) {
    console.log(`${screen.name}: closed today`);
    return undefined;
  }
  const pressed = [];
  const motion = Number(options.motion);
  for (const part of presses) {
    pressed.push(part);
    await looker!.player.press(part);
    // what a press sets in motion begins with it
    if (!motion || pressed.length < presses.length) await looker!.calm();
  }
  const name = [screen.name.replace('#', '.'), ...pressed].join('.');
  const path = `${OUT}/${name}.png`;
  if (motion) {
    await writeSheet(`${OUT}/motion.${name}.png`, await film(looker!.page, motion, Number(options.every)));
    console.log(`${OUT}/motion.${name}.png`);
  }
  await pictureOf(looker!.page, path);
  console.log(path);
  for (const fault of [...looker!.takeHeard(), ...(await looker!.findFaults(screen))]) console.log(`    ${fault}`);
  const play = Number(options.play);
  if (play) await new Robot(looker!, screen, (line) => console.log(`    ${line}`)).play(play);
  return { name, picture: path };
}

try {
  looker = await Looker.enter(browser, address, !known.length, await readSamples(), options.size);
  for (const fault of looker.takeHeard()) console.log(`on the way to the home screen: ${fault}`);
  for (const [family, screens] of wanted) {
    const pictures = [];
    for (const screen of screens) {
      pictures.push(await look(screen, !family));
      if (!family || screen.module === null || !pictures.at(-1)) continue;
      const { types, current } = await looker.tabsOf(screen.module);
      for (const tab of types)
        if (tab !== current) pictures.push(await look(screenOf(`${screen.name}#${PanelType[tab]}`), false));
    }
    const taken = pictures.filter((each) => each !== undefined);
    if (names.includes(family) && !taken.length) console.log(`${family}: no screen opens`);
    if (!family || !taken.length) continue;
    await writeSheet(`${OUT}/sheet.${family}.png`, taken);
    console.log(`${OUT}/sheet.${family}.png`);
  }
} finally {
  await browser.close();
  await sandbox.close();
}
process.exit();
