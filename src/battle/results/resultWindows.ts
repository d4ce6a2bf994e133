/*
 * Provides the general windows for a won and a lost battle. The one for victories adds nothing but
 * a replaceable component name, which lets more special windows build on it. The one for defeats
 * shows a line from remedy and buttons that lead to other screens; two of them change their target
 * with the state of the server and of the player's recharges. When it is hidden, a gift screen may
 * follow.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { activeTemplateTable } from '#core/tables/t_active_template';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { raceOf } from '#rules/campaign/CheckpointConfig';
import type {
  FightResultFailureWindow as LostFields,
  FightResultSuccessWindow as WonFields,
} from '#ui/fields/FightResult';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import type { ResultData } from './FightResultInfo';
import { FightResultWindow, type ResultParts } from './FightResultWindow';
import { remedy } from './remedy';

/**
 * Used in the notice when the activity table has no row for the daily gifts.
 */
const USUAL_LEVEL = 15;

export class FightResultSuccessWindow<Fields extends ResultParts = WonFields> extends FightResultWindow<Fields> {
  /**
   * A subclass with a layout of its own passes that component's name, as the TianJie window does.
   */
  constructor(component = 'FightResultSuccessWindow') {
    super(PackNameEnum.FightResult, component);
  }
}

/** Besides the result, it shows what makes a player stronger. */
export class FightResultFailureWindow extends FightResultWindow<LostFields> {
  constructor() {
    super(PackNameEnum.FightResult, 'FightResultFailureWindow');
    this.isAnimateShow = false;
  }
  override initOptUI(): void {
    super.initOptUI();
    const { btn_heroUpdate, btn_heroZhaohuan, btn_superRecharge, btn_newServer } = this.view;
    btn_heroUpdate.onClick(this, () => this.lead(ModuleType.Player, PanelType.PlayerHero, true));
    btn_heroZhaohuan.onClick(this, () => this.lead(ModuleType.EvocationMainView, null, true));
    btn_superRecharge.onClick(this, this.onGifts);
    btn_newServer.onClick(this, () => {
      if (this.isNewServer) this.lead(ModuleType.NewServerExclusive, PanelType.NewServerExclusiveView);
      else this.lead(ModuleType.Recharge, PanelType.RechargeRechargeView);
    });
  }
  override updateAll(data: ResultData): void {
    super.updateAll(data);
    // The advice is shown only where no rewards fill the space; its text is set either way.
    this.view.txt_none.visible = !data.result.rewards.length;
    // Entry 1 of the statistics is the foes' side, and each hero there is turned into his race. If
    // the entry is missing, undefined makes remedy use its empty default, and the advice about
    // races stays silent.
    this.view.txt_none.text = remedy(
      data.result.copyType,
      data.result.forceStatistics[1]?.statistics.map(({ heroId }) => raceOf(heroId)),
    );
    this.view.btn_newServer.title = this.isNewServer ? Lang.get('新服专享') : Lang.get('充值中心');
    const picture = (name: string): string => URLManager.getImgUrl(`${name}.png`, PackNameEnum.FightResult);
    this.view.btn_newServer.icon = picture('NewServer');
    this.view.btn_superRecharge.icon = picture(this.hasRecharged ? 'DailyBag' : 'firstRecharge');
  }

  private get isNewServer(): boolean {
    return ActiveTemplateUtil.isOpenActiveTemplate(ActivityType.NewServerExclusive);
  }
  /**
   * Recharge info that hasn't arrived counts as no recharge, so the button then offers the first
   * one.
   */
  private get hasRecharged(): boolean {
    return (Cache.recharge.sRechargeInfo?.totalRecharge ?? 0) > 0;
  }
  /**
   * Before any recharge the button leads to the first recharge. Afterwards it leads to the daily
   * gifts if they are open, or else tells from which level they will be.
   */
  private onGifts(): void {
    if (!this.hasRecharged) this.lead(ModuleType.superFirstRecharge);
    else if (ActiveTemplateUtil.isOpenActiveTemplate(ActivityType.DailyGifts))
      this.lead(ModuleType.NewServerExclusive, PanelType.NewServerExclusiveDailyView);
    else {
      // Takes the level of the first matching row; without one the notice reads 15级开启.
      const level = activeTemplateTable.where({ type: ActivityType.DailyGifts })[0]?.level ?? USUAL_LEVEL;
      notices.roll(`${level}${Lang.get('级开启')}`);
    }
  }
  /** Opens a screen that makes the player stronger. If it is locked, it says so and the window stays. */
  private lead(module: ModuleType, panel: PanelType | null = null, isScreen = false): void {
    // Has to come before close, or a locked screen would cost the player this window and give
    // nothing in return.
    if (!ModuleUtil.isModuleOpen(module, panel)) return;
    this.close();
    // Home is shown first, so that a panel has it underneath. The callers for heroes and summoning
    // pass isScreen and skip this step.
    if (!isScreen) ViewManager.showView(ModuleType.Home);
    ViewManager.showView(module, panel);
  }
  override onHide(): void {
    super.onHide();
    // The cast marks failGift as possibly absent from the cache; the optional call then yields
    // undefined and no gift screen opens.
    const { failGift } = Cache as { failGift?: { checkHasOpen(copyCode: number): boolean } };
    if (failGift?.checkHasOpen(this.resultInfo.copyCode) && ModuleUtil.isModuleOpen(ModuleType.FailGift, null, false))
      ViewManager.showView(ModuleType.FailGift);
  }
}
