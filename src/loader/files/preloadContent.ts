import { ConfigParse } from '#core/config/ConfigParse';
import { contentVersion } from '#core/run/contentVersion';
import { Paramas } from '#core/run/Paramas';
import { assetAddress, versionsAddress } from './assetAddress';

/**
 * Beginnings of the files between the press on "enter" and the home screen. First those of which each is found only
 * when another has been read; the largest sheet would take as long as all of them.
 */
const WANTED: [folder: string, ...files: string[]][] = [
  ['assets/data/zip/', 'preloadData', 'clientCfg', 'dataLevel15'],
  ['assets/fui/ui/', 'Loading', 'Num', 'FightNum', 'ReConnect', 'Navbar', 'Home', 'Common'],
  ['assets/module/Home/', 'bg'],
  ['assets/audioBg/ui/', 'dating'],
  // newcomers do without these
  ['assets/data/zip/', 'dataLevel'],
];

/**
 * Has the content of the first screens in the browser's cache before it is asked for. One file travels after another,
 * so that what the player waits for has the line nearly for itself.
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
    // the game asks again and tells what is wrong
  }
}
