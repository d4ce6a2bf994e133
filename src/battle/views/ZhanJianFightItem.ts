import { SkillInfo } from '#rules/heroes/SkillConfig';
import type { ZhanJianFightItem as Fields } from '#ui/fields/Copy';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { showTurns } from '#widgets/cells/SkillItem';
import { FightLogic } from '../FightLogic';
import { CDProgressBar } from './CDProgressBar';

/** The ship stays behind its seconds. */
const FAINT = 0.35;
const SECOND = 1000;

/** When a side's ship fires next, and in how many turns each of its robots acts. */
export class ZhanJianFightItem extends BaseComponent<Fields> {
  private cd!: CDProgressBar;
  private skills?: readonly number[];

  override initOptUI(): void {
    const { bar, ship, txt_cd } = this.view;
    this.cd = new CDProgressBar(this, bar.width / 2, (left) => {
      ship.alpha = left ? FAINT : 1;
      txt_cd.text = left ? String(Math.floor(left / SECOND)) : '';
    });
    // above the disc
    this.addChild(txt_cd);
  }
  private get slots() {
    const { skillItem1, skillItem2, skillItem3, skillItem4 } = this.view;
    return [skillItem1, skillItem2, skillItem3, skillItem4];
  }

  /** The ship's next salvo on the battle's clock, and the robots of its side in their order. */
  updateAll(next: number, skills: readonly number[]): void {
    this.clearTime();
    if (!next) return;
    // the same robots keep their state
    if (String(skills) !== String(this.skills))
      this.slots.forEach((slot, i) => slot.setData(skills[i] ? new SkillInfo(skills[i]) : undefined));
    this.skills = skills;
    this.cd.totalTime = next - FightLogic.ins.clock;
    this.cd.endTime = next;
  }
  /** The robot that acts next; the others follow in their order. */
  updateRobot({ skillId, cd }: { skillId: number; cd: number }): void {
    const { skills = [] } = this;
    const next = skills.indexOf(skillId);
    if (next >= 0 && cd > FightLogic.ins.clock) showTurns(this.slots, skills.length, next);
  }
  clearTime(): void {
    this.cd.clearTime();
  }
}
