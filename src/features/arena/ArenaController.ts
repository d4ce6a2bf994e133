import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { ArenaCopyView } from '#battle/views/ArenaCopyView';
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CMD_COMPLETE_ARENA, type SCompleteArenaCopy } from '#protocol/copyresult';
import { CopyType } from '#rules/copies/CopyType';
import { ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import type { ArenaResultWindow } from './views/ArenaResultWindow';

/** Milliseconds between two checks whether the battle can be seen again. */
const LOOK = 300;

/** Leads into the arena's battles and back. */
export class ArenaController extends CopyControllerBase {
  override readonly copyType = CopyType.Arena;
  private readonly banner = new ArenaCopyView();
  private result?: ArenaResultWindow;
  protected override redRegList: CopyControllerBase['redRegList'] = {
    [PanelType.ArenaEntence1Panel]: [
      { caller: Cache.arena, judge: Cache.arena.checkRedTip },
      [
        LocalEventName.ArenaInfoRequestSuccess,
        LocalEventName.ArenaChallengeRequestSuccess,
        LocalEventName.ArenaGetRewardSuccess,
        NetEventName.PlayerLevelUpdate,
      ],
    ],
  };

  override initServer(): void {
    this.addCopyCompleteMsg(CMD_COMPLETE_ARENA, this.onCompleteCopy);
  }
  override onHomeInitComplete(): void {
    GameProxy.arena.getArenaInfo();
  }
  override onEnter(): void {
    const { enemyFightInfo: rival } = Cache.arena;
    Cache.arena.enemyFightInfo = undefined;
    this.hide();
    this.banner.announce(rival);
  }
  override onExit(): void {
    this.banner.hide();
  }
  private onCompleteCopy(record: SCompleteArenaCopy): void {
    const { isWatched } = this;
    // the outcome would take the place of what the player has opened over the battle
    if (isWatched && BaseGUIView.popupList.length) {
      timer.once(LOOK, this, this.onCompleteCopy, [record]);
      return;
    }
    if (isWatched) ViewManager.showView(ModuleType.Arena, PanelType.ArenaEntence1Panel);
    // who has left the battle waits for its end on that page
    else if (this.isShow) GameProxy.arena.getArenaInfo();
    // a beaten rival leaves the list, so it is asked for again
    if (!record.failed) GameProxy.arena.refresh();
    void this.showResult(new FightResultInfo().initBySCompleteCopy(record));
  }
  private async showResult(result: FightResultInfo): Promise<void> {
    result.backHandler = () => ViewManager.showView(ModuleType.Arena, PanelType.ArenaEntence1Panel);
    const { ArenaResultWindow } = await import('./views/ArenaResultWindow');
    this.result ??= new ArenaResultWindow();
    this.result.show({ result });
  }
}
