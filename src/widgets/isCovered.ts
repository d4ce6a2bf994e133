import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { LayerManager } from '#ui/views/LayerManager';

/** What the main layer holds while only the campaign's march is open. */
const MARCH: readonly (number | undefined)[] = [ModuleType.Handup, PanelType.HandupTop, PanelType.FightDetailView];

/** Whether a screen lies over the home screen and the march, or over `place` while that is open. */
export function isCovered(place?: ModuleType): boolean {
  const shown = (LayerManager.UI_Main.children as BaseGUIView[]).filter(({ isShow }) => isShow).map(({ key }) => key);
  const above = place === undefined ? shown : shown.slice(shown.lastIndexOf(place) + 1);
  return above.some((key) => !MARCH.includes(key));
}
