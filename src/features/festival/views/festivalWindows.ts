/*
 * Two festival windows: one sends the server the hero the player picks from the summon pool, the
 * other announces the festival and leads to its summon. The picker keeps its choice as a hero row
 * and not as a list cell, so refilling the list for another filter doesn't lose it. On confirming,
 * that row is matched against the pool's candidates again, because the request needs the entry and
 * not the hero's id.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { HeroRow } from '#core/tables/t_hero';
import { themeHeroTable } from '#core/tables/t_theme_hero';
import { GameProxy } from '#net/GameProxy';
import { heroOfEntry } from '#rules/summon/magic';
import type { FestivalChooseWindow as ChooseFields, FestivalPropagateWindow as Fields } from '#ui/fields/Festival';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { HeroItem1 } from '#widgets/cells/HeroItem';
import { HeroShowItem } from '#widgets/cells/HeroShowItem';

/** The heroes of the pool; the player chooses one of them. */
export class FestivalChooseWindow extends BaseWindow<ChooseFields> {
  private chosen?: HeroRow;

  constructor() {
    super(PackNameEnum.Festival, 'FestivalChooseWindow');
  }
  override initOptUI(): void {
    const { phyleList, list_candidateHeroes: list, btn_ok } = this.view;
    phyleList.setChangeHandler(this, this.fillList);
    list.on('clickItem', this, (item: HeroItem1) => {
      this.chosen = item.hero;
      this.mark(item);
    });
    btn_ok.onClick(this, this.choose);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, this.showAll);
  }
  override updateAll(): void {
    // A full update forgets the choice. A mission update goes straight to showAll, which clears
    // the marks in the list but leaves the choice as it was.
    this.chosen = undefined;
    this.showAll();
  }
  private showAll(): void {
    this.view.phyleList.reset();
    this.fillList();
  }
  private get entries(): readonly number[] {
    // Without a pool the list is empty, and confirming ends in the notice.
    return Cache.festival.summonPool?.candidatesList ?? [];
  }
  private fillList(): void {
    const { phyleList, list_candidateHeroes: list } = this.view;
    const phyle = phyleList.selectedValue;
    const heroes = this.entries.map(heroOfEntry);
    // Entries without a hero are dropped. A phyle of 0 or undefined lets all heroes through.
    list.data = heroes.filter((hero) => hero && (!phyle || hero.phyle === phyle));
    // Called without a cell, mark deselects each one, so no cell keeps its mark for a hero it no
    // longer shows.
    this.mark();
  }
  private mark(chosen?: HeroItem1): void {
    for (const item of this.view.list_candidateHeroes.children as HeroItem1[]) item.select = item === chosen;
  }
  /** Confirms the hero who was chosen last, even if the filter has changed since. */
  private choose(): void {
    // If two entries give the same hero, the first one is sent. Without a choice no entry matches.
    const entry = this.entries.find((id) => this.chosen && heroOfEntry(id)?.id === this.chosen.id);
    if (!entry) {
      notices.roll(Lang.get('请选择心愿英雄'));
      return;
    }
    // The window closes without waiting for the answer.
    GameProxy.festival.async_setUPHero(entry);
    this.onCloseHandler();
  }
}

export class FestivalHeroShowItem extends HeroShowItem {}

/**
 * The hero id shown if row 1 of the theme hero table is missing or names no hero.
 */
const NOBODY_SET = 10402;
/** Announces the festival with its hero, and has a button to the summon. */
export class FestivalPropagateWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Festival, 'FestivalPropagateWindow');
  }
  override initOptUI(): void {
    this.loadBg('FestivalPropagat_bg.png');
    this.loadBg('FestivalPropagat_hero.png', 'loader_festivalPropagatHero');
    this.loadBg('FestivalPropagat_bigTitle.png', 'loader_festivalPropagatBigTitle');
    this.loadBg('FestivalPropagat_littleTitle.png', 'loader_festivalPropagatLittleTitle');
    this.view.heroShowItem.heroId = themeHeroTable.get(1)?.heroId ?? NOBODY_SET;
    this.view.btn_go.onClick(this, () => ViewManager.showView(ModuleType.Festival, PanelType.FestivalEvocationWindow));
    this.closeAnywhere();
  }
}
