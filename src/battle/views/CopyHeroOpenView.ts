/*
 * Presents a hero who joins during a battle, with model, name and the skills available at the
 * given star level. The window doesn't pause the battle itself: it expects that to have happened
 * and resumes it when hidden. `initOptUI` wires the fixed parts, and `updateAll` fills in the
 * hero.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { heroTable } from '#core/tables/t_hero';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { skillsAt } from '#rules/heroes/skillsAt';
import type { CopyHeroOpenView as Fields } from '#ui/fields/Copy';
import { BaseWindow } from '#ui/views/BaseWindow';
import { FightLogic } from '../FightLogic';

interface Joining {
  heroId: number;
  star: number;
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.CopyHeroOpenView]: Joining;
  }
}

/** Introduces a hero who joins; the battle is paused meanwhile. */
export class CopyHeroOpenView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Copy, 'CopyHeroOpenView');
    this.isPopup = false;
  }
  override initOptUI(): void {
    this.view.goBtn.onClick(this, () => this.close());
    this.ui3dEffect.addEffect3d('UI_yuanquan_01', this.view.goBtn);
    this.loadBg('openHeroBg.png', 'loader_bg', PackNameEnum.Common);
    this.view.loader_glow.url = URLManager.getImgUrl('openHero/guang.png', PackNameEnum.Copy);
  }
  override updateAll({ heroId, star }: Joining): void {
    const hero = heroTable.get(heroId);
    this.view.heroModel.heroId = heroId;
    // A hero missing from the table gets an empty name instead of an error.
    this.view.heroName.text = hero?.name ?? '';
    this.view.skillList.data = skillsAt(heroId, star).map(({ id }) => new SkillInfo(id));
  }
  override onHide(): void {
    super.onHide();
    // Resuming here rather than in the button's handler covers other ways of hiding the window
    // too; otherwise the battle could stay paused.
    FightLogic.ins.resume();
  }
}
