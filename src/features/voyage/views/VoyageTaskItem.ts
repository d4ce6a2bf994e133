/*
 * Draws one row of the voyage list and offers the button that fits its state: send heroes, pay to
 * finish early, or claim. setData first takes down what the previous task left, then fills the
 * view and, for a running voyage, starts a loop that renews the remaining time and the price every
 * second. Both ways of ending a voyage go through end, which holds the list while the request is
 * out.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { Milliseconds } from '#core/time/units';
import type { GObject } from '#engine/interface/GObject';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { energyPrice, finishPrice } from '#rules/copies/voyages';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { VoyageTaskItem as Fields } from '#ui/fields/Voyage';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { lockWhile } from '#ui/parts/lockWhile';
import { REST } from '#ui/parts/secondTap';
import { ViewManager } from '#ui/ViewManager';
import { BaseStarList } from '#widgets/cells/BaseStarList';
import type { VoyageTaskInfo } from '../VoyageTaskInfo';

const GLINT = 'UI_saoguang_01';
/** By quality: the colour of the name, and the effect under the planet. */
const LOOKS = [
  ['#ced7cf', 'UI_xjtsbj_bai'],
  ['#02fb31', 'UI_xjtsbj_lv'],
  ['#02b2fb', 'UI_xjtsbj_lan'],
  ['#fc05f9', 'UI_xjtsbj_zi'],
  ['#fec004', 'UI_xjtsbj_huang'],
  ['#fe0000', 'UI_xjtsbj_hong'],
  ['#fff000', 'UI_xjtsbj_hong'],
] as const;
/**
 * Negative, so that the stars stand closer together than the width of their cells.
 */
const STAR_GAP = -14;

/** The voyage's stars in the colour of its quality, which must be set before their number. */
export class VoyageTaskStarList extends BaseStarList {
  protected override iconUrl = '';

  /**
   * Colour 3 picks the image color_3 of the Voyage package. The setter just stores the address and
   * redraws nothing itself.
   */
  set color(color: number) {
    this.iconUrl = URLManager.getPkgResUrl(PackNameEnum.Voyage, `color_${color}`);
  }
  override initOptUI(): void {
    this.columnGap = STAR_GAP;
  }
}

/** A voyage, with a button to send heroes, to hurry them, or to claim the reward. */
export class VoyageTaskItem extends ListRenderer<VoyageTaskInfo, Fields> {
  /**
   * The effect now under the planet, kept so that clear can still remove it by name when the row
   * receives a task of another quality.
   */
  private ballName = '';
  /**
   * The price last shown on the button. showLeftTime renews it with the time, and hurry checks the
   * player's diamonds against it.
   */
  private cost = 0;

  override initOptUI(): void {
    const { btn_takeTask, btn_finishEarly, btn_claim } = this.view;
    btn_takeTask.onClick(this, () => {
      // The window is handed the task alone, so the row's place in the list travels through the
      // cache.
      Cache.voyage.itemIndex = this.itemIndex;
      ViewManager.showView(ModuleType.Voyage, PanelType.VoyageGetWindow, this.getData()!);
    });
    // the next voyage's price moves to where this one's was
    btn_finishEarly.pause = REST;
    btn_finishEarly.onClick(this, this.hurry);
    btn_claim.onClick(this, () => this.end(() => GameProxy.voyage.completeTask([this.getData()!.index])));
  }
  /**
   * The same row can be filled again, so clear must come first: it needs the old ballName, which
   * is overwritten below, and it stops the old loop before another may start.
   */
  override setData(task: VoyageTaskInfo, index = 0): void {
    this.clear();
    super.setData(task);
    this.itemIndex = index;
    const { view } = this;
    const { cfg, color, star, reward } = task;
    // Qualities count from 1: colour 3 takes LOOKS[2], '#02b2fb'. A colour outside 1 to 7 gets the
    // first pair.
    const [ink, ball] = LOOKS[color - 1] ?? LOOKS[0];
    const stars = view.star;
    view.c_align.selectedIndex = index % 2;
    view.c_color.selectedIndex = color - 1;
    view.txt_taskName.text = cfg.name;
    view.txt_taskName.color = ink;
    stars.color = color;
    stars.star = star;
    view.rewardBaseItem.setData(reward ?? null);
    view.txt_energyPrice.text = String(energyPrice());
    view.btn_finishEarly.icon = URLManager.getIconUrl(MoneyId.diamond);
    this.ballName = ball;
    this.shine(ball, view.img_underEffect3d);
    // Asked before isGeted, so a voyage for which both hold shows the claim button.
    if (task.isDone) {
      view.c_get.selectedPage = 'done';
      this.shine(GLINT, view.btn_claim);
    } else if (task.isGeted) {
      view.c_get.selectedPage = 'running';
      this.shine(GLINT, view.btn_finishEarly);
      // Drawn at once, because the first tick of the loop comes a second later.
      this.showLeftTime();
      timer.loop(Milliseconds.second, this, this.countDown);
    } else view.c_get.selectedPage = 'offer';
  }
  /**
   * Without enough diamonds no request is made and the list stays unlocked.
   */
  private hurry(): void {
    if (MoneyUtil.checkDiamondEnough(this.cost)) this.end(() => GameProxy.voyage.quickTask(this.getData()!.index));
  }
  /** Voyages are known by their places, which change when one has ended: each waits for the answer to the last. */
  private end(ask: () => void): void {
    // The lock covers the whole list and not just this row, since the places of its neighbours
    // shift too. A row outside a list sends nothing.
    if (this.benloneList) lockWhile(this.benloneList, ask);
  }
  private shine(effect: string, place: GObject): void {
    this.benloneList?.ui3dEffect.addEffect3d2(effect, place, this);
  }
  /**
   * isDone is read anew on every tick. When it turns true, refresh leads back to setData, whose
   * clear ends this loop, so the row is redrawn once and not every second.
   */
  private countDown(): void {
    if (this.getData()?.isDone) this.refresh();
    else this.showLeftTime();
  }
  private showLeftTime(): void {
    const { id, isGeted } = this.getData()!;
    // it may have been claimed a moment ago
    if (!isGeted) return;
    const { voyage } = Cache;
    const total = voyage.getTotalTime(id);
    // Rounded up, so that the last part of a second still shows as one: 2500 ms give 3, 500 ms
    // give 1.
    const left = Math.ceil((voyage.getEndTime(id) - ClockManager.inst.nowMillisecond) / Milliseconds.second);
    const { bar_timeProgress, btn_finishEarly } = this.view;
    // More time may be left than the total. With a total of 100 and 150 left the bar gets a
    // maximum of 200 and a value of 50, where an undoubled maximum would give -50. With 40 left it
    // stands at 60 of 100.
    bar_timeProgress.max = left > total ? 2 * total : total;
    bar_timeProgress.value = bar_timeProgress.max - left;
    bar_timeProgress.title = DateUtil.formatTime(left);
    this.cost = finishPrice(left);
    btn_finishEarly.title = `${this.cost}${Lang.get('加速')}`;
  }
  /**
   * Asks for both effects to be removed whatever state the row was in. The timer is cleared by the
   * same pair of caller and method that started it.
   */
  private clear(): void {
    timer.clear(this, this.countDown);
    for (const effect of [GLINT, this.ballName]) if (effect) this.benloneList?.ui3dEffect.removeEffect3d(effect, this);
  }
  override onHide(): void {
    this.clear();
    super.onHide();
  }
}
