/*
 * Shows the line-ups kept in fightTest as two groups of ten cells, and turns presses into changes
 * of them. A cell only raises an event that carries itself; the window remembers it, marks its
 * side as the chosen one and opens the matching panel. The chosen hero comes back as another event
 * and is stored on the remembered cell, and updateAll() then redraws the cells from fightTest.
 */
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { HeroItemData } from '#rules/heroes/HeroItemData';
import type { FightTestFormat, FightTestFormationItem as ItemFields } from '#ui/fields/FightTest';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { fightTest } from './FightTestCache';
import { testBattle } from './TestBattle';

/**
 * Merged into the dispatcher's own Events, so that raising these two and listening to them is
 * checked against the payloads given here.
 */
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.FightTestSelectHero]: [cell: FightTestFormationItem];
    [LocalEventName.FightTestOnSelectHero]: [hero: HeroItemData];
  }
}
const COLUMNS = 5;
/** Rows of the panel from the middle outwards. */
const ROWS = { up: [1, 0], down: [2, 3] };

/** A place of the bench; half of them only show where the other side stands. */
export class FightTestFormationItem extends ListRenderer<HeroItemData, ItemFields> {
  /**
   * 0 until the window assigns 1 to 10; cindex2sindex(0) is 0, so an unassigned cell counts as
   * closed.
   */
  index = 0;
  isUp = true;

  override initOptUI(): void {
    this.on('click', this, () => Dispatcher.raise(LocalEventName.FightTestSelectHero, this));
  }
  get isOpen(): boolean {
    return fightTest.cindex2sindex(this.index) > 0;
  }
  override setData(hero: HeroItemData | undefined): void {
    super.setData(hero);
    const { c_open, c_role, heroItem } = this.view;
    c_open.selectedPage = this.isOpen ? 'open' : 'closed';
    c_role.selectedPage = hero ? 'holdsHero' : 'empty';
    // An emptied cell leaves heroItem as it was; the 'empty' page alone marks it.
    if (hero) heroItem.heroItemData = hero;
  }
}

/** The line-ups of both sides. A press on a place chooses a hero, or opens the hero who stands there. */
export class FightTestFormatView extends BaseWindow<FightTestFormat> {
  private cells: FightTestFormationItem[] = [];
  private pressed?: FightTestFormationItem;

  constructor() {
    super(PackNameEnum.FightTest, 'FightTestFormat');
  }
  override initOptUI(): void {
    const { view } = this;
    for (const side of ['up', 'down'] as const)
      ROWS[side].forEach((row, line) => {
        for (let column = 0; column < COLUMNS; column++) {
          const cell = view[`xy_${column}${row}` as 'xy_00'] as unknown as FightTestFormationItem;
          // Both sides count from the middle: xy_31 is in the inner row of the first side and gets
          // 0 * 5 + 3 + 1 = 4, place 2 in the battle, while xy_30 gets 9 and stays closed.
          Object.assign(cell, { index: line * COLUMNS + column + 1, isUp: side === 'up' });
          this.cells.push(cell);
        }
      });
    const openShip = (up: boolean) => (): void =>
      ViewManager.showView(ModuleType.FightTest, PanelType.FightTestZhanJianView, { up });
    // the second side stands above, and its ship too
    view.btn_zhanJianUp.onClick(this, openShip(false));
    view.btn_zhanJianDown.onClick(this, openShip(true));
    view.btn_editRole.onClick(this, () => ViewManager.showView(ModuleType.FightTest, PanelType.FightTestEditRoleView));
    view.btn_arrangement.onClick(this, () =>
      ViewManager.showView(ModuleType.Formation, PanelType.FormationSelectWindow, fightTest.side.formationId),
    );
    // While a test battle runs, start() repeats that same fight, and changed line-ups aren't sent.
    view.btn_start.onClick(this, () => {
      testBattle.start();
      this.close();
    });
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.FightTestSelectHero, this, this.onPress);
    this.addAutoLocalEvent(LocalEventName.FightTestOnSelectHero, this, (hero) => this.put(hero));
    this.addAutoLocalEvent(LocalEventName.FightTestClearHero, this, () => this.put());
    this.addAutoLocalEvent(LocalEventName.FormationSelect, this, (id: number) => {
      console.log('更换阵型', id);
      fightTest.formationId = id;
      this.updateAll();
    });
  }
  override updateAll(): void {
    for (const cell of this.cells) cell.setData(fightTest.sideOf(cell.isUp).heros.get(cell.index));
    this.showSide();
  }
  /** Choosing another layout changes the side that was chosen last, and empties it. */
  private showSide(): void {
    this.view.btn_arrangement.title = Lang.get(fightTest.setUpFromation ? '我方阵型' : '敌方阵型');
  }
  private onPress(cell: FightTestFormationItem): void {
    if (!cell.isOpen) return;
    console.log('打开选择英雄界面');
    this.pressed = cell;
    // addHero(), the layout and the caption go by this flag, and the hero panel gets no side with
    // its cell number, so it has to be set before a panel opens.
    fightTest.setUpFromation = cell.isUp;
    this.showSide();
    const hero = cell.getData();
    if (hero)
      ViewManager.showView(ModuleType.FightTest, PanelType.FightTestHeroInfo, {
        heroId: hero.heroId,
        index: cell.index,
      });
    else if (!testBattle.isFighting) ViewManager.showView(ModuleType.FightTest, PanelType.FightTestSelectHeroView);
  }
  /**
   * Works on the cell pressed last. After a hero is put there the cell stays remembered, so
   * another choice replaces the hero; after emptying it is forgotten, and further events do
   * nothing until the next press.
   */
  private put(hero?: HeroItemData): void {
    if (!this.pressed) return;
    fightTest.addHero(hero, this.pressed.index);
    if (!hero) this.pressed = undefined;
    this.updateAll();
  }
}
