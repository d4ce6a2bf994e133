/*
 * Shows a hero's story as a book, where the current page number decides the text, the buttons and
 * the red dots. updateAll sorts the hero's rows and begins at the cover; turnTo sets the page and
 * starts the tweens, and endTurn lays the sheets flat, draws the page and has it read aloud.
 * Unlocking and claiming only send requests: the view is drawn again when HeroStoryInfoUpdate
 * reports the new state. Pages count from 1, so the row of a page is rows[page - 1], and page 0
 * has none.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { constTable } from '#core/tables/t_const';
import type { HeroRow } from '#core/tables/t_hero';
import { type HeroStoryRow, heroStoryTable } from '#core/tables/t_hero_story';
import type { GObject } from '#engine/interface/GObject';
import { Tween } from '#engine/stage/Tween';
import { GameProxy } from '#net/GameProxy';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { PhyleName } from '#rules/heroes/names';
import { ItemData } from '#rules/items/ItemData';
import type { Main, HeroStoryTurnComp as TurnFields } from '#ui/fields/HeroStory';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { BaseModule } from '#ui/views/BaseModule';
import { HeroVoice } from '#widgets/cells/HeroVoice';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

const TURN = 500;
/**
 * The pose of a sheet that has been turned away: narrow, slanted and transparent. A turn forward
 * ends in it, a turn back starts from it.
 */
const TURNED = { scaleX: 0.6, skewY: -50, alpha: 0 };
const FLAT = { scaleX: 1, skewY: 0, alpha: 1 };
/**
 * The values are used as indices of the controller c_show, so their order must match its pages.
 */
enum Place {
  Cover,
  Page,
  Turning,
}

/** The cover of the book, which can be turned. */
export class HeroStoryTurnComp extends BaseComponent<TurnFields> {
  override initOptUI(): void {
    this.loadBg('maskBg.png', 'maskBg', PackNameEnum.HeroStory);
  }
  show(hero: HeroRow): void {
    this.view.loader_hero.url = HeroUtil.getPictureUrl(hero.id);
    this.view.txt_name.text = hero.name;
    this.view.txt_type.text = Lang.get(PhyleName[hero.phyle] ?? '');
  }
}

/** A hero's story as a book: a cover, then pages that open with the hero's stars. */
export class HeroStoryModule extends BaseModule<Main> {
  /**
   * Set by updateAll together with rows, and only if the table has rows for the hero. Until then
   * it is undefined in spite of its type.
   */
  private hero!: HeroRow;
  /**
   * Sorted by storyNum. The cache is asked by page number and the text is taken by index, so the
   * two agree only while a hero's storyNum values run 1, 2, 3 without gaps.
   */
  private rows: readonly HeroStoryRow[] = [];
  /** 0 is the cover. */
  private page = 0;
  private readonly voice = new HeroVoice();

  constructor() {
    super(ModuleType.HeroStory, PackNameEnum.HeroStory);
  }
  override initOptUI(): void {
    const { view } = this;
    for (const loader of ['tween_bg', 'loader_bg']) this.loadBg('HeroStory.png', loader);
    view.baseItem.enableToolTip = false;
    view.btn_parse.onClick(this, () => this.unlock(1));
    view.btn_parsNext.onClick(this, () => this.unlock(this.page + 1));
    view.btn_open.onClick(this, () => this.turnTo(1));
    view.btn_next.onClick(this, () => this.turnTo(this.page + 1));
    view.btn_last.onClick(this, () => this.turnTo(this.page - 1));
    // On the cover the page is 0, so a claim made there is sent for page 1.
    const claim = (): void => GameProxy.heroStory.getHeroStoryReward(this.hero.id, this.page || 1);
    view.btn_get.onClick(this, claim);
    view.baseItem.onClick(this, claim);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroStoryInfoUpdate, this, () => {
      const { c_show } = this.view;
      // Has to be read before showPage, which sets the index to Cover or Page and would so break
      // off the look of a running turn.
      const isTurning = c_show.selectedIndex === Place.Turning;
      this.showPage();
      // the page to which the book is turning is read when it lies open
      if (isTurning) c_show.selectedIndex = Place.Turning;
      else this.readAloud();
    });
  }
  override updateAll({ hero }: { hero: HeroRow }): void {
    // whoever speaks on the home screen falls silent, even if no button has led here
    Dispatcher.event(LocalEventName.GButtomClick);
    // sort works in place, so it is given a copy and the array that the table returned keeps its
    // order.
    const rows = [...heroStoryTable.where({ heroId: hero.id })].sort((a, b) => a.storyNum - b.storyNum);
    if (!rows.length) return;
    this.hero = hero;
    this.rows = rows;
    this.page = 0;
    const { view } = this;
    view.txt_name.text = hero.name;
    view.txt_type.text = Lang.get(PhyleName[hero.phyle] ?? '');
    view.turnComp.show(hero);
    view.heroModel.heroId = hero.id;
    // Besides drawing the cover, this stops tweens that a turn of the previous hero may have left
    // running.
    this.endTurn();
  }

  /**
   * Draws everything from page, rows and the cache, so it can be called again whenever one of them
   * changes. With 5 rows, page 2 open and page 3 unlocked, btn_last and btn_next are visible and
   * btn_parsNext is not; the dot of btn_last stands for page 1, that of btn_next for pages 3 to 5.
   * On page 5 neither button for going on is visible.
   */
  private showPage(): void {
    const { view, hero, page, rows } = this;
    const story = Cache.heroStory;
    const isRed = (from: number, to: number): boolean =>
      rows.some(({ storyNum }) => storyNum >= from && storyNum <= to && story.isRed(hero.id, storyNum));
    const isCover = page === 0;
    const isNextOpen = story.isUnlock(hero.id, page + 1);
    const isLast = page >= rows.length;
    // isCanGetReward is also 1 for a page that is still locked but for which the stars suffice.
    // Asking isUnlock first leaves only pages that are open and whose reward is unclaimed.
    const isDue = story.isUnlock(hero.id, page) && story.isCanGetReward(hero.id, page) === 1;
    const reward = constTable.get('HeroStoryAwardValue')!;
    view.c_show.selectedIndex = isCover ? Place.Cover : Place.Page;
    view.txt_content.text = rows[page - 1]?.text ?? '';
    view.itemSp.visible = isDue;
    view.baseItem.itemData = new ItemData(reward.value2, reward.value);
    view.btn_open.visible = isCover && isNextOpen;
    view.btn_parse.visible = isCover && !isNextOpen;
    view.btn_last.visible = !isCover;
    view.btn_next.visible = !isCover && !isLast && isNextOpen;
    view.btn_parsNext.visible = !isCover && !isLast && !isNextOpen;
    RedTipUtil.setCompRedTip(view.btn_parse, isRed(1, 1));
    RedTipUtil.setCompRedTip(view.btn_open, isRed(1, rows.length));
    RedTipUtil.setCompRedTip(view.btn_parsNext, isRed(page + 1, page + 1));
    RedTipUtil.setCompRedTip(view.baseItem, isDue);
    RedTipUtil.setCompRedTip(view.btn_last, isRed(1, page - 1));
    RedTipUtil.setCompRedTip(view.btn_next, isRed(page + 1, rows.length));
  }
  /**
   * Asks the server to open a page if isRed holds for it; otherwise a notice names the stars that
   * are needed. A number past the last page has no row and does nothing.
   */
  private unlock(page: number): void {
    const row = this.rows[page - 1];
    if (!row) return;
    if (!Cache.heroStory.isRed(this.hero.id, page)) notices.roll(Lang.get('英雄达到{0}星可解锁', row.needStar));
    else {
      const { hero } = this;
      // the cover opens the first page by itself; from then on the player turns the pages
      const done = (): void => {
        // The answer may come after updateAll has put another hero into the book. Comparing with
        // the hero of the request keeps that hero's cover from turning.
        if (page === 1 && hero === this.hero) this.turnTo(1);
      };
      GameProxy.heroStory.parseHeroStory(hero.id, page, done);
    }
  }

  /** Turns to a page; the cover is animated when it is opened or closed. */
  private turnTo(page: number): void {
    // while the cover comes back, the button that has called it is still there
    if (page < 0) return;
    const { view } = this;
    // Compares with the page that is being left, so this and hasCover must be worked out before
    // this.page is overwritten. From 0 to 1 and from 1 to 0 the cover moves too; from 1 to 2 or
    // from 3 to 2 only tween_bg does.
    const isForward = page > this.page;
    // on the way back the cover also comes along to the first page
    const hasCover = isForward ? this.page === 0 : page <= 1;
    const sheets: GObject[] = [view.tween_bg, ...(hasCover ? [view.turnComp] : [])];
    // The new page counts from the start of the turn, so a press during the turn reckons from the
    // target and not from the page that is still visible.
    this.page = page;
    // a sheet that leaves uncovers the next page; one that comes back covers the page that was read
    if (isForward) this.showPage();
    // Must follow showPage, which sets the same index.
    view.c_show.selectedIndex = Place.Turning;
    view.tween_bg.visible = true;
    view.turnComp.visible = hasCover;
    sheets.forEach((sheet, i) => {
      Object.assign(sheet, isForward ? FLAT : TURNED);
      // All sheets take equally long, so only the first one, tween_bg, reports the end; otherwise
      // endTurn would run twice when the cover moves as well.
      const done = i ? undefined : (): void => this.endTurn();
      Tween.to(sheet, isForward ? TURNED : FLAT, TURN, 'linear', done);
    });
  }
  private endTurn(): void {
    const { tween_bg, turnComp } = this.view;
    tween_bg.visible = false;
    turnComp.visible = true;
    for (const sheet of [tween_bg, turnComp] as GObject[]) {
      // Cleared before the pose is set, because a tween that still runs would move the sheet away
      // from it again.
      Tween.clearAll(sheet);
      Object.assign(sheet, FLAT);
    }
    // A turn can end after the screen was hidden; a story page is then neither drawn nor read.
    // Page 0 passes regardless of isShow, so the cover that updateAll asks for gets drawn.
    if (!this.isShow && this.page) return;
    this.showPage();
    this.readAloud();
  }
  private readAloud(): void {
    this.voice.say(this.rows[this.page - 1]?.voice);
  }
  override onHide(): void {
    this.voice.stopVoice();
    this.view.heroModel.destroy();
    super.onHide();
  }
}
