/*
 * Shows whose turn it is among the robots by a bar that fills once for each turn. Opening fills
 * the slots and starts with the first robot; a loop then moves the turn on and restarts the bar.
 * Hiding has to stop both the loop and the tween.
 */
import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { PanelType } from '#core/screens/PanelType';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import type { ZhanJianFightWindow as Fields } from '#ui/fields/ZhanJianFight';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showTurns } from '#widgets/cells/SkillItem';

declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.ZhanJianFightWindow]: readonly number[];
  }
}

/** Milliseconds that each robot has to wait for the one before it. */
const TURN = 4000;

/** Robots that take turns for as long as it is open: those of the party, unless others are given. */
export class ZhanJianFightWindow extends BaseWindow<Fields> {
  private count = 0;
  private next = 0;

  constructor() {
    super(PackNameEnum.ZhanJianFight, 'ZhanJianFightWindow');
  }
  private get slots() {
    const { slot1, slot2, slot3, slot4 } = this.view;
    return [slot1, slot2, slot3, slot4];
  }
  override updateAll(robotSkills?: readonly number[] | null): void {
    // Only a missing list falls back to the party; an empty one stays empty and shows no robots.
    const skills = robotSkills?.map((id) => new SkillInfo(id)) ?? Cache.robot.getEquipedSkillInfos();
    this.slots.forEach((slot, i) => slot.setData(skills[i]));
    this.count = skills.length;
    this.next = 0;
    this.begin();
    // No loop without robots, since `pass` would divide by 0 and make `next` NaN.
    if (this.count) timer.loop(TURN, this, this.pass);
  }
  private pass(): void {
    // With three robots the turns run 0, 1, 2 and then 0 again.
    this.next = (this.next + 1) % this.count;
    this.begin();
  }
  private begin(): void {
    const { bar } = this.view;
    showTurns(this.slots, this.count, this.next);
    Tween.clearAll(bar);
    bar.value = 0;
    if (this.count) Tween.to(bar, { value: bar.max }, TURN);
  }
  override onHide(): void {
    timer.clearAll(this);
    Tween.clearAll(this.view.bar);
    super.onHide();
  }
}
