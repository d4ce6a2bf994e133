/** The game's classes by name, for whoever finds them through a text: interface components, records, tools. */
export class NxModule {
  private static readonly classes = new Map<string, object>();

  static offer(classes: Record<string, object> | object[]): void {
    const named = Array.isArray(classes)
      ? classes.map((cls) => [(cls as { name: string }).name, cls])
      : Object.entries(classes);
    for (const [name, cls] of named as [string, object][]) {
      const known = NxModule.classes.get(name);
      if (known && known !== cls) console.error('Game出现重名文件，请修改文件名！', name);
      NxModule.classes.set(name, cls);
    }
  }
  static get<T extends object>(name: string): T | undefined {
    return NxModule.classes.get(name) as T | undefined;
  }
  static names(): string[] {
    return [...NxModule.classes.keys()];
  }
}
