import { skillTable } from '#core/tables/t_skill';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { FightTimer } from '#scene/FightTimer';
import type { ZhanJianFightItem as Fields } from '#ui/fields/Copy';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { FightLogic } from '../FightLogic';

const SLOTS = 4;

/** When a side's ship fires next, and in how many turns each of its robots acts. */
export class ZhanJianFightItem extends BaseComponent<Fields> {
  private from = 0;
  private until = 0;
  private skills: readonly number[] = [];

  setSkills(skills: readonly number[]): void {
    this.skills = skills;
    this.slots.forEach((slot, i) => {
      const skillId = skills[i];
      slot.setData((skillId ? new SkillInfo(skillId) : undefined) as SkillInfo);
    });
  }
  private get slots() {
    const { skillItem1, skillItem2, skillItem3, skillItem4 } = this.view;
    return [skillItem1, skillItem2, skillItem3, skillItem4];
  }
  /** The ship's next shot, on the battle's clock. */
  updateShip(next: number): void {
    this.from = FightLogic.ins.clock;
    this.until = next;
    FightTimer.timer.frameLoop(1, this, this.tick);
    this.tick();
  }
  private tick(): void {
    const span = Math.max(1, this.until - this.from);
    this.view.bar.alpha = 0.3 + 0.7 * Math.min(1, Math.max(0, (FightLogic.ins.clock - this.from) / span));
  }
  /** The robot that acts next; the others follow in their order. */
  updateRobot(skillId: number): void {
    const next = this.skills.findIndex((id) => id === skillId || skillTable.get(id)?.series === skillId);
    const count = Math.min(SLOTS, this.skills.length);
    this.slots.forEach((slot, i) => {
      if (i >= count || next < 0) return;
      slot.selectCoolIdx(i === next ? 0 : 1);
      slot.updateCount((i - next + count) % count);
    });
  }
  clear(): void {
    FightTimer.timer.clearAll(this);
  }
}
