import { ConfigParse } from '#core/config/ConfigParse';
import { contentVersion } from '#core/run/contentVersion';
import { Paramas } from '#core/run/Paramas';
import type { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { loader } from '#engine/stage/Loader';
import { assetAddress, fitContent, type Versions, versionsAddress } from './assetAddress';
import { dataAddress } from './gameData';
import { loadMissingSigns } from './loadTheme';
import { preloadFiles } from './preloadScripts';

type Package = keyof typeof PackNameEnum | 'Shared';
/** What the start asks for one after another: files of tables, and packages of the interface. */
interface Wanted {
  tables: string[];
  packages: Package[];
}
const ALL: Wanted = {
  tables: ['preloadData', 'clientCfg', 'dataLevel15'],
  packages: ['Loading', 'Common', 'Num', 'FightNum', 'ReConnect', 'Navbar', 'Shared', 'Chat', 'MCConnect'],
};
/** Grown players begin on the home screen. */
const HOME: Wanted = { tables: ['dataLevel30', 'dataLevel60'], packages: ['Home', 'HomeIcon', 'MCTrain'] };
/** New players begin with a story. */
const STORY: Wanted = { tables: [], packages: ['Story', 'Fight'] };

const isNew = (): boolean => !!Paramas.number('isFirstLogin');

/** The largest pictures of the first screens. They come when the tables are there. */
export const largePictures = (): string[] =>
  (isNew() ? ['Common_atlas0'] : ['Common_atlas0', 'Common_atlas0_1', 'Home_atlas0']).map(
    (name) => `${URLManager.getPkgPath(name)}.png`,
  );

/** All others with which this player begins. */
function firstFiles(files: Versions): string[] {
  const large = largePictures();
  const lists = [ALL, isNew() ? STORY : HOME];
  const packages = lists.flatMap((list) => list.packages).map((name) => URLManager.getPkgPath(name));
  const parts = packages.flatMap((path) => [`${path}.bin`, `${path}_atlas0.png`]);
  // some packages have no pictures of their own
  const isThere = (file: string): boolean => {
    const name = file.lastIndexOf('/') + 1;
    return !!files[file.slice(0, name)]?.[file.slice(name)];
  };
  return [
    ...lists.flatMap(({ tables }) => tables).map(dataAddress),
    ...parts.filter((file) => isThere(file) && !large.includes(file)),
  ];
}

/** Has those brought at once. */
export const preloadFirst = (files: Versions): void =>
  preloadFiles(firstFiles(files).map((file) => assetAddress(file, files)));

/**
 * Loads the content of the first screens into the browser's cache, one file at a time, so that other downloads aren't
 * slowed down.
 */
export async function preloadContent(signal: AbortSignal): Promise<void> {
  try {
    const { filesVersion } = fitContent(await contentVersion(Paramas.text('assetsUrl')));
    void loadMissingSigns();
    // the start asks the loader for the same list, and finds it there
    const list = await loader.load<ArrayBuffer>(versionsAddress(filesVersion ?? Paramas.text('fileVersion')), 'buffer');
    const files = ConfigParse.parseFilesVersion(new Uint8Array(list!));
    for (const file of [...firstFiles(files), ...largePictures()]) {
      if (signal.aborted) return;
      await (await fetch(assetAddress(file, files), { priority: 'low' })).arrayBuffer();
    }
  } catch {
    // the game will request it again and report the error
  }
}
