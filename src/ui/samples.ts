import type { Cache } from '#core/cache/Cache';
import type { ConfigMgr } from '#core/config/ConfigMgr';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import type { Opens } from './ViewManager';

/** What samples can use: they run in the page of the running game. */
export interface SampleGame {
  Cache: typeof Cache;
  ConfigMgr: typeof ConfigMgr;
}
type Opened<Id> = Id extends keyof Opens ? Opens[Id] : unknown;

/**
 * What the screens of a family are opened with by those who only want to look: tools and tests. They are the default
 * export of `samples.ts` beside the family; a screen that opens without data needs none.
 */
export type Samples = {
  [Name in keyof typeof PanelType]?: (game: SampleGame) => Opened<(typeof PanelType)[Name]>;
} & {
  [Name in keyof typeof ModuleType]?: (game: SampleGame) => unknown;
};
