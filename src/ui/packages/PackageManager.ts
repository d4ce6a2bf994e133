import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { InterfacePackage } from '#engine/interface/PackageShelf';
import { UIPackage } from '#engine/interface/UIPackage';
import { type LoadItem, loader } from '#engine/stage/Loader';
import { PackageScreens } from './PackageScreens';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.PackageLoaded]: [pkg: PackNameEnum];
    [LocalEventName.PackageDestroyed]: [pkg: PackNameEnum];
    [LocalEventName.PackageExtensionReg]: [pkg: PackNameEnum];
  }
}

const P = PackNameEnum;
/** Pictures that most packages show. No screen names it, so it isn't one of the others. */
export const SHARED = -1 as PackNameEnum;
const nameOf = (pkg: PackNameEnum): string => P[pkg] ?? 'Shared';
export const packageOf = (name: string): PackNameEnum | undefined =>
  name === nameOf(SHARED) ? SHARED : P[name as keyof typeof P];

/**
 * Packages that are never freed: texts go on showing expressions when their picker has closed, and the last two are needed
 * when nothing can be loaded.
 */
const RESIDENT = new Set([
  P.Common,
  SHARED,
  P.Navbar,
  P.Home,
  P.Pack,
  P.HomeIcon,
  P.Loading,
  P.MCExpression,
  P.ReConnect,
  P.MCConnect,
]);
/** Packages that need others than `Shared`, or none. */
const DEPENDENCES: Partial<Record<PackNameEnum, PackNameEnum[]>> = {
  [P.Common]: [P.Num],
  [P.Num]: [],
  [P.FightNum]: [],
  [P.CreateRole]: [],
};
/** Milliseconds before each further try. */
const RETRIES = [6000, 6000, 15_000];

/** Loads interface packages with their dependencies, and frees their pictures. */
export class PackageManager {
  private static readonly loaded = new Set<PackNameEnum>();
  private static readonly added = new Set<PackNameEnum>();
  private static readonly loading = new Map<PackNameEnum, Promise<boolean>>();
  private static readonly fetching = new Map<PackNameEnum, Promise<boolean>>();
  /** Those of which all sheets are there, also the later ones. */
  private static readonly whole = new Set<PackNameEnum>();
  /** Functions that end the pause before a retry. */
  private static readonly hurry = new Map<PackNameEnum, () => void>();

  /** Loads a package; returns whether it is there. Failed loads are retried for a while, at once if asked again. */
  static load(pkg: PackNameEnum): Promise<boolean> {
    PackageManager.hurry.get(pkg)?.();
    let loading = PackageManager.loading.get(pkg);
    if (!loading) {
      loading = PackageManager.loadWithRetries(pkg).finally(() => PackageManager.loading.delete(pkg));
      PackageManager.loading.set(pkg, loading);
    }
    return loading;
  }
  /** Loads what appears by itself, however long that takes: nobody can ask for it again. */
  static async insist(pkg: PackNameEnum): Promise<void> {
    while (!(await PackageManager.load(pkg))) await new Promise((go) => setTimeout(go, RETRIES.at(-1)));
  }
  static isPackageLoaded(pkg: PackNameEnum): boolean {
    return (
      PackageManager.loaded.has(pkg) &&
      PackageManager.getDependences(pkg).every((each) => PackageManager.loaded.has(each)) &&
      PackageManager.laterOf(pkg).every((each) => PackageManager.whole.has(each))
    );
  }
  /** Most packages show pictures of `Shared`. */
  static getDependences(pkg: PackNameEnum): PackNameEnum[] {
    return DEPENDENCES[pkg] ?? (RESIDENT.has(pkg) || PackageManager.isMc(pkg) ? [] : [SHARED]);
  }
  static isResident(pkg: PackNameEnum): boolean {
    return RESIDENT.has(pkg);
  }
  static isMc(pkg: PackNameEnum): boolean {
    return nameOf(pkg).startsWith('MC');
  }

  /** Frees the pictures of a package. Existing objects get them back with the next load. */
  static destroyPackage(pkg: PackNameEnum): void {
    if (!PackageManager.loaded.delete(pkg)) return;
    PackageManager.added.delete(pkg);
    const known = UIPackage.getByName(nameOf(pkg));
    for (const atlas of known?.description.atlases ?? []) loader.clearRes(PackageManager.fileOf(pkg, atlas));
    known?.releaseAtlases();
    Dispatcher.raise(LocalEventName.PackageDestroyed, pkg);
  }

  private static fileOf(pkg: PackNameEnum, file: string): string {
    return `${URLManager.getPkgPath(nameOf(pkg), false)}/${file}`;
  }

  private static async loadWithRetries(pkg: PackNameEnum): Promise<boolean> {
    for (let attempt = 0; ; attempt++) {
      const wanted = [...PackageManager.getDependences(pkg), pkg].filter((each) => !PackageManager.loaded.has(each));
      const arrived = await Promise.all(wanted.map((each) => PackageManager.fetch(each)));
      const later = PackageManager.laterOf(pkg);
      if (arrived.every(Boolean) && (await Promise.all(later.map(PackageManager.loadWhole))).every(Boolean)) {
        for (const each of [pkg, ...PackageManager.getDependences(pkg)]) PackageManager.addPackage(each);
        Dispatcher.raise(LocalEventName.PackageLoaded, pkg);
        return true;
      }
      const delay = RETRIES[attempt];
      if (delay === undefined || [...wanted, ...later].some(PackageManager.isLost)) return false;
      await new Promise<void>((go) => {
        PackageManager.hurry.set(pkg, go);
        setTimeout(go, delay);
      });
      PackageManager.hurry.delete(pkg);
    }
  }

  /** Lets the classes of a package be registered, once each time it has come. */
  private static addPackage(pkg: PackNameEnum): void {
    if (PackageManager.added.has(pkg)) return;
    PackageManager.added.add(pkg);
    Dispatcher.raise(LocalEventName.PackageExtensionReg, pkg);
  }

  /** Those of which a package shows pictures that the first fight doesn't need. */
  private static laterOf(pkg: PackNameEnum): PackNameEnum[] {
    const names = UIPackage.getByName(nameOf(pkg))?.description.shows ?? [];
    return names.map((name) => packageOf(name)!);
  }
  /** Loads a package with the sheets that come later. */
  static async loadWhole(pkg: PackNameEnum): Promise<boolean> {
    if (PackageManager.whole.has(pkg)) return true;
    if (!PackageManager.loaded.has(pkg) && !(await PackageManager.fetch(pkg))) return false;
    const known = UIPackage.getByName(nameOf(pkg))!;
    const { early, atlases } = known.description;
    if (!(await PackageManager.fetchSheets(pkg, known, early ?? atlases.length))) return false;
    PackageManager.whole.add(pkg);
    return true;
  }

  /** Whether the server lacks a file of the package: further tries would only keep the player waiting. */
  private static isLost(pkg: PackNameEnum): boolean {
    if (PackageScreens.whyLost(pkg)) return true;
    const atlases = UIPackage.getByName(nameOf(pkg))?.description.atlases ?? [];
    return [`${nameOf(pkg)}.bin`, ...atlases].some((file) => loader.isLost(PackageManager.fileOf(pkg, file)));
  }

  /** Screens that need the same package wait for it together: the loader hands out its pictures only once. */
  private static fetch(pkg: PackNameEnum): Promise<boolean> {
    let fetching = PackageManager.fetching.get(pkg);
    if (!fetching) {
      fetching = PackageManager.fetchFiles(pkg).finally(() => PackageManager.fetching.delete(pkg));
      PackageManager.fetching.set(pkg, fetching);
    }
    return fetching;
  }
  private static async fetchFiles(pkg: PackNameEnum): Promise<boolean> {
    const code = PackageScreens.load(pkg);
    const known = await UIPackage.load(PackageManager.fileOf(pkg, `${nameOf(pkg)}.bin`));
    if (!known) return false;
    if (!(await PackageManager.fetchSheets(pkg, known, 0, known.description.early)) || !(await code)) return false;
    PackageManager.loaded.add(pkg);
    return true;
  }
  private static async fetchSheets(
    pkg: PackNameEnum,
    known: InterfacePackage,
    first: number,
    end?: number,
  ): Promise<boolean> {
    const sheets = known.description.atlases
      .slice(first, end)
      .map((name): LoadItem => ({ url: PackageManager.fileOf(pkg, name), kind: 'bitmap' }));
    if (!(await loader.loadAll(sheets, 0))) return false;
    sheets.forEach(({ url }, i) => {
      const sheet = loader.getRes<ImageBitmap>(url);
      // two screens may have waited for it
      if (sheet) known.setAtlas(first + i, sheet);
      loader.clearRes(url);
    });
    return true;
  }
}
