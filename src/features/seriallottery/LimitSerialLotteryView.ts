/*
 * Runs the draws of the current round at three places, each with a card, a draw button and a take
 * button. The cached slot states decide which button shows, and the heroes on the cards are asked
 * for separately a moment later. A draw goes from the request through the falling cards to
 * present, which closes this window for the hero screen and reopens it afterwards; taking a reward
 * ends in present as well. During a draw isPopup is false, and updates and closing presses are
 * ignored until it is true again.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { timer } from '#engine/stage/Timer';
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { BEST, SlotState, serialRound, slotsOf } from '#rules/summon/serialLottery';
import { fetchHeroes, summonFilm } from '#scene/summonFilm';
import type { LimitSerialLotteryView as Fields, LimitPlayerHeroItem as ItemFields } from '#ui/fields/LimitActivitie';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { ViewFromData } from '#ui/views/ViewFromData';

const TEN = 10;
/** How long the cards of a draw fall, in milliseconds. */
const FALL = 4000;
/** Milliseconds until the drawn heroes are asked for; several news at once ask only once. */
const SETTLE = 400;
/** Heroes with at least so many stars are first shown alone. */
const WORTH = 4;
/**
 * The text for Waiting is never seen in this window, because the take button is hidden in that
 * state; the record type demands an entry for it all the same.
 */
const TAKE: Record<SlotState, string> = {
  [SlotState.Waiting]: '待抽奖',
  [SlotState.Drawn]: '待领取',
  [SlotState.Claimable]: '领 取',
  [SlotState.Claimed]: '已领取',
};

/** The best hero of a draw. */
export class LimitPlayerHeroItem extends ListRenderer<HeroRow | undefined, ItemFields> {
  override clickSound = 'click_hero_card';

  /**
   * Undefined is a valid value and turns the card back to its empty page; the fields of the former
   * hero stay filled behind it.
   */
  override setData(hero: HeroRow | undefined): void {
    super.setData(hero);
    const { view } = this;
    view.c_state.selectedPage = hero ? 'hero' : 'empty';
    if (!hero) return;
    view.loader_bg.url = HeroUtil.getBgUrl(hero.star);
    view.txt_heroName.text = hero.name;
    view.txt_starCount.text = String(hero.star);
    view.loader_heroCard.url = HeroUtil.getCardUrl(hero.id);
    view.loader_raceIcon.url = HeroUtil.getPhyleIconUrl(hero.phyle);
    view.loader_careerIcon.url = HeroUtil.getCareerIconUrl(hero.career);
  }
}

/** Three rounds of free draws of ten heroes; in each round the player keeps one draw. */
export class LimitSerialLotteryView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.LimitActivitie, 'LimitSerialLotteryView');
    this.isAnimateShow = false;
  }
  /** While a draw is being shown, the cards stay as they are, and no press closes the window. */
  private get isDrawing(): boolean {
    // No field of its own holds this: draw sets isPopup to false at its start and to true at its
    // end, so changing isPopup elsewhere also changes what counts as drawing.
    return !this.isPopup;
  }
  private get places() {
    const { view } = this;
    return [
      { card: view.playerHeroItem1, draw: view.btn_cancel1, take: view.btn_get1 },
      { card: view.playerHeroItem2, draw: view.btn_cancel2, take: view.btn_get2 },
      { card: view.playerHeroItem3, draw: view.btn_cancel3, take: view.btn_get3 },
    ];
  }
  /**
   * The place is an index from 0 to 2 within the current round. The result changes when the round
   * does, so code that waits for an answer must keep the slot it asked for.
   */
  private slotAt(place: number): number {
    return slotsOf(Cache.serialLottery.serialLotteryRound)[place]!;
  }
  override initOptUI(): void {
    this.loadBg('serialLotteryViewBg.png');
    this.places.forEach(({ card, draw, take }, i) => {
      draw.onClick(this, this.draw, [i]);
      take.onClick(this, this.take, [i]);
      card.onClick(this, this.lookAt, [i]);
    });
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.LimitSerialLottery, this, this.updateAll);
  }
  override onCloseHandler(): void {
    if (!this.isDrawing) super.onCloseHandler();
  }
  override updateAll(): void {
    // News of the draw itself can arrive while the cards still fall, and would show the result too
    // early. After a draw with heroes, present closes the window and its return brings the new
    // state.
    if (this.isDrawing) return;
    const { view } = this;
    const { serialLotteryRound: round, isOver } = Cache.serialLottery;
    const row = serialRound(round);
    if (isOver || !row) {
      this.close();
      return;
    }
    view.txt_title.text = Lang.get('第{0}轮，十连3选1，一共三轮哦', round);
    view.txt_task.text = row.task;
    view.txt_condition.text = row.conditionText;
    this.places.forEach(({ card, draw, take }, i) => {
      const state = Cache.serialLottery.stateOf(this.slotAt(i));
      draw.visible = state === SlotState.Waiting;
      take.visible = !draw.visible;
      // Drawn stays enabled although it can't be taken yet, so that a press tells the missing
      // condition.
      take.enabled = state !== SlotState.Claimed;
      take.title = Lang.get(TAKE[state]);
      card.touchable = take.visible;
      // Only places not yet drawn are emptied at once. The others keep their hero until the answer
      // comes, which avoids a flash of empty cards at each update.
      if (draw.visible) card.setData(undefined);
    });
    timer.once(SETTLE, this, this.showHeroes);
  }
  private showHeroes(): void {
    // All three places are asked, drawn or not. A card shows the first hero whose stars equal
    // BEST, and goes empty if the answer has none.
    this.places.forEach(({ card }, i) => {
      this.withHeroes(i, (heroes) => card.setData(heroes.find(({ star }) => star === BEST)));
    });
  }
  override onHide(): void {
    // A request still waiting for its delay would otherwise go out for a hidden window.
    timer.clear(this, this.showHeroes);
    super.onHide();
  }
  private withHeroes(place: number, show: (heroes: HeroRow[]) => void): void {
    const slot = this.slotAt(place);
    GameProxy.serialLottery.getLotteryInfo(slot, (ids) => {
      // by the time the answer arrives, the next round may have begun
      if (this.slotAt(place) === slot) show(heroTable.pick(ids));
    });
  }

  private draw(place: number): void {
    if (this.isDrawing || !HeroUtil.checkAndShowBagExtend(TEN)) return;
    // Has to happen before the request, so that an update arriving with the answer is already
    // ignored.
    this.isPopup = false;
    // Filled by the answer. If it stays empty, both the film and the presentation are skipped, but
    // the window is still released.
    let heroes: HeroRow[] = [];
    const ask = (): void =>
      GameProxy.serialLottery.lottery(this.slotAt(place), (ids) => {
        heroes = heroTable.pick(ids);
      });
    whenAnswered(ask, async () => {
      fetchHeroes(
        heroes,
        heroes.filter(({ star }) => star >= WORTH),
      );
      if (heroes.length)
        await summonFilm(
          heroes.map(({ star }) => star),
          FALL,
        );
      // Comes before present, since a window still marked as drawing would skip updateAll when it
      // is shown again.
      this.isPopup = true;
      if (heroes.length) this.present(heroes, PanelType.EvocationNewHeroShowView);
    });
  }
  /**
   * Closes the window while the heroes are shown, and opens it again. A draw that can't be kept yet shows the missing
   * condition.
   */
  private present(
    heroes: readonly HeroRow[],
    panel: PanelType.EvocationNewHeroShowView | PanelType.EvocationRewardEndShowView,
    condition = serialRound(Cache.serialLottery.serialLotteryRound)?.task,
  ): void {
    const known = Cache.player.activeHeros;
    const all = heroes.map(({ id, star }) => ({ heroId: id, star, isNew: !known[id] }));
    // Every hero singled out here is marked as new, even one the player owns: an owned hero with 4
    // stars is not new in the full list but is new in this one.
    const worth = all.filter(({ star }) => star >= WORTH).map((each) => ({ ...each, isNew: true }));
    // Taking the last reward can end the lottery, and then there is nothing to come back to.
    const after = (): void => {
      if (Cache.serialLottery.isOpen) ViewManager.showView(ModuleType.LimitActivitie, PanelType.LimitSerialLottery);
    };
    // The condition defaults to the task of the current round. Take passes an empty string
    // instead, which a default doesn't replace, so no condition is shown for heroes already
    // received.
    ViewManager.showView(ModuleType.EvocationMainView, panel, { worth, heroes: all, condition, after });
    // The answer to take can arrive after the player has closed the window.
    if (this.isShow) this.close();
  }
  /** Opens a card's hero in the book of heroes, and comes back. */
  private lookAt(place: number): void {
    // Empty until showHeroes has filled the card, so a quick press after opening does nothing.
    const hero = this.places[place]!.card.getData();
    if (!hero) return;
    this.close();
    const from = new ViewFromData(hero, ModuleType.LimitActivitie, PanelType.LimitSerialLottery);
    ViewManager.showView(ModuleType.HeroIllustration, null, from);
  }
  /**
   * Checks the state of the pressed place first, then the whole round: every place must be drawn
   * before one is chosen. With the states Claimable, Waiting and Claimable a press on the first
   * only tells that other draws are left.
   */
  private take(place: number): void {
    const { serialLottery } = Cache;
    const slots = slotsOf(serialLottery.serialLotteryRound);
    const row = serialRound(serialLottery.serialLotteryRound);
    if (serialLottery.stateOf(this.slotAt(place)) === SlotState.Drawn)
      notices.roll(row?.conditionText || Lang.get('完成任务可领取'));
    else if (slots.some((slot) => serialLottery.stateOf(slot) === SlotState.Waiting))
      notices.roll(Lang.get('还有其他奖励未抽取'));
    else
      GameProxy.serialLottery.getSeriesLotteryRewards(this.slotAt(place), (ids) =>
        this.present(heroTable.pick(ids), PanelType.EvocationRewardEndShowView, ''),
      );
  }
}
