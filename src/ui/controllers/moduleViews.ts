/*
 * Maps modules to view classes that are offered under the names of the enum. Each call of `make`
 * builds a new view, or gives null where no class was offered.
 */
import { ModuleType } from '#core/screens/ModuleType';
import type { BaseGUIView } from '#ui/views/BaseGUIView';

const classes = new Map<ModuleType, new () => BaseGUIView>();

/** The full-screen view of each module. */
export const moduleViews = {
  offer(offered: Partial<Record<keyof typeof ModuleType, new () => BaseGUIView>>): void {
    for (const [name, cls] of Object.entries(offered)) classes.set(ModuleType[name as keyof typeof ModuleType], cls);
  },
  make(module: ModuleType): BaseGUIView | null {
    const cls = classes.get(module);
    return cls ? new cls() : null;
  },
};
