import type { GObject } from './GObject';

export type ObjectClass = new () => GObject;

/** The classes that packages are built from; the client puts its own in their place. */
export const UIObjectFactory = {
  /** By the kind that a panel names: comp, group, button, progress, loader, list, image, graph, text, clip ... */
  classes: {} as Record<string, ObjectClass>,
  /** By package address: the class of one component of a package. */
  extensions: new Map<string, ObjectClass>(),

  /** Previews fill lists with sample items. */
  showsSamples: false,

  setPackageItemExtension(url: string, cls: ObjectClass): void {
    this.extensions.set(url, cls);
  },
  create(kind: string): GObject {
    const cls = this.classes[kind] ?? this.classes.comp;
    if (!cls) throw new Error(`no class for ${kind}`);
    return new cls();
  },
};
