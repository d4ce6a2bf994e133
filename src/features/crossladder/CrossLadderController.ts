/*
 * Takes the fights for ladder places from entry to result window. A finished fight arrives in
 * onComplete, a place taken without one arrives in onTaken as a local event; onTaken builds the
 * same kind of outcome, so both end in showResult. The opponent to announce is handed over in
 * Cache.crossLadder.enemyFightInfo, which has to be set before the battle is entered.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { ArenaCopyView } from '#battle/views/ArenaCopyView';
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { CMD_COMPLETE_SKYLADDER, SCompleteSkyLadder } from '#protocol/copyresult';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { RewardUtil } from '#rules/items/RewardUtil';
import { DressType } from '#rules/player/DressType';
import { keepAsking } from '#ui/controllers/whenBack';
import { ViewManager } from '#ui/ViewManager';
import type { CrossLadderResultWindow } from './views/CrossLadderResultWindow';

/** The number of this event in the list on the home screen. */
const PLAY = 4;

/** Fights for places on the ladder, and their results. */
export class CrossLadderController extends CopyControllerBase {
  readonly copyType = CopyType.SkyLadder;
  /**
   * The judge is passed with its caller because isRedGiveLike reads the cache through this.
   * Besides the level event, setWorships asks for a refresh under the same key.
   */
  protected override redRegList: CopyControllerBase['redRegList'] = {
    [PanelType.CrossLadderTempleWindow]: [
      { caller: Cache.crossLadder, judge: Cache.crossLadder.isRedGiveLike },
      [NetEventName.PlayerLevelUpdate],
    ],
  };
  private readonly banner = new ArenaCopyView();
  /**
   * Made at the first result and shown again for later ones.
   */
  private result?: CrossLadderResultWindow;

  override initServer(): void {
    this.addCopyCompleteMsg(CMD_COMPLETE_SKYLADDER, this.onComplete);
    Dispatcher.on(LocalEventName.CrossLadderChallengeSucceed, this, this.onTaken);
    // Asked for here and not by a window, since the red dot stays off until the worships are
    // known.
    keepAsking(this, () => GameProxy.crossLadder.getWorkShip());
  }
  override onHomeInitComplete(): void {
    // A function, so that the time left is worked out whenever it is read.
    Cache.home.timeLeft[PLAY] = () => Cache.crossLadder.lefttime;
  }

  override onEnter(): void {
    const { enemyFightInfo } = Cache.crossLadder;
    // Cleared at once, so that a later battle entered without an opponent announces nobody instead
    // of the last one.
    Cache.crossLadder.enemyFightInfo = undefined;
    if (!enemyFightInfo) return;
    const { name, dressShows } = enemyFightInfo.publicPlayer;
    this.banner.announce({ name, icon: dressShows[DressType.Avatar] ?? 0 });
  }
  override onExit(): void {
    this.banner.hide();
  }

  /** A free place is taken without a fight. */
  private onTaken(myRank: number): void {
    // A rank of 0 or less is no place taken, so there is no result to show.
    if (myRank <= 0) return;
    const copyCode = CopyConfig.getCfgByCopyType(this.copyType)?.id;
    // showResult waits for its import before it opens anything, so the ladder below is asked for
    // first and the result follows.
    void this.showResult(record(SCompleteSkyLadder, { myRank, copyCode }));
    ViewManager.showView(ModuleType.CrossLadder);
  }
  private onComplete(outcome: SCompleteSkyLadder): void {
    // a battle that the player has left ends in the background
    if (this.isWatched || this.isShow)
      ViewManager.showView(ModuleType.CrossLadder, null, { isRedrawn: !outcome.failed });
    void this.showResult(outcome);
  }
  private async showResult(outcome: SCompleteSkyLadder): Promise<void> {
    const result = new FightResultInfo().initBySCompleteCopy(outcome);
    // These rewards come from two constants, one for a win and one for a loss, and not from the
    // outcome.
    result.rewards = RewardUtil.parseConsumeToItemDatas(
      ConstConfig.getMap(outcome.failed ? 'SkyLadderLose' : 'SkyLadderWin'),
    );
    const { CrossLadderResultWindow } = await import('./views/CrossLadderResultWindow');
    this.result ??= new CrossLadderResultWindow();
    this.result.show({ result });
  }
}
