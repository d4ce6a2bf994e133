import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { GuideRow } from '#core/tables/t_guide';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { MathUtil } from '#core/values/MathUtil';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import { PlayerConfig } from '#rules/player/PlayerConfig';
import type { Main } from '#ui/fields/Fight';
import { guide } from '#ui/hooks/guide';
import { redDots } from '#ui/hooks/redDots';
import { isHarmless } from '#ui/parts/offers';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { FlyUtil } from '#widgets/FlyUtil';
import { RedTip } from '#widgets/reddots/RedTip';
import { chooseParty, fightBoss } from '../fightBoss';

enum Boss {
  Ready,
  Waiting,
}
enum Waiting {
  Level,
  Time,
}
/** The guide that follows the first defeat. */
const AFTER_DEFEAT = 300090;
const BOSS_EFFECT = 'UI_cjzz';
/** An effect that points new players at the boss button after they have done nothing for so many seconds. */
const RING = 'UI_yuanquan_01';
const PATIENCE = 5;
const [RING_FROM, RING_TO] = [10, 30];
/** Pictures of the gauge, by quarters of the longest idle time. */
const GAUGES = ['UI_gjsy_fK_w', 'UI_gjsy_fK_s', 'UI_gjsy_fK_z', 'UI_gjsy_fK_d'];
/** Where the gauge's chest is, seen from the middle: the time stands below it. */
const CHEST = -11;

/** The lower part of the campaign's screen: the collected income, and the button to the boss. */
export class HandupModule extends BaseModule<Main> {
  override readonly isKept = true;
  private gauge = '';
  private secondsSeen = 0;
  private isRinged = false;

  constructor() {
    super(ModuleType.Handup, PackNameEnum.Fight);
  }
  override initOptUI(): void {
    const { rewardBtn, rewardEffect, fastFightBtn, fightBossBtn } = this.view;
    rewardBtn.onClick(this, this.getReward);
    rewardEffect.onClick(this, () => {
      if (!guide.isRunning()) this.getReward();
    });
    fastFightBtn.onClick(this, () => ViewManager.showView(ModuleType.Handup, PanelType.FastFight));
    fightBossBtn.onClick(this, () => {
      this.ring(false);
      fightBoss();
    });
    // it only opens the line-up, a map or a plot
    isHarmless(fightBossBtn);
    redDots.attach(RedTip.HandupReward, rewardBtn);
    redDots.attach(RedTip.HandupQuick, fastFightBtn);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.HandupTimeUpdate, this, this.updateHandupTime);
    this.addAutoNetEvent(NetEventName.PlayerLevelUpdate, this, this.updateAll);
    this.addAutoNetEvent(NetEventName.HandupInfoUpdate, this, this.updateAll);
    this.addAutoLocalEvent(LocalEventName.HandupFlyItems, this, this.flyItem);
    this.addAutoLocalEvent(LocalEventName.HeroPlotClose, this, chooseParty);
    this.addAutoLocalEvent(LocalEventName.OpenNextChapter, this, this.updateAll);
    this.addAutoLocalEvent(LocalEventName.ViewCloseComplete, this, this.updateGuideEffect);
    // whoever has looked at his party knows the button
    this.addAutoLocalEvent(LocalEventName.ViewClosed, this, (module) => {
      if (module === ModuleType.Formation) this.secondsSeen = 0;
    });
    // a ring that has appeared stays for those who come back
    if (this.secondsSeen < PATIENCE) this.secondsSeen = 0;
  }

  override updateAll(): void {
    const { boss, fc_canotFightBtn: waiting, fightBossBtn } = this.view;
    const { tcheckpoint, nextFightTime, isOpenNextChapter } = Cache.handup;
    const level = tcheckpoint?.level ?? 0;
    const isReady = ClockManager.inst.nowMillisecond >= nextFightTime && Cache.role.level >= level;
    boss.selectedIndex = isReady ? Boss.Ready : Boss.Waiting;
    if (Cache.role.level < level) {
      // beyond the last map nothing waits for a level
      waiting.title = PlayerConfig.getLevelInfo(level) ? Lang.get('{0}级挑战', level) : tcheckpoint!.name;
      waiting.c.selectedIndex = Waiting.Level;
      this.ui3dEffect.removeEffect3d(BOSS_EFFECT);
    } else this.ui3dEffect.addEffect3d(BOSS_EFFECT, fightBossBtn);
    fightBossBtn.c_type.selectedIndex = isOpenNextChapter ? 1 : 0;
    Dispatcher.event(LocalEventName.HandupModuleOpen);
    timer.loop(1000, this, this.tick);
    this.updateHandupTime();
  }
  private tick(): void {
    this.secondsSeen++;
    this.updateHandupTime();
    this.updateGuideEffect();
  }
  private get isGuideFight(): boolean {
    const { id } = Cache.handup;
    const isMeant = id >= RING_FROM && id <= RING_TO && this.secondsSeen >= PATIENCE;
    const isFree = this.view.boss.selectedIndex === Boss.Ready && !guide.isRunning() && !Cache.copy.isCopy;
    return isMeant && isFree && !ViewManager.getSecondViewNum();
  }
  private updateGuideEffect(): void {
    this.ring(this.isGuideFight);
  }
  private ring(isShown: boolean): void {
    if (this.isRinged === isShown) return;
    this.isRinged = isShown;
    if (isShown) this.ui3dEffect.addEffect3d(RING, this.view.fightBossBtn);
    else this.ui3dEffect.removeEffect3d(RING);
  }
  private updateHandupTime(): void {
    const { handupTime, maxHandupTime, startTime } = Cache.handup;
    if (!startTime) return;
    // on a slow line the page's clock may still be before the beginning
    const quarter = Math.floor((Math.max(0, handupTime) / maxHandupTime) * GAUGES.length);
    this.showGauge(GAUGES[Math.min(quarter, GAUGES.length - 1)] ?? GAUGES.at(-1)!);
    this.view.rewardEffect.title = DateUtil.formatTime4(Math.min(handupTime, maxHandupTime)).slice(0, 5);
    this.countDown();
  }
  private showGauge(name: string): void {
    if (name === this.gauge) return;
    if (this.gauge) this.ui3dEffect.removeEffect3d(this.gauge);
    this.gauge = name;
    this.ui3dEffect.addEffect3d(name, this.view.rewardEffect, 0, 0, CHEST);
  }
  private countDown(): void {
    const { boss, fc_canotFightBtn: waiting } = this.view;
    const { tcheckpoint, nextFightTime } = Cache.handup;
    if (boss.selectedIndex !== Boss.Waiting || !tcheckpoint || Cache.role.level < tcheckpoint.level) return;
    const seconds = (nextFightTime - ClockManager.inst.nowMillisecond) / 1000;
    if (seconds > 0) {
      waiting.time.text = `${Math.ceil(seconds)}${Lang.get('秒')}`;
      waiting.c.selectedIndex = Waiting.Time;
    } else boss.selectedIndex = Boss.Ready;
  }

  /** An item dropped by a monster flies to the gauge, beneath the screens that are open over the march. */
  private flyItem({ x, y }: { x: number; y: number }): void {
    const { handupRewards } = Cache.handup;
    const item = handupRewards[MathUtil.random(0, Math.min(3, handupRewards.length - 1))];
    if (item) FlyUtil.popAndFly(item, this, { x, y }, this.view.rewardEffect, 0.5);
  }

  /** After a defeat no guide is shown, except the one that teaches what to do about it. */
  override guideTarget({ target, guideId }: GuideRow): null | undefined {
    const { failedTimes, isCanGetHandupReward } = Cache.handup;
    if (target === 'fightBossBtn' && failedTimes && guideId !== AFTER_DEFEAT) return null;
    return target === 'rewardBtn' && !isCanGetHandupReward ? null : undefined;
  }
  private getReward(): void {
    if (Cache.handup.isCanGetHandupReward) ViewManager.showView(ModuleType.Handup, PanelType.HandupOffline, {});
    else {
      notices.roll(Lang.get('没有奖励可领取'));
      Dispatcher.event(LocalEventName.GuideClose);
    }
  }
  override onHide(): void {
    timer.clear(this, this.tick);
    this.ring(false);
    Dispatcher.event(LocalEventName.HandupModuleClose);
    super.onHide();
  }
}
