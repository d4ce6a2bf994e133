/*
 * Holds the three advice tabs that need no server data: item categories, recommended line-ups and
 * common questions. Each tab fills its list from a config table in updateAll and then starts the
 * list's show animation. A button in a row opens the matching window and hands it the category or
 * the whole row, so the window doesn't have to ask the tab for anything.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { type ArrangeReferralRow, arrangeReferralTable } from '#core/tables/t_arrange_referral';
import { type CommonQuestionRow, commonQuestionTable } from '#core/tables/t_common_question';
import type { HeroRow } from '#core/tables/t_hero';
import { type SourceGetRow, sourceGetTable } from '#core/tables/t_source_get';
import type {
  GetAssertView as AssertFields,
  GetAssertItem as CategoryFields,
  CommonProblemView as ProblemFields,
  ProblemItem as QuestionFields,
  RecommendSquadView as RecommendFields,
  RecommendItem as SquadFields,
} from '#ui/fields/Strengthen';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { ViewFromData } from '#ui/views/ViewFromData';
import { StrengthenUtil } from '../StrengthenUtil';

export class GetAssertItem extends ListRenderer<SourceGetRow, CategoryFields> {
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, () => {
      // Only the category number is handed over; GetAssertWindow looks up the sources that belong
      // to it. The row is read at the press, so the button follows whatever row the item holds
      // then.
      const { category } = this.getData()!;
      ViewManager.showView(ModuleType.Strengthen, PanelType.GetAssertWindow, { category });
    });
  }
  override setData(row: SourceGetRow): void {
    super.setData(row);
    this.view.txt_title.text = row.categoryTitle;
    this.view.txt_desc.text = row.categoryDesc;
    // Rows of category 4 take their picture from the hero icons, the others from the general
    // icons.
    this.view.loader_icon.url = StrengthenUtil.iconOf(row);
  }
}
/** Kinds of items, and where to get them. */
export class GetAssertView extends BaseTabView<AssertFields> {
  override initOptUI(): void {
    this.view.list_categories.animateType = ListAnimation.FadeIn;
  }
  override updateAll(): void {
    // One table holds both the categories and their sources. Rows with isCategory 1 become entries
    // here, and GetAssertWindow lists the rows where it is 0 or unset. A row of category 4 marked
    // 1 is thus the entry that leads to the unmarked rows of category 4.
    this.view.list_categories.data = sourceGetTable.all().filter(({ isCategory }) => isCategory === 1);
    this.view.list_categories.doAnimateShow();
  }
}

export class RecommendItem extends ListRenderer<ArrangeReferralRow, SquadFields> {
  override initOptUI(): void {
    const { btn_desc, list_squad } = this.view;
    btn_desc.onClick(this, () =>
      ViewManager.showView(ModuleType.Strengthen, PanelType.SquadWindow, { row: this.getData()! }),
    );
    list_squad.on('clickItem', this, () => {
      // Carries the clicked hero along with this module and tab, so the illustration screen is
      // told both what to show and where the player came from.
      const from = new ViewFromData(
        list_squad.selectedData as HeroRow,
        ModuleType.Strengthen,
        PanelType.RecommendSquadView,
      );
      ViewManager.showView(ModuleType.HeroIllustration, null, from);
    });
  }
  override setData(row: ArrangeReferralRow): void {
    super.setData(row);
    this.view.txt_name.text = row.name;
    // The list holds hero table rows, not the player's roles, which is why the click handler above
    // casts its selection to HeroRow. SquadItem leaves the level blank for such rows.
    this.view.list_squad.data = StrengthenUtil.heroesOf(row);
  }
}
/** Recommended line-ups. */
export class RecommendSquadView extends BaseTabView<RecommendFields> {
  override initOptUI(): void {
    this.view.list_recommend.animateType = ListAnimation.FadeIn;
  }
  override updateAll(): void {
    // matchSortArange sorts in place, so it gets a copy; otherwise the array returned by all()
    // would be reordered. Line-ups with more owned heroes come first, and copies count: two copies
    // of one hero outweigh a single copy of another. Line-ups with equal counts keep their table
    // order.
    this.view.list_recommend.data = StrengthenUtil.matchSortArange([...arrangeReferralTable.all()]);
    this.view.list_recommend.doAnimateShow();
  }
}

export class ProblemItem extends ListRenderer<CommonQuestionRow, QuestionFields> {
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, () =>
      ViewManager.showView(ModuleType.Strengthen, PanelType.QuestionWindow, { row: this.getData()! }),
    );
  }
  override setData(row: CommonQuestionRow): void {
    super.setData(row);
    this.view.txt_problem.text = row.question;
  }
}
export class CommonProblemView extends BaseTabView<ProblemFields> {
  override initOptUI(): void {
    this.view.list_problem.animateType = ListAnimation.FadeIn;
  }
  override updateAll(): void {
    // Questions stay in table order. Nothing here changes the array, so it is passed on without a
    // copy.
    this.view.list_problem.data = commonQuestionTable.all();
    this.view.list_problem.doAnimateShow();
  }
}
