/*
 * Switches one screen between the list of chapters and the page of a chapter's sections; the
 * controller c_type holds which of them is shown. The fields chapter and section remember the
 * place opened or fought last, and updateAll goes by them after a battle. The page is drawn by
 * TianJieSectionView, which is handed a table row. A new server record redraws only the part that
 * is shown.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { getSection } from '#rules/copies/tianjie';
import type { Main as Fields } from '#ui/fields/TianJie';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { TIANJIE_DATA } from '../TianJieCache';
import type { SectionPlace } from '../tianjie';
import type { TianJieSectionView } from './TianJieSectionView';

/** The list of chapters, and the ten sections of the open one. */
export class TianJieModule extends BaseModule<Fields> {
  /**
   * The place of the last battle lives in this object. A new instance would start at -1 and open
   * the next section to fight instead.
   */
  override readonly isKept = true;
  /** The chapter that was opened or fought last; -1 for none. */
  private chapter = -1;
  private section = -1;

  constructor() {
    super(ModuleType.TianJie, PackNameEnum.TianJie);
  }
  private get sections(): TianJieSectionView {
    return this.view.sectionScreen;
  }
  override initOptUI(): void {
    this.loadBg('tianjieBg.jpg');
    const { btn_add, btn_tujian, btn_shop, btn_pray, btn_rank } = this.view;
    btn_add.onClick(this, () => GameProxy.copy.buyCopyNum(Cache.tianJie.copyCfg, 1));
    btn_tujian.onClick(this, () => ViewManager.showView(ModuleType.Hero, PanelType.HeroGodEquipPicWindow));
    btn_shop.onClick(this, () => ViewManager.showView(ModuleType.Shop, PanelType.ShopGodEquipWindow));
    btn_pray.onClick(this, () => ViewManager.showView(ModuleType.TianJie, PanelType.TianJiePrayerWindow));
    btn_rank.onClick(this, () => ViewManager.showView(ModuleType.Rank, PanelType.RankTianJieWindow));
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.CopyDataUpdate, this, this.updateTimes);
    // The VIP level decides how many attempts can be bought, so the counts depend on it as well.
    this.addAutoNetEvent(NetEventName.PlayerVipUpdate, this, this.updateTimes);
    this.addAutoNetEvent(TIANJIE_DATA, this, this.refresh);
    this.addAutoLocalEvent(LocalEventName.TianJieOpenSectionView, this, this.openSectionView);
    this.addAutoLocalEvent(LocalEventName.TianJieChangedChallenge, this, this.openTianJieChangedChallenge);
  }
  /** After a battle the section's page opens again: that of the fought chapter, or the next one to fight. */
  override updateAll(data?: unknown): void {
    const { isBack } = (data ?? {}) as { isBack?: boolean };
    // A fight at 2-4 with the cache still in chapter 2 opens the cache's section, which is 2-5
    // once the record says so. A fight at 1-7 with the cache in chapter 2 opens 1-7 again.
    if (!isBack) this.showChapters();
    else if (this.chapter === Cache.tianJie.chapter) this.openSectionView();
    else this.openSectionView(this.chapter, this.section);
    this.updateTimes();
  }
  private showChapters(): void {
    this.view.c_type.selectedPage = 'chapters';
    this.view.list_chapter.data = Cache.tianJie.getChapterListData();
    this.scrollToCurrent();
  }
  private scrollToCurrent(): void {
    const { list_chapter } = this.view;
    // The highest pair comes first, so the index is counted from the end: with 5 pairs, chapter 5
    // is in pair 3 and gives index 2. The list must have its data before this runs.
    list_chapter.scrollToView(list_chapter.numItems - Math.ceil(Cache.tianJie.chapter / 2));
  }
  /**
   * A missing argument or -1 stands for the cache's own chapter or section.
   */
  private openSectionView(chapter = -1, section = -1): void {
    const { tianJie } = Cache;
    this.chapter = chapter === -1 ? tianJie.chapter : chapter;
    this.section = section === -1 ? tianJie.section : section;
    this.view.c_type.selectedPage = 'section';
    const row = getSection(this.chapter, this.section);
    // Without a table row the page keeps what it drew before.
    if (row) this.sections.updateAll(row);
  }
  /**
   * Only notes the place of the battle; the page that is shown doesn't change.
   */
  private openTianJieChangedChallenge({ chapter, section }: SectionPlace): void {
    Object.assign(this, { chapter, section });
  }
  /** Draws stars and rewards again. */
  private refresh(): void {
    // The section page keeps its chosen row, so a new record doesn't move the player elsewhere.
    if (this.view.c_type.selectedPage === 'section') this.sections.refresh();
    else this.view.list_chapter.data = Cache.tianJie.getChapterListData();
  }
  private updateTimes(): void {
    const { leftEnterNum, freeEnterNum, leftPayNum } = Cache.tianJie;
    this.view.txt_count.text = `${leftEnterNum}/${freeEnterNum}`;
    this.view.txt_buy.text = Lang.get('(剩余购买次数: {0})', HtmlUtil.color(leftPayNum, Color.Color_12));
  }
  protected override goBack(): void {
    // From a section, back leads to the chapters first; only from there does it leave the module.
    if (this.view.c_type.selectedPage === 'section') {
      this.showChapters();
      return;
    }
    super.goBack();
    ViewManager.showView(ModuleType.Home, PanelType.HomeExploreEntranceModule);
  }
}
