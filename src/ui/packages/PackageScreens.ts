import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';

/** Files that contribute views, each by the interface package that its views are built from. */
export type Screens = Partial<Record<keyof typeof PackNameEnum, () => Promise<unknown>>>;

/** The code of views. It comes with the first load of their package; what pushes need is there from the start. */
export class PackageScreens {
  private static readonly waiting = new Map<PackNameEnum, () => Promise<unknown>>();
  private static readonly byModule = new Map<ModuleType, PackNameEnum[]>();

  static offer(modules: readonly string[], screens: Screens): void {
    const packages = Object.entries(screens).map(([name, load]) => {
      const pkg = PackNameEnum[name as keyof typeof PackNameEnum];
      PackageScreens.waiting.set(pkg, load);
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
    try {
      await PackageScreens.waiting.get(pkg)?.();
      PackageScreens.waiting.delete(pkg);
      return true;
    } catch {
      return false;
    }
  }
}
