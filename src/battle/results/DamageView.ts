/*
 * Compares the heroes of two sides row by row, by damage or by healing. The window keeps the
 * statistics it was opened with and rebuilds all rows whenever the player switches between the
 * two. Each row carries the chosen kind and the best value of either side, and the cell scales its
 * bars by these.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { heroTable } from '#core/tables/t_hero';
import type { GObject } from '#engine/interface/GObject';
import type { GProgressBar } from '#engine/interface/GProgressBar';
import type { GTextField } from '#engine/interface/GTextField';
import type { SForceStatistics, SHeroStatistics } from '#protocol/copyresult';
import { TPlayerRole } from '#protocol/playerrows';
import type { DamageHeroCell as CellFields, HurtView } from '#ui/fields/FightResult';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { HeroItem } from '#widgets/cells/HeroItem';

type Sides = readonly (SForceStatistics | undefined)[];
interface Row {
  isDamage: boolean;
  left?: SHeroStatistics;
  right?: SHeroStatistics;
  leftMax: number;
  rightMax: number;
}
const FILL_TIME = 400;

/** What one hero has done, as bars compared with the best of the same side. */
export class DamageHeroCell extends ListRenderer<Row, CellFields> {
  override setData(row: Row, index = 0): void {
    super.setData(row);
    const { view } = this;
    view.bgL.visible = index % 2 === 0;
    view.bgR.visible = index % 2 === 0;
    // The left half is looked up by name and may be missing, in which case only the right half is
    // filled.
    const left = view.getChild('left');
    if (left) this.show(left, [view.fc_heroL, view.barL, view.valueL], row.leftMax, row.left);
    this.show(view.right, [view.fc_heroR, view.barR, view.valueR], row.rightMax, row.right);
  }
  private show(
    side: GObject,
    [face, bar, text]: [HeroItem, GProgressBar, GTextField],
    most: number,
    hero?: SHeroStatistics,
  ): void {
    // A row may have a hero on one side only; the other half is hidden and the rest skipped.
    side.visible = !!hero;
    if (!hero) return;
    const { heroId, level, star } = hero;
    // Reads the row back through getData, so super.setData has to run before show.
    const value = this.getData()?.isDamage ? hero.hurtStatistics : hero.cureStatistics;
    face.role = Object.assign(new TPlayerRole(), { heroId, level, star });
    // An id that isn't in the hero table is shown as a monster.
    if (!heroTable.get(heroId)) face.monster = heroId;
    bar.max = most;
    // Starting from 0 makes the bar grow anew on each switch, also in a cell that showed another
    // value.
    bar.value = 0;
    bar.tweenValue(value, FILL_TIME);
    text.text = String(value);
  }
}

/** Damage and healing of every hero in a battle. */
export class DamageView extends BaseWindow<HurtView> {
  private sides: Sides = [];

  constructor() {
    super(PackNameEnum.FightResult, 'HurtView', ModuleType.FightResult);
  }
  override initOptUI(): void {
    this.fillPage();
    this.view.damageBtn.onClick(this, () => this.updateList(true));
    this.view.cureBtn.onClick(this, () => this.updateList(false));
  }
  override updateAll(sides?: Sides): void {
    // Without new sides the window keeps what it shows.
    if (!sides) return;
    this.sides = sides;
    this.view.lname.text = sides[0]?.name ?? '';
    this.view.rname.text = sides[1]?.name ?? '';
    this.updateList(true);
  }

  /**
   * With 300 and 600 damage on the left, leftMax is 600 in each row, so the bars fill to a half
   * and to the end.
   */
  private updateList(isDamage: boolean): void {
    const { damageBtn, cureBtn, list } = this.view;
    damageBtn.selected = isDamage;
    cureBtn.selected = !isDamage;
    const rows: Row[] = [];
    for (const [i, side] of this.sides.entries()) {
      let most = 0;
      for (const [place, hero] of (side?.statistics ?? []).entries()) {
        if (!hero.heroId) continue;
        let row = rows[place];
        if (!row) rows.push((row = { isDamage, leftMax: 0, rightMax: 0 }));
        row[i ? 'right' : 'left'] = hero;
        most = Math.max(most, isDamage ? hero.hurtStatistics : hero.cureStatistics);
      }
      // The best is known only after the whole side. Rows added later by the right side keep
      // leftMax 0, which is never used, as they have no left hero.
      for (const row of rows) row[i ? 'rightMax' : 'leftMax'] = most;
    }
    list.data = rows;
  }
}
