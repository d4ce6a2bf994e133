import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { TPlayerRole } from '#protocol/playerrows';
import { ItemData } from '#rules/items/ItemData';
import { ViewManager } from '#ui/ViewManager';
import { afterGathering } from './whenFree';

/** Gains that arrive within this many milliseconds share one window. */
const GATHER = 300;

export type Gains = Map<number, number>;
export const addGain = (gains: Gains, id: number, count: number): void =>
  void gains.set(id, (gains.get(id) ?? 0) + count);
/** What has grown, by its id. */
export const itemsOf = (gains: Gains): ItemData[] =>
  [...gains]
    .filter(([, count]) => count > 0)
    .sort(([a], [b]) => a - b)
    .map(([id, count]) => new ItemData(id, count));

const heroes: TPlayerRole[] = [];
const gathered: Gains = new Map();

/** Shows what the player has gained. The hero and the gold of one present would cover each other in windows of their own. */
export function showGains(gains: Gains, came: readonly TPlayerRole[] = []): void {
  heroes.push(...came);
  for (const [id, count] of gains) addGain(gathered, id, count);
  afterGathering(GATHER, gathered, doShowTip);
}
function doShowTip(): void {
  const items = [...heroes.splice(0), ...itemsOf(gathered)];
  gathered.clear();
  if (items.length) ViewManager.showView(ModuleType.Pack, PanelType.PackGetItemsWindow, items);
}
