/*
 * Connects the server's cup messages to the cache and to the views. Stage pushes go through the
 * cache's enter, which raises the matching event; brackets, ranks and coins are stored first and
 * then announced, so that listeners find the new values in the cache. When the cup starts or ends,
 * the whole info is fetched again through the proxy. The invitation to bet is tried at three
 * moments: when the home screen is ready, when the offline view closes and when a betting stage
 * opens.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SGuessResult, SMyRace, STextInfo } from '#protocol/pvp';
import {
  CMD_CHAMPION_COIN_CHANGE,
  CMD_CHAMPION_FIGHT,
  CMD_CHAMPION_FOUR,
  CMD_CHAMPION_GUESS,
  CMD_CHAMPION_GUESS_NOTIFY,
  CMD_CHAMPION_GUESS_RESULT,
  CMD_CHAMPION_MY_RACE,
  CMD_CHAMPION_ODD_UPDATE,
  CMD_CHAMPION_OVER,
  CMD_CHAMPION_PREPARE,
  CMD_CHAMPION_START,
  CMD_CHAMPION_TEXT,
  CMD_CHAMPION_THIRTYTWO,
} from '#protocol/tournament';
import type { FormationSelectInfo } from '#rules/formation/FormationSelectInfo';
import { ViewManager } from '#ui/ViewManager';
import { Alert } from '#ui/views/Alert';
import { ViewDelayManager } from '#ui/views/ViewDelayManager';
import { PLAY } from './ChampionProxy';

const BRACKET = 6;

/** Follows the cup's stages, and tells how bets and races ended. */
export class ChampionController extends CopyControllerBase {
  override readonly copyType = 11;

  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.ChampionOpenFormation, this, this.openFormation);
    Dispatcher.on(LocalEventName.HandupOfflineViewHided, this, this.showGuessTip);
  }
  override onHomeInitComplete(): void {
    GameProxy.champion.getChampionInfo();
    // Evaluated at each call. The isOpening check gives 0 outside the cup, where lefttime could be
    // negative or count down to the end of a cup that hasn't begun.
    Cache.home.timeLeft[PLAY] = () => (Cache.champion.isOpening ? Cache.champion.lefttime : 0);
    this.showGuessTip();
  }
  override initServer(): void {
    const { champion } = Cache;
    // a new cup has new times, and whoever was out is in it again
    this.addMsg(CMD_CHAMPION_START, () => GameProxy.champion.getChampionInfo());
    this.addMsg(CMD_CHAMPION_PREPARE, (stage) => {
      // This push carries a new round, but no new info is fetched, so the stored one is patched.
      // Both the cache's status and the proxy's check for a lost race compare against this round.
      // It comes before enter so that listeners see the new number.
      if (champion.championInfo) champion.championInfo.round = stage.round;
      champion.enter(stage);
    });
    this.addMsg(CMD_CHAMPION_GUESS_NOTIFY, (stage) => {
      // Order matters: the tip needs an empty myOdd and the stage Guess. With stakes of the
      // previous stage left in place, isCanShowGuessTip would stay false.
      champion.myOdd = {};
      champion.enter(stage);
      this.showGuessTip();
    });
    this.addMsg(CMD_CHAMPION_GUESS, (guess) => Dispatcher.event(NetEventName.ChampionGuessInfoUpdate, guess));
    this.addMsg(CMD_CHAMPION_FIGHT, (stage) => champion.enter(stage));
    this.addMsg(CMD_CHAMPION_THIRTYTWO, (rooms) => {
      champion.roomInfo32 = rooms;
      Dispatcher.event(NetEventName.Champion32Update);
    });
    this.addMsg(CMD_CHAMPION_FOUR, (room) => {
      champion.roomInfo4 = room;
      Dispatcher.event(NetEventName.Champion4Update);
    });
    this.addMsg(CMD_CHAMPION_OVER, (ranks) => {
      champion.sRanks = ranks;
      // The event waits for the reply, and the proxy stores the new info before it runs this
      // callback, so listeners don't see the state from before the end.
      GameProxy.champion.getChampionInfo(() => Dispatcher.event(NetEventName.ChampionOver));
    });
    this.addMsg(CMD_CHAMPION_GUESS_RESULT, this.onGuessResult);
    this.addMsg(CMD_CHAMPION_MY_RACE, this.onRace);
    this.addMsg(CMD_CHAMPION_COIN_CHANGE, ({ coin }) => {
      champion.coin = coin;
      Dispatcher.event(NetEventName.ChampionCoinpdate, coin);
    });
    this.addMsg(CMD_CHAMPION_ODD_UPDATE, ({ odds }) => Dispatcher.event(NetEventName.ChampionOddpdate, odds));
    this.addMsg(CMD_CHAMPION_TEXT, this.onText);
  }
  override afterModuleShow(): void {
    Dispatcher.event(LocalEventName.CommonDanmuShow, true);
    GameProxy.champion.getDanmu((texts) => {
      // Goes the same way as a pushed text, so replies that arrive after the module was closed are
      // dropped by the isShow check.
      for (const text of texts) this.onText(text);
    });
  }
  override afterModuleHide(): void {
    Dispatcher.event(LocalEventName.CommonDanmuClear);
  }

  private openFormation(): void {
    const info: FormationSelectInfo = { copyCfg: Cache.champion.copyCfg };
    ViewManager.showView(ModuleType.Formation, null, { ...info });
  }
  private showGuessTip(): void {
    if (Cache.champion.isCanShowGuessTip)
      ViewDelayManager.instance.showView(ModuleType.Champion, PanelType.ChampionTipWindow);
  }
  private onText({ miniPlayer, text }: STextInfo): void {
    if (this.isShow)
      Dispatcher.event(LocalEventName.CommonDanmuSend, { text, isOwn: EntityUtils.isMySelf(miniPlayer.entityId) });
  }
  private onGuessResult(result: SGuessResult): void {
    const { champion } = Cache;
    Alert.show(
      result.ret
        ? Lang.get('很遗憾竞猜失败，每次竞猜开始有保底60竞猜币赠送，请继续加油！')
        : Lang.get('恭喜您竞猜成功，获得{0}竞猜币', result.coin),
    );
    // Added for lost bets as well as won ones. With 100 coins and a result of 40, the balance and
    // the value sent with the event are both 140.
    champion.coin += result.coin;
    Dispatcher.event(NetEventName.ChampionCoinpdate, champion.coin);
    Dispatcher.event(NetEventName.ChampionGuessResultUpdate, result);
  }
  private onRace(race: SMyRace): void {
    // A force of 0 means there is no side to report on: the player is marked as out, and neither
    // the result window nor the update event follows.
    if (!race.force) {
      Cache.champion.isFail = true;
      return;
    }
    // The result window needs round 6 or later and a decided race. In round 5, or while status is
    // 0, just the event below is sent.
    if (race.round >= BRACKET && race.status) {
      const result = new FightResultInfo();
      // Both fields number a side, so equal values mean a win: force 2 with status 2 is a success,
      // force 1 with status 2 a defeat.
      result.isSuccess = race.force === race.status;
      result.extData = race;
      ViewManager.showView(ModuleType.FightResult, PanelType.FightResultChampionWindow, { result });
    }
    Dispatcher.event(NetEventName.ChampionMyRaceUpdate, race);
  }
}
