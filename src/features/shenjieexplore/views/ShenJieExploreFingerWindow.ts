/*
 * Plays rock, paper, scissors against an opponent whose hand shakes until the player has picked
 * both a stake and a hand, in either order. `begin` resets the round and starts the shaking,
 * `play` locks the choice and sends the request after a pause, and `tell` shows the outcome and
 * closes the window a little later. The server decides the result; the opponent's hand is then
 * worked out to fit it. The round lives in `stake` and `hand`, which also tell whether an answer
 * still belongs to what is shown.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import {
  type CopyShenjieExploreEventContentRow,
  copyShenjieExploreEventContentTable,
} from '#core/tables/t_copy_shenjie_explore_event_content';
import { Color } from '#core/values/Color';
import { StringUtil } from '#core/values/StringUtil';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { FingerOutcome, ShenJieEvent } from '#rules/copies/shenjie';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { readRewards } from '#rules/items/rewardText';
import type {
  ShenJieExploreBetItem as BetFields,
  ShenJieExploreFingerWindow as Fields,
  ShenJieExploreFingerItem as HandFields,
} from '#ui/fields/ShenJieExplore';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Rock, paper, scissors: each beats the one before it, and the first beats the last. */
const HANDS = [1, 2, 3];
/**
 * Milliseconds: before the first shake, between two shakes, from the choice to the request, and
 * per letter of the opponent's line.
 */
const [CALM, SHAKE, TENSION, LETTER] = [100, 300, 1000, 100];
/** Seconds for reading the outcome. */
const LOOK = 5;
/** They take turns while the fists shake. */
const RINGS = ['UI_cauquan_01', 'UI_cauquan_02'];
const GREETING = '哟，来者皆是客，我黄金右手的称号不是浪得虚名，和我来一把如何？';
/** What the opponent says and shows, by the result and the player's hand. */
const ENDS: Record<number, { line: string; answer(hand: number): number }> = {
  [FingerOutcome.Won]: { line: '愿赌服输，你赢了', answer: (hand) => (hand === 1 ? 3 : hand - 1) },
  [FingerOutcome.Lost]: { line: '回去练练再来', answer: (hand) => (hand % 3) + 1 },
  [FingerOutcome.Drawn]: { line: '半斤八两，不胜不负', answer: (hand) => hand },
};
/**
 * Hand 2 gives `img_finger_select_2.png` for the player and `img_finger_2.png` for the opponent.
 */
const pictureOf = (hand: number, isOwn: boolean): string =>
  URLManager.getImgUrl(`img_finger_${isOwn ? 'select_' : ''}${hand}.png`, PackNameEnum.ShenJieExplore);

export class ShenJieExploreBetItem extends ListRenderer<CopyShenjieExploreEventContentRow, BetFields> {
  override setData(stake: CopyShenjieExploreEventContentRow): void {
    super.setData(stake);
    // Only the first reward of the row is the stake. Without one, item 0 with the amount 0 is
    // shown.
    const [{ id = 0, count = 0 } = {}] = readRewards(stake.items);
    this.view.txt_amount.text = StringUtil.formatNumber(count);
    this.view.loader_itemIcon.url = new ItemData(id).getIconRes();
  }
}
export class ShenJieExploreFingerItem extends ListRenderer<number, HandFields> {
  override setData(hand: number): void {
    super.setData(hand);
    this.view.loader_imgFinger.url = pictureOf(hand, false);
  }
}

/** Rock, paper, scissors for a stake. */
export class ShenJieExploreFingerWindow extends BaseWindow<Fields> {
  private cell = 0;
  private stake?: CopyShenjieExploreEventContentRow;
  private hand = 0;
  private line = '';
  private ring?: string;

  constructor() {
    super(PackNameEnum.ShenJieExplore, 'ShenJieExploreFingerWindow');
  }
  override initOptUI(): void {
    this.loadBg('fingerBg.png');
    const { list_stakes, list_hands, loader_playerHand, c_pos } = this.view;
    list_stakes.on('clickItem', this, (item: ShenJieExploreBetItem) => {
      const [{ id = 0, count = 0 } = {}] = readRewards(item.getData()!.items);
      const canPay = ItemUtil.isEnough(id, count, true);
      // A stake the player can't pay also drops the one chosen before, so `play` can't start with
      // it.
      this.stake = canPay ? item.getData() : undefined;
      if (canPay) c_pos.selectedPage = 'stakeChosen';
      else list_stakes.setSelectedIndex(-1);
      this.play();
    });
    list_hands.on('clickItem', this, (item: ShenJieExploreFingerItem) => {
      this.hand = item.getData()!;
      loader_playerHand.url = pictureOf(this.hand, true);
      this.play();
    });
  }
  /**
   * The lists are filled before `begin`, which clears the selection in them.
   */
  override updateAll(cell: number): void {
    this.cell = cell;
    const { view } = this;
    const orange = HtmlUtil.color(Lang.get('胜、负、平'), Color.Color_15);
    const green = HtmlUtil.color(Lang.get('1.3、1、1.1倍'), Color.Color_12);
    view.txt_note.text = `${Lang.get('注：')}${orange}${Lang.get('分别获得')}${green}${Lang.get('奖励(包括下注奖励)')}`;
    view.list_stakes.data = copyShenjieExploreEventContentTable.where({ type: ShenJieEvent.Finger });
    view.list_hands.data = HANDS;
    this.begin();
  }
  override onHide(): void {
    // Stops the shaking and the typing. A request that is already waiting has no owner and isn't
    // touched.
    timer.clearAll(this);
    super.onHide();
  }
  /**
   * Also runs when a request has failed, so the player can choose anew in the same window.
   */
  private begin(): void {
    const { view } = this;
    Object.assign(this, { stake: undefined, hand: 0 });
    view.list_stakes.setSelectedIndex(-1);
    view.list_hands.setSelectedIndex(-1);
    view.list_stakes.touchable = true;
    view.list_hands.touchable = true;
    view.loader_playerHand.url = '';
    view.c_pos.selectedPage = 'noStake';
    view.c_result.selectedPage = 'playing';
    view.txt_character.text = Lang.get(GREETING);
    timer.once(CALM, this, this.beginShaking);
  }
  private get holders() {
    return [this.view.effect3dHolderPlayer, this.view.effect3dHolderCharacter];
  }
  /**
   * The loop waits a full interval first, so the first shake is made by hand.
   */
  private beginShaking(): void {
    timer.loop(SHAKE, this, this.shake);
    this.shake();
  }
  /**
   * Takes both rings off both holders before adding one, so effects don't pile up. Called without
   * a ring it just clears them.
   */
  private showRing(ring?: string): void {
    for (const holder of this.holders) {
      for (const each of RINGS) this.ui3dEffect.removeEffect3d(each, holder);
      if (ring) this.ui3dEffect.addEffect3d(ring, holder);
    }
    this.ring = ring;
  }
  /** The opponent's hand shakes while the player chooses. */
  private shake(): void {
    const { loader_characterHand } = this.view;
    // A random 0.5 gives index 1 and so hand 2. It is only for show and has no part in the result.
    const next = HANDS[Math.floor(Math.random() * HANDS.length)]!;
    loader_characterHand.url = pictureOf(next, false);
    // Starts with the first ring, as `ring` is still undefined then, and alternates from there.
    this.showRing(this.ring === RINGS[0] ? RINGS[1] : RINGS[0]);
  }
  /** Plays the round: from now on the choice stands. */
  private play(): void {
    // Copies for the delayed request: the window may have been opened on another cell by the time
    // it is sent.
    const { cell, stake, hand, view } = this;
    // Called after each choice, and goes on only when both are there. Hands count from 1, so 0
    // means none.
    if (!stake || !hand) return;
    view.list_stakes.touchable = false;
    view.list_hands.touchable = false;
    // Also stops a shaking that hasn't begun yet, if both choices came within the first 100 ms.
    timer.clearAll(this);
    this.showRing(RINGS[0]);
    view.loader_characterHand.url = '';
    // A closed window doesn't show the outcome. After reopening, `stake` is undefined until the
    // player chooses again, so an earlier answer doesn't match.
    const isWatched = (): boolean => this.isShow && this.stake === stake && this.hand === hand;
    const told = (_cell: number, outcome: number): void => {
      if (isWatched()) this.tell(outcome);
    };
    const failed = (): void => {
      if (isWatched()) this.begin();
    };
    // this timer doesn't belong to the window, so that it also runs after the window has closed
    timer.once(TENSION, null, () => GameProxy.shenJieExplore.useOpenedGridEvent(cell, stake.id, 0, told, failed));
  }
  private tell(outcome: number): void {
    const { line, answer } = ENDS[outcome]!;
    this.showRing();
    this.view.c_result.selectedPage = 'result';
    // With hand 1, a win shows 3, a loss shows 2 and a draw shows 1.
    this.view.loader_characterHand.url = pictureOf(answer(this.hand), false);
    this.line = Lang.get(line);
    // The length of this text is the counter of `speak`, so it must be empty before the loop
    // starts.
    this.view.txt_character.text = '';
    timer.loop(LETTER, this, this.speak);
    this.closeIn(LOOK);
  }
  private speak(): void {
    const { txt_character } = this.view;
    // Adds one letter per call: a line of 8 characters is complete after 8 calls, or 800 ms.
    txt_character.text = this.line.slice(0, txt_character.text.length + 1);
    if (txt_character.text === this.line) timer.clear(this, this.speak);
  }
}
