/** What a class must offer to be pooled. */
export interface Poolable {
  reset(): void;
  /** True for objects that broke while they lay idle, such as destroyed 3D nodes. */
  readonly destroyed?: boolean;
}

/** Idle objects by class: taken out they are reset, the last one returned is the first one used again. */
export class ObjectPool {
  private static readonly idle = new Map<unknown, Poolable[]>();

  static getObject<T extends Poolable>(cls: new () => T): T {
    const object = (ObjectPool.idle.get(cls)?.pop() as T | undefined) ?? new cls();
    if (object.destroyed) {
      console.error('对象池对象异常！', cls);
      return ObjectPool.getObject(cls);
    }
    object.reset();
    return object;
  }
  static inPool(object: Poolable | null | undefined): void {
    if (!object || object.destroyed) return;
    const list = ObjectPool.idle.get(object.constructor);
    if (list) list.push(object);
    else ObjectPool.idle.set(object.constructor, [object]);
  }
}
