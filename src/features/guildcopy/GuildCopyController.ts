/*
 * Connects the guild's boss fights with the rest of the game. It passes server messages about
 * rankings and boss info on to the cache and to event listeners, and turns the result of a fight
 * into the result screen. It also keeps the red dot of the boss button and leads the player back
 * after a fight.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { guildCopyTable } from '#core/tables/t_guild_copy';
import { NetEventName } from '#net/NetEventName';
import { CMD_COMPLETE_GUILDCOPY, type SCompleteGuildCopy } from '#protocol/copyresult';
import { CMD_GUILD_COPY_GET_INFO, CMD_GUILD_COPY_UPDATE } from '#protocol/guild';
import { CopyType } from '#rules/copies/CopyType';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ViewManager } from '#ui/ViewManager';
import { RedTip } from '#widgets/reddots/RedTip';

/** Leads to the guild's bosses and back to the hall. */
export class GuildCopyController extends CopyControllerBase {
  override readonly copyType = CopyType.GuildBoss;
  /**
   * The dot is judged anew on these events by isRed. That is an arrow function held by the cache,
   * so it can be passed on without losing its object. The cache must exist before this controller
   * is constructed, because it is read here.
   */
  protected override redRegList: CopyControllerBase['redRegList'] = {
    [RedTip.GuildCopyBtn]: [
      { caller: Cache.guildCopy, judge: Cache.guildCopy.isRed },
      [
        NetEventName.CopyDataUpdate,
        NetEventName.GuildJoinSucc,
        NetEventName.MyGuildInfoUpdate,
        NetEventName.GuildExitSucc,
      ],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addCopyCompleteMsg(CMD_COMPLETE_GUILDCOPY, this.onCompleteCopy);
    this.addMsg(CMD_GUILD_COPY_UPDATE, ({ ranks }) =>
      Cache.guildCopy.hear('hurtInfo', ranks, NetEventName.RefereshRankInfo),
    );
    // Only announces that there is news; the content of the message isn't stored here.
    this.addMsg(CMD_GUILD_COPY_GET_INFO, () => Dispatcher.event(NetEventName.GuildCopyInfo));
  }
  /**
   * Shows the result of a fight and then lets the rankings refresh. For a fight that didn't fail,
   * the rewards come from the boss's row: killReward if this fight killed it, damageReward
   * otherwise. A failed fight keeps the rewards that initBySCompleteCopy gave the result.
   */
  private onCompleteCopy(record: SCompleteGuildCopy): void {
    const result = new FightResultInfo().initBySCompleteCopy(record);
    if (!record.failed) {
      const row = guildCopyTable.get(record.id);
      // Without a row for the boss no result is shown and no refresh is announced.
      if (!row) return;
      result.rewards = RewardUtil.parseConsumeToItemDatas(record.kill ? row.killReward : row.damageReward);
    }
    ViewManager.showView(ModuleType.FightResult, null, { result });
    Dispatcher.event(NetEventName.RefereshRankInfo);
  }
  /**
   * The boss screen is opened from the hall's callback, so the hall comes first and the bosses
   * follow it.
   */
  protected override leadBack(): void {
    ViewManager.showView(ModuleType.Guild, null, { callBack: () => ViewManager.showView(ModuleType.GuildCopy) });
  }
}
