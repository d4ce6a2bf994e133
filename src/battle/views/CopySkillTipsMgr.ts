import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type SkillRow, skillTable } from '#core/tables/t_skill';
import type { GComponent } from '#engine/interface/GComponent';
import { timer } from '#engine/stage/Timer';
import { FightTimer } from '#scene/FightTimer';
import { SKILL_LIGHTS } from '#scene/SceneManager';
import type { CopyFightSkillTips } from '#ui/fields/Copy';
import type { UI3DHost } from '#ui/hooks/host3d';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { FightLogic } from '../FightLogic';

const SPACING = 200;
/** So long a name stays before it fades. It is the battle's time: a name is there as long as the close-up that it announces. */
const STAYS = 800;
/** Names of skills stand above the fighters: those of the own side on the left, those of the other on the right. */
const PLACES = { own: 0.235, foe: 0.62 };
/** Two lines end above a tall boss's name, unless something else stands at the top of that side. */
const TOP = 150;
const TOP_BELOW_OTHERS = 222;
const HEIGHT = 46;

/** Skills that were used, one after the other, each above the one before. */
export class CopySkillTipsMgr {
  private waiting: { row: SkillRow; icon: string; isOwn: boolean }[] = [];
  private readonly living = new Map<GComponent & CopyFightSkillTips, { isOwn: boolean; line: number; light: string }>();
  private isPlay = false;

  constructor(
    private readonly holder: GComponent,
    private readonly lights: UI3DHost,
    private readonly isTopTaken: (isOwn: boolean) => boolean,
  ) {}

  /** Robots and ships have no portrait. */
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
    // only the first two levels have colours of their own
    const colour = SKILL_LIGHTS[level - 1] ? level - 1 : SKILL_LIGHTS.length - 1;
    tip.touchable = false;
    tip.setPivot(0.5, 0.5, true);
    const taken = [...this.living.values()].filter((each) => each.isOwn === isOwn).map(({ line }) => line);
    let line = 0;
    while (taken.includes(line)) line++;
    const top = this.isTopTaken(isOwn) ? TOP_BELOW_OTHERS : TOP;
    tip.setXY(this.holder.width * PLACES[isOwn ? 'own' : 'foe'], top + line * HEIGHT);
    tip.skillName.text = name;
    tip.heroIcon.url = icon;
    tip.c.selectedIndex = colour;
    this.holder.addChild(tip);
    const light = SKILL_LIGHTS[colour]!;
    this.living.set(tip, { isOwn, line, light });
    this.lights.addEffect3d(light, tip, 0, 0, 0, true);
    tip.show.play();
    FightTimer.timer.once(STAYS, tip, () => {
      tip.fade.timeScale = FightLogic.ins.timeSpeed;
      tip.fade.play(() => this.remove(tip));
    });
  }
  /** The light behind a name disappears with it. */
  private remove(tip: GComponent & CopyFightSkillTips): void {
    const shown = this.living.get(tip);
    if (!shown) return;
    this.living.delete(tip);
    FightTimer.timer.clearAll(tip);
    this.lights.removeEffect3d(shown.light, tip);
    tip.dispose();
  }
  clear(): void {
    timer.clearAll(this);
    this.isPlay = false;
    this.waiting = [];
    for (const tip of [...this.living.keys()]) this.remove(tip);
  }
}
