/*
 * Lets the name of a gained buff float up near the fighter who gains it. An update event passes
 * through `onBuffUpdate`, which filters it and picks a height, and `fly` then creates the text and
 * plays its movement. `last` remembers the latest name of each fighter for stacking and for
 * leaving out repetitions, while `living` holds the texts on screen so that `follow` can shift
 * them with the camera. `show` and `hide` must be called in pairs, since `hide` removes the
 * listener, the timer and the texts.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type BuffRow, buffTable } from '#core/tables/t_buff';
import type { GComponent } from '#engine/interface/GComponent';
import { timer } from '#engine/stage/Timer';
import type { SFightBuff } from '#protocol/fight';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { G } from '#scene/G';
import { PosUtil } from '#scene/PosUtil';
import type { CopyBufferFlyTips } from '#ui/fields/Copy';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { FightLogic } from '../FightLogic';
import { SOON, STEP } from './CopyFlyTextMgr';

const BELOW_HEAD = 100;

/** Buffs of one group have the same meaning, so one name is enough. */
function isSameGroup(a: BuffRow, b: BuffRow): boolean {
  // Parsing stops at the first character that isn't a digit, so "101,102" would give 101. Without
  // a leading number the result is NaN, which equals no id.
  const first = ({ group }: BuffRow): number => Number.parseInt(group, 10);
  return a.id === b.id || first(a) === b.id || first(b) === a.id;
}

/** The names of buffs that fighters gain. */
export class CopyBufferFlyTipsMgr {
  /**
   * By the sign of the fighter's id: what was announced last, when and at which height.
   */
  private readonly last = new Map<string, { time: number; y: number; row: BuffRow }>();
  /** The shown names, each with the place that it follows. */
  private readonly living = new Map<GComponent & CopyBufferFlyTips, Vector3>();
  /**
   * Reused for every projection, so that following the camera creates no vector per text and
   * frame.
   */
  private readonly seen = new Vector3();

  constructor(private readonly holder: GComponent) {}

  show(): void {
    Dispatcher.on(LocalEventName.FightBufferUpdate, this, this.onBuffUpdate);
    timer.frameLoop(1, this, this.follow);
  }
  hide(): void {
    Dispatcher.off(LocalEventName.FightBufferUpdate, this, this.onBuffUpdate);
    timer.clearAll(this);
    for (const tip of this.living.keys()) tip.dispose();
    this.living.clear();
    this.last.clear();
  }
  private onBuffUpdate(isAdded: boolean, buff: SFightBuff | undefined, owner: HeadObject): void {
    const row = buff && buffTable.get(buff.buffId);
    // buffs from before the player watched aren't announced
    if (!isAdded || !row || row.noTip || !FightLogic.ins.isStart) return;
    const { x, y } = owner.getHeadScreenPos();
    const before = this.last.get(owner.entityId.sign);
    const isSoon = !!before && timer.now - before.time < SOON;
    // Leaving before `last` is written means that a repeated name neither prolongs the time window
    // nor takes up a step.
    if (isSoon && isSameGroup(before.row, row)) return;
    // With a head at y 500 the first name stands at 600, and others that follow within 100
    // milliseconds of the one before at 577 and 554. After a longer pause it starts at 600 again.
    const top = isSoon ? before.y - STEP : y + BELOW_HEAD;
    this.last.set(owner.entityId.sign, { time: timer.now, y: top, row });
    // The position is cloned, because the name should stay where the buff was gained even if the
    // fighter's own vector changes afterwards.
    this.fly(row, x, top, owner.transform.localPosition.clone());
  }
  private follow(): void {
    if (!this.living.size || !G.sceneManager.gameScene.poses.isCameraAction) return;
    // Just x is corrected; the height chosen at the start is kept.
    for (const [tip, place] of this.living) tip.x = PosUtil.worldToScreen(place, this.seen).x;
  }
  private fly({ name, gain }: BuffRow, x: number, y: number, place: Vector3): void {
    const tip = FuiUtil.createComponent<CopyBufferFlyTips>(PackNameEnum.Copy, 'CopyBufferFlyTips');
    if (!tip) return;
    const isGain = gain === 1;
    tip.touchable = false;
    tip.setPivot(0.5, 0.5, true);
    tip.setXY(x, y);
    tip.fc_item.bufferName.text = name;
    tip.fc_item.c.selectedIndex = isGain ? 0 : 1;
    this.holder.addChild(tip);
    this.living.set(tip, place);
    const way = isGain ? tip.zengyi : tip.sunyi;
    way.timeScale = FightLogic.ins.timeSpeed;
    way.play(() => {
      // `hide` may have disposed of the text already; then it is no longer in `living` and must
      // not be disposed of twice.
      if (this.living.delete(tip)) tip.dispose();
    });
  }
}
