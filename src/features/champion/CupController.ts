/*
 * Runs a cup from the messages named in its pushes, so that cups with different stages share one
 * flow. Each message updates the cup's cache first and then raises an event whose name is built
 * from the cup. Start and end also fetch the full info through the proxy. Comments are shown while
 * the cup is the topmost module, and bet results and invitations wait their turn instead of
 * opening at once.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { ViewIndex } from '#core/screens/ViewIndex';
import { EntityUtils } from '#core/values/EntityUtils';
import type { SGuessResult, STextInfo } from '#protocol/pvp';
import type { CupPushes } from '#rules/cups/pushes';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { LayerManager } from '#ui/views/LayerManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { tellInTurn, whenFree } from '#widgets/whenFree';
import { StageStatus } from './CupCache';
import type { Cup } from './cups';

/** Follows the stages of a cup, and shows how the player's bets ended. */
export abstract class CupController extends BaseController {
  constructor(
    readonly cup: Cup,
    private readonly pushes: CupPushes,
    moduleType: ModuleType,
    level?: ViewIndex,
  ) {
    super(moduleType, level);
  }
  override addListenerOnInit(): void {
    // The name is put together at run time, so each cup's name needs matching entries in
    // LocalEventName and, for the tip window below, in PanelType.
    Dispatcher.on(LocalEventName[`${this.cup.name}OpenFormation`], this, this.openFormation);
    Dispatcher.on(LocalEventName.HandupOfflineViewHided, this, this.showGuessTip);
    Dispatcher.on(LocalEventName.ModuleShowed, this, () => {
      // Nothing to do if the cup isn't shown or the new module didn't cover it.
      if (!this.isShow || this.isOnTop) return;
      Dispatcher.event(LocalEventName.CommonDanmuClear);
      // they go on once the cup lies on top again
      Dispatcher.raise(LocalEventName.CommonDanmuShow, LayerManager.UI_DanMu.visible);
    });
  }
  abstract openFormation(): void;
  /** Tells that a cup has begun, also on the home screen. */
  protected announce(): void {
    const { cup } = this;
    Dispatcher.event(cup.event('PrepareStart'));
    // Passes true outright, because the new info hasn't been fetched yet and isOpening would still
    // answer for the old cup.
    if (ModuleUtil.isModuleOpen(cup.module, null, false)) Cache.home.optLimitGamePlay(cup.proxy.play, true);
  }
  override onHomeInitComplete(): void {
    Cache.home.timeLeft[this.cup.proxy.play] = () => (this.cup.cache.isOpening ? this.cup.cache.lefttime : 0);
    this.showGuessTip();
  }
  override initServer(): void {
    const { cup, pushes } = this;
    const { cache } = cup;
    const enter = (status: StageStatus, { endTime, round }: { endTime: number; round?: number }): void => {
      // Compared with undefined because some stages come without a round, and then the stored one
      // must stay. Written before enter, so that listeners to the stage event read the new round.
      if (round !== undefined && cache.championInfo) cache.championInfo.round = round;
      cache.enter(status, endTime);
    };
    // a new cup has new times, and players who had lost are in it again
    this.addMsg(pushes.start, () => {
      // Cleared by hand, since the cache's setter does so only when the new round is lower than
      // the old one.
      cache.isFail = false;
      this.announce();
      cup.proxy.getChampionInfo();
    });
    // Prepare and relax are optional: a cup without such a stage has no message to listen to.
    if (pushes.prepare)
      this.addMsg(pushes.prepare, (stage) => {
        // the next match comes with it, maybe with a player backed in the last one
        cache.myOdd = {};
        enter(StageStatus.Prepare, stage);
      });
    this.addMsg(pushes.notify, (stage) => {
      // Emptied before the invitation is tried, which requires that no stake is noted.
      cache.myOdd = {};
      enter(StageStatus.Guess, stage);
      this.showGuessTip();
    });
    this.addMsg(pushes.fight, (stage) => enter(StageStatus.Fight, stage));
    if (pushes.relax) this.addMsg(pushes.relax, (stage) => enter(StageStatus.Relax, stage));
    this.addMsg(pushes.guess, (guess) => Dispatcher.raise(cup.event('GuessInfoUpdate'), guess));
    this.addMsg(pushes.rooms, (rooms) => {
      // An empty message keeps the rooms already known, but the event is still sent so that views
      // refresh.
      if (rooms) cache.roomInfos = rooms;
      Dispatcher.event(cup.roomEvents[0]);
    });
    this.addMsg(pushes.final, (room) => {
      if (room) cache.finalRoom = room;
      Dispatcher.event(cup.roomEvents[1]);
    });
    this.addMsg(pushes.over, (ranks) => {
      if (ranks) cache.sRanks = ranks;
      // Sent from the callback, when the cache already holds the info fetched after the end.
      cup.proxy.getChampionInfo(() => Dispatcher.event(cup.event('Over')));
    });
    this.addMsg(pushes.result, this.onGuessResult);
    this.addMsg(pushes.coin, (balance) => {
      if (balance) cache.coin = balance.coin;
      Dispatcher.raise(cup.event('Coinpdate'), cache.coin);
    });
    this.addMsg(pushes.odds, (told) => told && Dispatcher.raise(cup.event('Oddpdate'), told.odds));
    this.addMsg(pushes.text, this.onText);
  }
  override afterModuleShow(): void {
    this.cup.proxy.getDanmu((texts) => texts.forEach(this.onText, this));
  }
  override afterModuleHide(): void {
    Dispatcher.event(LocalEventName.CommonDanmuClear);
  }
  /** Comments don't cross a screen that was opened above the cup. */
  private get isOnTop(): boolean {
    // Looks at what lies above the cup: in a stack of A, cup, B that is just B. If the cup isn't
    // in the stack, indexOf gives -1 and the slice starts at 0, so the whole stack is checked.
    // Entries that aren't modules don't count.
    const open = ViewManager.stacked;
    return !open.slice(open.indexOf(this.moduleType) + 1).some((key) => key in ModuleType);
  }

  /** Invites whoever hasn't bet in this stage. */
  private showGuessTip(): void {
    const { cache, module, name } = this.cup;
    const invite = (): void => {
      // Checked again because time may pass before the invitation gets its turn: the player may
      // have bet meanwhile, or the stage may have ended.
      if (cache.isCanShowGuessTip) ViewManager.showView(module, PanelType[`${name}TipWindow`]);
    };
    if (cache.isCanShowGuessTip) whenFree(this, invite, module);
  }
  private onText({ miniPlayer, text }: STextInfo): void {
    if (this.isShow && this.isOnTop)
      Dispatcher.raise(LocalEventName.CommonDanmuSend, { text, isOwn: EntityUtils.isMySelf(miniPlayer.entityId) });
  }
  private onGuessResult(result: SGuessResult | null): void {
    // Without a result there are no coins to book and nothing to tell, yet the event still goes
    // out with null.
    if (result) this.settle(result);
    Dispatcher.raise(this.cup.event('GuessResultUpdate'), result);
  }
  private settle(result: SGuessResult): void {
    const { cache, facts } = this.cup;
    const text = result.ret
      ? Lang.get('很遗憾竞猜失败，每次竞猜开始有保底{0}竞猜币赠送，请继续加油！', facts.grant)
      : Lang.get('恭喜您竞猜成功，获得{0}竞猜币', result.coin);
    // two cups may end a round at the same midnight, each with coins of its own
    tellInTurn(text, cache.copyCfg.name);
    // Applies to lost and won bets alike: 100 coins and a result of 40 make 140, which is also
    // what the event carries.
    cache.coin += result.coin;
    Dispatcher.raise(this.cup.event('Coinpdate'), cache.coin);
  }
}
