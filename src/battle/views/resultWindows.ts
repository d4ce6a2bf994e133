/*
 * Shows how a fight ended, in a window for success or one for failure. A shared base fills in the
 * result, counts down and leaves, while the subclasses bring background and sound. Closing by
 * button or by countdown takes the same path: hide, then the result's back callback. The failure
 * window adds four buttons that leave in the same way and then open another module.
 */
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { DateUtil } from '#core/time/DateUtil';
import { MathUitl } from '#core/values/MathUitl';
import { timer } from '#engine/stage/Timer';
import type {
  FightResultFailureWindow as LostFields,
  FightResultSuccessWindow as WonFields,
} from '#ui/fields/FightResult';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { FightResultInfo } from '../FightResultInfo';

/**
 * In seconds, unlike the milliseconds of FILL_TIME.
 */
const CLOSES_AFTER = 10;
const FILL_TIME = 800;

/** Both outcomes: the best fighter, the player's level, what was gained. */
abstract class ResultWindow<Fields extends WonFields | LostFields> extends BaseWindow<Fields> {
  /**
   * Set by updateAll, which has to run before anything leaves the window, because leave reads back
   * from it.
   */
  protected result!: FightResultInfo;
  private secondsToClose = 0;

  constructor(
    component: string,
    private readonly ground: string,
  ) {
    super(PackNameEnum.FightResult, component, ModuleType.FightResult);
    // the fight goes on being shown behind it
    this.modalAlpha = 0.78;
  }
  override initOptUI(): void {
    this.loadBg(this.ground);
    const view = this.view as Fields;
    view.btn_get.onClick(this, this.leave);
    view.btn_back.onClick(this, this.leave);
    view.btn_hurt.visible = false;
  }
  override updateAll({ result }: { result: FightResultInfo }): void {
    this.result = result;
    const view = this.view as Fields;
    const { mvp } = result;
    view.txt_copyName.text = result.copyName;
    view.c_back.selectedIndex = 0;
    view.c_mvp.selectedIndex = mvp ? 1 : 0;
    if (mvp) {
      view.heroModel.heroId = mvp.id;
      view.txt_name.text = mvp.name;
      // The share comes as a fraction: 0.256 is shown as 26%.
      view.txt_damage.text = `${MathUitl.formatNum(result.mvpDamage)}(${Math.round(result.mvpDamagePercent * 100)}%)`;
    }
    view.txt_level.text = `Lv.${result.roleLevel}`;
    // The maximum comes before the tween, so that the bar fills against the right scale.
    view.bar_exp.max = result.roleExpMax;
    view.bar_exp.tweenValue(result.roleExp, FILL_TIME);
    view.txt_time.text = DateUtil.formatTime(Math.round(result.fightTime));
    view.list_item.data = result.rewards;
    view.list_item.doAnimateShow();
    // The direct call shows 10 at once and the loop then counts on; after ten seconds the text
    // says 0 and the same call leaves.
    this.secondsToClose = CLOSES_AFTER;
    timer.loop(1000, this, this.tickAway);
    this.tickAway();
  }
  private tickAway(): void {
    (this.view as Fields).txt_timeTip.text = Lang.get('{0}秒后关闭', this.secondsToClose);
    // Compares first and lowers afterwards, so 0 is still shown before the window closes.
    if (this.secondsToClose-- <= 0) this.leave();
  }
  private leave(): void {
    this.hide();
    this.result.back?.();
  }
  override onHide(): void {
    // Without this the countdown would go on behind a closed window and call leave, and with it
    // back, a second time.
    timer.clear(this, this.tickAway);
    super.onHide();
  }
}

export class FightResultSuccessWindow extends ResultWindow<WonFields> {
  constructor() {
    super('FightResultSuccessWindow', 'success_bg.png');
  }
  override updateAll(data: { result: FightResultInfo }): void {
    super.updateAll(data);
    AudioManager.playUISound('fight_result_success');
  }
}

export class FightResultFailureWindow extends ResultWindow<LostFields> {
  constructor() {
    super('FightResultFailureWindow', 'failure_bg.png');
  }
  override initOptUI(): void {
    super.initOptUI();
    const { btn_heroUpdate, btn_heroZhaohuan, btn_superRecharge, btn_newServer } = this.view;
    // Builds a handler for one destination. The new module is opened last, after back has run;
    // without a panel showView gets the module alone.
    const lead = (module: ModuleType, panel?: PanelType) => (): void => {
      this.hide();
      this.result.back?.();
      ViewManager.showView(module, panel);
    };
    btn_heroUpdate.onClick(this, lead(ModuleType.Player, PanelType.PlayerHero));
    btn_heroZhaohuan.onClick(this, lead(ModuleType.EvocationMainView));
    btn_superRecharge.onClick(this, lead(ModuleType.Recharge));
    btn_newServer.onClick(this, lead(ModuleType.NewServerExclusive));
  }
  override updateAll(data: { result: FightResultInfo }): void {
    super.updateAll(data);
    AudioManager.playUISound('fight_result_fail');
  }
}
