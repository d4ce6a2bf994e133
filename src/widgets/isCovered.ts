import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { LayerManager } from '#ui/views/LayerManager';

/** What the main layer holds while only the campaign's march is open. */
const MARCH: readonly (number | undefined)[] = [ModuleType.Handup, PanelType.HandupTop, PanelType.FightDetailView];

/** Whether a screen lies over the home screen and the march. `place` is one that counts as free, too. */
export function isCovered(place?: ModuleType): boolean {
  return LayerManager.UI_Main.children.some((screen) => {
    const { isShow, key } = screen as BaseGUIView;
    return isShow && !MARCH.includes(key) && key !== place;
  });
}
