/*
 * Shows the picture and text of one day's reward, and leads from a hero to the book of heroes. The
 * day given on opening picks the image files and is kept for a later press. It also travels along
 * to the book, so that the controller can open this window again on the same day.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { sevenDayLoginTable } from '#core/tables/t_seven_day_login';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { ItemConfig } from '#rules/items/ItemConfig';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { SevenDayLoginTipWindow as Fields } from '#ui/fields/SevenDayLogin';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { ViewFromData } from '#ui/views/ViewFromData';

/**
 * The days that use the page for heroes; on the others a press on the picture does nothing.
 */
const HERO_DAYS = [2, 8];

/** The next day's reward; a press on a hero opens the book of heroes. */
export class SevenDayLoginTipWindow extends BaseWindow<Fields> {
  private day = 0;

  constructor() {
    super(PackNameEnum.SevenDayLogin, 'SevenDayLoginTipWindow');
  }
  override initOptUI(): void {
    this.loadBg('tipBg.png');
    this.view.loader_content.on('click', this, this.onHero);
  }
  override updateAll(day: number): void {
    this.day = day;
    this.loadBg(`tip${day}.png`, 'loader_content');
    this.loadBg(`tipTxt${day}.png`, 'loader_txt');
    this.view.c_isHero.selectedPage = HERO_DAYS.includes(day) ? 'heroDay' : 'plain';
  }

  private onHero(): void {
    const { day } = this;
    const item = RewardUtil.parseConsumeToItemDatas(sevenDayLoginTable.get(day)?.rewards)[0];
    // A plain day, or one without an item or a hero, gives a falsy value, and the window stays
    // open.
    const hero = HERO_DAYS.includes(day) && item && HeroConfig.getById(ItemConfig.heroIdOf(item.id));
    if (!hero) return;
    this.close();
    ViewManager.hideView(ModuleType.SevenDayLogin);
    ViewManager.showView(
      ModuleType.HeroIllustration,
      null,
      new ViewFromData(hero, ModuleType.SevenDayLogin, null, { day }),
    );
  }
}
