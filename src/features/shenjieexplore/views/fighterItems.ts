/*
 * Draws the fighters of a run: heroes with their life bars, guards on the grid and guards' cards
 * with the life they have left. Guards are given as table rows, and their looks come from the
 * first monster of the copy the row points to. Life and the state of the gate are read from the
 * cached run while data is set, so a row has to be given its data again to show a change.
 */
import { Cache } from '#core/cache/Cache';
import type { CopyShenjieExploreRow } from '#core/tables/t_copy_shenjie_explore';
import { type MonsterRow, monsterTable } from '#core/tables/t_monster';
import { Tween } from '#engine/stage/Tween';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { GATE, outerGuards } from '#rules/copies/shenjie';
import type { HeroItemData } from '#rules/heroes/HeroItemData';
import type {
  ShenJieExploreBossItem2 as CardFields,
  ShenJieExploreBossItem as CellFields,
  ShenJieExploreHeroItem as HeroFields,
} from '#ui/fields/ShenJieExplore';
import { ListRenderer } from '#ui/parts/ListRenderer';

const BOB = 1000;
const PLACES = [-30, -10];

/** The monster that guards a cell. */
function guardOf({ copyMonsterId }: CopyShenjieExploreRow): { monster: MonsterRow; level: number } | undefined {
  // Just the first monster in the list stands for the guard. An unknown copy or an empty list
  // falls back to id 0, and without a monster row the result is undefined.
  const [{ id, level = 0 } = {}] = CopyConfig.getMonsterCfg(copyMonsterId)?.monstersList ?? [];
  const monster = monsterTable.get(id ?? 0);
  return monster && { monster, level };
}

/** A hero of the run. */
export class ShenJieExploreHeroItem extends ListRenderer<HeroItemData, HeroFields> {
  override setData(hero: HeroItemData, index?: number, length?: number): void {
    super.setData(hero);
    this.view.heroItem.setData(hero, index, length, { isShowBar: true });
    this.view.c_selected.selectedPage = this.isFallen ? 'fallen' : 'alive';
  }
  get isFallen(): boolean {
    // A row without data counts as fallen too.
    return (this.getData()?.value ?? 0) <= 0;
  }
  get roleId(): number {
    return this.getData()?.roleId ?? 0;
  }
  set isChosen(chosen: boolean) {
    this.view.heroItem.view.c_select.selectedIndex = chosen ? 1 : 0;
  }
}

/** A guard on the grid; hidden once beaten. */
export class ShenJieExploreBossItem extends ListRenderer<CopyShenjieExploreRow | undefined, CellFields> {
  override initOptUI(): void {
    this.view.itemSp.y = PLACES[1]!;
  }
  override setData(guard: CopyShenjieExploreRow | undefined): void {
    super.setData(guard);
    const { heroItem, c_level, c_show } = this.view;
    this.visible = !!guard;
    // Setting data clears the mark, so a window that refreshes its list has to select the guard
    // again.
    this.select = false;
    if (!guard) return;
    heroItem.setData(guardOf(guard)?.monster.heroId ?? 0);
    heroItem.isShowLevel = false;
    c_level.selectedPage = `cell${guard.cell}`;
    const { shenjieInfo } = Cache.shenjieExplore;
    // The gate's guard is drawn large as long as an outer guard remains.
    const isShut = guard.cell === GATE && !!shenjieInfo && outerGuards(shenjieInfo).length > 0;
    c_show.selectedPage = isShut ? 'large' : 'normal';
  }
  set select(chosen: boolean) {
    this.view.c_selelct.selectedPage = chosen ? 'marked' : 'notMarked';
  }
  set isFought(fought: boolean) {
    this.view.c_fight.selectedPage = fought ? 'fighting' : 'normal';
  }
  /** Moves the guard's sign up and down. */
  tweenBoss(phase = 0): void {
    const { itemSp } = this.view;
    // Ends a running movement first, so repeated calls don't leave two loops on the same sign.
    Tween.clearAll(itemSp);
    // Phase 0 moves the sign to -30, phase 1 back to -10, and each move starts the next. The loop
    // ends by itself when the guard is hidden; setData doesn't start it again.
    if (this.visible) Tween.to(itemSp, { y: PLACES[phase]! }, BOB, 'quadInOut', () => this.tweenBoss(1 - phase));
  }
  clearTween(): void {
    Tween.clearAll(this.view.itemSp);
  }
}

/** A guard's card with their remaining life. */
export class ShenJieExploreBossItem2 extends ListRenderer<CopyShenjieExploreRow, CardFields> {
  override initOptUI(): void {
    this.view.progressBar.titleType = 'none';
  }
  override setData(guard: CopyShenjieExploreRow): void {
    super.setData(guard);
    const { heroItem, txt_name, progressBar } = this.view;
    const found = guardOf(guard);
    if (!found) return;
    heroItem.setData(found.monster.heroId);
    heroItem.level = found.level;
    txt_name.text = found.monster.name;
    const { monsterBloods, monsterMaxBloods } = Cache.shenjieExplore.shenjieInfo ?? {};
    const left = monsterBloods?.[guard.cell] ?? 0;
    // With 300 life left of 1200 the bar is a quarter full. If the maximum is unknown, the life
    // left serves as maximum and the bar is full. Without a positive figure it shows 1 of 1, also
    // full.
    progressBar.max = left > 0 ? (monsterMaxBloods?.[guard.cell] ?? left) : 1;
    progressBar.value = left > 0 ? left : 1;
  }
}
