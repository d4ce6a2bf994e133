import { ImageSource, Rectangle, Texture, type TextureSource } from 'pixi.js';
import type { Skin } from './GImage';
import type { ItemDescription, PackageDescription } from './packageFormat';

const SCHEME = 'ui://';
export const ID_LENGTH = 8;
/** PixiJS draws a source of a kind that it doesn't know as an empty picture. */
const NOTHING = 'unknown';

/** One package: what it describes, and its sheets while they are loaded. */
export class InterfacePackage {
  /**
   * Sheets are kept even when their pictures are freed, so that existing objects get them back when the sheet is loaded
   * again.
   */
  private readonly sheets: TextureSource[];
  private readonly skins = new Map<string, Skin>();

  constructor(readonly description: PackageDescription) {
    this.sheets = description.atlases.map(
      () => new ImageSource({ resolution: description.res, alphaMode: 'premultiplied-alpha' }),
    );
    for (const sheet of this.sheets) sheet.uploadMethodId = NOTHING;
  }

  get id(): string {
    return this.description.id;
  }
  get name(): string {
    return this.description.name;
  }

  /** Takes a premultiplied `ImageBitmap`: WebGL ignores the premultiply flag for bitmaps. */
  setAtlas(index: number, bitmap: ImageBitmap): void {
    const sheet = this.sheets[index]!;
    sheet.resource = bitmap;
    sheet.uploadMethodId = 'image';
    sheet.resize(bitmap.width / this.description.res, bitmap.height / this.description.res);
    sheet.update();
  }
  /** Frees the pictures; the description stays. */
  releaseAtlases(): void {
    for (const sheet of this.sheets) {
      (sheet.resource as ImageBitmap | undefined)?.close?.();
      sheet.resource = undefined;
      // a window that is closing may be drawn for a moment longer
      sheet.uploadMethodId = NOTHING;
      sheet.unload();
    }
  }

  skin(name: string): Skin | undefined {
    const known = this.skins.get(name);
    if (known) return known;
    const item = this.description.items[name];
    if (item?.t !== 'image') return undefined;
    const texture = new Texture({ source: this.sheets[item.a], frame: new Rectangle(...item.f) });
    const skin = { texture, slice: item.s };
    this.skins.set(name, skin);
    return skin;
  }
}

export interface Found {
  pkg: InterfacePackage;
  name: string;
  item: ItemDescription;
}

/** All packages that were added, by name and by id. */
export const PackageShelf = {
  byName: new Map<string, InterfacePackage>(),
  byId: new Map<string, InterfacePackage>(),

  add(description: PackageDescription): InterfacePackage {
    const known = this.byName.get(description.name);
    if (known) return known;
    const pkg = new InterfacePackage(description);
    this.byName.set(pkg.name, pkg);
    this.byId.set(pkg.id, pkg);
    return pkg;
  },

  /** What was found before, by address: each object asks once or twice while it is built. */
  found: new Map<string, Found>(),

  /** `ui://Package/item` and `ui://` with an 8-character package id and an item id name the same thing. */
  find(url: string): Found | undefined {
    const known = this.found.get(url);
    if (known || !url?.startsWith(SCHEME)) return known;
    const address = url.slice(SCHEME.length);
    const slash = address.indexOf('/');
    const pkg = slash < 0 ? this.byId.get(address.slice(0, ID_LENGTH)) : this.byName.get(address.slice(0, slash));
    if (!pkg) return undefined;
    const { items } = pkg.description;
    const rest = slash < 0 ? address.slice(ID_LENGTH) : address.slice(slash + 1);
    const name = slash < 0 ? Object.keys(items).find((each) => items[each]!.id === rest) : rest;
    const item = name === undefined ? undefined : items[name];
    if (!item) return undefined;
    const found = { pkg, name: name!, item };
    this.found.set(url, found);
    return found;
  },

  skin(url: string): Skin | undefined {
    const found = this.find(url);
    return found?.pkg.skin(found.name);
  },
};
