import { CacheBase } from '#core/cache/CacheBase';
import { ModuleDef } from '#core/screens/ModuleDef';
import type { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { isGateOpen } from './gates';

/** What the client knows about a screen whose tabs come and go. */
export abstract class TabsCache extends CacheBase {
  abstract readonly moduleType: ModuleType;
  /** Which tabs had an open gate when `updateViewOpenState` last asked. */
  readonly viewOpenState: Partial<Record<PanelType, boolean>> = {};

  updateViewOpenState(): void {
    for (const tab of ModuleDef.moduleTabTypes[this.moduleType]!)
      this.viewOpenState[tab] = isGateOpen(PanelType[tab], this.moduleType);
  }
  get isAllActiveClose(): boolean {
    this.updateViewOpenState();
    return !Object.values(this.viewOpenState).some(Boolean);
  }
}
