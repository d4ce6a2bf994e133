/*
 * Runs a bond's story as a small state machine over table rows. Showing a page fills a queue with
 * its lines, and each step takes one line off and draws it. A chat line schedules the next step by
 * timer, a choice waits for an answer, and other lines wait for a page turn. The chosen branch
 * filters the later pages and decides which one is last. A step may be pending at any moment, so
 * the owner must call stop when the story is hidden.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { HeroRelationRow } from '#core/tables/t_hero_relation';
import { type HeroRelationStoryRow, heroRelationStoryTable } from '#core/tables/t_hero_relation_story';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import type { HeroRelationStoryPanel } from '#ui/fields/HeroRelation';

export interface StoryData {
  cfg: HeroRelationRow;
}
export interface Message {
  /** 1 for the hero who tells the story; other numbers for other speakers. */
  type: number;
  heroId: number;
  content: string;
}
enum Kind {
  Text = 1,
  Scene,
  Chat,
  Choice,
}
/** The page of the panel for each kind of line. */
const PAGES: Record<number, string> = {
  [Kind.Text]: 'narration',
  [Kind.Scene]: 'narrationOver',
  [Kind.Chat]: 'chatMessage',
  [Kind.Choice]: 'choicePrompt',
};
const NEXT_MESSAGE = 2000;
const AFTER_CHOICE = 200;
const CLOSE_AFTER = 5;
/**
 * The flag that a second choice row needs to count as the second option.
 */
const SECOND = 2;

/** Plays a bond's story line by line, in any view that shows it. */
export class StoryPlayer {
  private rows: HeroRelationStoryRow[] = [];
  /**
   * Lines of the current page that are still to be shown.
   */
  private queue: HeroRelationStoryRow[] = [];
  private current?: HeroRelationStoryRow;
  private options: HeroRelationStoryRow[] = [];
  private page = 1;
  /** The branch that was chosen last; after the choice only its lines are shown. */
  private branch = 0;
  private isChosen = false;
  /** The hero who tells the story. */
  private mainHeroId?: number;

  constructor(
    private readonly view: Omit<HeroRelationStoryPanel, never>,
    close: () => void,
  ) {
    view.btn_prev.onClick(this, () => this.doPage(-1));
    view.btn_next.onClick(this, () => this.doPage(1));
    view.checkBox_1.onClick(this, () => this.choose(0));
    view.checkBox_2.onClick(this, () => this.choose(1));
    view.timerBtn.isYellow = true;
    view.timerBtn.onClick(this, close);
  }
  updateByStoryId(storyId?: number): void {
    const rows = heroRelationStoryTable.where({ storyId });
    if (!rows.length) return;
    // Copied first, since sort works in place and would reorder the array that the table returned.
    // The sort is stable, so lines of one page keep their table order, on which the queue and the
    // options depend.
    this.rows = [...rows].sort((a, b) => a.page - b.page);
    this.mainHeroId = undefined;
    this.branch = 0;
    this.show(1);
  }
  stop(): void {
    timer.clear(this, this.doNextStep);
  }

  /**
   * The last page that can be reached with the present branch. With common pages 1 to 3, page 4 in
   * branch 1 and pages 4 and 5 in branch 2, it is 3 before the choice, 4 after choosing branch 1
   * and 5 after branch 2.
   */
  private get lastPage(): number {
    const mine = this.rows.filter(({ branch }) => branch === this.branch || !branch);
    return Math.max(1, ...mine.map(({ page }) => page));
  }
  private show(page: number): void {
    this.page = page;
    this.view.list_msg.data = [];
    // lines before the choice are always shown, lines of a branch only after it was chosen
    const isAsked = this.rows.some((row) => row.page === page && row.type === Kind.Choice);
    // Showing the page of a choice forgets the earlier answer, so the player can choose again
    // after turning back. The queue then holds the lines of all branches, and choose drops those
    // that don't belong.
    if (isAsked) this.branch = 0;
    this.queue = this.rows.filter((row) => row.page === page && (isAsked || !row.branch || row.branch === this.branch));
    this.doNextStep();
  }
  private doNextStep(): void {
    // A page turn can come while a chat line is still due. Without this, the old timer would push
    // the new page on too early.
    timer.clear(this, this.doNextStep);
    this.current = this.queue.shift();
    if (this.current) this.updateCurrent(this.current);
    const { view, current, page } = this;
    const isLast = page >= this.lastPage;
    view.btn_prev.visible = page > 1;
    view.btn_next.visible = !isLast;
    // Text and scene lines schedule nothing and count as read at once; chat lines do so when the
    // queue is empty.
    const isRead = current?.type === Kind.Text || current?.type === Kind.Scene || !this.queue.length;
    // While a choice is open the branch is 0, so its page can look like the last one although
    // pages of a branch follow. A choice therefore doesn't count as the end.
    const isOver = current?.type !== Kind.Choice && isRead && isLast;
    if (isOver) view.timerBtn.start(CLOSE_AFTER);
    view.timerBtn.visible = isOver;
  }
  private updateCurrent(row: HeroRelationStoryRow): void {
    const { view } = this;
    view.c_type.selectedPage = PAGES[row.type] ?? '';
    if (row.type === Kind.Scene) view.loader_bg.url = URLManager.getImgUrl('bg1.jpg', PackNameEnum.HeroRelation);
    if (row.type === Kind.Choice) this.ask(row);
    else if (row.type !== Kind.Chat) view.txt_content.text = row.text;
    else {
      // Looked up at the first chat line and then kept for the whole story. If no line of that
      // page has flag 1, it stays undefined, the message gets type 0, and the next chat line
      // searches again.
      this.mainHeroId ??= this.rows.find(({ page, flag }) => page === row.page && flag === 1)?.speaker;
      const message: Message = {
        type: Number(row.speaker === this.mainHeroId),
        heroId: row.speaker,
        content: row.text,
      };
      view.list_msg.pushItem(message);
      this.showNewest();
      timer.once(NEXT_MESSAGE, this, this.doNextStep);
    }
  }
  private showNewest(): void {
    const { list_msg } = this.view;
    list_msg.scrollToView(list_msg.numItems - 1, true);
  }
  private ask(prompt: HeroRelationStoryRow): void {
    const { view } = this;
    const isOption = ({ type, flag }: HeroRelationStoryRow, i: number): boolean =>
      type === Kind.Choice && (i === 0 || flag === SECOND);
    // The prompt has already left the queue, so its options are the next two rows at most. From
    // [choice, choice with flag 2, chat] both choices are taken and [chat] stays queued; if the
    // second choice has another flag, only the first is taken.
    this.options = this.queue.slice(0, 2).filter(isOption);
    this.queue = this.queue.slice(this.options.length);
    this.isChosen = false;
    view.txt_content.text = prompt.text;
    view.c_select.selectedIndex = 0;
    // the answers take some of the list's height
    this.showNewest();
    [view.checkBox_1, view.checkBox_2].forEach((box, i) => {
      const option = this.options[i];
      box.visible = !!option;
      box.selected = false;
      box.touchable = true;
      box.img_new.visible = false;
      if (!option) return;
      box.title = option.text;
      GameProxy.heroRelation.isClickStory(option.optionId, (isKnown) => {
        // the player may have turned to another choice
        if (this.options[i] === option) box.img_new.visible = !isKnown;
      });
    });
  }
  private choose(place: number): void {
    const option = this.options[place];
    // A missing option or a second press does nothing, so one prompt sends at most one answer.
    if (!option || this.isChosen) return;
    this.isChosen = true;
    const { view } = this;
    [view.checkBox_1, view.checkBox_2].forEach((box, i) => {
      box.touchable = false;
      box.selected = i === place;
    });
    // 0 means that nothing is chosen yet, so the first option is 1 and the second is 2.
    view.c_select.selectedIndex = place + 1;
    this.branch = option.branch;
    // Keeps the lines of the chosen branch on this page. Later pages take lines without a branch
    // as well.
    this.queue = this.queue.filter(({ branch }) => branch === option.branch);
    GameProxy.heroRelation.clickStory(option.optionId);
    // Leaves the marked answer on view for a moment before the next line replaces it.
    timer.once(AFTER_CHOICE, this, this.doNextStep);
  }
  /**
   * Forward is refused while a choice is open, but turning back is allowed. The target is held
   * between 1 and the last page, so going back from page 1 shows page 1 again.
   */
  private doPage(by: number): void {
    if (by > 0 && this.current?.type === Kind.Choice && !this.isChosen) notices.roll(Lang.get('请先作出选择'));
    else this.show(Math.max(1, Math.min(this.lastPage, this.page + by)));
  }
}
