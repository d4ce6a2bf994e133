// biome-ignore lint/suspicious/noExplicitAny: any class may be named in a file
type AnyClass = new (...args: any[]) => any;

/** Classes that model, scene and material files name. */
export class ClassUtils {
  private static readonly classes = new Map<string, AnyClass>();

  static regClass(name: string, type: AnyClass): void {
    ClassUtils.classes.set(name, type);
  }

  /** A name may carry the name space that it was exported from. */
  static getRegClass(name: string): AnyClass | undefined {
    return ClassUtils.classes.get(name) ?? ClassUtils.classes.get(name.slice(name.lastIndexOf('.') + 1));
  }
}
