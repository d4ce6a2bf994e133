import { page } from './globals';

const MODULE = 'Game';

/** The game's classes by name, for whoever finds them through a text: interface components, records, tools. */
export class NxModule {
  /** Lets a host replace classes while the game runs. */
  static openHot = false;
  private static readonly classes = new Map<string, object>();

  static setNxModuel(name: string, cls: object): void {
    if (NxModule.get(name)) console.error(`${MODULE}出现重名文件，请修改文件名！`, name);
    NxModule.classes.set(name, cls);
  }
  /** Registers classes under their own names; one that several families share counts once. */
  static offer(classes: Record<string, object> | object[]): void {
    const named = Array.isArray(classes)
      ? classes.map((cls) => [(cls as { name: string }).name, cls])
      : Object.entries(classes);
    for (const [name, cls] of named as [string, object][]) {
      if (NxModule.classes.get(name) !== cls) NxModule.setNxModuel(name, cls);
    }
  }
  static get<T extends object>(name: string): T | undefined {
    const { hotReload } = page;
    const isNewer = NxModule.openHot && hotReload?.has(name, MODULE);
    return (isNewer ? hotReload!.get(name) : NxModule.classes.get(name)) as T | undefined;
  }
  static names(): string[] {
    return [...NxModule.classes.keys()];
  }
}
