/*
 * Shows three rivals, the player's standing, the daily boxes and two clocks: one for the season,
 * one for the wait between refreshes. Opening the tab requests the data, and the standing is drawn
 * from Cache.crossArena when the update event comes. A new draw of rivals goes through the proxy,
 * then starts the wait and redraws. Both clocks restart themselves, and the refresh button takes
 * its state from the cached coolTime.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { type CrossArenaDailyBoxRow, crossArenaDailyBoxTable } from '#core/tables/t_cross_arena_daily_box';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { Milliseconds } from '#core/time/units';
import { Color } from '#core/values/Color';
import { StringUtil } from '#core/values/StringUtil';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CROSS_ARENA_ENDS } from '#rules/hours';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { CrossArenaBoxItem as BoxFields, CrossArenaPanel as Fields } from '#ui/fields/CrossArena';
import { countDown } from '#ui/parts/countDown';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import type { CrossArenaPlayerItem } from './CrossArenaPlayerItem';

const PLACES = [1, 2, 3];
const GLOW = 'UI_czjmxz_01';
const GLOW_AFTER = 200;
const REFRESH_WAIT = 3;
const SATURDAY = 6;

const green = (text: string | number): string => HtmlUtil.color(text, Color.Color_12);
/**
 * A rank of 0 or less means no place yet: 5 gives 第5名, 0 gives 暂无排名.
 */
export const placeText = (rank: number): string => green(rank > 0 ? Lang.get('第{0}名', rank) : Lang.get('暂无排名'));

/** The reward for a number of matches on one day. */
export class CrossArenaBoxItem extends ListRenderer<CrossArenaDailyBoxRow, BoxFields> {
  /**
   * Noted when the box is drawn, so a press acts on the state that the player sees.
   */
  private isReady = false;

  override initOptUI(): void {
    this.onClick(this, this.meet);
  }
  override setData(row: CrossArenaDailyBoxRow, index = 0): void {
    super.setData(row);
    const { c_box, c_status, txt_challengesNeeded } = this.view;
    const isTaken = Cache.crossArena.isHasGetBox(row);
    this.isReady = Cache.crossArena.isCanGetBox(row);
    txt_challengesNeeded.text = String(row.count);
    // The two controllers take turns, and page 3 turns one of them off. The box at index 1 has
    // c_box on 1 and c_status on 3 until it is taken, then c_box on 3 and c_status on 1. This
    // works for the indexes 0 to 2, as 3 is the page for off.
    c_box.selectedIndex = isTaken ? 3 : index;
    c_status.selectedIndex = isTaken ? index : 3;
    RedTipUtil.setCompRedTip(this, Number(this.isReady));
    // The same item is filled again whenever the standing is redrawn. The old glow and a glow
    // still waiting are removed first, or a box just emptied would go on shining.
    this.ui3dEffect.removeEffect3d(GLOW);
    timer.clear(this, this.glow);
    if (this.isReady) timer.once(GLOW_AFTER, this, this.glow);
  }
  private glow(): void {
    this.ui3dEffect.addEffect3d(GLOW, this, 0, -15, -35);
  }
  private meet(): void {
    const row = this.getData();
    if (!row) return;
    // A ready box is collected; otherwise the press shows what is inside.
    if (this.isReady) GameProxy.crossArena.getDailyBox(row.id);
    else {
      const rewards = RewardUtil.parseConsumeToItemDatas(row.reward);
      const { y } = this.localToGlobal(0, 0);
      // The preview is placed by the index of the box and not by its measured x: index 2 gives 150
      // + 2 × 80 = 310. It opens 100 above the top of the box.
      const data = { x: 150 + this.itemIndex * 80, y: y - 100, rewards };
      ViewManager.showView(ModuleType.Arena, PanelType.ArenaCountRewardView, data);
    }
  }
}

/** Three rivals, the player's standing, and the rewards for today's matches. */
export class CrossArenaPanel extends BaseTabView<Fields> {
  override initOptUI(): void {
    const { view } = this;
    view.btn_newRivals.onClick(this, () => {
      // The wait is checked for the button alone; the CrossArenaRefreshPlayer event goes straight
      // to drawRivals.
      if (Cache.crossArena.coolTime > 0) notices.roll(Lang.get('冷却中'));
      else this.drawRivals();
    });
    view.btn_buyTickets.onClick(this, () => {
      const { ticket } = Cache.crossArena;
      if (ticket) ViewManager.showView(ModuleType.Shop, PanelType.ShopBuyWindow, { itemData: new ItemData(ticket.id) });
    });
  }
  override addListenerOnShow(): void {
    // Tickets can be bought or spent while the panel is open, so their count follows the pack and
    // not just the arena's data.
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.showTickets);
    // from Monday on the end of the new season counts
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.showSeason);
    this.addAutoNetEvent(NetEventName.CrossArenaDataUpdate, this, this.showStanding);
    this.addAutoNetEvent(NetEventName.CrossArenaWeekSettle, this, this.updateAll);
    this.addAutoNetEvent(NetEventName.CrossArenaRefreshPlayer, this, this.drawRivals);
  }
  /**
   * Draws the two clocks at once but leaves the standing to CrossArenaDataUpdate. The settling of
   * a week runs through here again, which also restarts the season clock.
   */
  override updateAll(): void {
    GameProxy.crossArena.getCrossArenaInfo();
    this.showSeason();
    this.showCooldown();
  }

  private showStanding(): void {
    const { crossArenaInfo: info, crossArenaRivals } = Cache.crossArena;
    if (!info) return;
    // Strongest first, in a copy, so the order in the cache stays as it was. With fewer than three
    // rivals the remaining items receive undefined and show themselves as empty.
    const rivals = crossArenaRivals.toSorted((a, b) => b.combat - a.combat);
    for (const place of PLACES)
      this.getGObject<CrossArenaPlayerItem>(`playerItem${place}`)!.setData(rivals[place - 1], place - 1);
    const { view } = this;
    view.txt_rank.text = `${Lang.get('我的排名：')}${placeText(info.rank)}`;
    view.txt_score.text = `${Lang.get('我的积分：')}${green(info.integral)}`;
    this.showTickets();
    const boxes = crossArenaDailyBoxTable.all();
    // Takes the last row as the one with the highest count, so the table must be in rising order;
    // an empty table gives 0.
    const most = boxes.at(-1)?.count ?? 0;
    view.list_dailyBoxes.data = boxes;
    view.bar_challengesToday.max = most;
    // The bar stops at its end while the text goes on counting: with a last box at 10 and 12
    // matches played, the bar is full and the text reads 12/10.
    view.bar_challengesToday.value = Math.min(most, info.dayChall);
    view.txt_challenges.text = `${info.dayChall}/${most}`;
  }
  private showTickets(): void {
    const { ticket } = Cache.crossArena;
    if (!ticket) return;
    this.view.loader_ticketIcon.url = new ItemData(ticket.id).getIconRes();
    this.view.txt_ticketsOwned.text = StringUtil.formatNumber3(ItemUtil.getItemCount(ticket.id));
  }
  /** Counts down to the end of the season on Saturday at 23:00, then to the next one on Tuesday. */
  private showSeason(): void {
    const clock = ClockManager.inst;
    // The clock gives the time left until next Monday at midnight, so this is that Monday as a
    // timestamp.
    const monday = clock.nowMillisecond + clock.mondayZeroMillisecond;
    // Goes back a week to the Monday just past and adds the hours to the end, which for Saturday
    // at 23:00 are 5 × 24 + 23 = 143.
    const end = monday - 7 * Milliseconds.day + CROSS_ARENA_ENDS * Milliseconds.hour;
    // Weekdays run from 1 to 7, so more than 6 is Sunday. Saturday evening is caught by the second
    // test.
    const isOver = clock.getTodayWhichWeekDay() > SATURDAY || clock.nowMillisecond >= end;
    const text = this.view.txt_seasonCountdown;
    const caption = Lang.get(isOver ? '距下个赛季开始：' : '距本赛季结束：');
    countDown(
      text,
      isOver ? monday + Milliseconds.day : end,
      (left) => {
        text.text = caption + green(DateUtil.formatTime(left));
      },
      () => this.showSeason(),
    );
  }

  private drawRivals(): void {
    GameProxy.crossArena.refreshRival(() => {
      notices.roll(Lang.get('刷新成功'));
      // Has to be set before showCooldown, which reads it to grey the button.
      Cache.crossArena.coolTime = REFRESH_WAIT;
      this.showStanding();
      this.showCooldown();
    });
  }
  private showCooldown(): void {
    const left = Cache.crossArena.coolTime;
    const { btn_newRivals } = this.view;
    btn_newRivals.grayed = left > 0;
    btn_newRivals.title = left > 0 ? String(left) : Lang.get('刷 新');
    // Drops the pending call first, so that a refresh and a reopened tab don't leave two chains
    // running. The method looks at coolTime again each second but doesn't lower it itself.
    timer.clear(this, this.showCooldown);
    if (left > 0) timer.once(1000, this, this.showCooldown);
  }
}
