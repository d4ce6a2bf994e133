/*
 * Connects the control buttons to testBattle and shows its state in their captions. Speed and
 * pause are kept in testBattle, so updateAll() reads them anew after a change by button, when a
 * copy is entered and when the test battle ends. Hiding the module lets the march go on.
 */
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { Main } from '#ui/fields/FightTest';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { backToMarch } from '../backToMarch';
import { fightTest } from './FightTestCache';
import { testBattle } from './TestBattle';

/** The buttons that control a test battle: pause, speed, restart. */
export class FightTestModule extends BaseModule<Main> {
  constructor() {
    super(ModuleType.FightTest, PackNameEnum.FightTest);
  }
  override initOptUI(): void {
    // the battle behind it has buttons of its own
    this.view.opaque = false;
    const { btn_hero, btn_fast, btn_pause, btn_play, btn_reset, btn_end } = this.view;
    btn_hero.onClick(this, () => ViewManager.showView(ModuleType.FightTest, PanelType.FightTestFormatView));
    btn_fast.onClick(this, () => {
      testBattle.isFast = !testBattle.isFast;
      this.updateAll();
    });
    btn_pause.onClick(this, this.pause);
    // The panel gets the very array that the log goes on filling, until clearAtkLog() replaces it.
    btn_play.onClick(this, () =>
      ViewManager.showView(ModuleType.FightTest, PanelType.FightTestAttackInfo, fightTest.log.allLogs),
    );
    btn_reset.onClick(this, () => testBattle.restart());
    btn_end.onClick(this, () => testBattle.end());
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.EnterCopy, this, () => this.updateAll());
    this.addAutoLocalEvent(LocalEventName.FightTestCopyEnd, this, () => this.updateAll());
    this.addAutoLocalEvent(LocalEventName.FastTestFast, this, () => {
      console.log('快进到了下一个非普攻技能，暂停战斗');
      this.pause();
    });
  }
  override updateAll(): void {
    this.view.btn_fast.title = Lang.get(testBattle.isFast ? '取消加速' : '加速');
    this.view.btn_pause.title = Lang.get(testBattle.isPaused ? '播放' : '暂停');
  }
  /**
   * Toggles, for the button and for FastTestFast alike. The speed goes back to normal first:
   * testBattle raises that event only while hurried, and a second one would resume the battle just
   * paused.
   */
  private pause(): void {
    testBattle.isFast = false;
    testBattle.isPaused = !testBattle.isPaused;
    this.updateAll();
  }
  override onHide(): void {
    super.onHide();
    // The check comes two frames later, so a fight or screen that opens right after the hiding
    // keeps the march from starting.
    backToMarch();
  }
}
