import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { CopyRow } from '#core/tables/t_copy';
import type { SFightAction, SFightInfo } from '#protocol/fight';
import { CopyConfig, USUAL_MAP } from '#rules/copies/CopyConfig';
import { ViewManager } from '#ui/ViewManager';
import type { ShowData } from '#ui/views/BaseGUIView';
import { ModuleRegManager } from '#ui/views/ModuleRegManager';

/** The replay on the screen, and the way back to where it was started. */
export class VideoData {
  exitHandler?: () => void;
  exitGotoModuleType?: ModuleType | null;
  exitGotoPanelType?: PanelType | null;
  exitGotoParam?: ShowData | null;

  constructor(
    readonly fightInfo: SFightInfo,
    readonly actions: SFightAction[],
  ) {}
  get copy(): CopyRow | undefined {
    return CopyConfig.getCfgByCopyType(this.copyType);
  }
  get copyId(): number {
    return this.copy?.id ?? 0;
  }
  get copyType(): number {
    return this.fightInfo.copyType;
  }
  get mapId(): number {
    return this.copy?.mapId || USUAL_MAP;
  }

  /** Leads to a full screen, not to a window or nowhere. */
  get isScreen(): boolean {
    const { exitGotoModuleType: module, exitGotoPanelType: panel } = this;
    const isWindow = panel ? ModuleRegManager.getModuleType(panel) !== undefined : false;
    return !!module && !isWindow && ViewManager.isOneIndexView(module);
  }
  doExit(): void {
    this.exitHandler?.();
    const { exitGotoModuleType: module, exitGotoPanelType: panel, exitGotoParam: data } = this;
    if (!module) return;
    // a window opened by a link in the chat isn't opened again
    if (module === ModuleType.Video && panel === PanelType.VideoDetailWindow) ViewManager.showView(ModuleType.Home);
    else ViewManager.showView(module, panel ?? null, data);
  }
}
