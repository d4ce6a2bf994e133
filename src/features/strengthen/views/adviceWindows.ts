/*
 * Holds the windows that the advice tabs open: the sources of an item category, the details of a
 * line-up and the answer to a question. Each takes its data through updateAll and keeps to what it
 * was given, except that the source window looks up its rows by category. From there the player
 * can go on to the screen where an item is found, or from a line-up to a hero's illustration.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { ArrangeReferralRow } from '#core/tables/t_arrange_referral';
import type { CommonQuestionRow } from '#core/tables/t_common_question';
import type { HeroRow } from '#core/tables/t_hero';
import { type SourceGetRow, sourceGetTable } from '#core/tables/t_source_get';
import type {
  AssertWindowItem as ItemFields,
  QuestionWindow as QuestionFields,
  GetAssertWindow as SourceFields,
  SquadWindow as SquadFields,
} from '#ui/fields/Strengthen';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { ViewFromData } from '#ui/views/ViewFromData';
import { StrengthenUtil } from '../StrengthenUtil';

/**
 * The target value that is handled by an event instead of by opening a module.
 */
const IDLE_BATTLE = 'Handup';

/** A screen on which an item can be got. */
export class AssertWindowItem extends ListRenderer<SourceGetRow, ItemFields> {
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, () => {
      const { target } = this.getData()!;
      // The table stores the module as a name, so target has to be spelled exactly like a
      // ModuleType key. For the idle battle the result of this lookup isn't used.
      const module = ModuleType[target as keyof typeof ModuleType];
      if (target !== IDLE_BATTLE) ModuleUtil.goTo(module);
      else {
        // Hides this window before the event is sent. The other branch leaves that to goTo and
        // doesn't hide it here.
        ViewManager.hideView(ModuleType.Strengthen, PanelType.GetAssertWindow);
        Dispatcher.event(LocalEventName.EnterHandUp);
      }
    });
  }
  override setData(row: SourceGetRow): void {
    super.setData(row);
    this.view.txt_title.text = row.sourceTitle;
    this.view.txt_desc.text = row.sourceDesc;
    this.view.loader_icon.url = StrengthenUtil.iconOf(row);
  }
}
export class GetAssertWindow extends BaseWindow<SourceFields> {
  constructor() {
    super(PackNameEnum.Strengthen, 'GetAssertWindow');
  }
  override initOptUI(): void {
    this.view.list_getAssert.animateType = ListAnimation.FadeIn;
  }
  override updateAll({ category }: { category: number }): void {
    // The category's own heading row has the same category number as its sources, so it is
    // filtered out. For category 4 this leaves the rows of category 4 whose isCategory is 0 or
    // unset.
    const rows = sourceGetTable.where({ category }).filter(({ isCategory }) => !isCategory);
    this.view.list_getAssert.data = rows;
    this.view.list_getAssert.doAnimateShow();
  }
}

/** Explains how to use a line-up. */
export class SquadWindow extends BaseWindow<SquadFields> {
  /**
   * Kept for the click handler, which is set up once but needs the current line-up. updateAll
   * assigns it before it fills the list, so it is set by the time a hero can be clicked.
   */
  private row!: ArrangeReferralRow;

  constructor() {
    super(PackNameEnum.Strengthen, 'SquadWindow');
  }
  override initOptUI(): void {
    const { list_squad } = this.view;
    list_squad.on('clickItem', this, () => {
      const { SquadWindow: panel } = PanelType;
      const hero = list_squad.selectedData as HeroRow;
      // Besides the hero and the panel, this carries the row in the same shape that updateAll
      // takes, because the window can't be filled again without it. It is built before the window
      // closes.
      const from = new ViewFromData(hero, ModuleType.Strengthen, panel, { row: this.row });
      this.close();
      ViewManager.showView(ModuleType.HeroIllustration, null, from);
    });
  }
  override updateAll({ row }: { row: ArrangeReferralRow }): void {
    this.row = row;
    const { txt_name, txt_heroNames, txt_desc, list_squad } = this.view;
    txt_name.text = row.name;
    txt_heroNames.text = row.heroNames;
    txt_desc.text = row.desc;
    list_squad.data = StrengthenUtil.heroesOf(row);
  }
}

export class QuestionWindow extends BaseWindow<QuestionFields> {
  constructor() {
    super(PackNameEnum.Strengthen, 'QuestionWindow');
  }
  override updateAll({ row }: { row: CommonQuestionRow }): void {
    // The question becomes the window's title, so the view itself only has to show the answer.
    this.title = row.question;
    this.view.txt_desc.text = row.answer;
  }
}
