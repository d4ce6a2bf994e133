/*
 * Shows what a season match did to the player's standing: the gains or losses, the grade with its
 * progress, and a promotion if there was one. updateAll paints what the match record and the
 * cached player info can tell at once. Whether a promotion series is running has to be asked for,
 * so the promotion page is chosen later, in the callback of askPromotion.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { type GradematchGradeRow, gradematchGradeTable } from '#core/tables/t_gradematch_grade';
import type { GTextField } from '#engine/interface/GTextField';
import { GameProxy } from '#net/GameProxy';
import type { SCompleteGradeMatch } from '#protocol/copyresult';
import type { SGradeMatchDetailInfo } from '#protocol/gradematch';
import { ItemData } from '#rules/items/ItemData';
import { KING_MATCH } from '#rules/ranks/gradeMatch';
import type { TranscendencyFightResultWindow as Fields } from '#ui/fields/FightResult';
import { ListAnimation } from '#ui/parts/GList';
import type { GLoader } from '#ui/parts/GLoader';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { soundOutcome } from './FightResultWindow';

const GAINED = '#58e03d';
const LOST = '#cd272b';

/** A match of the season: what it did to the player's grade. */
export class TranscendencyFightResultWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.FightResult, 'TranscendencyFightResultWindow', ModuleType.FightResult);
    this.modalAlpha = 0.78;
  }
  override initOptUI(): void {
    const { btn_ok, btn_cancel, list_item } = this.view;
    list_item.animateType = ListAnimation.FadeIn;
    btn_ok.onClick(this, this.close);
    btn_cancel.onClick(this, () => {
      this.close();
      // If the game's view is still open, closing this window is enough. Otherwise it is shown
      // first and then again with the regular match panel.
      if (ViewManager.isShow(ModuleType.TranscendencyGame)) return;
      ViewManager.showView(ModuleType.TranscendencyGame);
      ViewManager.showView(ModuleType.TranscendencyGame, PanelType.RegularGameMatchWindow);
    });
  }
  /**
   * Read from the cache at each use, so the callback in askPromotion sees the grade as it is when
   * the reply arrives. It may be undefined.
   */
  private get player(): SGradeMatchDetailInfo | undefined {
    return Cache.transcendencyGame.playerInfo;
  }

  override updateAll(record: SCompleteGradeMatch): void {
    const { view, player } = this;
    const won = !record.failed;
    soundOutcome(won);
    this.loadBg(won ? 'sucBg.png' : 'failBg.png');
    this.loadBg(won ? 'suc.png' : 'fail.png', 'loader_result');
    view.c_isSuc.selectedPage = won ? 'won' : 'lost';
    view.txt_match.text = Lang.get(record.matchType === KING_MATCH ? '荣耀战场_王者赛' : '荣耀战场_常规赛');
    view.txt_addExp.text = String(record.experience);
    view.txt_addScore.text = String(record.integral);
    // The colour follows the outcome, not the numbers: a victory with 0 experience still shows a
    // green 0.
    view.txt_addExp.color = view.txt_addScore.color = won ? GAINED : LOST;
    if (player) view.txt_score.text = String(player.integral);
    view.list_item.data = Object.entries(record.rewards).map(([id, count]) => new ItemData(Number(id), count));
    view.list_item.doAnimateShow();
    // With || a grade of 0 falls back to 1, just as missing player info does; ?? would let the 0
    // through.
    this.showGrade(gradematchGradeTable.get(player?.grade || 1), view.loader_grade, view.txt_grade);
    this.showProgress();
    // Reset before asking, so no promotion is shown while the reply is pending, or if it rules one
    // out.
    view.c_up.selectedPage = 'noPromotion';
    this.askPromotion(won && !record.experience);
  }
  private showGrade(row: GradematchGradeRow | undefined, picture: GLoader, name: GTextField): void {
    // Without a row the picture of tier 1 is shown and the name stays blank.
    picture.url = URLManager.getImgUrl(`level${row?.tier ?? 1}.png`, PackNameEnum.TranscendencyGame);
    name.text = row?.name ?? '';
  }
  private showProgress(): void {
    const { bar_grade, txt_exp } = this.view;
    const { value, max, next } = Cache.transcendencyGame.progress;
    bar_grade.setValue(value, max, 0);
    // On the last grade there is no next one, so the number is left out while the bar is still
    // set.
    txt_exp.text = next ? String(value) : '';
  }
  /** A victory without points outside of a series means that the player was promoted. */
  private askPromotion(mayBePromoted: boolean): void {
    GameProxy.transcendencyGame.getPlayerGradeUpMatchInfo(({ isGradeUpMatch }) => {
      const { view } = this;
      if (isGradeUpMatch || !mayBePromoted) return;
      const grade = this.player?.grade || 1;
      // The old grade is taken to be one below the present one: 5 shows 4 and 5. At grade 1 the
      // lower bound keeps the lookup at 1, and both sides look alike.
      this.showGrade(gradematchGradeTable.get(Math.max(1, grade - 1)), view.loader_gradeOld, view.txt_gradeOld);
      this.showGrade(gradematchGradeTable.get(grade), view.loader_gradeNew, view.txt_gradeNew);
      view.c_up.selectedPage = 'justPromoted';
    });
  }
}
