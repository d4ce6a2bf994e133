/*
 * Draws the page of one chapter around cfg, the table row of the chosen section. Clicks on a
 * section or an arrow go through updateAll, which replaces that row, and refresh then draws
 * everything from it and from Cache.tianJie. Battles, sweeps and claims start here as well. Their
 * effect on progress is read back from the cache, so the page must be refreshed when the record
 * changes.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { CopyTianJieRow } from '#core/tables/t_copy_tian_jie';
import { copyTianJieStarTaskTable } from '#core/tables/t_copy_tian_jie_star_task';
import { type CopyTianJieTargetRow, copyTianJieTargetTable } from '#core/tables/t_copy_tian_jie_target';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { getSection, LAST_SECTION, STARS } from '#rules/copies/tianjie';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  TianJieSectionView as Fields,
  TianJieSectionItem as SectionFields,
  TianJieChapterTargetRewardItem as TargetFields,
  TianJieSectionTargetItem as TaskFields,
} from '#ui/fields/TianJie';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { UIProgressBarType } from '#widgets/bars/UIProgressBar';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/**
 * Page names by number of stars, from 0 to 3.
 */
const COUNTS = ['none', 'one', 'two', 'three'];

/**
 * One section on the chapter's page. Its getters read the cache at each call, so a click goes by
 * the progress of that moment; they need setData to have run.
 */
export class TianJieSectionItem extends ListRenderer<CopyTianJieRow, SectionFields> {
  get isEnable(): boolean {
    const { chapter, section } = this.getData()!;
    return Cache.tianJie.isSectionEnable(chapter, section);
  }
  get star(): number {
    const { chapter, section } = this.getData()!;
    return Cache.tianJie.getSectionStar(chapter, section);
  }
  set cSelected(isSelected: boolean) {
    this.view.c_select.selectedPage = isSelected ? 'selected' : 'notSelected';
  }
  override setData(row: CopyTianJieRow): void {
    // Must come first: star and isEnable below find the row through getData.
    super.setData(row);
    const { view } = this;
    view.c_star.selectedPage = COUNTS[this.star]!;
    view.c_lock.selectedPage = this.isEnable ? 'unlocked' : 'locked';
    view.c_boss.selectedPage = row.section === LAST_SECTION ? 'bossSection' : 'normal';
    view.txt_name.text = `${row.chapter}-${row.section}`;
  }
}

/** A condition for a star, and whether the player has met it. */
export class TianJieSectionTargetItem extends ListRenderer<string | number, TaskFields> {
  override setData(task: string | number, _index?: number, _length?: number, section?: CopyTianJieRow): void {
    super.setData(task);
    const id = Number(task);
    // The section comes from the list's extData; without it the condition counts as not met. Since
    // a task id is given, the result is 0 or 1 and not the number of stars.
    const isDone = section && Cache.tianJie.getSectionStar(section.chapter, section.section, id);
    this.view.txt_desc.text = copyTianJieStarTaskTable.get(id)?.text ?? '';
    this.view.c_star.selectedPage = isDone ? 'achieved' : 'notAchieved';
  }
}

/**
 * A reward for a number of stars in a chapter. A click claims it if it is due, and otherwise shows
 * what it holds.
 */
export class TianJieChapterTargetRewardItem extends ListRenderer<CopyTianJieTargetRow, TargetFields> {
  override initOptUI(): void {
    this.onClick(this, this.claim);
  }
  get isCanGet(): boolean {
    const { chapter, stars } = this.getData()!;
    // With a target of 18 stars, 18 are enough; once claimed, it can't be taken again.
    return Cache.tianJie.getChapterStar(chapter) >= stars && !Cache.tianJie.isGetStarReward(chapter, stars);
  }
  override setData(target: CopyTianJieTargetRow): void {
    super.setData(target);
    const isClaimed = Cache.tianJie.isGetStarReward(target.chapter, target.stars);
    this.view.txt_num.text = String(target.stars);
    this.view.c_geted.selectedPage = isClaimed ? 'claimed' : 'notClaimed';
    RedTipUtil.setCompRedTip(this, this.isCanGet);
  }
  private claim(): void {
    const { id, rewards } = this.getData()!;
    if (this.isCanGet) {
      // isGetStarReward only looks for the id among the keys, so the entry set here closes the
      // reward at once and a second click opens the list of items instead.
      GameProxy.tianJie.getStarReward(id, () => {
        // the new state may come later
        Object.assign(Cache.tianJie.tianJieData?.starTargetReward ?? {}, { [id]: true });
        this.refresh();
      });
    } else {
      // Reached both when stars are lacking and when the reward has already been claimed.
      const items = RewardUtil.parseConsumeToItemDatas(rewards);
      ViewManager.showView(ModuleType.TianJie, PanelType.TianJieChapterRewardWindow, items);
    }
  }
}

/** The ten sections of a chapter, the conditions of the chosen one, and the rewards for the chapter's stars. */
export class TianJieSectionView extends BaseComponent<Fields> {
  /**
   * Unset until the first updateAll; until then refresh does nothing.
   */
  private cfg?: CopyTianJieRow;
  private items: TianJieSectionItem[] = [];

  override initOptUI(): void {
    this.loadBg('section_bg.jpg', 'loader_bg', PackNameEnum.TianJie);
    this.loadBg('girl.png', 'loader_girl', PackNameEnum.TianJie);
    const { progressBar, btn_prev, btn_next, btn_challenge, btn_sweep } = this.view;
    const [bar, ground] = ['bar', 'bar_bg'].map((name) => URLManager.getPkgResUrl(PackNameEnum.TianJie, name));
    progressBar.setStyle(bar!, ground!, progressBar.width, progressBar.height, 0, 0, UIProgressBarType.Mask);
    // The items are named item_1 to item_10, so index 0 holds section 1.
    this.items = Array.from({ length: LAST_SECTION }, (_, i) => this.getChild<TianJieSectionItem>(`item_${i + 1}`)!);
    // Locked sections ignore the click. The row comes from the item, which refresh has filled with
    // the chapter on show.
    for (const item of this.items) item.onClick(this, () => item.isEnable && this.updateAll(item.getData()!));
    btn_prev.onClick(this, () => this.turn(-1));
    btn_next.onClick(this, () => this.turn(1));
    btn_challenge.onClick(this, this.challenge);
    btn_sweep.onClick(this, this.sweep);
  }
  updateAll(row: CopyTianJieRow): void {
    this.cfg = row;
    this.refresh();
  }
  refresh(): void {
    // Everything below needs a chosen section.
    if (!this.cfg) return;
    const { chapter, section, combat, rewards } = this.cfg;
    const { tianJie } = Cache;
    const { view } = this;
    view.btn_prev.visible = chapter > 1;
    // The arrow leads no further than the chapter the player has reached: in chapter 3, it shows
    // on pages 1 and 2 only.
    view.btn_next.visible = chapter < tianJie.chapter;
    for (const [i, item] of this.items.entries()) {
      // Filled again each time, since another chapter or a new record changes names, stars and
      // locks.
      item.setData(getSection(chapter, i + 1)!);
      item.cSelected = i + 1 === section;
    }
    view.txt_chapter.text = Lang.get('第{0}章', StringUtil.getChineseNum(chapter));
    view.txt_section.text = Lang.get('第{0}关', section);
    view.txt_fight.text = String(combat);
    const stars = tianJie.getChapterStar(chapter);
    // The bar is full at 3 * 10 = 30 stars.
    view.progressBar.setValue(stars, STARS * LAST_SECTION);
    view.txt_star.text = `${stars}/${STARS * LAST_SECTION}`;
    view.list_target_reward.data = copyTianJieTargetTable.where({ chapter });
    // Set before the data, so that the rows know their section when they are filled; they need it
    // to look up whether a task is done.
    view.list_target.extData = this.cfg;
    view.list_target.data = this.cfg.starTasksList;
    view.list_item.data = RewardUtil.parseConsumeToItemDatas(rewards);
    // A sweep needs all three stars of the section; with two it isn't offered.
    view.c_sweep.selectedPage = tianJie.getSectionStar(chapter, section) === STARS ? 'yes' : 'no';
  }
  private turn(step: number): void {
    // Turning always lands on the first section: from 2-7, a step of 1 leads to 3-1. If the table
    // has no such chapter, the page stays.
    const first = getSection(this.cfg!.chapter + step, 1);
    if (first) this.updateAll(first);
  }

  /** Whether an attempt is left; if not, says so. */
  private hasEntry(): boolean {
    const { isHasLefttime } = Cache.tianJie;
    if (!isHasLefttime) notices.roll(Lang.get('挑战次数不足'));
    return isHasLefttime;
  }
  private challenge(): void {
    // Stops before anything is sent or raised; hasEntry has already told the player why.
    if (!this.hasEntry()) return;
    const { copyCfg } = Cache.tianJie;
    const { chapter, section, copyMonsterId } = this.cfg!;
    const place = { chapter, section };
    // The map belongs to the section's monsters; if none is found for them, that of the copy is
    // used.
    Cache.copy.enterCopy(copyCfg.id, CopyConfig.getMapId(copyMonsterId) ?? copyCfg.mapId, place);
    // Lets the module note the place, which it needs to open the right section after the battle.
    Dispatcher.raise(LocalEventName.TianJieChangedChallenge, place);
  }
  private sweep(): void {
    // Uses up no count here; the numbers on screen change when the cache does.
    if (this.hasEntry()) GameProxy.tianJie.sweep(this.cfg!.chapter, this.cfg!.section);
  }
}
