/*
 * Draws one row of the list of own fighters during a battle. `setData` sets what stays the same
 * for a fighter, and `tick` refreshes life and charge, once right away and then on each frame of
 * the fight timer while the row is shown. The charge isn't stored but worked out from the battle
 * clock, so `isFull` is the one thing remembered between frames, to notice when a full charge is
 * spent.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { FightTimer } from '#scene/FightTimer';
import type { HeadObject } from '#scene/fighters/HeadObject';
import type { CopyHeroItem as Fields } from '#ui/fields/Copy';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { type UIMovieClip, UIMovieManager } from '#ui/parts/UIMovieClip';
import { FightLogic } from '../FightLogic';

const BURST = { x: -77, y: -31 };

/** How far the special skill is charged, from 0 to 1. */
function chargeOf({ skillTime, skillCDStartClock, isDead }: HeadObject, clock: number): number {
  // Also keeps a skill time of 0 from being divided by.
  if (isDead || skillTime <= 0) return 0;
  // With a start at 3000 and a skill time of 4000, clock 5000 gives 0.5. A start that is still
  // ahead gives 0, and a long wait stays at 1.
  return Math.min(1, Math.max(0, (clock - skillCDStartClock) / skillTime));
}

/** One of the player's fighters: face, life and charge of the special skill. */
export class CopyHeroItem extends ListRenderer<HeadObject, Fields> {
  private burst?: UIMovieClip;
  private isFull = false;

  override initOptUI(): void {
    const ready = UIMovieManager.get(PackNameEnum.MCCopy, null, null, 1, 1, 'CopyHeroSkillMc1');
    this.view.cnt.addChild(ready);
    ready.play();
    this.view.cnt.visible = false;
  }
  override setData(fighter: HeadObject): void {
    super.setData(fighter);
    // Rows are given other fighters. Without this reset, going from a charged fighter to an
    // uncharged one would look like a spent skill and set off the burst.
    this.isFull = false;
    const { heroIcon, heroColor, skillBar, skillGround } = this.view;
    heroIcon.url = fighter.thero ? HeroUtil.getIconUrlByHeroId(fighter.thero.id, fighter.attr.skinId) : '';
    // A star of 0 or none at all takes the frame for 1.
    heroColor.url = URLManager.getPkgResUrl(PackNameEnum.Copy, `heroColor_${fighter.attr.star || 1}`);
    skillBar.visible = skillGround.visible = fighter.zidanSkillId > 0;
    this.tick();
  }
  override onShow(): void {
    FightTimer.timer.frameLoop(1, this, this.tick);
  }
  override onHide(): void {
    FightTimer.timer.clear(this, this.tick);
    this.burst?.removeFromParent();
  }
  private tick(): void {
    const fighter = this.getData();
    if (!fighter) return;
    const { hpBar, skillBar, effect, cnt } = this.view;
    const charge = chargeOf(fighter, FightLogic.ins.clock);
    hpBar.scaleX = Math.max(0, fighter.hp / fighter.maxHp);
    skillBar.scaleX = charge;
    this.grayed = fighter.isDead;
    const isFull = charge === 1;
    // Must be compared before `isFull` is overwritten, as the burst belongs to the one frame in
    // which the charge drops from full.
    if (this.isFull && !isFull) this.flash();
    this.isFull = isFull;
    cnt.visible = isFull;
    effect.selectedIndex = isFull ? 1 : 0;
  }
  private flash(): void {
    // Created at the first burst and then kept, so later ones add the same clip again.
    this.burst ??= UIMovieManager.get(PackNameEnum.MCCopy, BURST.x, BURST.y, 1, 1, 'CopyHeroSkillMc2');
    this.addChild(this.burst);
    this.burst.autoRemove = true;
  }
  override dispose(): void {
    FightTimer.timer.clearAll(this);
    super.dispose();
  }
}
