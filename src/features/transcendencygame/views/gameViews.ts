/*
 * Draws the two tabs of the season screen, one for the regular grades and one for the king
 * matches. Both read Cache.transcendencyGame afresh in updateAll, which also runs whenever
 * TranscendencyInfo comes, and each has a button that opens the other. The regular tab also lets
 * the player claim first-time rewards, one grade for each request.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { type GradematchGradeRow, gradematchGradeTable } from '#core/tables/t_gradematch_grade';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import { KING_GRADE } from '#rules/ranks/gradeMatch';
import type {
  TranscendencyKingGameView as KingFields,
  TranscendencyRegularGameView as RegularFields,
} from '#ui/fields/TranscendencyGame';
import { redDots } from '#ui/hooks/redDots';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTip } from '#widgets/reddots/RedTip';
import { gradePicture, MatchType } from '../TranscendencyGameCache';

/** The player's grade, and the reward of the next one. */
export class TranscendencyRegularGameView extends BaseTabView<RegularFields> {
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('regularBg.png');
    view.btn_getReward.onClick(this, () => {
      // Takes the first grade still to be claimed: with [3, 4] it asks for 3, and 4 is left for
      // another tap. With an empty list or no info nothing is sent.
      const [grade] = Cache.transcendencyGame.sGradeMatchPlayerInfo?.firstReward ?? [];
      if (grade) GameProxy.transcendencyGame.getFirstReward(grade);
    });
    view.btn_cancel.onClick(this, this.onGoKing);
    redDots.attach(RedTip.TranscendencyFirstReward, view.btn_getReward);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.TranscendencyInfo, this, this.updateAll);
  }
  override updateAll(): void {
    const { view } = this;
    const game = Cache.transcendencyGame;
    this.updateList();
    // The way to the king tab is offered only while the king matches are on.
    view.btn_cancel.visible = game.matchType === MatchType.King;
    view.btn_getReward.enabled = game.isFirstReward() > 0;
    const row = game.gradeCfg;
    // Without a grade row there is no picture or name to draw. The reward list and the buttons
    // don't need the row, so they are updated before this exit.
    if (!row) return;
    view.loader_grade.url = gradePicture(row);
    view.txt_gradeName.text = row.name;
  }
  /** The grade whose reward is shown: a reached one that wasn't claimed, otherwise the next one. */
  private get rewarded(): GradematchGradeRow | undefined {
    const { sGradeMatchPlayerInfo: info, playerInfo } = Cache.transcendencyGame;
    // Ids without a row in the table are passed over.
    const earned = info?.firstReward.map((id) => gradematchGradeTable.get(id)).find(Boolean);
    // A missing grade counts as 0, so the first grade is shown. At grade 4 with nothing to claim
    // this gives row 5; with [3] to claim, the line above has already found row 3. Past the last
    // grade it is undefined.
    return earned ?? gradematchGradeTable.get((playerInfo?.grade ?? 0) + 1);
  }
  private updateList(): void {
    const row = this.rewarded;
    // No row means nothing to claim and no higher grade, so the list is emptied.
    if (!row) {
      this.view.list_firstReachReward.data = null;
      this.view.txt_rewardTitle.text = Lang.get('已达到最高段位');
    }
    if (!row?.firstReward) return;
    this.view.list_firstReachReward.data = RewardUtil.parseConsumeToItemDatas(row.firstReward);
    const name = HtmlUtil.color(`“${row.name}”`, Color.Orange);
    this.view.txt_rewardTitle.text = Lang.get('本赛季首次达到{0}可得如下奖励', name);
  }
  private onGoKing(): void {
    ViewManager.showView(ModuleType.TranscendencyGame, PanelType.TranscendencyKingGameView);
  }
}

/** The matches in the last days of a season, open from a certain grade on. */
export class TranscendencyKingGameView extends BaseTabView<KingFields> {
  override initOptUI(): void {
    this.loadBg('kingBg.png');
    this.view.btn_cancel.onClick(this, this.onGoRegular);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.TranscendencyInfo, this, this.updateAll);
    // The page shown depends on the time as well as on the server's data, so a new day must redraw
    // it even without news.
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    const { view } = this;
    const game = Cache.transcendencyGame;
    const isKing = (game.playerInfo?.grade ?? 0) >= KING_GRADE;
    // Outside the king time the grade doesn't matter. Within it, players from KING_GRADE on get
    // 'fighting' and those below get 'absent'.
    view.c_king.selectedPage = !game.isInKingGameTime ? 'before' : isKing ? 'fighting' : 'absent';
    // Players below KING_GRADE see the grade they need; the others see their own.
    const row = isKing ? game.gradeCfg : gradematchGradeTable.get(KING_GRADE);
    if (!row) return;
    view.loader_grade.url = gradePicture(row);
    view.txt_gradeName.text = row.name;
  }
  private onGoRegular(): void {
    ViewManager.showView(ModuleType.TranscendencyGame, PanelType.TranscendencyRegularGameView);
  }
}
