/*
 * Takes the war records that the server pushes into Cache.guildWar and turns a wish to fight into
 * a battle. A challenge raised by a window arrives as a local event, is checked against the cached
 * status and count, and goes on to Cache.copy.enterCopy. When the battle is over, its completion
 * message opens the result screen, and leadBack returns to the war.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CMD_COMPLETE_GUILDBATTLE, type SCompleteGuildBattle } from '#protocol/copyresult';
import { CMD_GUILD_BATTLE_END, CMD_UPDATE_GUILD_BATTLE_NODE } from '#protocol/guildbattle';
import { CopyType } from '#rules/copies/CopyType';
import { ViewManager } from '#ui/ViewManager';
import type { Challenge } from './guildwar';

/** Keeps the guild war in step with the server, and leads into its battles. */
export class GuildWarController extends CopyControllerBase {
  override readonly copyType = CopyType.GuildWar;

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addCopyCompleteMsg(CMD_COMPLETE_GUILDBATTLE, this.onCompleteCopy);
    // The string is the name of a GuildWarCache field, so renaming the field means changing it
    // here too.
    this.addMsg(CMD_UPDATE_GUILD_BATTLE_NODE, (update) =>
      Cache.guildWar.hear('battleUpdate', update, NetEventName.GuildBattleUpdate),
    );
    this.addMsg(CMD_GUILD_BATTLE_END, (end) => Cache.guildWar.hear('battleEnd', end, NetEventName.GuildBattleEnd));
  }
  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.GuildWarChallenge, this, this.challenge);
    // Asks without a callback, because the proxy itself writes status and pairs to the cache.
    // Without this, a page left open would keep the status from before the war.
    Dispatcher.on(LocalEventName.HourUpdate, this, () => GameProxy.guildWar.getVsList());
  }
  private challenge(challenge: Challenge): void {
    const { battleStatus, isCanChallenge, copyCfg } = Cache.guildWar;
    // A status that has not arrived yet counts as not taking part. With a limit of 2, a count of 1
    // passes and 2 is refused.
    if (!battleStatus?.isActiveMember) notices.roll(Lang.get('您没有参与联盟竞赛'));
    else if (!isCanChallenge) notices.roll(Lang.get('挑战次数已用完'));
    else Cache.copy.enterCopy(copyCfg.id, copyCfg.mapId, challenge, { showFormat: false });
  }
  private onCompleteCopy(record: SCompleteGuildBattle): void {
    ViewManager.showView(ModuleType.FightResult, null, { result: new FightResultInfo().initBySCompleteCopy(record) });
    Dispatcher.event(NetEventName.GuildWarCurBattleEnd);
  }
  protected override leadBack(): void {
    ViewManager.showView(ModuleType.Guild, null, { callBack: () => ViewManager.showView(ModuleType.GuildWar) });
  }
}
