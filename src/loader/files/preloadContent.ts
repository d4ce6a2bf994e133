import { ConfigParse } from '#core/config/ConfigParse';
import { contentVersion } from '#core/run/contentVersion';
import { Paramas } from '#core/run/Paramas';
import { loader } from '#engine/stage/Loader';
import { assetAddress, type Versions, versionsAddress } from './assetAddress';
import { preloadFiles } from './preloadScripts';

type Wanted = [folder: string, ...starts: string[]][];
/** Stands for the folder of tables, which depends on the run. */
const TABLES = '';
/** How the files are named that the start asks for one after another, the first ones first. */
const WANTED: Wanted = [
  [TABLES, 'preloadData', 'clientCfg', 'dataLevel15'],
  [
    'assets/fui/ui/',
    'Loading',
    'Common.',
    'Num',
    'FightNum',
    'ReConnect',
    'Navbar',
    'Shared.',
    'Shared_atlas0.',
    'Chat',
  ],
  ['assets/fui/mc/', 'MCConnect'],
];
/** Grown players begin on the home screen. */
const HOME: Wanted = [
  [TABLES, 'dataLevel'],
  ['assets/fui/ui/', 'Home.', 'Home_', 'HomeIcon.'],
  ['assets/fui/mc/', 'MCTrain.'],
];
/** New players begin with a story. */
const STORY: Wanted = [['assets/fui/ui/', 'Story']];
/** Lights of the first press and of the bar at the bottom. Their folder has one version for all that is in it. */
const LIGHTS = ['uiEffect3d/UI_dianji_01.lhdata', 'uiEffect3d/UI_cz.lhdata', 'effect3d/sheet/ring_add.lmatdata'];
/** The large pictures of these screens, and what is seen a moment later. */
const OF_HOME: Wanted = [
  ['assets/fui/ui/', 'Common_', 'Home'],
  ['assets/module/Home/', 'bg'],
];
const OF_STORY: Wanted = [
  ['assets/fui/ui/', 'Common_atlas0.', 'Fight.', 'Fight_'],
  ['assets/module/Story/', 'sky'],
];

function addressesOf(wanted: Wanted, files: Versions): Set<string> {
  const found = wanted.flatMap(([place, ...starts]) => {
    const folder = place || Paramas.dataFoler;
    const names = Object.keys(files[folder] ?? {});
    return starts.flatMap((start) => names.filter((name) => name.startsWith(start)).map((name) => folder + name));
  });
  return new Set(found.map((file) => assetAddress(file, files)));
}
const isNew = (): boolean => !!Paramas.number('isFirstLogin');

/** Has those brought at once. */
export function preloadFirst(files: Versions): void {
  const lights = LIGHTS.map((file) => assetAddress(`assets3dBin/${file}`, files));
  preloadFiles([...addressesOf([...WANTED, ...(isNew() ? STORY : HOME)], files), ...lights]);
}

/**
 * Loads the content of the first screens into the browser's cache, one file at a time, so that other downloads aren't
 * slowed down.
 */
export async function preloadContent(signal: AbortSignal): Promise<void> {
  const get = async (address: string): Promise<ArrayBuffer> =>
    (await fetch(address, { priority: 'low' })).arrayBuffer();
  try {
    const { filesVersion } = await contentVersion(Paramas.text('assetsUrl'));
    // the start asks the loader for the same list, and finds it there
    const list = await loader.load<ArrayBuffer>(versionsAddress(filesVersion ?? Paramas.text('fileVersion')), 'buffer');
    const files = ConfigParse.parseFilesVersion(new Uint8Array(list!));
    const more = isNew() ? [...STORY, ...OF_STORY] : [...HOME, ...OF_HOME];
    for (const address of addressesOf([...WANTED, ...more], files)) {
      if (signal.aborted) return;
      await get(address);
    }
  } catch {
    // the game will request it again and report the error
  }
}
