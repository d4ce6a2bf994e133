import type { Texture } from 'pixi.js';
import { loader } from '../stage/Loader';
import { buildObject } from './buildObject';
import type { GObject } from './GObject';
import { type InterfacePackage, PackageShelf } from './PackageShelf';
import type { PackageDescription } from './packageFormat';
import type { ObjectClass } from './UIObjectFactory';

/** The packages of the interface: adds them and builds what they describe. */
export class UIPackage {
  /** Adding a package again gives the one that is there. */
  static addPackage(file: ArrayBuffer | string): InterfacePackage {
    const text = typeof file === 'string' ? file : new TextDecoder().decode(file);
    return PackageShelf.add(JSON.parse(text) as PackageDescription);
  }
  /** Brings a package from its file; none where that can't be had or read. */
  static async load(file: string): Promise<InterfacePackage | null> {
    const description = await loader.load<PackageDescription>(file, 'json', 0);
    loader.clearRes(file);
    return description && PackageShelf.add(description);
  }
  static getByName(name: string): InterfacePackage | undefined {
    return PackageShelf.byName.get(name);
  }
  static getById(id: string): InterfacePackage | undefined {
    return PackageShelf.byId.get(id);
  }
  static getItemURL(pkg: string, name: string): string | null {
    const url = `ui://${pkg}/${name}`;
    return PackageShelf.find(url) ? url : null;
  }
  static createObject(pkg: string, name: string, cls?: ObjectClass): GObject | null {
    return buildObject(`ui://${pkg}/${name}`, cls);
  }

  /** Fetches a picture outside the packages; none when it can't be had. */
  static loadImage = (url: string): Promise<Texture | null> => loader.load<Texture>(url, 'image');
}
