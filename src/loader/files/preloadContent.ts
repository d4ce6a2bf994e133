import { ConfigParse } from '#core/config/ConfigParse';
import { contentVersion } from '#core/run/contentVersion';
import { Paramas } from '#core/run/Paramas';
import { assetAddress, versionsAddress } from './assetAddress';

/**
 * Names of the files that are loaded between the press on "enter" and the home screen. First come files that name
 * others.
 */
const WANTED: [folder: string, ...files: string[]][] = [
  ['assets/data/zip/', 'preloadData', 'clientCfg', 'dataLevel15'],
  ['assets/fui/ui/', 'Loading', 'Num', 'FightNum', 'ReConnect', 'Navbar', 'Home', 'Common'],
  ['assets/module/Home/', 'bg'],
  // new players don't need these
  ['assets/data/zip/', 'dataLevel'],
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
    const files = ConfigParse.parseFilesVersion(new Uint8Array(await get(versionsAddress(filesVersion ?? Paramas.text('fileVersion')))));
    const found = WANTED.flatMap(([folder, ...starts]) =>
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
