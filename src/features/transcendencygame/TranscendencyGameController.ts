/*
 * Runs the grade match from entering the fight to its result. onEnter greets with the emoticons
 * and, from the second entry of a longer match on, a round banner. Each result message goes to
 * onCompletCopy, which either leads into the next round or ends the match through conclude. The
 * state shared with the windows lies in Cache.transcendencyGame, and only the round number is kept
 * here.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { ArenaCopyView } from '#battle/views/ArenaCopyView';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import { CMD_COMPLETE_GRADEMATCH, type SCompleteGradeMatch } from '#protocol/copyresult';
import { CMD_UPDATE_GRADEMATCH_INFO } from '#protocol/gradematch';
import { CopyType } from '#rules/copies/CopyType';
import { DressType } from '#rules/player/DressType';
import type { RedDotJudge } from '#ui/hooks/redDots';
import { ViewManager } from '#ui/ViewManager';
import { RedTip } from '#widgets/reddots/RedTip';
import { Match, MatchType } from './TranscendencyGameCache';

const EMOTICON_TIME = 2000;
const BANNER_TIME = 2000;

/**
 * The judges are passed as bare methods that read this, so the cache goes along as their caller.
 * They are tied to TranscendencyInfo, which onInfo raises after storing new data.
 */
const judged = (judge: RedDotJudge['judge']): [RedDotJudge, number[]] => [
  { caller: Cache.transcendencyGame, judge },
  [NetEventName.TranscendencyInfo],
];

/** Leads through the matches of a season: emoticons, rounds, and the result. */
export class TranscendencyGameController extends CopyControllerBase {
  readonly copyType = CopyType.GradeMatch;
  protected override readonly callsBack = true;
  protected override redRegList: CopyControllerBase['redRegList'] = {
    [RedTip.TranscendencyFirstReward]: judged(Cache.transcendencyGame.isFirstReward),
    [RedTip.TranscendencyKingProve]: judged(Cache.transcendencyGame.kingProveRed),
    [RedTip.TranscendencyChanlenge]: judged(Cache.transcendencyGame.chanlengeRed),
  };
  private readonly banner = new ArenaCopyView(BANNER_TIME);
  /** The number of the next round in a match of several rounds; 0 before its first. */
  private round = 0;

  override initServer(): void {
    this.addQueryMsg(CMD_UPDATE_GRADEMATCH_INFO, (info) => Cache.transcendencyGame.onInfo(info));
    this.addCopyCompleteMsg(CMD_COMPLETE_GRADEMATCH, this.onCompletCopy);
  }

  override onEnter(): void {
    const game = Cache.transcendencyGame;
    game.isIncopy = true;
    // A round of 0 means that no earlier round has been reported, so the first fight of a match
    // has no banner.
    if (this.round) this.announce(this.round);
    this.showEmoticons(game.curBeforeFight.before, game.enemyBeforeFight.before);
  }
  override onExit(): void {
    Cache.transcendencyGame.isIncopy = false;
    this.banner.hide();
  }
  override onCopyViewHided(): void {
    // if the player left the fight for another screen, its end opens nothing
    Cache.transcendencyGame.isIncopy = false;
    ViewManager.hideView(ModuleType.TranscendencyGame, PanelType.EmotionWIndow);
  }
  private showEmoticons(my: number, his: number): void {
    ViewManager.showView(ModuleType.TranscendencyGame, PanelType.EmotionWIndow, { my, his });
  }

  onCompletCopy(outcome: SCompleteGradeMatch): void {
    const game = Cache.transcendencyGame;
    // A kings' match that is not settled yet goes on. If the message says round 2, that number is
    // kept and the next onEnter announces round 2; isKingDone stays false until conclude.
    if (outcome.matchType === MatchType.King && !outcome.settle) {
      game.isKingDone = false;
      this.round = outcome.round;
      this.enterNext();
      return;
    }
    // isIncopy is read once, before the wait, so leaving the screen while the emoticons show does
    // not change which branch was taken. Each side shows its own feeling: if the player failed,
    // his failure stands against the rival's win.
    const { curBeforeFight: own, enemyBeforeFight: rival, isIncopy } = game;
    if (isIncopy && outcome.failed) this.showEmoticons(own.failure, rival.win);
    else if (isIncopy) this.showEmoticons(own.win, rival.failure);
    if (isIncopy) timer.once(EMOTICON_TIME, this, () => this.conclude(outcome, true));
    else this.conclude(outcome, false);
  }
  private announce(round: number): void {
    // after a reload nobody knows the rival any more
    const { name = '', dressShows = {} } = Cache.transcendencyGame.matchAI?.publicPlayer ?? {};
    const text = Lang.get('第{0}回合对战', round);
    this.banner.announce({ name, icon: dressShows[DressType.Avatar] ?? 0, text });
  }
  private conclude(outcome: SCompleteGradeMatch, wasSeen: boolean): void {
    const game = Cache.transcendencyGame;
    // The match is reset before any window opens, so those windows already find no rival and no
    // round. isKingDone is set ahead of setMatch because setMatch raises MATCH_CHANGED, and
    // listeners should read both values as finished.
    this.round = 0;
    game.isKingDone = true;
    game.setMatch(Match.None);
    // the player may have gone on to another battle since
    if (wasSeen && !this.isElsewhere) {
      ViewManager.showView(ModuleType.TranscendencyGame);
      ViewManager.showView(ModuleType.TranscendencyGame, PanelType.RegularGameMatchWindow);
    }
    ViewManager.showView(ModuleType.FightResult, PanelType.TranscendencyFightResultWindow, outcome);
  }
}
