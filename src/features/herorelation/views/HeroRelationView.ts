/*
 * Lists bonds in two places: a tab with all of them, filtered by race, and a window with those of
 * one hero. Both take their rows from the cache's sorted method with a filter of their own, and
 * refresh after events about heroes or bonds. The tab fills its list again only if the order of
 * the rows has changed, and then reopens the story that was playing.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { heroTable } from '#core/tables/t_hero';
import type { HeroRelationRow } from '#core/tables/t_hero_relation';
import { timer } from '#engine/stage/Timer';
import type { HeroRelationView as Fields, HeroRelationWindow as WindowFields } from '#ui/fields/HeroRelation';
import { BaseTabView } from '#ui/views/BaseTabView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';
import { heroesOf } from '../HeroRelationCache';
import type { HeroRelationItem2 } from './relationRows';

/**
 * 0 stands for no filter: the rows getter lets every bond through for it.
 */
const PHYLES = [0, 1, 2, 3, 4, 5];
/** So many rows are seen without scrolling. */
const SEEN = 4;

/** All bonds, filtered by race. */
export class HeroRelationView extends BaseTabView<Fields> {
  override initOptUI(): void {
    const { phyleList, btn_help } = this.view;
    phyleList.setChangeHandler(this, this.updateRelations);
    btn_help.onClick(this, () => openHelp(ModuleType.Player, PanelType.PlayerHeroRelation));
  }
  override addListenerOnShow(): void {
    // a bond strengthens all heroes, and each may be told of by itself: the list is drawn once for all of them
    const soon = (): void => timer.callLater(this, this.refresh);
    this.addAutoLocalEvent(LocalEventName.PlayerHerosUpdated, this, soon);
    this.addAutoLocalEvent(LocalEventName.HeroRelationUpdated, this, soon);
  }
  override updateAll(): void {
    // The selection is reset first, because the rows depend on the selected race.
    this.view.phyleList.reset();
    this.updateRelations();
  }
  private refresh(): void {
    // The call was put off, so the view may have been hidden since.
    if (!this.isShow) return;
    const { list_relations: list } = this.view;
    // Rows are compared by identity and place. If they match, the cells are just redrawn, and the
    // list is neither filled nor scrolled again.
    if (this.rows.every((row, i) => row === list.data?.[i])) {
      this.updatePhyleRedTip();
      list.redraw();
      return;
    }
    // the bond whose story plays may stand elsewhere now
    const cells = (): HeroRelationItem2[] => list.children as HeroRelationItem2[];
    // The bond is remembered, not its cell, because another cell may show it after the refill.
    // Reopening starts the story from its first page.
    const told = cells()
      .find((cell) => cell.isOpen)
      ?.getData();
    this.updateRelations();
    if (told)
      cells()
        .find((cell) => cell.getData() === told)
        ?.showStory(true);
  }
  private updatePhyleRedTip(): void {
    for (const phyle of PHYLES) this.view.phyleList.setCompRedTip(phyle, Cache.heroRelation.checkPhyleRedTip(phyle));
  }
  private get rows(): HeroRelationRow[] {
    const phyle = this.view.phyleList.selectedValue;
    // One hero of the race is enough, so a bond can appear under several races.
    return Cache.heroRelation.sorted((row) => !phyle || heroesOf(row).some((hero) => hero.phyle === phyle));
  }
  private updateRelations(): void {
    const { rows } = this;
    const { list_relations: list } = this.view;
    // The first bond that can be unlocked is scrolled into view. If there is none, findIndex gives
    // -1, which Math.max turns into 0, the top of the list.
    const due = rows.findIndex(({ id }) => Cache.heroRelation.isCanUnLock(id));
    this.updatePhyleRedTip();
    list.data = rows;
    if (rows.length > SEEN) list.scrollToView(Math.max(0, due));
  }
}

/** The bonds of one hero. */
export class HeroRelationWindow extends BaseWindow<WindowFields> {
  /**
   * Kept so that refresh can run updateAll again for the same hero.
   */
  private heroId = 0;

  constructor() {
    super(PackNameEnum.HeroRelation, 'HeroRelationWindow');
  }
  override addListenerOnShow(): void {
    const soon = (): void => timer.callLater(this, this.refresh);
    this.addAutoLocalEvent(LocalEventName.PlayerHerosUpdated, this, soon);
    this.addAutoLocalEvent(LocalEventName.HeroRelationUpdated, this, soon);
  }
  private refresh(): void {
    if (this.isShow) this.updateAll(this.heroId);
  }
  override updateAll(heroId: number): void {
    this.heroId = heroId;
    this.title = (heroTable.get(heroId)?.name ?? '') + Lang.get('--羁绊');
    const rows = Cache.heroRelation.sorted((row) => heroesOf(row).some(({ id }) => id === heroId));
    this.view.list_heroRelations.data = rows;
    // An empty list has no row 0 to scroll to.
    if (rows.length) this.view.list_heroRelations.scrollToView(0);
  }
}
