import { Point } from 'pixi.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Framework } from '../device/Framework';
import { ObjectUtil } from '../values/ObjectUtil';

/** What a class must offer to be pooled. */
export interface Poolable {
  reset(): void;
  /** True for objects that broke while they lay idle, such as destroyed 3D nodes. */
  readonly destroyed?: boolean;
}

/** An object that is taken out as it was given back, with the name of the list to which it returns. */
type Item = object & { poolKey?: string };

/** Idle objects by class: taken out they are reset, the last one returned is the first one used again. */
export class ObjectPool {
  private static readonly idle = new Map<unknown, Poolable[]>();
  private static readonly pools = new Map<string, Item[]>();
  private static readonly points: Point[] = [];
  private static readonly vectors: Vector3[] = [];
  private static readonly classIds = new Map<unknown, number>();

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
  /** An object that knows on which layer it will lie. */
  static getUIObject<T extends Poolable>(cls: new () => T, layer: unknown): T {
    return Object.assign(ObjectPool.getObject(cls), { _layer: layer });
  }

  static getItem<T extends object>(cls: new () => T): T {
    const list = ObjectPool.pools.get(cls.name) ?? [];
    ObjectPool.pools.set(cls.name, list);
    return (list.pop() as T | undefined) ?? Object.assign(new cls(), { poolKey: cls.name });
  }
  /** Takes back only what `getItem` has made. */
  static recoverItem(item: Item): void {
    ObjectPool.pools.get(item.poolKey ?? '')?.push(item);
  }

  // ---- for reckoning

  static getPoint(x = 0, y = 0): Point {
    return (ObjectPool.points.pop() ?? new Point()).set(x, y);
  }
  static setPoint(point?: Point | null): void {
    if (point) ObjectPool.points.push(point);
  }
  static vector3(x: number, y: number, z: number): Vector3 {
    return (ObjectPool.vectors.pop() ?? new Vector3()).set(x, y, z);
  }
  static inVector3(vector?: Vector3 | null): void {
    if (vector) ObjectPool.vectors.push(vector);
  }

  // ---- classes

  /** The same number for a class and its objects; other values have one for each kind. */
  static getQualifiedClassID(value: unknown): number {
    const isObject = value !== null && typeof value === 'object';
    const kind = typeof value === 'function' ? value : isObject ? value.constructor : typeof value;
    const id = ObjectPool.classIds.get(kind) ?? ObjectPool.classIds.size + 1;
    ObjectPool.classIds.set(kind, id);
    return id;
  }
  /** Only debug runs tell names: those of builds for players are cut short. */
  static getQualifiedClassName(value: unknown): string {
    return Framework.isDebug ? ObjectUtil.getViewClassName(value) : '__class__';
  }
}
