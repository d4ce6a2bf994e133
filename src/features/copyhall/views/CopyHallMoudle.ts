/*
 * Shows the entrances of the copies and leads a click to the right place. The table of entrances
 * is built once in initOptUI, and the other methods loop over it to set opening texts, play the
 * drop-in and mark running battles. A click passes its entry through clickBtn, which first asks
 * whether the entrance is open, then whether a battle of that type is running, and only then
 * enters. Scrolling is locked while a guide runs.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { GuideRow } from '#core/tables/t_guide';
import type { GObject } from '#engine/interface/GObject';
import { Tween } from '#engine/stage/Tween';
import { CopyType } from '#rules/copies/CopyType';
import type { CopyHallModuleUI as Fields } from '#ui/fields/CopyHall';
import { guide } from '#ui/hooks/guide';
import { redDots } from '#ui/hooks/redDots';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { RedTip } from '#widgets/reddots/RedTip';

interface Entrance {
  button: Fields['hall']['btn_trail'];
  copyType: number;
  module: ModuleType;
  panel?: PanelType;
  /**
   * Without a number here the button gets no red dot.
   */
  dot?: number;
  /** Enters anew in place of showing a battle that still runs. */
  startsAnew?: boolean;
  /**
   * Takes the place of the plain showView for the module, and runs only after the checks in
   * clickBtn have let the click through.
   */
  enter?(): unknown;
}
const GATE = 'UI_xuni';
const GATE_X = -310;
/**
 * The start of the drop-in: y runs from -40 to 0 while alpha rises from 0.2 to 1.
 */
const DROP = { from: -40, alpha: 0.2, time: 800 };

/** The entrances of five kinds of copies, in the order in which they open. */
export class CopyHallMoudle extends BaseModule<Fields> {
  private entrances: Entrance[] = [];

  constructor() {
    super(ModuleType.CopyHall, PackNameEnum.CopyHall, 'CopyHallModuleUI');
  }
  override initOptUI(): void {
    const { hall, cnt } = this.view;
    const { dailyCopyEntrance, btn_trialTower, btn_trail, btn_thunder, btn_temple } = hall;
    const { CopyHall, TrialTower, Trail, Thunder, Temple } = ModuleType;
    this.loadBg('bg.jpg');
    this.entrances = [
      {
        button: dailyCopyEntrance,
        copyType: CopyType.Daily,
        module: CopyHall,
        panel: PanelType.DailyCopy,
        dot: RedTip.DailyCopyRed,
        enter: () => {
          // Coming in through the hall forgets the kind that was open last. This has to happen
          // before the page is shown, so that it finds -1 there.
          Cache.dailyCopy.typeIndex = -1;
          ViewManager.showView(CopyHall, PanelType.DailyCopy);
        },
      },
      { button: btn_trialTower, copyType: CopyType.TrialTower, module: TrialTower, dot: RedTip.TrialTowerRed },
      {
        button: btn_trail,
        copyType: CopyType.Trail,
        module: Trail,
        dot: Trail,
        enter: () => {
          // the party has climbed on by itself: a buff is still to be chosen, without the hall
          if (Cache.trail.isWaitingSelectSkill) this.goBack();
          // Runs after goBack as well; the Trail screen is opened only when the check answers
          // false.
          if (!Cache.trail.checkWatingAndEnter()) ViewManager.showView(Trail);
        },
      },
      { button: btn_thunder, copyType: CopyType.Thunder, module: Thunder, dot: Thunder },
      { button: btn_temple, copyType: CopyType.Temple, module: Temple, startsAnew: true },
    ];
    for (const entrance of this.entrances) {
      entrance.button.onClick(this, () => this.clickBtn(entrance));
      if (entrance.dot) redDots.attach(entrance.dot, entrance.button);
    }
    this.ui3dEffect.addEffect3d(GATE, cnt, 0, GATE_X);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.FightResultOpen, this, this.updateController);
    // updateAll locks scrolling if a guide is running at that time, so its end has to free the
    // hall again.
    this.addAutoLocalEvent(LocalEventName.GuideEnd, this, () => this.letScroll(true));
  }
  override updateAll(): void {
    for (const { button, module, panel } of this.entrances) {
      const isOpen = ModuleUtil.isModuleOpen(module, panel, false);
      button.txt_open.text = isOpen ? '' : ModuleUtil.getModuleOpenDesc(module, panel);
      const { tweenSp } = button;
      // The last tween left these at 0 and 1, so without setting them back the drop-in would be
      // seen only the first time.
      Object.assign(tweenSp, { y: DROP.from, alpha: DROP.alpha });
      Tween.to(tweenSp, { y: 0, alpha: 1 }, DROP.time, 'quadOut');
    }
    this.updateController();
    this.letScroll(!guide.isRunning());
  }
  /** What a lesson points at stays where it is. */
  private letScroll(isFree: boolean): void {
    this.view.hall.scrollPane!.touchEffect = isFree;
  }
  /**
   * The guide row names a direct child of the hall; a name that isn't found gives undefined.
   */
  override guideTarget({ target }: GuideRow): GObject | undefined {
    return this.view.hall.getChild(target) ?? undefined;
  }
  private updateController(): void {
    for (const { button, copyType } of this.entrances)
      button.c_fight.selectedPage = Cache.copy.isInCopyByType(copyType) ? 'fighting' : 'normal';
  }
  private clickBtn({ copyType, module, panel, startsAnew, enter }: Entrance): void {
    if (!ModuleUtil.isModuleOpen(module, panel)) return;
    if (module === ModuleType.Thunder) {
      // from then on the red dot of the entrance stays off
      Cache.thunder.isClicked = true;
      // Sent after the flag is set, so that listeners already see it. Both come before the battle
      // check, so the click counts even if it only leads back to a running battle.
      Dispatcher.event(LocalEventName.ThunderInfoUpdate);
    }
    // An entrance with startsAnew skips the call altogether, so its running battle neither shows
    // up nor stops the click. For the others a true answer ends the click here.
    if (!startsAnew && Cache.copy.isInCopyByType(copyType, true)) return;
    if (enter) enter();
    else ViewManager.showView(module);
  }
}
