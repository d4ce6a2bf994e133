import { ConfigParse } from '#core/config/ConfigParse';
import { contentVersion } from '#core/run/contentVersion';
import { Paramas } from '#core/run/Paramas';
import { assetAddress, versionsAddress } from './assetAddress';

type Wanted = [folder: string, ...starts: string[]][];
/** How the files are named that everybody needs after the press on "enter". First come files that name others. */
const WANTED: Wanted = [
  ['assets/data/zip/', 'preloadData', 'clientCfg', 'dataLevel15'],
  ['assets/fui/ui/', 'Loading', 'Num', 'FightNum', 'ReConnect', 'Navbar'],
];
/** Grown players begin on the home screen. */
const HOME: Wanted = [
  ['assets/fui/ui/', 'Home', 'Common'],
  ['assets/module/Home/', 'bg'],
  ['assets/data/zip/', 'dataLevel'],
];
/** New players begin with a story. */
const STORY: Wanted = [
  ['assets/fui/ui/', 'Common.', 'Common_atlas0.', 'Shared.', 'Shared_atlas0.', 'Story', 'Fight.', 'Fight_'],
  ['assets/module/Story/', 'sky'],
];

/**
 * Loads the content of the first screens into the browser's cache, one file at a time, so that other downloads aren't
 * slowed down.
 */
export async function preloadContent(signal: AbortSignal): Promise<void> {
  const get = async (address: string): Promise<ArrayBuffer> =>
    (await fetch(address, { priority: 'low' })).arrayBuffer();
  try {
    const { filesVersion } = await contentVersion(Paramas.text('assetsUrl'));
    const files = ConfigParse.parseFilesVersion(
      new Uint8Array(await get(versionsAddress(filesVersion ?? Paramas.text('fileVersion')))),
    );
    const found = [...WANTED, ...(Paramas.number('isFirstLogin') ? STORY : HOME)].flatMap(([folder, ...starts]) =>
      starts.flatMap((start) =>
        Object.keys(files[folder] ?? {})
          .filter((name) => name.startsWith(start))
          .map((name) => folder + name),
      ),
    );
    for (const file of found) {
      if (signal.aborted) return;
      await get(assetAddress(file, files));
    }
  } catch {
    // the game will request it again and report the error
  }
}
