/*
 * Stores Valhalla's progress as the server sends it, opens the result window after a fight and
 * manages what is visible around the battle. One boss bar is kept for the controller's whole life,
 * shown when a battle of this type is entered and hidden on exit. The module itself hides on
 * entering, and the way back leads through the home screen to the floors.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import { CMD_COMPLETE_VALHALLA, type SCompleteValhalla } from '#protocol/copyresult';
import { CMD_PLAYER_VALHALLA_INFO } from '#protocol/misc';
import { CopyType } from '#rules/copies/CopyType';
import { ViewManager } from '#ui/ViewManager';
import { SpiritGodTempleCopyView } from './views/SpiritGodTempleCopyView';

/** Leads into the battles and back to the list of floors. */
export class SpiritGodTempleController extends CopyControllerBase {
  readonly copyType = CopyType.Valhalla;
  private readonly bossBar = new SpiritGodTempleCopyView();

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_PLAYER_VALHALLA_INFO, (info) =>
      Cache.spiritGodTemple.hear('spiritGodTempleInfo', info, NetEventName.SpiritGodTempleInfo),
    );
    this.addCopyCompleteMsg(CMD_COMPLETE_VALHALLA, this.onCompleteCopy);
  }
  override addListenerOnInit(): void {
    // over replays, too
    Dispatcher.on(LocalEventName.EnterCopy, this, (_copyId, copyType) => {
      // The event also carries the types of other battles, which must not get this bar.
      if (copyType === this.copyType) this.bossBar.show();
    });
  }
  private onCompleteCopy(record: SCompleteValhalla): void {
    const result = new FightResultInfo().initBySCompleteCopy(record);
    ViewManager.showView(ModuleType.FightResult, PanelType.FightResultSpiritGodTempleWindow, { result });
  }
  override onEnter(): void {
    this.hide();
  }
  override onExit(): void {
    this.bossBar.hide();
  }
  protected override leadBack(): void {
    ViewManager.showView(ModuleType.Home, null, {
      // Opened from the callback, so that the floors follow the home screen instead of competing
      // with it.
      callBack: () => ViewManager.showView(ModuleType.SpiritGodTemple),
    });
  }
}
