/*
 * Shows one floor with its guards and rewards, claims the income gathered while idle, and sweeps
 * floors already passed. The detail and sweep windows keep the row that updateAll receives, and
 * their buttons read it at the press, so updateAll has to run before a button is used. Both look
 * at isHasLefttime in Cache.crossTeam before they ask the server for a sweep. A real fight is only
 * announced by a local event.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { CopyStarConquerRow } from '#core/tables/t_copy_star_conquer';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SMiniPlayer } from '#protocol/cards';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CrossTeamConfig } from '#rules/copies/CrossTeamConfig';
import { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  CrossTeamFloorDetailWindow as DetailFields,
  CrossTeamHandupRewardWindow as IncomeFields,
  CrossTeamSweepWindow as SweepFields,
} from '#ui/fields/CrossTeam';
import { BaseWindow } from '#ui/views/BaseWindow';
import { FloorStatus } from '../CrossTeamCache';

/** From one frame of income to the next. */
const FRAME = 148;
/** More than these come from rounding in the machine. */
const DIGITS = 12;

/** The hero shown as the guard of a floor. */
export const bossOf = ({ copyMonsterId }: CopyStarConquerRow): number =>
  Number.parseInt(CopyConfig.getMonsterCfg(copyMonsterId)?.monsters ?? '', 10) || 0;
/**
 * The event carries no floor, so its listener has to know which one is meant.
 */
export function fight(): void {
  if (Cache.crossTeam.isHasLefttime) Dispatcher.event(LocalEventName.CrossTeamFight);
  else notices.roll(Lang.get('挑战次数不足'));
}
/**
 * Joining an empty list gives an empty text, which lets the placeholder for a vacant place
 * through.
 */
const namesOf = (players: SMiniPlayer[]): string => players.map(({ name }) => name).join('、') || Lang.get('虚位以待');

/** The guards of a floor, its rewards, and the first team that passed it. */
export class CrossTeamFloorDetailWindow extends BaseWindow<DetailFields> {
  /**
   * Serves the buttons, and also tells whether a late answer still belongs to the floor on show.
   */
  private row!: CopyStarConquerRow;

  constructor() {
    super(PackNameEnum.CrossTeam, 'CrossTeamFloorDetailWindow');
  }
  override initOptUI(): void {
    this.loadBg('detail_bg.jpg');
    this.view.btn_fight.onClick(this, fight);
    this.view.btn_pass.onClick(this, () => {
      if (Cache.crossTeam.isHasLefttime) GameProxy.crossTeam.sweep(this.row.floor);
      else notices.roll(Lang.get('挑战次数不足'));
    });
  }
  override updateAll(row: CopyStarConquerRow): void {
    this.row = row;
    const { view } = this;
    const { floor, firstRewards, sweepRewards } = row;
    const status = Cache.crossTeam.getFloorStatus(floor);
    // Either status means that the floor has been passed, and then the sweep rewards are listed.
    // Any other status lists the rewards for the first pass.
    const isPassed = status === FloorStatus.Cleared || status === FloorStatus.Idle;
    this.title = view.txt_name.text = Lang.get('第{0}层', floor);
    // The status is used directly as a page number, so the values of FloorStatus and the pages of
    // c_pass must keep the same order.
    view.c_pass.selectedIndex = status;
    view.txt_lockTip.text = Lang.get('请先通关第{0}层', floor - 1);
    view.bossHeroModel.heroId = bossOf(row);
    view.list_rewards.data = RewardUtil.parseConsumeToItemDatas(isPassed ? sweepRewards : firstRewards);
    const rates = CrossTeamConfig.getHourlyRewards(row);
    // The slots of the layout from left to right. Slot i takes rates[i]; slots beyond the last
    // rate are hidden and emptied, as they may still hold the rates of another floor.
    const places = [
      [view.group_rate1, view.loader_icon1, view.txt_rate1],
      [view.group_rate2, view.loader_icon2, view.txt_rate2],
      [view.group_rate3, view.loader_icon3, view.txt_rate3],
      [view.group_rate4, view.loader_icon4, view.txt_rate4],
    ] as const;
    // Two rates give x positions of centre - 148 and centre; three give centre - 222, centre - 74
    // and centre + 74.
    for (const [i, [group, icon, text]] of places.entries()) {
      const rate = rates[i];
      group.visible = !!rate;
      // fewer than four stand in the middle, too
      group.x = view.width / 2 + (i - rates.length / 2) * FRAME;
      icon.url = rate ? new ItemData(rate.id).getIconRes() : '';
      // A sum such as 0.1 + 0.2 is 0.30000000000000004. toPrecision(12) makes it 0.300000000000,
      // and Number drops the zeros at the end, which leaves 0.3.
      text.text = rate ? `${Number(rate.count.toPrecision(DIGITS))}/h` : '';
    }
    // Emptied before the request, or the names of the floor shown before would stand here until
    // the answer comes.
    view.txt_firstClearers.text = view.txt_fastestClearers.text = '';
    GameProxy.crossTeam.getLayerInfo(floor, ({ fisrtPass, fastPass }) => {
      // The window may show another floor by the time the answer arrives. Comparing the row itself
      // drops such an answer.
      if (this.row !== row) return;
      view.txt_firstClearers.text = namesOf(fisrtPass);
      view.txt_fastestClearers.text = namesOf(fastPass);
    });
  }
}

/** Claims the income when it opens, and shows it. */
export class CrossTeamHandupRewardWindow extends BaseWindow<IncomeFields> {
  constructor() {
    super(PackNameEnum.CrossTeam, 'CrossTeamHandupRewardWindow');
  }
  /**
   * Each call sends a claim, so this must not be used merely to redraw the window.
   */
  override updateAll(): void {
    this.loadBg('bg.png', 'loader_bg', PackNameEnum.Handup);
    const { view } = this;
    // Written before the claim goes out, so the text keeps the time as it stood before claiming.
    view.txt_idleTime.text = `${Lang.get('挂机时间：')}${DateUtil.formatTime(Cache.crossTeam.handupTime)}`;
    // Takes away the items of an earlier claim while the new answer is awaited.
    view.list_itemsGained.data = null;
    GameProxy.crossTeam.getHangUpReward((gains) => {
      // Object.entries gives the item ids as text, hence the conversion back to a number.
      view.list_itemsGained.data = Object.entries(gains).map(([id, count]) => new ItemData(Number(id), count));
    });
  }
}

/** Passes a floor again without a fight. */
export class CrossTeamSweepWindow extends BaseWindow<SweepFields> {
  private row!: CopyStarConquerRow;

  constructor() {
    super(PackNameEnum.CrossTeam, 'CrossTeamSweepWindow');
  }
  override initOptUI(): void {
    this.view.btn_sweep.onClick(this, () => {
      if (Cache.crossTeam.isHasLefttime) GameProxy.crossTeam.sweep(this.row.floor);
      else notices.roll(Lang.get('扫荡次数不足'));
    });
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.CopyDataUpdate, this, this.updateCount);
  }
  override updateAll(row: CopyStarConquerRow): void {
    this.row = row;
    this.view.list_rewards.data = RewardUtil.parseConsumeToItemDatas(row.sweepRewards);
    this.updateCount();
  }
  private updateCount(): void {
    const { leftEnterNum, freeEnterNum } = Cache.crossTeam;
    this.view.txt_entries.text = Lang.get('今日剩余：{0}/{1}次', leftEnterNum, freeEnterNum);
    // Closes the window after the last sweep. As updateAll comes through here too, a window opened
    // with nothing left closes at once.
    if (!leftEnterNum) this.close();
  }
}
