/*
 * Takes in the player's boss data, shows the result of a finished battle and chooses the screen
 * that follows. Boss data goes into Cache.magic and is announced with MagicBossInfoUpdate, on
 * which the boss's screen draws itself again. A completed battle is turned into a FightResultInfo
 * for the result window, which is loaded on demand and then kept.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import { CMD_COMPLETE_MAGICFIELD, type SCompleteMagicFieldCopy } from '#protocol/copyresult';
import { CMD_GET_MAGIC_FIELD_DATA } from '#protocol/magicfield';
import { CopyType } from '#rules/copies/CopyType';
import { ViewManager } from '#ui/ViewManager';
import type { MagicBossResultWindow } from './views/MagicBossResultWindow';

/** Leads into the battles and back to the boss's screen. */
export class MagicBossController extends CopyControllerBase {
  readonly copyType = CopyType.MagicField;
  private successWindow?: MagicBossResultWindow;

  override initServer(): void {
    this.addQueryMsg(CMD_GET_MAGIC_FIELD_DATA, (info) =>
      Cache.magic.hear('baseInfo', info, NetEventName.MagicBossInfoUpdate),
    );
    // The handler is async and its promise is dropped on purpose, as nothing here waits for the
    // window.
    this.addCopyCompleteMsg(CMD_COMPLETE_MAGICFIELD, (record) => void this.onCompleteCopy(record));
  }
  private async onCompleteCopy(record: SCompleteMagicFieldCopy): Promise<void> {
    const result = new FightResultInfo().initBySCompleteCopy(record);
    // The import at the top is for the type only; the code of the window is loaded with the first
    // result.
    const { MagicBossResultWindow } = await import('./views/MagicBossResultWindow');
    // Later battles reuse the same window and only hand it a new result.
    this.successWindow ??= new MagicBossResultWindow();
    this.successWindow.show({ result });
  }
  /** Opens the boss's screen, unless the event has ended for today. */
  protected override leadBack(): void {
    // With isBack the module keeps its index, so the boss just fought is shown and not the first
    // one.
    if (Cache.magic.isOpen) ViewManager.showView(ModuleType.MagicBoss, null, { isBack: true });
    else {
      // The exploration panel is requested in the callback of the home screen, not alongside it.
      ViewManager.showView(ModuleType.Home, null, {
        callBack: () => ViewManager.showView(ModuleType.Home, PanelType.HomeExploreEntranceModule),
      });
    }
  }
}
