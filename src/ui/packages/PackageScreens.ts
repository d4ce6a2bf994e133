import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';

const [THERE, GONE] = [200, 404];
export const FAILED = '加载失败，重新进入后即可继续。';

/** Files that contribute views, each by the interface package that its views are built from. */
export type Screens = Partial<Record<keyof typeof PackNameEnum, () => Promise<unknown>>>;

/** The code of views, which is loaded with their package. Code for pushes is there from the start. */
export class PackageScreens {
  private static readonly waiting = new Map<PackNameEnum, (() => Promise<unknown>)[]>();
  private static readonly failures = new Map<PackNameEnum, number>();
  /** Why code can't come any more on this page, in words for the player. */
  private static readonly lost = new Map<PackNameEnum, string>();
  private static readonly byModule = new Map<ModuleType, PackNameEnum[]>();

  static offer(modules: readonly string[], screens: Screens): void {
    const packages = Object.entries(screens).map(([name, load]) => {
      const pkg = PackNameEnum[name as keyof typeof PackNameEnum];
      // several families may share a package
      PackageScreens.waiting.set(pkg, [...(PackageScreens.waiting.get(pkg) ?? []), load]);
      return pkg;
    });
    for (const name of modules) PackageScreens.byModule.set(ModuleType[name as keyof typeof ModuleType], packages);
  }
  /** Packages without which a module has no views yet. */
  static missing(module: ModuleType): PackNameEnum[] {
    return (PackageScreens.byModule.get(module) ?? []).filter((pkg) => PackageScreens.waiting.has(pkg));
  }
  /** Tells whether the code of a package is there now. */
  static async load(pkg: PackNameEnum): Promise<boolean> {
    const loads = PackageScreens.waiting.get(pkg) ?? [];
    const there = await Promise.all(loads.map((load) => PackageScreens.loadFile(pkg, load)));
    return there.every(Boolean);
  }
  private static async loadFile(pkg: PackNameEnum, load: () => Promise<unknown>): Promise<boolean> {
    const file = fileOf(load);
    const tries = PackageScreens.failures.get(pkg) ?? 0;
    try {
      // browsers may remember that a script failed, so a retry uses another address
      await (tries && file ? import(/* @vite-ignore */ `${file}?${tries}`) : load());
      const left = PackageScreens.waiting.get(pkg)?.filter((each) => each !== load) ?? [];
      if (left.length) PackageScreens.waiting.set(pkg, left);
      else PackageScreens.waiting.delete(pkg);
      PackageScreens.lost.delete(pkg);
      return true;
    } catch {
      PackageScreens.failures.set(pkg, tries + 1);
      const status = file && (await statusOf(file));
      if (status === GONE) PackageScreens.lost.set(pkg, '游戏已更新，重新进入后即可继续。');
      // the file exists, but the browser may remember that a part of it failed
      else if (status === THERE && tries) PackageScreens.lost.set(pkg, FAILED);
      return false;
    }
  }
  static whyLost(pkg: PackNameEnum): string | undefined {
    return PackageScreens.lost.get(pkg);
  }
}

/** The address that a late import asks for; scripts of one build lie side by side. */
function fileOf(load: () => Promise<unknown>): string | undefined {
  const path = /import\(([`"'])(.+?)\1\)/.exec(String(load))?.[2];
  return path && new URL(path, import.meta.url).href;
}
/** Asks whether the server still has the script: after an update it may be gone. Undefined without a connection. */
async function statusOf(file: string): Promise<number | undefined> {
  const answer = await fetch(file, { method: 'HEAD', cache: 'no-store' }).catch(() => undefined);
  return answer?.status;
}
