/*
 * Fills a result window from a FightResultInfo, whatever parts the window happens to have.
 * updateAll stores the result first, because the helpers and button handlers all read it from
 * there, then fills the common parts, lets the family add its own and only then decides about
 * closing by itself. Opening the damage panel stops that countdown. Hiding the window clears the
 * victory effect and may lead on to the story.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { copyTable } from '#core/tables/t_copy';
import { DateUtil } from '#core/time/DateUtil';
import type { Controller } from '#engine/interface/Controller';
import type { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import type { GProgressBar } from '#engine/interface/GProgressBar';
import type { GTextField } from '#engine/interface/GTextField';
import type { SCompleteCopy } from '#protocol/copyresult';
import { CHECKPOINT } from '#rules/campaign/CheckpointConfig';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import type { GButton } from '#ui/parts/GButton';
import { type GList, ListAnimation } from '#ui/parts/GList';
import type { GLoader } from '#ui/parts/GLoader';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { HeroModel } from '#widgets/cells/HeroModel';
import type { FightResultInfo, ResultData } from './FightResultInfo';

/** What a result window may have; it shows what is there. */
export interface ResultParts {
  /**
   * The three parts without a question mark are used unchecked, so every window needs them; the
   * others are tested before use.
   */
  btn_get: GButton;
  btn_hurt: GButton;
  list_item: GList;
  loader_bg?: GLoader;
  png_victory?: GObject;
  png_defeat?: GObject;
  effect?: GComponent;
  heroModel?: HeroModel;
  txt_name?: GTextField;
  txt_damage?: GTextField;
  txt_copyName?: GTextField;
  txt_time?: GTextField;
  img_time?: GObject;
  txt_level?: GTextField;
  txt_timeTip?: GTextField;
  bar_exp?: GProgressBar;
  btn_back?: GButton;
  c_back?: Controller;
  c_mvp?: Controller;
}

const CLOSES_AFTER = 10;
const FADE_TIME = 300;
const FILL_TIME = 1000;
const EFFECT = 'UI_jssy';
const EFFECT_TIME = 10_000;

/** Damage with its share of the side's. */
export const mvpDamage = ({ mvpDamage: damage, mvpDamagePercent: share }: FightResultInfo): string =>
  `${damage}(${Math.round(share * 100)}%)`;

export const soundOutcome = (isSuccess: boolean): void =>
  AudioManager.playUISound(isSuccess ? 'fight_result_success' : 'fight_result_fail');

/** The common part of all results: who fought best, the player's level, what was gained. Families add theirs. */
export class FightResultWindow<Fields extends ResultParts = ResultParts> extends BaseWindow<Fields> {
  /**
   * Unset until the first updateAll, so nothing that runs earlier, such as initOptUI itself, may
   * read it.
   */
  resultInfo!: FightResultInfo;
  /** The player need not close it. */
  isAutoClose = true;

  constructor(pkg: PackNameEnum, component: string, module: ModuleType = ModuleType.FightResult) {
    super(pkg, component, module);
    // the field stays visible behind it
    this.modalAlpha = 0.78;
  }
  /**
   * Views the window's own fields as ResultParts, so that optional parts can be asked for whatever
   * `Fields` is.
   */
  protected get parts(): ResultParts {
    return this.view;
  }

  override initOptUI(): void {
    const { btn_get, btn_hurt, btn_back, list_item } = this.parts;
    btn_get.onClick(this, () => {
      this.clickGet();
      this.close();
    });
    btn_hurt.onClick(this, this.onHurt);
    btn_back?.onClick(this, () => {
      // Taken before closing and run after it, so what the handler opens comes after this window
      // was told to close.
      const { backHandler } = this.resultInfo;
      this.close();
      backHandler?.();
    });
    list_item.animateType = ListAnimation.FadeIn;
    list_item.animateAlphaTime = FADE_TIME;
    this.closeBetweenParts();
  }

  override updateAll({ result }: ResultData): void {
    this.resultInfo = result;
    // The same window can show several results, and updateSpecial may have switched this off for
    // an earlier one.
    this.isAutoClose = true;
    this.showOutcome();
    this.showMvp();
    this.showLevel();
    this.parts.list_item.data = result.rewards;
    this.parts.list_item.doAnimateShow();
    this.parts.btn_get.title = Lang.get(this.isPlotDue ? '观看剧情' : '确 定');
    if (this.parts.c_back) this.parts.c_back.selectedIndex = result.backHandler ? 1 : 0;
    // A result made without a server record has no family part.
    if (result.sCompleteCopy) this.updateSpecial(result.sCompleteCopy);
    // Has to come after updateSpecial, which may still change the flag.
    if (this.isAutoClose) this.closeIn(CLOSES_AFTER);
    else this.stay();
    // Sent last, when listeners find the window filled in.
    Dispatcher.event(LocalEventName.FightResultOpen);
  }
  /** The family's own part, called when the rest is filled in. It may change `isAutoClose`. */
  updateSpecial(_record: SCompleteCopy): void {}
  /** Runs when the result is confirmed, before the window closes. */
  clickGet(): void {}

  /**
   * All checkpoints share one copy code; which of them was fought is known only from Cache.handup.
   */
  private get isCheckpoint(): boolean {
    return this.resultInfo.copyCode === CHECKPOINT;
  }
  /** Whether the checkpoint that was just won ends a chapter of the story. */
  private get isPlotDue(): boolean {
    const isTold = !!ControllerManager.getController(ModuleType.HeroPlot);
    return (
      isTold && this.isCheckpoint && this.resultInfo.isSuccess && Cache.handup.isPlayChapterPlot(Cache.handup.id - 1)
    );
  }
  /**
   * A given `place` goes before the table's name, but a checkpoint ignores both. With handup.id at
   * 13, a victory was at 12, since Number(true) is 1, and a defeat was at 13 itself.
   */
  private get copyName(): string {
    const { copyCode, isSuccess, place } = this.resultInfo;
    if (!this.isCheckpoint) return place || (copyTable.get(copyCode)?.name ?? '');
    // after a victory the cache already names the next checkpoint
    return CopyConfig.getCheckpointName(Cache.handup.id - Number(isSuccess));
  }

  private showOutcome(): void {
    const { isSuccess, mvpName } = this.resultInfo;
    const { png_victory, png_defeat, effect, txt_copyName } = this.parts;
    soundOutcome(isSuccess);
    this.loadBg(isSuccess ? 'success_bg.png' : 'failure_bg.png', 'loader_bg', PackNameEnum.FightResult);
    if (txt_copyName) txt_copyName.text = this.copyName;
    if (png_victory) png_victory.visible = isSuccess;
    if (png_defeat) png_defeat.visible = !isSuccess;
    // Removed first in either case, so that a defeat shown after a victory doesn't keep the effect
    // and a second victory doesn't add another.
    this.ui3dEffect.removeEffect3d(EFFECT);
    if (isSuccess && effect) this.ui3dEffect.addEffect3d(EFFECT, effect, EFFECT_TIME, -200, mvpName ? -50 : 50);
  }
  private showMvp(): void {
    const { mvpHeroId, mvpName } = this.resultInfo;
    const { c_mvp, heroModel, txt_name, txt_damage, btn_hurt } = this.parts;
    // An empty name means that nobody dealt damage or the hero isn't in the table.
    if (c_mvp) c_mvp.selectedIndex = mvpName ? 1 : 0;
    heroModel?.wear(mvpHeroId, Cache.player.skinOf(mvpHeroId));
    // after a defeat the hero is grey
    if (heroModel) heroModel.grayed = !this.resultInfo.isSuccess;
    if (txt_name) txt_name.text = mvpName;
    // 500 of 1000 damage reads 500(50%).
    if (txt_damage) txt_damage.text = mvpName ? mvpDamage(this.resultInfo) : '';
    // Without statistics the damage panel would have nothing to show.
    btn_hurt.visible = this.resultInfo.forceStatistics.length > 0;
  }
  private showLevel(): void {
    const { fightTime, forceStatistics, roleLevel, roleExp, roleExpMax } = this.resultInfo;
    const { txt_time, img_time, txt_level, bar_exp } = this.parts;
    // a sweep takes none, and nobody knows how long a battle took that was lost with the line
    const hasTime = forceStatistics.length > 0 && fightTime > 0;
    if (txt_time) txt_time.text = hasTime ? DateUtil.formatTime(fightTime) : '';
    if (img_time) img_time.visible = hasTime;
    if (txt_level) txt_level.text = String(roleLevel);
    // Everything below concerns the bar alone.
    if (!bar_exp) return;
    // after a level-up the bar starts empty
    if (roleExpMax > bar_exp.max) bar_exp.value = 0;
    // Set after the comparison above, which needs the old maximum. If it rises from 100 to 150
    // with 20 points, the bar drops to 0 and then fills to 20.
    bar_exp.max = roleExpMax;
    bar_exp.tweenValue(roleExp, FILL_TIME);
  }

  /**
   * Called without seconds, it clears the text, as there is no countdown to tell of.
   */
  protected override updateTimeTip(seconds?: number): void {
    const { txt_timeTip } = this.parts;
    if (txt_timeTip) txt_timeTip.text = seconds === undefined ? '' : Lang.get('{0}秒后关闭', seconds);
  }

  onHurt(): void {
    // the panel may take a while to load
    this.stay();
    // Passes both sides' statistics, which DamageView takes as its `sides`.
    ViewManager.showView(ModuleType.FightResult, PanelType.DamageAndCure, this.resultInfo.forceStatistics);
  }
  /**
   * Runs however the window was closed, by a button or by the countdown, so the story isn't tied
   * to the confirm button. resultInfo still holds the result just shown, which isPlotDue depends
   * on.
   */
  override onHide(): void {
    this.ui3dEffect.removeEffect3d(EFFECT);
    super.onHide();
    if (this.isPlotDue) ViewManager.showView(ModuleType.HeroPlot, PanelType.HeroPlotChapterView, { open: false });
  }
}
