/*
 * Base of the tabs on which players bet on a match. Pushed matches and the answer to
 * `getGuessInfo` both end in `showGuess`, which stores the match and then refreshes coins,
 * buttons, players and odds. Subclasses supply `showPlayers` and `showStatus`. A press on a bet
 * button leads to the cup's guess window only while bets are open and the player has not placed
 * one.
 */
import { watch } from '#battle/replays/watch';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ArrayUtil } from '#core/values/ArrayUtil';
import type { GProgressBar } from '#engine/interface/GProgressBar';
import type { GTextField } from '#engine/interface/GTextField';
import { ratesOf } from '#rules/cups/odds';
import type { GButton } from '#ui/parts/GButton';
import { BaseTabView } from '#ui/views/BaseTabView';
import type { MoneyIcon } from '#widgets/cells/costRows';
import type { Contestant, Guess } from '../CupProxy';
import type { Cup } from '../cups';

interface Parts {
  moneyIcon: MoneyIcon;
  txt_coin: GTextField;
  txt_rate0: GTextField;
  txt_rate1: GTextField;
  bar_rate: GProgressBar;
  btn_guess0: GButton;
  btn_guess1: GButton;
  btn_view: GButton;
}

/** The fight of the round on which all players can bet. */
export abstract class BetTab<Fields extends Parts, G extends Guess> extends BaseTabView<Fields> {
  /**
   * Undefined until a match arrives and again after a null push; the handlers for bets, replay and
   * odds then do nothing.
   */
  protected guess?: G;
  protected readonly rateLabel: string = '赔率：';

  constructor(readonly cup: Cup) {
    super(cup.pkg);
  }
  /** Both players. */
  protected abstract showPlayers(guess: G): void;

  override initOptUI(): void {
    const { view, cup } = this;
    view.bar_rate.max = 100;
    view.moneyIcon.moneyId = cup.facts.coin;
    // The player is looked up at the moment of the press, because later pushes replace
    // `this.guess`.
    view.btn_guess0.onClick(this, () => this.bet(this.guess?.fInfo));
    view.btn_guess1.onClick(this, () => this.bet(this.guess?.sInfo));
    view.btn_view.onClick(this, () => {
      if (this.guess) watch(this.guess.videoId, cup.facts.copyType, [cup.module, cup.guessTab]);
    });
  }
  override addListenerOnShow(): void {
    const { cup } = this;
    this.addAutoNetEvent(cup.event('GuessInfoUpdate'), this, (guess) => this.showGuess(guess as G | null));
    this.addAutoNetEvent(cup.event('Oddpdate'), this, (odds) => this.showOdds(odds));
    this.addAutoNetEvent(cup.event('Coinpdate'), this, this.showCoins);
    for (const event of cup.turns) this.addAutoNetEvent(event, this, this.turn);
  }
  override onHide(): void {
    this.cup.cache.isGuessShown = false;
    super.onHide();
  }
  override updateAll(): void {
    this.cup.cache.isGuessShown = true;
    this.showStatus();
    this.showCoins();
    this.ask();
  }
  protected abstract showStatus(): void;
  /** Another stage has begun, or the cup is over. The match and the coins are told. */
  protected turn(): void {
    this.showStatus();
    // The stored match is drawn again because what `showPlayers` reveals can depend on the stage.
    if (this.guess) this.showGuess(this.guess);
  }
  protected ask(): void {
    this.cup.proxy.getGuessInfo((guess) => this.showGuess(guess as G));
  }
  private showCoins(): void {
    this.view.txt_coin.text = String(this.cup.cache.coin);
    this.showBet();
  }
  /** Whoever has bet sees on whom and how much. Only what still can be backed is offered. */
  private showBet(): void {
    const { view, guess } = this;
    const { myOdd, isGuessing } = this.cup.cache;
    // One bet closes both sides. With 500 on the left player, the left button shows that amount
    // and keeps its colour, while the right one has no amount and turns gray.
    const isClosed = !isGuessing || !ArrayUtil.isEmpty(myOdd);
    const show = (button: GButton, title: string, player?: Contestant): void => {
      const amount = player && myOdd[player.publicPlayer.entityId.sign];
      button.title = amount ? Lang.get('已支持 {0}', amount) : Lang.get(title);
      button.grayed = isClosed && !amount;
    };
    show(view.btn_guess0, '支持左方', guess?.fInfo);
    show(view.btn_guess1, '支持右方', guess?.sInfo);
  }
  /** Without a match the last one stays in sight, but nobody can bet on it. */
  protected showGuess(guess: G | null): void {
    this.guess = guess ?? undefined;
    // Comes before the early return, so that without a match the buttons lose their players and
    // fall back to the plain titles.
    this.showCoins();
    if (!guess) return;
    // Has to be set before `showPlayers`, since the subclasses hide the replay button there in
    // stages that must not reveal it. Setting it afterwards would undo that.
    this.view.btn_view.visible = guess.stauts !== 0 && guess.videoId !== 0;
    this.showPlayers(guess);
    this.showOdds(guess.odds);
  }
  private showOdds(odds: Guess['odds']): void {
    if (!this.guess) return;
    const { view } = this;
    const { fInfo, sInfo } = this.guess;
    const [left, right] = [fInfo, sInfo].map(({ publicPlayer }) => odds[publicPlayer.entityId.sign] ?? 0) as [
      number,
      number,
    ];
    const [rate0, rate1] = ratesOf(left, right, this.cup.facts);
    view.txt_rate0.text = Lang.get(this.rateLabel) + rate0;
    view.txt_rate1.text = Lang.get(this.rateLabel) + rate1;
    // The bar shows the left share in percent: 52,000 against 68,000 gives about 43.3. With 0 on
    // both sides it rests at 50, which also avoids a division by zero.
    view.bar_rate.value = left + right ? (left / (left + right)) * 100 : 50;
    // an open window for bets uses the same object, so it shows the new odds too
    Object.assign(this.guess, { odds });
  }
  private bet(playerInfo?: Contestant): void {
    const { guess, cup } = this;
    if (!guess || !playerInfo) return;
    // A closed stage is reported before an earlier bet, so whoever has already bet reads the
    // message about the time once betting is over.
    if (!cup.cache.isGuessing) notices.roll(Lang.get('不在竞猜时间内'));
    else if (!ArrayUtil.isEmpty(cup.cache.myOdd)) notices.roll(Lang.get('你已经竞猜过了'));
    else cup.open('GuessWindow', { sGuess: guess, playerInfo });
  }
}
