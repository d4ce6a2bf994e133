import { UIPackage } from '#engine/interface/UIPackage';
import { loader } from '#engine/stage/Loader';

/** Loads an interface package from a folder; the loader's own ones lie apart from the game's. */
export async function addPackage(folder: string, name: string): Promise<boolean> {
  // those of the loader have one, so it needn't be named first
  void loader.load(`${folder}${name}_atlas0.png`, 'bitmap', 0);
  const pkg = await UIPackage.load(`${folder}${name}.bin`);
  if (!pkg) return false;
  const sheets = await Promise.all(
    pkg.description.atlases.map((atlas) => loader.load<ImageBitmap>(`${folder}${atlas}`, 'bitmap', 0)),
  );
  sheets.forEach((sheet, index) => {
    if (sheet) pkg.setAtlas(index, sheet);
  });
  return sheets.every(Boolean);
}
