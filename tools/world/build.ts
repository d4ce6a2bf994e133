/** Writes the 3D files of the client: figures, the scenes in which they march and fight, and effects. */
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { setImmediate as breath } from 'node:timers/promises';
import sharp from 'sharp';
import type { Effect } from '../../content/art/fx/effects';
import { GROUNDS } from '../../content/art/maps/grounds';
import { DISTANCES, SCENES } from '../../content/art/maps/scenes';
import { unpack } from '../../content/art/packed';
import { PAINTED_SHIPS } from '../../content/art/recipes/ships';
import { BEAM } from './beam';
import { cubes } from './cubes';
import { brightAir, paintClouds, paintDistance } from './distance';
import { effectDocument, sheetMaterials } from './effect';
import { convertFigure, shipMaterial } from './figure';
import { INTERFACE_EFFECTS, interfaceEffect } from './interfaceEffects';
import { landmarkMesh, landmarkOf } from './landmarks';
import { distanceFiles, distanceMesh, floorMesh, groundFiles, mirrorFiles, sceneDocument, seaFiles } from './scene';
import { summonFilms } from './summonFilms';
import { weatherFiles } from './weather';

const ART = 'content/art/files';
const OUT = 'build/assets3dBin';
/** A game that runs meanwhile keeps the old files until all new ones are there. */
const FRESH = `${OUT}.new`;
/**
 * Where the last output waits between the two renames at the end of `buildWorld`.
 */
const OLD = `${OUT}.old`;

/** Every figure may be needed on both sides. */
const FOLDERS = ['hero', 'monster', 'boss'];

/**
 * Takes a path relative to the new folder and creates the folders on the way. A path saved twice
 * keeps the later data.
 */
function save(path: string, data: Uint8Array): void {
  const file = join(FRESH, path);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, data);
}

/**
 * The heavy files of a figure are saved once under `model/figure`; the documents in the other
 * folders refer to them by `../figure/`, so those folders must stay siblings.
 */
async function buildModels(): Promise<void> {
  save('model/figure/ship.lmatdata', shipMaterial());
  const read = (file: string): Uint8Array => unpack(readFileSync(join(ART, 'model', file)));
  for (const file of readdirSync(join(ART, 'model'))) {
    const name = file.replace('.fig', '');
    // `replace` leaves a name without `.fig` as it was, so the `.full` files that lie in the same
    // folder are passed over here and read below with their figure.
    if (name === file) continue;
    // only so it hears that the command that wants them was ended
    await breath();
    // The `.full` file is optional. With it, the document for the interface shows the `close`
    // version; without it, `body` serves there too.
    const hasClose = existsSync(join(ART, 'model', `${name}.full`));
    const figure = convertFigure(name, read(file), hasClose ? read(`${name}.full`) : undefined);
    for (const path in figure.files) save(`model/figure/${path}`, figure.files[path]!);
    for (const folder of FOLDERS) save(`model/${folder}/${name}.lhdata`, figure.document('../figure/', 'body'));
    save(`model/spacecraft/${name}.lhdata`, figure.document('../figure/', 'body', 'ship'));
    save(`model/ui/${name}.lhdata`, figure.document('../figure/', hasClose ? 'close' : 'body'));
  }
}

function buildPaintedShips(): void {
  for (const [name, { of, tint }] of Object.entries(PAINTED_SHIPS)) {
    // The shape comes from the figure named by `of`, but the files are saved under the ship's own
    // name, so the original keeps its colours. There is no close version, hence `undefined`.
    const figure = convertFigure(name, unpack(readFileSync(join(ART, 'model', `${of}.fig`))), undefined, tint);
    for (const path in figure.files) save(`model/figure/${path}`, figure.files[path]!);
    save(`model/spacecraft/${name}.lhdata`, figure.document('../figure/', 'body', 'ship'));
  }
}

async function buildScenes(): Promise<void> {
  for (const ground of GROUNDS) {
    const files = groundFiles(ground, unpack(readFileSync(join(ART, 'map', `${ground}.still`))));
    for (const path in files) save(`scene/${path}`, files[path]!);
  }
  // The distances are painted side by side. If one fails, the whole build rejects before the old
  // output is touched.
  await Promise.all(
    Object.entries(DISTANCES).map(async ([name, place]) => {
      const files = distanceFiles(name, await paintDistance(place), brightAir(place));
      for (const path in files) save(`scene/${path}`, files[path]!);
    }),
  );
  save('scene/distance/distance.lm', distanceMesh());
  save('scene/distance/floor.lm', floorMesh(70));
  // These files belong to no single scene. Should two sources use the same path, the later one
  // wins.
  const shared = { ...weatherFiles(), ...mirrorFiles(), ...seaFiles(await paintClouds()) };
  for (const path in shared) save(`scene/${path}`, shared[path]!);
  for (const [id, { ground, distance }] of Object.entries(SCENES)) {
    // Object keys are strings, while `landmarkOf` is asked with a number. Without a landmark, the
    // scene gets no extra mesh.
    const landmark = landmarkOf(Number(id));
    save(`scene/${id}/${id}.lsdata`, sceneDocument(id, ground, distance, brightAir(DISTANCES[distance]!), landmark));
    // Named by ground and landmark, not by scene: two scenes that share both write the same file
    // again instead of a second one.
    if (landmark) save(`scene/ground/${ground}_${landmark}.lm`, landmarkMesh(ground, landmark));
  }
}

async function buildEffects(): Promise<void> {
  const effects = JSON.parse(readFileSync(join(ART, 'effect/effects.json'), 'utf8')) as Record<string, Effect>;
  // the sign-in screen waits for it, and soft light packs best this way: a third of WebP without a visible difference
  const lights = sharp(join(ART, 'effect/sheet.png')).avif({ quality: 90, chromaSubsampling: '4:4:4' });
  const sheet = sheetMaterials(await lights.toBuffer());
  for (const path in sheet) save(`effect3d/sheet/${path}`, sheet[path]!);
  const manner = { materials: 'sheet/', looping: false, scale: 1 };
  for (const name in effects) {
    // large enough to be seen behind the attacker
    const scale = /^hit_(cut|claw)/.test(name) ? 1.45 : 1;
    // Just the scale differs between effects: names that begin with `hit_cut` or `hit_claw` get
    // 1.45 units for each metre, the others 1.
    save(`effect3d/${name}.lhdata`, effectDocument(name, effects[name]!, { ...manner, scale }));
  }
  // The beam is defined in code, not in `effects.json`, and uses the plain scale.
  save('effect3d/beam.lhdata', effectDocument('beam', BEAM, manner));
  for (const name of INTERFACE_EFFECTS) {
    // `uiEffect3d` lies beside `effect3d`, so this path leads back to the one set of sheet
    // materials saved above.
    save(`uiEffect3d/${name}.lhdata`, interfaceEffect(name, '../effect3d/sheet/'));
  }
  const films = { ...summonFilms('../effect3d/sheet/'), ...cubes('../effect3d/sheet/') };
  for (const path in films) save(`uiEffect3d/${path}`, films[path]!);
}

/**
 * Everything is written to the new folder first, and the exchange comes last: if a step throws,
 * the existing output stays as it was.
 */
export async function buildWorld(): Promise<void> {
  // of a build that was ended halfway
  for (const folder of [FRESH, OLD]) rmSync(folder, { recursive: true, force: true });
  await buildModels();
  buildPaintedShips();
  await buildScenes();
  await buildEffects();
  // A folder can't be renamed onto one that has files in it, so the old output moves aside first.
  // On the first build there is none.
  if (existsSync(OUT)) renameSync(OUT, OLD);
  renameSync(FRESH, OUT);
  rmSync(OLD, { recursive: true, force: true });
}
