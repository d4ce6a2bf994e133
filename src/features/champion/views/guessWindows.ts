/*
 * Lets a player bet on a match of a cup and look through past bets with their replays. The bet
 * window is opened with a match and the chosen contestant, recalculates the possible gain at each
 * change of the amount, and closes once the bet is accepted or the match changes. The record
 * window fills a list whose rows each load their own film, so a row must cope with late answers.
 * All of it is built for a given cup, whose name selects the window.
 */
import { VideoRecordInfo } from '#battle/replays/VideoRecordInfo';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { SFightAction } from '#protocol/fight';
import type { SGuessRecord } from '#protocol/pvp';
import type { SVideoData } from '#protocol/video';
import { gainOf, ratesOf } from '#rules/cups/odds';
import { ItemData } from '#rules/items/ItemData';
import type {
  ChampionGuessWindow as Fields,
  ChampionGuessRecordItem as ItemFields,
  ChampionGuessRecordWindow as RecordFields,
} from '#ui/fields/Champion';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { Contestant, Guess } from '../CupProxy';
import { type Cup, champion } from '../cups';

/**
 * The amount first proposed when the cup has no fixed stake.
 */
const USUAL = 10;
/**
 * A key for the pair, made of both ids in their order, by which two guesses can be compared as the
 * same match.
 */
const playersOf = ({ fInfo, sInfo }: Guess): string =>
  [fInfo, sInfo].map(({ publicPlayer }) => publicPlayer.entityId.sign).join();
const coinIcon = ({ facts }: Cup): string => new ItemData(facts.coin).getIconRes();

/** A bet: how many coins, and what they would bring. */
export class ChampionGuessWindow extends BaseWindow<Fields> {
  private bet?: { sGuess: Guess; playerInfo: Contestant };

  constructor(readonly cup: Cup = champion) {
    super(cup.pkg, `${cup.name}GuessWindow`);
  }
  override initOptUI(): void {
    const { view } = this;
    view.moneyIcon.url = coinIcon(this.cup);
    view.numberInput.setChangeFun(this, this.onValueChanged);
    view.btn_ok.onClick(this, this.confirm);
    view.btn_cancel.onClick(this, () => this.close());
  }
  override addListenerOnShow(): void {
    // the next round has another match
    this.addAutoNetEvent(this.cup.event('GuessInfoUpdate'), this, (guess) => {
      // Other news of the same match, such as changed odds, leaves the window open.
      if (!guess || !this.bet || playersOf(guess) !== playersOf(this.bet.sGuess)) this.close();
    });
  }
  override updateAll(data: { sGuess: Guess; playerInfo: Contestant }): void {
    const { numberInput } = this.view;
    const { stake } = this.cup.facts;
    this.bet = data;
    // A cup with a fixed stake gets it as minimum, maximum and value, so the amount can't be
    // changed. Otherwise the range goes from 1 to the coins the player has.
    numberInput.min = stake ?? 1;
    numberInput.max = stake ?? this.cup.cache.coin;
    numberInput.value = stake ?? USUAL;
    // Called directly, so that the texts are written even if the input reports no change, as when
    // the same amount is set for another match.
    this.onValueChanged();
  }
  private onValueChanged(): void {
    const { view, bet } = this;
    // The input is wired before the first bet is set, so a change may be reported with nothing to
    // show.
    if (!bet) return;
    const { fInfo, sInfo, odds } = bet.sGuess;
    const { name, entityId } = bet.playerInfo.publicPlayer;
    const [left, right] = [fInfo, sInfo].map(({ publicPlayer }) => publicPlayer.entityId.sign) as [string, string];
    // Odds are kept by player id, and a player without an entry counts as 0. The rates come back
    // in the order left, right, which the index 0 or 1 below relies on.
    const rates = ratesOf(odds[left] ?? 0, odds[right] ?? 0, this.cup.facts);
    const amount = view.numberInput.value;
    view.txt_num.text = String(amount);
    view.txt_tip1.text = Lang.get('是否花费{0}竞猜币支持玩家{1}？', amount, name);
    view.txt_tip2.text = Lang.get('猜中可能赢得{0}竞猜币', gainOf(amount, rates[entityId.sign === left ? 0 : 1]));
  }
  private confirm(): void {
    if (!this.bet) return;
    // Checked at the click, because the betting time may have ended while the window was open.
    if (!this.cup.cache.isGuessing) {
      notices.roll(Lang.get('不在竞猜时间内'));
      return;
    }
    // The window closes and the notice appears in the callback, not as soon as the request is
    // sent.
    this.cup.proxy.guess(this.bet.playerInfo.publicPlayer.entityId, this.view.numberInput.value, () => {
      this.close();
      notices.roll(Lang.get('竞猜提交成功'));
    });
  }
}

/** A past bet with its fight. */
export class ChampionGuessRecordItem extends ListRenderer<SGuessRecord, ItemFields> {
  /**
   * Undefined until the row's own film has loaded; the replay button does nothing until then.
   */
  private film?: SVideoData;

  constructor(readonly cup: Cup = champion) {
    super();
  }
  override initOptUI(): void {
    const { view, cup } = this;
    view.loader_money.url = coinIcon(cup);
    view.btn_video.onClick(this, () => {
      const { film } = this;
      // The panel is looked up by the cup's name, so each cup with such a list needs a PanelType
      // entry of that form. It is handed on as the second panel, to be opened over the guess tab
      // after the replay.
      const second = PanelType[`${cup.name}GuessRecordWindow`];
      if (film)
        Cache.video.startVideo(film.fightInfo, film.actionRecords as SFightAction[], cup.module, cup.guessTab, {
          second,
        });
    });
  }
  override setData(bet: SGuessRecord): void {
    super.setData(bet);
    if (!bet) return;
    const { view, cup } = this;
    const { value, videoId } = bet;
    this.film = undefined;
    // the row may have told of another fight, and this one's film may be gone
    for (const text of [view.txt_stage, view.txt_name_my, view.txt_name_other]) text.text = '';
    for (const avatar of [view.item_my, view.item_other]) avatar.look = {};
    // A gain of 50 shows as +50, a loss as -50 with the sign it already has, and 0 without a sign.
    view.txt_coins.text = value > 0 ? `+${value}` : String(value);
    // Zero stands for a bet that isn't settled, so it must be tested before the sign.
    view.c_score.selectedPage = value ? (value > 0 ? 'won' : 'lost') : 'open';
    GameProxy.video.getVideoData(videoId, cup.facts.copyType, (base, film) => {
      // the row may show another bet by the time the answer arrives
      if (this.getData() !== bet) return;
      this.film = film;
      const video = new VideoRecordInfo(base);
      view.txt_stage.text = Lang.get(cup.cache.nameOf(video.round));
      showFight(view, video, 1);
    });
  }
}
type FightFields = Pick<ItemFields, 'c_success' | 'txt_name_my' | 'txt_name_other' | 'item_my' | 'item_other'>;
/** Both players of a fight and the winner; this player stands at the left. */
export function showFight(view: FightFields, { baseInfo, forcePlayers }: VideoRecordInfo, own: number): void {
  // own is the player's side, 1 or 2, and 3 - own is the opposite one. victor, names and looks all
  // go by the same side numbers.
  const { victor, dressShows } = baseInfo;
  const other = 3 - own;
  // Index 0 covers a fight without a victor as well as a lost one.
  view.c_success.selectedIndex = victor === own ? 1 : 0;
  view.txt_name_my.text = forcePlayers[own]?.name ?? '';
  view.txt_name_other.text = forcePlayers[other]?.name ?? '';
  view.item_my.look = dressShows[own]?.maps ?? {};
  view.item_other.look = dressShows[other]?.maps ?? {};
}
export class ChampionGuessRecordWindow extends BaseWindow<RecordFields> {
  constructor(readonly cup: Cup = champion) {
    super(cup.pkg, `${cup.name}GuessRecordWindow`);
  }
  override updateAll(): void {
    this.cup.proxy.getGuessRecord((records) => {
      this.view.list_record.data = records;
      // The hint shows just when there are no records.
      this.view.txt_tip.visible = !records.length;
    });
  }
}
