/*
 * Connects the server's pushes for each cup with its cache, its events and the windows that open
 * by themselves. The two cups with one team share the handling of a player's own race: it updates
 * the cache first and then tells the screens. The peak cup takes no such push here and instead
 * limits when its announcement appears.
 */
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import type { SMyRace } from '#protocol/pvp';
import { bracketOf } from '#rules/cups/cups';
import { type CupPushes, cupPushes } from '#rules/cups/pushes';
import type { FormationSelectInfo } from '#rules/formation/FormationSelectInfo';
import { keepAsking } from '#ui/controllers/whenBack';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { RedTip } from '#widgets/reddots/RedTip';
import { whenFree } from '#widgets/whenFree';
import { CupController } from './CupController';
import { champion, type League, peakChampion, weekChampion } from './cups';

/** Cups with one team for each player: here the server pushes the result of the player's own fight. */
abstract class LeagueController extends CupController {
  /**
   * Narrows the type only. A real field here could overwrite the value that the base constructor
   * has set.
   */
  declare readonly cup: League;

  constructor(
    cup: League,
    private readonly told: CupPushes,
    moduleType: ModuleType,
  ) {
    super(cup, told, moduleType);
  }
  override addListenerOnInit(): void {
    super.addListenerOnInit();
    keepAsking(this, () => this.cup.proxy.getChampionInfo());
  }
  override initServer(): void {
    super.initServer();
    // The push is optional in the type, so both cups built on this class must have one.
    this.addMsg(this.told.race!, this.onRace);
  }
  openFormation(): void {
    const info: FormationSelectInfo = { copyCfg: this.cup.cache.copyCfg };
    ViewManager.showView(ModuleType.Formation, null, { ...info });
  }
  /** The player has dropped out. */
  protected onFail(): void {}
  /**
   * A race without a side (force 0) means that the player is out: the cache notes it, onFail()
   * runs, and raceUpdate is not raised.
   */
  private onRace(race: SMyRace): void {
    const { cache, facts } = this.cup;
    if (!race.force) {
      cache.isFail = true;
      this.onFail();
      return;
    }
    cache.isCanMatch = true;
    // A result window needs a round of the bracket and a decided fight. Side 2 with status 2 is a
    // win, side 1 with status 2 a defeat; with status 0 only the event below is raised.
    if (race.round >= bracketOf(facts) && race.status) {
      const result = new FightResultInfo();
      result.isSuccess = race.force === race.status;
      result.copyType = facts.copyType;
      result.extData = race;
      // Handed to whenFree() and not called here, so that the window doesn't open at once over
      // whatever the player is doing.
      const show = (): void =>
        ViewManager.showView(ModuleType.FightResult, PanelType.FightResultChampionWindow, { result });
      whenFree(result, show, this.cup.module);
    }
    Dispatcher.raise(this.cup.raceUpdate, race);
  }
}
/** Its screens tell of a defeat when they next show the player's race. */
export class ChampionController extends LeagueController {
  constructor(moduleType: ModuleType) {
    super(champion, cupPushes.champion, moduleType);
  }
}
export class WeekChampionController extends LeagueController {
  /**
   * Read when the controller is built, so the weekly cache must exist by then. The judge is passed
   * unbound, hence the caller beside it.
   */
  protected override redRegList: LeagueController['redRegList'] = {
    [RedTip.WeekChampionRed]: [
      { caller: Cache.weekChampion, judge: Cache.weekChampion.isRedWeekChampion },
      [NetEventName.WeekChampionGiveLike],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(weekChampion, cupPushes.weekChampion, moduleType);
  }
  protected override onFail(): void {
    // The push for a defeat is not passed on, so listeners get the round from the cache.
    Dispatcher.raise(NetEventName.WeekChampionMyRaceFail, this.cup.cache.round);
  }
}

/** The entrance asks for the state of the season. */
export class PeakChampionController extends CupController {
  constructor(moduleType: ModuleType) {
    super(peakChampion, cupPushes.peakChampion, moduleType, ViewIndex.Two);
  }
  /** Whoever is there sees it. */
  protected override announce(): void {
    // The entrance is a view of its own and has to be checked beside the module. Whoever can't
    // enter the module yet isn't told either.
    const isThere = this.isShow || ViewManager.isShow(PanelType.PeakChampionEntranceView);
    if (!isThere && ModuleUtil.isModuleOpen(this.cup.module, null, false)) super.announce();
  }
  openFormation(): void {
    const { copyType } = this.cup.facts;
    // Opens the view for several teams, which gets the copy type where the other cups pass their
    // configuration.
    ViewManager.showView(ModuleType.Formation, PanelType.FormationTeamView, { copyType });
  }
}
