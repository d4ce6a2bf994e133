import { GGraph } from '#engine/interface/GGraph';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { FightTimer } from '#scene/FightTimer';
import type { ZhanJianFightItem as Fields } from '#ui/fields/Copy';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { showTurns } from '#widgets/cells/SkillItem';
import { FightLogic } from '../FightLogic';

const TOP = -90;
const WHOLE = 360;
/** The ship stays behind its seconds. */
const FAINT = 0.35;
const SECOND = 1000;

/** When a side's ship fires next, and in how many turns each of its robots acts. */
export class ZhanJianFightItem extends BaseComponent<Fields> {
  private readonly shade = new GGraph();
  private from = 0;
  private until = 0;
  private skills?: readonly number[];

  override initOptUI(): void {
    const { bar, txt_cd } = this.view;
    this.shade.color = '#000000';
    this.shade.alpha = 0.8;
    this.shade.touchable = false;
    this.shade.setSize(bar.width, bar.height);
    this.shade.setXY(bar.x, bar.y);
    this.addChildAt(this.shade, this.getChildIndex(txt_cd));
  }
  private get slots() {
    const { skillItem1, skillItem2, skillItem3, skillItem4 } = this.view;
    return [skillItem1, skillItem2, skillItem3, skillItem4];
  }

  /** The ship's next salvo on the battle's clock, and the robots of its side in their order. */
  updateAll(next: number, skills: readonly number[]): void {
    this.clearTime();
    if (!next) return;
    this.from = FightLogic.ins.clock;
    this.until = next;
    // the same robots keep their state
    if (String(skills) !== String(this.skills))
      this.slots.forEach((slot, i) => slot.setData(skills[i] ? new SkillInfo(skills[i]) : undefined));
    this.skills = skills;
    FightTimer.timerBack.loop(SECOND, this, this.tick);
    this.tick();
  }
  /** A dark disc over the ship that shrinks clockwise until the next salvo. */
  private tick(): void {
    const left = this.until - FightLogic.ins.clock;
    const isWaiting = left > 0;
    this.shade.visible = isWaiting;
    this.view.ship.alpha = isWaiting ? FAINT : 1;
    this.view.txt_cd.text = isWaiting ? String(Math.floor(left / SECOND)) : '';
    if (!isWaiting) this.clearTime();
    else this.shade.pie = [TOP + WHOLE * (1 - left / (this.until - this.from)), TOP + WHOLE];
  }
  /** The robot that acts next; the others follow in their order. */
  updateRobot({ skillId, cd }: { skillId: number; cd: number }): void {
    const { skills = [] } = this;
    const next = skills.indexOf(skillId);
    if (next >= 0 && cd > FightLogic.ins.clock) showTurns(this.slots, skills.length, next);
  }
  clearTime(): void {
    FightTimer.timerBack.clearAll(this);
  }
}
