/*
 * Two reward windows, one for income gathered over time and one for a quick battle, on a shared
 * base. The base's onShow plays the sound and draws the level bar, and each subclass calls it
 * first and then decides when showReward may run. The quick battle fills its list at once from the
 * data passed in, while the income window may first have to ask the server and stay hidden until
 * the answer comes through a net event. A reward marked as overflow closes the window instead of
 * filling it. Each subclass has its own onHide, which tells others that the window has gone or
 * opens the next panel.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { dropTable } from '#core/tables/t_drop';
import { DateUtil } from '#core/time/DateUtil';
import { Seconds } from '#core/time/units';
import type { GProgressBar } from '#engine/interface/GProgressBar';
import type { GTextField } from '#engine/interface/GTextField';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { QUICK_PRIVILEGE } from '#rules/campaign/quickBattles';
import { RewardUtil } from '#rules/items/RewardUtil';
import { PlayerConfig } from '#rules/player/PlayerConfig';
import type { FastFightReward as QuickFields } from '#ui/fields/FastFight';
import type { HandupOfflineReward } from '#ui/fields/Handup';
import { ListAnimation } from '#ui/parts/GList';
import { type ViewKey, ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { HandupRewardParam } from '../HandupProxy';

interface LevelBar {
  txt_level: GTextField;
  bar_playerExp: GProgressBar;
}
const FILL_TIME = 1000;

/** Shows the player's level, with a growing experience bar. */
function showLevel({ txt_level, bar_playerExp: bar }: LevelBar): void {
  const { level, playerInfo } = Cache.role;
  const exp = playerInfo?.exp ?? 0;
  // After a new level the experience can be lower than what the bar shows. Starting again at 0
  // lets the bar grow: from 80 to 30 it runs 0 to 30, not backwards.
  if (exp < bar.value) bar.value = 0;
  txt_level.text = `Lv${level}`;
  // A level without a row takes the experience itself as its maximum, so any positive amount ends
  // as a full bar.
  bar.max = PlayerConfig.getLevelInfo(level)?.exp ?? exp;
  bar.tweenValue(exp, FILL_TIME);
}
/**
 * Minutes are turned into seconds before they are formatted, so 90 is passed on as 5400. A missing
 * value counts as 0.
 */
const durationOf = (minutes = 0): string =>
  `${Lang.get('挂机作战时间：')}${DateUtil.formatTime4(minutes * Seconds.minute)}`;

/**
 * The intersection lets the base class reach the names of either component, so shared methods have
 * to keep to names that both components have.
 */
type Fields = HandupOfflineReward & QuickFields;

abstract class RewardWindow extends BaseWindow<Fields> {
  /**
   * A subclass sets this field only after the super constructor has returned, so initOptUI, which
   * reads it, must not run inside that constructor.
   */
  protected abstract readonly ground: string;

  override initOptUI(): void {
    this.loadBg(this.ground);
    this.view.list_rewards.animateType = ListAnimation.ScaleIn;
    this.view.btn_get.onClick(this, () => this.close());
  }
  override onShow(data: HandupRewardParam = {}): void {
    super.onShow(data);
    AudioManager.playUISound('get_reward');
    showLevel(this.view);
    // Experience can arrive while the window is open; each update draws the bar again, which grows
    // on from the value it has.
    this.addAutoNetEvent(NetEventName.PlayerLevelUpdate, this, () => showLevel(this.view));
  }
  /**
   * Overflow is tested before any field is touched, so a window that closes here keeps its old
   * texts. A missing reward gives an empty list.
   */
  protected showReward({ handupMinute, reward = {}, overflow }: HandupRewardParam): void {
    if (overflow) {
      this.close();
      return;
    }
    const { txt_duration, list_rewards: list } = this.view;
    txt_duration.text = durationOf(handupMinute);
    // Object keys are strings while the map is keyed by numbers, so a reward of { "5": 20 }
    // becomes an entry from 5 to 20.
    list.data = RewardUtil.server2ItemDatas(new Map(Object.entries(reward).map(([id, count]) => [Number(id), count])));
    list.doAnimateShow();
  }
}

/** The income that the party has collected, or a list of what can drop. */
export class HandupOfflineView extends RewardWindow {
  protected readonly ground = 'bg.png';

  constructor() {
    super(PackNameEnum.Handup, 'HandupOfflineReward');
  }
  /**
   * Three cases, tested in this order: detail lists what can drop, nots2c shows the reward that is
   * already in data, and otherwise the server is asked.
   */
  override onShow(data: HandupRewardParam = {}): void {
    super.onShow(data);
    this.view.c.selectedIndex = data.detail ? 0 : 1;
    // income is hidden until the answer has arrived, perhaps after the window was closed
    this.visible = !!(data.detail || data.nots2c);
    if (data.detail) this.showDrops();
    else if (data.nots2c) this.showReward(data);
    else {
      // The listener is added before the request goes out, so that the answer can't come too early
      // for it.
      this.addAutoNetEvent(NetEventName.HandupReward, this, (handupMinute, reward, overflow) => {
        // Overflowing income stays out of sight, because showReward is about to close the window.
        this.visible = !overflow;
        // its experience has been added by now
        showLevel(this.view);
        this.showReward({ handupMinute, reward, overflow });
      });
      // A window that is still hidden when the callback runs has nothing to show and would
      // otherwise stay open unseen.
      GameProxy.handup.getHangupAward(data.force, () => {
        // an earlier request may have brought the income, or the player reads what can drop
        if (!this.visible) this.close();
      });
    }
  }
  private showDrops(): void {
    // Without a checkpoint the lookup falls back to 0. If no row is found, the texts and the list
    // stay as they are.
    const row = dropTable.get(Cache.handup.tcheckpoint?.dropId ?? 0);
    if (!row) return;
    this.view.txt_duration.text = `${Lang.get('作战地点：')}${Cache.handup.tcheckpoint!.name}`;
    // Both lists are joined into one text with an ampersand. An empty one is dropped first, so
    // that no separator is left at either end for the parser.
    this.view.list_rewards.data = RewardUtil.parseToItemDatas([row.rewards, row.randomItems].filter(Boolean).join('&'));
    this.view.list_rewards.scrollToView(0);
    this.view.list_rewards.doAnimateShow();
  }
  override onHide(): void {
    super.onHide();
    // The event carries no data, so a listener learns that the window has gone but not whether it
    // showed any income.
    Dispatcher.event(LocalEventName.HandupOfflineViewHided);
  }
}

/** The reward of a quick battle. */
export class FastFightReward extends RewardWindow {
  protected readonly ground = 'bg2.png';
  /**
   * The ground screen at the time of opening, which onHide compares with the current one to see
   * whether the player has moved on.
   */
  private screen?: ViewKey;

  constructor() {
    super(PackNameEnum.FastFight, 'FastFightReward');
  }
  override onShow(data: HandupRewardParam = {}): void {
    super.onShow(data);
    // Stored before showReward, because that may close the window and onHide needs the value.
    this.screen = ViewManager.ground;
    this.showReward(data);
  }
  /** Offers the next quick battle; when none is left, explains how to get more. */
  override onHide(): void {
    super.onHide();
    const { handup, recharge } = Cache;
    // a duel or a match that begins meanwhile stays in sight
    if (handup.isToGuide || ViewManager.ground !== this.screen) return;
    // Another battle is offered first. The tip comes up when none is left and the privilege is
    // missing; with the privilege and no battle left, nothing opens.
    if (handup.isCanQuickHandup) ViewManager.showView(ModuleType.Handup, PanelType.FastFight);
    else if (!recharge.getPrivilege(QUICK_PRIVILEGE))
      ViewManager.showView(ModuleType.Handup, PanelType.FastFightTipView);
  }
}
