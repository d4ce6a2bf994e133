import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type SkillRow, skillTable } from '#core/tables/t_skill';
import type { GComponent } from '#engine/interface/GComponent';
import { timer } from '#engine/stage/Timer';
import type { CopyFightSkillTips } from '#ui/fields/Copy';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { FightLogic } from '../FightLogic';

const SPACING = 200;
const HEIGHT = 60;
const EFFECTS = ['UI_jnbj_lan', 'UI_jnbj_huang', 'UI_jnbj_hong'];

/** Skills that were used, one after the other, each above the one before. */
export class CopySkillTipsMgr {
  private waiting: { row: SkillRow; icon: string }[] = [];
  private readonly living = new Set<GComponent & CopyFightSkillTips>();
  private isPlay = false;

  constructor(
    private readonly holder: GComponent,
    private readonly addEffect: (name: string, at: GComponent) => void,
  ) {}

  play(skillId: number, icon: string): void {
    const row = skillTable.get(skillId);
    if (!row || row.basicAttack) return;
    this.waiting.push({ row, icon });
    this.next();
  }
  private next(): void {
    const entry = this.isPlay ? undefined : this.waiting.shift();
    if (!entry) return;
    this.isPlay = true;
    this.fly(entry.row, entry.icon);
    timer.once(SPACING, this, () => {
      this.isPlay = false;
      this.next();
    });
  }
  private fly({ name, level }: SkillRow, icon: string): void {
    const tip = FuiUtil.createComponent<CopyFightSkillTips>(PackNameEnum.Copy, 'CopyFightSkillTips');
    if (!tip) return;
    const colour = Math.min(Math.max(level, 1), EFFECTS.length) - 1;
    tip.touchable = false;
    tip.setPivot(0.5, 0.5, true);
    tip.setXY(this.holder.width / 2, this.holder.height / 2 - this.living.size * HEIGHT);
    tip.skillName.text = name;
    tip.heroIcon.url = icon;
    tip.c.selectedIndex = colour;
    this.holder.addChild(tip);
    this.living.add(tip);
    this.addEffect(EFFECTS[colour]!, tip);
    tip.show.timeScale = FightLogic.ins.timeSpeed;
    tip.show.play(() => {
      if (this.living.delete(tip)) tip.dispose();
    });
  }
  clear(): void {
    timer.clearAll(this);
    this.isPlay = false;
    this.waiting = [];
    for (const tip of this.living) tip.dispose();
    this.living.clear();
  }
}
