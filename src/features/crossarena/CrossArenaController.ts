/*
 * Takes the server's messages about the cross arena and leads the player from round to round of a
 * match. A round message announces the rival on a banner; a completion message either challenges
 * the same rival again or settles the match and shows the result. The last announced and last
 * completed rounds live in the arena cache, where they keep repeated messages from acting twice.
 * The controller also asks for standing and top list once the home screen is ready, and feeds the
 * red dot and the time left.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { ArenaCopyView } from '#battle/views/ArenaCopyView';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CMD_COMPLETE_CROSS_ARENA, type SCompleteCrossArenaCopy } from '#protocol/copyresult';
import {
  CMD_CROSS_ARENA_COPY_ROUND,
  CMD_CROSS_ARENA_DATA,
  CMD_STATUS_UPDATE,
  CMD_WEEK_SETTEL,
} from '#protocol/crossarena';
import { CopyType } from '#rules/copies/CopyType';
import { ViewManager } from '#ui/ViewManager';
import { RedTip } from '#widgets/reddots/RedTip';

/** The number of this event in the list on the home screen. */
const PLAY = 6;

/** Leads through the rounds of a match, and shows the result. */
export class CrossArenaController extends CopyControllerBase {
  readonly copyType = CopyType.CrossArena;
  protected override readonly callsBack = true;
  /**
   * The dot is tied to CrossArenaDataUpdate. Storing the top list raises no such event, so
   * onHomeInitComplete refreshes the dot itself.
   */
  protected override redRegList: CopyControllerBase['redRegList'] = {
    [RedTip.CrossArenaRed]: [
      { caller: Cache.crossArena, judge: Cache.crossArena.isRedCrossArena },
      [NetEventName.CrossArenaDataUpdate],
    ],
  };
  private readonly banner = new ArenaCopyView();

  override initServer(): void {
    this.addQueryMsg(CMD_CROSS_ARENA_DATA, (day) => {
      // A day that arrives before the player's standing is dropped by setDay, as there is nothing
      // to merge it into.
      if (day) Cache.crossArena.setDay(day);
    });
    this.addQueryMsg(CMD_WEEK_SETTEL, () => Dispatcher.event(NetEventName.CrossArenaWeekSettle));
    this.addMsg(CMD_STATUS_UPDATE, () => this.isShow && ViewManager.showView(ModuleType.CrossArena));
    this.addMsg(CMD_CROSS_ARENA_COPY_ROUND, (round) => {
      if (round) this.onRound(round.value);
    });
    this.addCopyCompleteMsg(CMD_COMPLETE_CROSS_ARENA, this.onComplete);
  }
  override onHomeInitComplete(): void {
    GameProxy.crossArena.getCrossArenaInfo();
    // its dot also tells whether somebody can be worshipped
    GameProxy.crossArena.getTopList(() => Dispatcher.raise(LocalEventName.RedTipRefresh, RedTip.CrossArenaRed));
    // Stored as a function, so each reading counts from the present moment.
    Cache.home.timeLeft[PLAY] = () => Cache.crossArena.lefttime;
  }
  override onExit(): void {
    this.banner.hide();
  }

  private onRound(round: number): void {
    const arena = Cache.crossArena;
    if (round === arena.crsssAreanRound) return;
    // Noted before the checks below: a round that can't be announced now is not announced by a
    // repeated message either.
    arena.crsssAreanRound = round;
    const rival = arena.enemyFightInfo;
    // The banner needs a known rival and belongs only to a fight of this copy type.
    if (!rival || Cache.copy.copyType !== this.copyType) return;
    const { icon, name } = rival;
    this.banner.announce({ icon, name, text: Lang.get('第{0}回合对战', round) });
  }
  private onComplete(outcome: SCompleteCrossArenaCopy): void {
    if (outcome.settle) this.settle(outcome);
    else this.goOn(outcome.round);
  }
  private goOn(round: number): void {
    const arena = Cache.crossArena;
    // A round reported twice must not send two challenges.
    if (round === arena.crsssAreanCompleteRound) return;
    arena.crsssAreanCompleteRound = round;
    const entityId = arena.enemyFightInfo?.entityId;
    // The match goes on against the same rival, and it is watched rather than skipped.
    if (entityId) this.enterNext({ entityId, isSkip: false });
  }
  private settle(outcome: SCompleteCrossArenaCopy): void {
    const arena = Cache.crossArena;
    this.banner.hide();
    // Back to -1 for the next match. If 1 were left here after a match of one round, round 1 of
    // the next would pass for a repeat and be ignored.
    arena.crsssAreanRound = arena.crsssAreanCompleteRound = -1;
    arena.chooseCardMap = outcome.reward;
    // The arena comes up before the result window is opened, unless the player is elsewhere.
    if (!this.isElsewhere) ViewManager.showView(ModuleType.CrossArena);
    if (!outcome.failed) Dispatcher.event(NetEventName.CrossArenaRefreshPlayer);
    this.showByFightResultInfo(new FightResultInfo().initBySCompleteCopy(outcome, '', false));
  }
  showByFightResultInfo(info: FightResultInfo): void {
    ViewManager.showView(ModuleType.CrossArena, PanelType.CrossArenaResultWindow, info);
  }
}
