import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { GuideRow } from '#core/tables/t_guide';
import type { Hole } from '#engine/interface/GGraph';
import type { GObject } from '#engine/interface/GObject';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import type { Main } from '#ui/fields/Guide';
import { forgetTaps } from '#ui/parts/secondTap';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';
import { GuideController } from '../GuideController';

export interface Pointing {
  step: GuideRow;
  object: GObject;
  pressed(): void;
  /** Lights the control without a text. */
  isSilent: boolean;
}
const RING = 'UI_yuanquan_01';
const WAY = 500;
const SHADE = 0.4;
/** Milliseconds after which a control that has just been lit can be pressed. */
const LOCK = 200;
/** The kind of a step that is lit without darkening the rest. */
const CLEAR = 2;
/** Where the tip of the finger is in its picture. */
const TIP = { x: 0.19, y: 0.08 };
/** How far the bubble reaches beyond the control's middle, and its distance below a control. */
const [REACH, GAP] = [40, 10];

/** Darkens everything except one control, and shows a figure who explains it. */
export class GuideView extends BaseModule<Main> {
  private now?: Pointing;
  private isOpen = false;
  /** Where the finger was at the last step. */
  private from?: { x: number; y: number };

  constructor() {
    super(ModuleType.Guide, PackNameEnum.Guide, 'Main', LayerManager.UI_Guide);
  }
  override initOptUI(): void {
    const { btn_finger, npcSp, mask } = this.view;
    btn_finger.touchable = false;
    btn_finger.setPivot(TIP.x, TIP.y, true);
    npcSp.touchable = false;
    mask.on('click', this, () => GuideController.ins?.closePauseViews());
  }
  override updateAll(next: Pointing): void {
    this.shut();
    this.now = next;
    next.object.on('click', this, this.onPressed);
    const { btn_finger: finger, mask } = this.view;
    mask.alpha = next.step.kind === CLEAR ? 0 : SHADE;
    if (!this.from) {
      this.open();
      return;
    }
    finger.visible = true;
    finger.setXY(this.from.x, this.from.y);
    Tween.to<GObject>(finger, this.fingerPlace, WAY, 'linear', () => this.open());
  }
  private onPressed(): void {
    const { now } = this;
    this.shut();
    now?.pressed();
  }

  private get box(): Hole {
    return this.boxOf(this.now!.object);
  }
  private boxOf(object: GObject): Hole {
    const [begin, end] = [object.localToGlobal(), object.localToGlobal(object.width, object.height)];
    const { x, y } = this.view.globalToLocal(begin.x, begin.y);
    return { x, y, width: end.x - begin.x, height: end.y - begin.y };
  }
  private get fingerPlace(): { x: number; y: number } {
    const { x, y, width, height } = this.box;
    return { x: x + width / 2, y: y + height / 2 };
  }

  /** Blocks the whole screen without pointing at anything. */
  shut(): void {
    this.now?.object.off('click', this, this.onPressed);
    if (this.now) this.from = this.fingerPlace;
    this.now = undefined;
    this.isOpen = false;
    const { mask, c_npc, btn_finger } = this.view;
    Tween.clearAll(btn_finger);
    btn_finger.visible = false;
    mask.hole = undefined;
    c_npc.selectedPage = 'bubbleHidden';
    this.ui3dEffect.removeEffect3d(RING);
  }
  /** What covers the lesson can be pressed, so that the player can choose there. */
  makeWay(view: GObject): void {
    const { mask } = this.view;
    mask.alpha = 0;
    mask.hole = this.boxOf(view);
  }
  private open(): void {
    this.isOpen = true;
    this.view.btn_finger.visible = false;
    this.lock();
    timer.once(LOCK, this, this.lock, [false]);
    this.ui3dEffect.addEffect3d(RING, this.now!.object);
    this.keepUp();
    this.speak();
  }
  /** While it is locked, no press goes through the hole. */
  private lock(isLocked = true): void {
    this.view.opaque = isLocked;
    if (!isLocked) forgetTaps();
  }
  /** Moves the light with its control. A button that shrinks under the finger keeps it: its edge counts, too. */
  keepUp(): void {
    if (!this.now || !this.isOpen) return;
    const { box } = this;
    const { mask } = this.view;
    const { hole } = mask;
    const isThere = hole && hole.x === box.x && hole.y === box.y && hole.width === box.width;
    if (isThere || (hole && stage.isPressed)) return;
    mask.hole = { ...box, radius: this.now.step.radius || undefined };
  }
  /** The control moves with its screen, and the bubble with the control. */
  override onStageResize(): void {
    super.onStageResize();
    timer.callLater(this, this.speak);
  }
  private speak(): void {
    if (!this.now || !this.isOpen) return;
    const { step, isSilent } = this.now;
    if (!step.npc || isSilent) return;
    const { npcSp, npcIcon, talkBg, txt_content, c_npc } = this.view;
    const { x, y, width, height } = this.box;
    const middle = x + width / 2;
    const isLeft = middle + REACH < npcSp.width;
    const isAbove = y < npcSp.height;
    talkBg.setScale(isLeft ? -1 : 1, isAbove ? -1 : 1);
    npcSp.setXY(
      isLeft ? middle - REACH : Math.min(middle + REACH, this.view.width) - npcSp.width,
      isAbove ? y + height + GAP : y - npcSp.height,
    );
    npcIcon.url = URLManager.getImgUrl(`${step.npc}.png`, PackNameEnum.Npc);
    txt_content.text = step.text;
    c_npc.selectedPage = 'bubbleShown';
  }

  override onHide(): void {
    this.shut();
    this.from = undefined;
    super.onHide();
  }
}
