import { watch } from '#battle/replays/watch';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SGuess, SRivalPlayerInfo } from '#protocol/pvp';
import { ratesOf } from '#rules/cups/odds';
import type { ChampionGuessPanel as Fields } from '#ui/fields/Champion';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { StageStatus } from '../ChampionCache';
import { type ChampionVSLeftItem, markWinner } from './cards';

/** The race of the round that everybody bets on. */
export class ChampionGuessPanel extends BaseTabView<Fields> {
  private guess?: SGuess;

  constructor() {
    super(PackNameEnum.Champion);
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('my_bg.jpg');
    view.bar_rate.max = 100;
    view.moneyIcon.moneyId = Cache.champion.guessCoin;
    view.btn_guess0.onClick(this, () => this.bet(this.guess?.fInfo));
    view.btn_guess1.onClick(this, () => this.bet(this.guess?.sInfo));
    view.btn_guess.onClick(this, () => ViewManager.showView(ModuleType.Champion, PanelType.ChampionGuessRecordWindow));
    view.btn_view.onClick(this, () => {
      const back = [ModuleType.Champion, PanelType.ChampionGuessPanel] as const;
      if (this.guess) watch(this.guess.videoId, Cache.champion.copyCfg.type, back);
    });
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ChampionGuessInfoUpdate, this, (guess: SGuess) => this.showGuess(guess));
    this.addAutoNetEvent(NetEventName.ChampionOddpdate, this, (odds: SGuess['odds']) => this.showOdds(odds));
    this.addAutoNetEvent(NetEventName.ChampionCoinpdate, this, this.showCoins);
    for (const event of [
      NetEventName.ChampionPrepareUpdate,
      NetEventName.ChampionFightUpdate,
      NetEventName.ChampionOver,
    ])
      this.addAutoNetEvent(event, this, this.ask);
  }
  override onHide(): void {
    Cache.champion.isGuessShown = false;
    super.onHide();
  }
  override updateAll(): void {
    const { view } = this;
    Cache.champion.isGuessShown = true;
    for (const card of [view.vsLeftItem, view.vsRightItem]) (card as unknown as ChampionVSLeftItem).updateAll();
    this.showCoins();
    this.ask();
  }
  private ask(): void {
    this.view.c_status.selectedIndex = Cache.champion.status;
    GameProxy.champion.getGuessInfo((guess) => {
      this.showCoins();
      this.showGuess(guess);
    });
  }
  private showCoins(): void {
    this.view.txt_coin.text = String(Cache.champion.coin);
  }
  private showGuess(guess: SGuess): void {
    this.guess = guess;
    const { view } = this;
    const { fInfo, sInfo, stauts, videoId, odds } = guess;
    const [left, right] = [view.vsLeftItem, view.vsRightItem] as unknown as ChampionVSLeftItem[];
    left!.playerInfo = fInfo;
    right!.playerInfo = sInfo;
    view.txt_name0.text = fInfo.publicPlayer.name;
    view.txt_name1.text = sInfo.publicPlayer.name;
    markWinner(left, right, Cache.champion.stageStatus === StageStatus.Fight ? 0 : stauts);
    view.btn_view.visible = stauts !== 0 && videoId !== 0;
    this.showOdds(odds);
  }
  private showOdds(odds: SGuess['odds']): void {
    if (!this.guess) return;
    const { fInfo, sInfo } = this.guess;
    const [left, right] = [fInfo, sInfo].map(({ publicPlayer }) => odds[publicPlayer.entityId.sign] ?? 0) as [
      number,
      number,
    ];
    const [rate0, rate1] = ratesOf(left, right);
    const { view } = this;
    view.txt_rate0.text = Lang.get('赔率：') + rate0;
    view.txt_rate1.text = Lang.get('赔率：') + rate1;
    view.bar_rate.value = left + right ? (left / (left + right)) * 100 : 50;
    // the window that is open shows the same rates
    Object.assign(this.guess, { odds });
  }
  private bet(playerInfo?: SRivalPlayerInfo): void {
    const { guess } = this;
    if (!guess || !playerInfo) return;
    if (Cache.champion.stageStatus !== StageStatus.Guess) notices.roll(Lang.get('不在竞猜时间内'));
    else if (Object.keys(Cache.champion.myOdd).length) notices.roll(Lang.get('你已经竞猜过了'));
    else ViewManager.showView(ModuleType.Champion, PanelType.ChampionGuessWindow, { sGuess: guess, playerInfo });
  }
}
