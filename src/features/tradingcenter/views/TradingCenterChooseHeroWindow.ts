/*
 * Lets the player pick a hero from a list that the opener supplies, and gives the pick back
 * through the opener's callback. Opening the window selects a race tab, and the tabs' change
 * handler then fills the list with the heroes of that race. A tap on a hero marks and remembers
 * it; the button checks that a pick was made where one is needed, closes the window and calls
 * back.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { HeroRow } from '#core/tables/t_hero';
import { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { isFixed } from '#rules/trading/tradeRules';
import type { TradingCenterChooseHeroWindow as Fields } from '#ui/fields/TradingCenter';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { HeroItem1 } from '#widgets/cells/HeroItem';

type Candidate = TPlayerRole | HeroRow;
export interface HeroChoice {
  callBack: (phyle: number, picked?: Candidate) => void;
  /** The slot's rule for the heroes to choose from. */
  limitRule: number;
  roleList: readonly Candidate[];
  /**
   * Without it the button also accepts a bare race, which reaches the callback with no hero.
   */
  isNeedChooseRole?: boolean;
}
const phyleOf = (each: Candidate): number =>
  (each instanceof TPlayerRole ? HeroConfig.getById(each.heroId)?.phyle : each.phyle) ?? 0;

/** Chooses a hero to offer, to ask for, or to give. */
export class TradingCenterChooseHeroWindow extends BaseWindow<Fields> {
  private asked!: HeroChoice;
  private picked?: Candidate;
  /** The race whose heroes are listed. */
  private lastPhyle?: number;

  constructor() {
    super(PackNameEnum.TradingCenter, 'TradingCenterChooseHeroWindow');
  }
  override initOptUI(): void {
    const { phyleIconList, list_role, btn_ok } = this.view;
    phyleIconList.setChangeHandler(this, this.updateRoles);
    list_role.on('clickItem', this, (item: HeroItem1) => {
      for (const each of list_role.children) (each as HeroItem1).select = each === item;
      this.picked = item.getData() as Candidate;
    });
    btn_ok.onClick(this, this.onBtnClick);
  }
  override updateAll(asked: HeroChoice): void {
    this.asked = asked;
    // Forgets the race of the last opening, so that the handler fills the list anew even if the
    // race is the same.
    this.lastPhyle = undefined;
    this.view.phyleIconList.selectedIndex = this.race;
  }
  /** The race that the slot demands; 0 for any. */
  private get race(): number {
    return isFixed(this.asked.limitRule) ? 0 : this.asked.limitRule;
  }
  private updateRoles(phyle: number): void {
    const { race } = this;
    // a certain hero is asked for
    if (phyle && isFixed(this.asked.limitRule)) return;
    if (race && phyle !== race) {
      notices.roll(Lang.get('不能选择其他种族的英雄'));
      this.view.phyleIconList.selectedIndex = race;
      return;
    }
    // whoever was chosen stays so when another race was refused
    if (phyle === this.lastPhyle) return;
    this.lastPhyle = phyle;
    // The pick may not be in the new list, so it is dropped with the old one.
    this.picked = undefined;
    this.view.list_role.data = this.asked.roleList.filter((each) => !phyle || phyleOf(each) === phyle);
  }
  private onBtnClick(): void {
    const { asked, picked } = this;
    if (asked.isNeedChooseRole && !picked) {
      notices.roll(Lang.get('请选择英雄'));
      return;
    }
    const phyle = this.view.phyleIconList.selectedValue;
    // The race is read before closing, and the callback runs after it.
    this.close();
    asked.callBack(phyle, picked);
  }
}
