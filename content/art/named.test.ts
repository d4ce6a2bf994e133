/** Every picture, figure, effect and sound that a table names is there. */
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { PlatformUtils } from '#core/run/PlatformUtils';
import { filesIn } from '../../tools/files';
import { tables } from './cast/rows';
import { SCENES } from './maps/scenes';
import { photos, recipes } from './pictures/list';
import type { Copies } from './recipes/draw';
import { PAINTED_SHIPS } from './recipes/ships';

const files = join(import.meta.dirname, 'files');
/**
 * The type is merely asserted, not checked. The two calls below run on loading, so an unreadable
 * list fails the whole file and not a single test.
 */
const json = <T>(path: string): T => JSON.parse(readFileSync(join(import.meta.dirname, path), 'utf8')) as T;
const copies = json<Copies>('files/copies.json');
const effects = json<Record<string, unknown>>('files/effect/effects.json');
/**
 * An address may stand for another one, listed in the copies. An entry that is an object counts as
 * there without a look at the disk; a string must be a file. Only one step is followed, so an
 * entry that points to another entry is not resolved.
 */
const isThere = (address: string): boolean => {
  const made = copies[address] ?? address;
  return typeof made === 'object' || existsSync(join(files, made));
};

type Row = Record<string, unknown>;
const png = (folder: string) => (name: string) => `${folder}/${name}.png`;
/**
 * Type 1 shares the heroes' icons; every other type has a folder named by its number. The
 * comparison is strict, so the text '1' would not match.
 */
const dress = (icon: string, { type }: Row): string =>
  type === 1 ? `icon/hero/icon/${icon}.png` : `icon/dress/${type}/${icon}.png`;

/** Table, column, and the address that the game makes of a name. */
const NAMED: [table: string, column: string, address: (name: string, row: Row) => string][] = [
  ['t_hero', 'icon', png('icon/hero/icon')],
  ['t_hero', 'picture', png('icon/hero/picture')],
  ['t_hero', 'model', (name) => `model/${name}.fig`],
  ['t_skin_shop', 'look', png('icon/hero/icon')],
  ['t_skin_shop', 'look', png('icon/hero/picture')],
  ['t_skin_shop', 'look', (name) => `model/${name}.full`],
  ['t_monster', 'model', (name) => `model/${name}.fig`],
  ['t_zhan_jian_fashion', 'model', (name) => `model/${PAINTED_SHIPS[name]?.of ?? name}.fig`],
  ['t_item', 'icon', png('icon/item')],
  ['t_item_equip', 'icon', png('icon/item')],
  ['t_item_money', 'icon', png('icon/item')],
  ['t_item_gift', 'icon', png('icon/item')],
  ['t_skill', 'icon', png('icon/skill')],
  ['t_buff', 'icon', png('icon/buff')],
  ['t_dress_show', 'icon', dress],
  ['t_medal', 'icon', png('icon/dress/medal_level')],
  ['t_checkpoint_boss', 'picture', png('module/Copy/boss/icon')],
  ['t_checkpoint_boss', 'namePicture', png('module/Copy/boss/name')],
  ['t_checkpoint_plot', 'picture', png('module/HeroPlot')],
  ['t_checkpoint_plot', 'nameImage', png('module/HeroPlot')],
  ['t_checkpoint_story', 'picture', (name) => `module/Map/${name}.jpg`],
  ['t_plot', 'background', png('module/Story')],
  ['t_copy_daily', 'numPicture', png('module/CopyHall')],
  ['t_grow_up_gift', 'picture', png('module/Recharge')],
  ['t_assistant', 'picture', png('module/Assistant/icon')],
  ['t_army_corps', 'picture', png('module/MachineStory/machineImgs')],
  ['t_hero_voice', 'sound', (name) => `audio/herovoice/${name}.mp3`],
  ['t_hero_story', 'voice', (name) => `audio/herovoice/${name}.mp3`],
  ['t_skill_model', 'voices', (name) => `audio/voice/${name}.mp3`],
];

test.each(NAMED)('%s.%s', (table, column, address) => {
  // Gathers everything missing before it compares, so that a failure lists all addresses at once,
  // each of them only once however many rows name it.
  const missing = new Set<string>();
  for (const row of tables.of(table)) {
    // A cell may hold several names: 'a#b' checks both. Empty, null and 0 give no name and are
    // passed over.
    const names = String(row[column] || '')
      .split('#')
      .filter(Boolean);
    for (const name of names) if (!isThere(address(name, row))) missing.add(address(name, row));
  }
  expect([...missing]).toEqual([]);
});

test('skills show effects that exist', () => {
  const missing = new Set<string>();
  for (const row of tables.of('t_skill_model')) {
    for (const column of ['hitEffect', 'flyEffect', 'selfEffects', 'targetEffects']) {
      const [name] = String(row[column] || '').split('#'); // behind it the bone on which it hangs
      // Effects are looked up as keys of the effect list, not as files. A cell that is empty or
      // begins with '#' yields an empty name and is skipped.
      if (name && !(name in effects)) missing.add(name);
    }
  }
  expect([...missing]).toEqual([]);
});

test('pictures of the lists are taken, and so is what others are made from', () => {
  // Takes each recipe along with its direct layers, then all they are made `of`, which may be left
  // out, or be one address or a list.
  const sources = recipes.flatMap(([, recipe]) => [recipe, ...(recipe.layers ?? [])]).flatMap(({ of }) => of ?? []);
  const missing = [...photos.map(([address]) => address), ...sources].filter((address) => !isThere(address));
  expect(missing).toEqual([]);
});

test('each card by which players share the game has its picture', () => {
  // `path` is read 500 times and the set keeps the different answers. A card that never turns up
  // in those reads goes unchecked.
  const cards = new Set(Array.from({ length: 500 }, () => PlatformUtils.wxShareInfo.path.replace('assets/', '')));
  expect([...cards].filter((card) => !isThere(card))).toEqual([]);
});

test('every fight and every march has its scene, with light, camera and music', () => {
  const cameras = new Set(tables.of('c_camera').map((row) => String(row.key)));
  const wrong = new Set<string>();
  for (const table of ['t_copy', 't_copy_monster', 't_checkpoint'])
    for (const { mapId } of tables.of(table)) {
      // Scenes are looked up by number and cameras by text, hence the conversions. A row without a
      // `mapId` is reported too, as it finds no scene.
      if (!SCENES[Number(mapId)]) wrong.add(`${table}: no scene ${mapId}`);
      if (!cameras.has(String(mapId))) wrong.add(`${table}: no camera in scene ${mapId}`);
      if (!isThere(`audioBg/scene/${mapId}.mp3`)) wrong.add(`${table}: no music in scene ${mapId}`);
    }
  expect([...wrong]).toEqual([]);
});

test('the native shell, which plays another format, has every sound', () => {
  // Endings are removed so that the same sound in two formats compares equal. The lists are
  // compared in order, so both folders must come back from `filesIn` sorted alike.
  const namesOf = (folder: string): string[] => filesIn(join(files, folder)).map((name) => name.replace(/\.\w+$/, ''));
  // it plays the same music as browsers, also that of the sign-in screen
  expect(namesOf('audioOgg')).toEqual(namesOf('audio').filter((name) => name !== 'ui/loading'));
});

test('the next chapter looks different, or the game would not offer it', () => {
  // Many rows may belong to one chapter: the last one decides its map, while the chapter keeps the
  // place of its first row.
  const chapters = new Map(tables.of('t_checkpoint').map((row) => [`${row.area}_${row.chapter}`, Number(row.mapId)]));
  const looks = [...chapters.values()].map((id) => SCENES[id]!);
  // First no two chapters may share a map, then no two neighbours may share a ground, even on
  // different maps.
  expect(new Set(chapters.values()).size).toBe(chapters.size);
  expect(looks.filter(({ ground }, i) => ground === looks[i + 1]?.ground)).toEqual([]);
});

test('pictures named .jpg have no transparent places, since nothing is drawn behind those that fill the page', async () => {
  // Listed copies count as well as real files, since an address ending in .jpg may lead to a file
  // of another format.
  const addresses = [...Object.keys(copies), ...filesIn(files)].filter((each) => /^module\/.*\.jpg$/.test(each));
  const clear = await Promise.all(
    addresses.map(async (address) => {
      const made = copies[address] ?? address;
      // This asks whether the file has an alpha channel, so a picture with one is reported even if
      // every dot in it is opaque.
      return typeof made === 'string' && (await sharp(join(files, made)).metadata()).hasAlpha ? address : '';
    }),
  );
  // The list must match exactly: a new picture with alpha fails, and so does one named here that
  // has lost it.
  expect(clear.filter(Boolean).sort()).toEqual([
    // these are shown in cells, or nowhere
    'module/Shake/shakeBg.jpg',
    'module/Welfare/month_card_bg1.jpg',
    'module/Welfare/month_card_bg2.jpg',
  ]);
});
