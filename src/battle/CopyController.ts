/*
 * Ties the battle to the network and the screen. Fight messages go straight to the one FightLogic,
 * an event opens the battle's view, and hiding that view leaves the battle.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { CMD_FIGHT_ACTION_LIST, CMD_FIGHT_INFO } from '#protocol/fight';
import { NetProxy } from '#protocol/NetProxy';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { FightLogic } from './FightLogic';
import { CopyModule } from './views/CopyModule';

/** Leads the player into a battle and out of it. */
export class CopyController extends BaseController {
  override initView(): CopyModule {
    return new CopyModule();
  }
  override initServer(): void {
    const { ins } = FightLogic;
    this.addMsg(CMD_FIGHT_INFO, (info) => ins.addInfo(info));
    this.addMsg(CMD_FIGHT_ACTION_LIST, (list) => ins.addActions(list));
    // The code of the copy is read when the battle ends, not here, where no battle may have begun
    // yet.
    ins.finished = () => NetProxy.copy.async_finishCopy(this, null, null, ins.copyCode);
  }
  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.EnterCopy, this, () => ViewManager.showView(ModuleType.Copy));
  }
  override onHide(): void {
    FightLogic.ins.leave();
  }
}
