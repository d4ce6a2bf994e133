import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type SkillRow, skillTable } from '#core/tables/t_skill';
import type { GComponent } from '#engine/interface/GComponent';
import { timer } from '#engine/stage/Timer';
import type { CopyFightSkillTips } from '#ui/fields/Copy';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { FightLogic } from '../FightLogic';

const SPACING = 200;
/** Names of skills stand above the fighters: those of the own side on the left, those of the other on the right. */
const PLACES = { own: 0.235, foe: 0.62 };
const TOP = 172;
const HEIGHT = 46;
const EFFECTS = ['UI_jnbj_lan', 'UI_jnbj_huang', 'UI_jnbj_hong'];

/** Skills that were used, one after the other, each above the one before. */
export class CopySkillTipsMgr {
  private waiting: { row: SkillRow; icon: string; isOwn: boolean }[] = [];
  private readonly living = new Map<GComponent & CopyFightSkillTips, { isOwn: boolean; line: number }>();
  private isPlay = false;

  constructor(
    private readonly holder: GComponent,
    private readonly addEffect: (name: string, at: GComponent) => void,
  ) {}

  play(skillId: number, icon: string, isOwn: boolean): void {
    const row = skillTable.get(skillId);
    if (!row || row.basicAttack) return;
    this.waiting.push({ row, icon, isOwn });
    this.next();
  }
  private next(): void {
    const entry = this.isPlay ? undefined : this.waiting.shift();
    if (!entry) return;
    this.isPlay = true;
    this.fly(entry.row, entry.icon, entry.isOwn);
    timer.once(SPACING, this, () => {
      this.isPlay = false;
      this.next();
    });
  }
  private fly({ name, level }: SkillRow, icon: string, isOwn: boolean): void {
    const tip = FuiUtil.createComponent<CopyFightSkillTips>(PackNameEnum.Copy, 'CopyFightSkillTips');
    if (!tip) return;
    const colour = Math.min(Math.max(level, 1), EFFECTS.length) - 1;
    tip.touchable = false;
    tip.setPivot(0.5, 0.5, true);
    const taken = [...this.living.values()].filter((each) => each.isOwn === isOwn).map(({ line }) => line);
    let line = 0;
    while (taken.includes(line)) line++;
    tip.setXY(this.holder.width * PLACES[isOwn ? 'own' : 'foe'], TOP + line * HEIGHT);
    tip.skillName.text = name;
    tip.heroIcon.url = icon;
    tip.c.selectedIndex = colour;
    this.holder.addChild(tip);
    this.living.set(tip, { isOwn, line });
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
    for (const tip of this.living.keys()) tip.dispose();
    this.living.clear();
  }
}
