/*
 * Stores the server's messages about the realm in the secure area cache and announces them by
 * events that the red mark and other listeners use. The realm's state follows from the clock, so a
 * timer repeats the announcement when the open time and the cooling time run out. Finished battles
 * and the realm's end open their result screens, and leaving a battle leads back through the
 * guild's screen to the realm.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { ClockManager } from '#core/time/ClockManager';
import { NetEventName } from '#net/NetEventName';
import { CMD_COMPLETE_GUILDREALMCOPY, type SCompleteGuildRealmCopy } from '#protocol/copyresult';
import {
  CMD_GET_GUILD_REALM_COPY_CLOSE,
  CMD_GET_GUILD_REALM_COPY_INFO,
  CMD_GET_GUILD_REALM_COPY_JUPM_FIGHT_STATE,
  CMD_GET_GUILD_REALM_COPY_STAGE_REWARD_STATE,
} from '#protocol/guildbattle';
import { CopyType } from '#rules/copies/CopyType';
import { ViewManager } from '#ui/ViewManager';
import { RedTip } from '#widgets/reddots/RedTip';
import { afterMoment } from '#widgets/whenFree';

/** The number of this event in the list on the home screen. */
const PLAY = 7;

/** Keeps the guild's realm in step with the server, and leads into its battles. */
export class SecureAreaCopyController extends CopyControllerBase {
  override readonly copyType = CopyType.GuildRealm;
  /**
   * The judge reads realm info, claimed chests, guild activity, the player's entries and guild
   * rank. Anything new that it comes to depend on needs its event in this list, or the mark goes
   * stale.
   */
  protected override redRegList: CopyControllerBase['redRegList'] = {
    [RedTip.GuildRealmRed]: [
      { caller: Cache.secureArea, judge: Cache.secureArea.isRed },
      [
        NetEventName.updateGuildReamCopyInfo,
        NetEventName.updateGuildRealmStageRewardInfo,
        NetEventName.GuildActivationUpdate,
        NetEventName.CopyDataUpdate,
        NetEventName.MyGuildInfoUpdate,
        NetEventName.GuildPresidentUpdate,
        NetEventName.GuildExitSucc,
      ],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    const cache = Cache.secureArea;
    this.addCopyCompleteMsg(CMD_COMPLETE_GUILDREALMCOPY, this.onCompleteCopy);
    // An empty answer leaves the cached realm as it was. A real one is stored before tellChange
    // runs, because the times for the next call are derived from it.
    this.addQueryMsg(CMD_GET_GUILD_REALM_COPY_INFO, (info) => {
      if (!info) return;
      cache.guildRealmCopyInfo = info;
      this.tellChange();
    });
    this.addQueryMsg(CMD_GET_GUILD_REALM_COPY_STAGE_REWARD_STATE, (state) => {
      if (!state) return;
      cache.guildRealmStageRewardInfo = state;
      Dispatcher.event(NetEventName.updateGuildRealmStageRewardInfo);
    });
    this.addQueryMsg(CMD_GET_GUILD_REALM_COPY_JUPM_FIGHT_STATE, (state) => {
      // Unlike the two handlers above, an empty answer counts here: it clears the record, so no
      // realm is taken to be fighting in the background.
      cache.fightState = state?.maps ?? {};
      Dispatcher.event(NetEventName.updateGuildFightState);
    });
    this.addMsg(CMD_GET_GUILD_REALM_COPY_CLOSE, (end) => {
      if (!end) return;
      afterMoment(this, () =>
        ViewManager.showView(ModuleType.SecureAreaCopy, PanelType.SecureAreaCopyCompleteView, end),
      );
    });
  }
  /** Waits for the realm's next state: the server tells its end only to those who had a part in it. */
  private tellChange(): void {
    const { opensUntil, coolsUntil } = Cache.secureArea;
    // The first limit that hasn't passed is the next change. While the realm is open that is
    // opensUntil, during cooling coolsUntil; after both, or if no realm was opened, no call is
    // scheduled.
    const next = [opensUntil, coolsUntil].find((time) => time >= ClockManager.inst.nowMillisecond);
    // Each new message comes through here too, so the pending call is dropped first and at most
    // one stays scheduled.
    ClockManager.inst.clearCallLater(this, this.tellChange);
    // The cache compares with a strict "greater than", so at the limit itself the old state still
    // holds. One millisecond later the state has changed, and the search above moves on to the
    // following limit.
    if (next) ClockManager.inst.addCallLater(next + 1, this, this.tellChange);
    Dispatcher.event(NetEventName.updateGuildReamCopyInfo);
  }
  override onHomeInitComplete(): void {
    // A function is stored rather than a number, so the seconds left are worked out whenever it is
    // called.
    Cache.home.timeLeft[PLAY] = () => Cache.secureArea.lefttime;
  }
  override onEnter(): void {
    this.hide();
  }
  private onCompleteCopy(record: SCompleteGuildRealmCopy): void {
    const result = new FightResultInfo().initBySCompleteCopy(record, 'joinReward');
    ViewManager.showView(ModuleType.FightResult, null, { result });
  }
  protected override leadBack(): void {
    // The realm's screen is opened from the guild screen's callback, which keeps the guild as the
    // step before it.
    ViewManager.showView(ModuleType.Guild, null, { callBack: () => ViewManager.showView(ModuleType.SecureAreaCopy) });
  }
}
