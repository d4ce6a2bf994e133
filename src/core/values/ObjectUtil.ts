type Dictionary = Record<string, unknown>;

export class ObjectUtil {
  /** A deep copy of plain data; objects lose their class. */
  static clone<T>(target: T): T {
    if (Array.isArray(target)) return target.map(ObjectUtil.clone) as T;
    if (target === null || typeof target !== 'object') return target;
    const copy: Dictionary = {};
    for (const name in target) copy[name] = ObjectUtil.clone(target[name]);
    return copy as T;
  }
  static merge<A extends object, B extends object>(a: A, b: B): A & B {
    return { ...a, ...b };
  }
  /** Adds the values of one record to those of another. */
  static mergeObj(to: Dictionary, from: Dictionary, asNumbers = true): void {
    for (const [name, value] of Object.entries(from)) {
      const added = asNumbers ? Number(value) : value;
      if (!Object.hasOwn(to, name)) to[name] = added;
      else if (asNumbers) to[name] = Number(to[name]) + Number(value);
      else to[name] = (to[name] as string) + (value as string);
    }
  }
  /** Copies what the target knows already, or everything when forced. */
  static copyProToRef(from: object, to: object, force = false): void {
    for (const [name, value] of Object.entries(from)) {
      if (force || Object.hasOwn(to, name)) (to as Dictionary)[name] = value;
    }
  }
  /** Roughly how many kilobytes an object takes. */
  static getObjMemory(object: unknown): number {
    const sizeOf = (value: unknown): number => {
      if (typeof value === 'string') return value.length;
      if (typeof value === 'number') return 4;
      return Object.values(value ?? {}).reduce<number>((sum, member) => sum + ObjectUtil.getObjMemory(member), 0);
    };
    return Object.entries(object ?? {}).reduce((sum, [name, value]) => sum + name.length + sizeOf(value), 0) / 1024;
  }
  static getClassName(object: object): string {
    return object.constructor.name;
  }
  /** The classes of a node and of all that it lies in, the outermost first. */
  static getNodePath(node?: { parent?: unknown } | null): string {
    const names: string[] = [];
    for (let each = node; each; each = each.parent as typeof node) names.unshift(ObjectUtil.getClassName(each));
    return names.join('/');
  }
  /** The name of a class, or of an object's class; of other values their kind. */
  static getViewClassName(view: unknown): string {
    if (typeof view === 'function') return view.name;
    return view && typeof view === 'object' ? ObjectUtil.getClassName(view) : typeof view;
  }
}
