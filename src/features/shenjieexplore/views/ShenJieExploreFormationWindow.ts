/*
 * Lets the player pick the heroes of the run and sends them out. A `HeroPicker` holds the choice
 * and reports each change, from which the window draws the picked heroes and their total combat.
 * One button fills the choice with the strongest heroes; the other checks it, asks if it could be
 * larger, and saves it as the formation of this copy. The screen of the run opens from the answer
 * to that request.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { heroArrangeTable } from '#core/tables/t_hero_arrange';
import { GameProxy } from '#net/GameProxy';
import type { TPlayerRole } from '#protocol/playerrows';
import { CopyType } from '#rules/copies/CopyType';
import { TEAM } from '#rules/copies/shenjie';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type { ShenJieExploreFormationWindow as Fields } from '#ui/fields/ShenJieExplore';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { HeroPicker } from '#widgets/cells/HeroPicker';

/** Chooses the five heroes for the whole run. */
export class ShenJieExploreFormationWindow extends BaseWindow<Fields> {
  private picker!: HeroPicker;

  constructor() {
    super(PackNameEnum.ShenJieExplore, 'ShenJieExploreFormationWindow');
  }
  override initOptUI(): void {
    this.view.btn_camp.onClick(this, this.onCamp);
    this.view.btn_risk.onClick(this, this.onRisk);
  }
  override updateAll(): void {
    const { heroList, phyleIconList } = this.view;
    phyleIconList.selectedIndex = 0;
    const choice: ConstructorParameters<typeof HeroPicker>[1] = {
      heroes: () => Cache.player.getRolesByPhyle(),
      most: TEAM,
      // A returned text refuses the hero, undefined accepts them. A full team is reported before a
      // duplicate, so the sixth hero gets that message even if their kind is already there.
      objects: ({ heroId }, picked) => {
        if (picked.length >= TEAM) return Lang.get('上阵人数已满');
        return picked.some((each) => each.heroId === heroId) ? Lang.get('不能同时上阵2个相同英雄') : undefined;
      },
      changed: (picked) => this.showPicked(picked),
    };
    this.picker = new HeroPicker(heroList, choice, phyleIconList);
    this.showPicked([]);
    // Must follow `showPicked`, which has just written 0 as the sum of nobody.
    this.view.txt_combat.text = '';
  }
  private showPicked(picked: readonly TPlayerRole[]): void {
    this.view.selectList.data = picked;
    this.view.txt_combat.text = String(picked.reduce((sum, { combat }) => sum + combat, 0));
  }
  /** The strongest heroes, each kind once. */
  private getCombatHero(): TPlayerRole[] {
    const best: TPlayerRole[] = [];
    // Goes from the highest combat down: with 900 and 800 of one kind and 700 of another, it takes
    // 900 and 700. The list is shorter than the team if the player owns too few kinds.
    for (const role of Cache.player.getRolesByPhyle().sort((a, b) => b.combat - a.combat))
      if (best.length < TEAM && !best.some(({ heroId }) => heroId === role.heroId)) best.push(role);
    return best;
  }
  /** Chooses those of them who belong to the race that is shown. */
  private onCamp(): void {
    if (this.picker.picked.length >= TEAM) {
      notices.roll(Lang.get('已达选择最大英雄个数'));
      return;
    }
    const race = this.view.phyleIconList.selectedValue;
    // The race is applied after the cut: if two of the five strongest belong to it, just those two
    // are handed over, and weaker ones don't fill up. Without a race all five are.
    this.picker.pick(this.getCombatHero().filter(({ heroId }) => !race || HeroConfig.getById(heroId)?.phyle === race));
  }
  private onRisk(): void {
    const { picked } = this.picker;
    if (!picked.length) {
      notices.roll(Lang.get('未选择出战英雄'));
      return;
    }
    // nobody can join them before the next run
    if (picked.length >= this.getCombatHero().length) this.setOut(picked);
    else
      ask(Lang.get('只选了{0}位英雄，本期结束前不能增补或更换。确定出发吗？', picked.length), () =>
        this.setOut(picked),
      );
  }
  private setOut(picked: readonly TPlayerRole[]): void {
    const layout = Cache.formation.getArrangeId(CopyType.ShenJie);
    const cells = heroArrangeTable.get(layout)?.cellsList ?? [];
    // The first picked hero gets the first cell of the layout, the second the next one, and so on,
    // so the order of picking decides the places.
    const places = Object.fromEntries(picked.map(({ roleId }, i) => [roleId, cells[i]!]));
    GameProxy.formation.updateFormation(CopyType.ShenJie, layout, { 0: places }, () =>
      ViewManager.showView(ModuleType.ShenJieExplore),
    );
    // Doesn't wait for the answer, unlike the change of screen.
    this.close();
  }
}
