import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import type { HeroRow } from '#core/tables/t_hero';
import type { ShowData } from './BaseGUIView';

/** Shown with the hero illustration: whom it shows, and the view to which closing it leads back. */
export class ViewFromData {
  constructor(
    readonly hero: HeroRow,
    readonly moduleType: ModuleType,
    readonly panelType: PanelType | null = null,
    /** What that view is opened with again. */
    readonly extData: ShowData | null = null,
    readonly isNeedOpenFromViewOnClose = true,
  ) {}
}
