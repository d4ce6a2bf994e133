/*
 * Announces bonds in a window that sets itself to close. Opened with a BondNews, it shows that
 * bond; opened with ids, it shows the first row found and keeps the others. Hiding the window then
 * opens it again with the ids that are left, until none remain. With rows 3 and 7, it shows 3, and
 * 500 milliseconds after hiding it opens with [7].
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { HeroRow } from '#core/tables/t_hero';
import { heroRelationTable } from '#core/tables/t_hero_relation';
import { Color } from '#core/values/Color';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import type { HeroRelationUnLockWindow as Fields } from '#ui/fields/HeroRelation';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { type BondNews, heroesOf } from '../HeroRelationCache';
import { effectsOf } from './relationRows';
import { HeroRelationAvatarItem } from './storyViews';

const BETWEEN = 500;

export class HeroRelationUnLockItem extends HeroRelationAvatarItem {}

/** Announces a new bond, or the bonds of a line-up one after another. */
export class HeroRelationUnLockWindow extends BaseWindow<Fields> {
  private waiting: number[] = [];
  /** Whether the player has just activated the bond; others are those of a line-up. */
  private isOwn = false;

  constructor() {
    super(PackNameEnum.HeroRelation, 'HeroRelationUnLockWindow');
    this.autoCloseSec = 5;
  }
  override initOptUI(): void {
    this.loadBg('unlock_bg.png', 'loader_bg');
    this.closeAnywhere();
    const list = this.view.list_relationHeroes;
    list.on('clickItem', this, (_item: unknown, event: PointerEvent2D) => {
      // the announcement stays, and the next one waits
      event.stopped = true;
      ViewManager.showView(ModuleType.HeroIllustration, null, { hero: list.selectedData as HeroRow });
    });
  }
  override updateAll(data: BondNews | number[]): void {
    this.isOwn = !Array.isArray(data);
    this.view.c_type.selectedIndex = this.isOwn ? 0 : 1;
    // The check is repeated because TypeScript narrows data by the check itself, not by isOwn.
    if (!Array.isArray(data)) {
      this.tell(data);
      return;
    }
    const [row, ...others] = heroRelationTable.pick(data);
    this.waiting = others.map(({ id }) => id);
    // Without a row there is nothing to tell, and waiting is empty too, so the chain ends here.
    if (!row) {
      this.close();
      return;
    }
    const [effect1 = '', effect2 = ''] = effectsOf(row, Color.Color_12);
    this.tell({ heros: heroesOf(row), effect1, effect2, needStar: row.needStar });
  }
  private tell({ heros, effect1, effect2, needStar }: BondNews): void {
    const { list_relationHeroes: list, txt_firstEffect, txt_secondEffect } = this.view;
    txt_firstEffect.text = effect1;
    txt_secondEffect.text = effect2;
    // Set before the data, so that cells filled by the next assignment can already find the star.
    list.extData = needStar;
    list.data = heros;
  }
  override onHide(): void {
    super.onHide();
    // The end of a story announces whatever activeData holds; if it stayed, the next story viewed
    // would announce this bond again.
    if (this.isOwn) Cache.heroRelation.activeData = undefined;
    const { waiting } = this;
    // The ids are handed on once; the next opening receives them as data and fills this field
    // anew.
    this.waiting = [];
    if (waiting.length)
      timer.once(BETWEEN, this, () =>
        ViewManager.showView(ModuleType.HeroRelation, PanelType.HeroRelationUnLockWindow, waiting),
      );
  }
}
