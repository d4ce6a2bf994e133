import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import type { GObject } from '#engine/interface/GObject';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SGuessResult, SMyRace } from '#protocol/pvp';
import { type CupFacts, cupFacts } from '#rules/cups/cups';
import { type DataOf, ViewManager } from '#ui/ViewManager';
import type { CupCache } from './CupCache';
import type { CupProxy, Guess } from './CupProxy';
import type { LeagueProxy } from './proxies';

type Key = keyof typeof cupFacts;
type Name = Capitalize<Key>;
/** Windows and events that every cup has; their names begin with the name of the cup. */
type Window = `Guess${'' | 'Record'}Window` | `${'Rank' | 'Reward' | 'Tip' | 'SendDanMu'}Window`;
type What = 'PrepareStart' | 'GuessInfoUpdate' | 'GuessResultUpdate' | 'MyRaceFail' | 'Coinpdate' | 'Oddpdate' | 'Over';

type Named<W extends What> = (typeof NetEventName)[`${Name}${W}`];
type StageEvent = (typeof NetEventName)[
  | `${'Champion' | 'WeekChampion'}${'Prepare' | 'Guess' | 'Fight'}Update`
  | 'PeakChampionStageInfoUpdate'];
type RoomEvent = (typeof NetEventName)[`${'Champion' | 'WeekChampion' | 'PeakChampion'}${32 | 4 | 64 | 8}Update` &
  keyof typeof NetEventName];
type CupEvents = Record<Named<'GuessInfoUpdate'>, [guess: Guess | null]> &
  Record<Named<'Oddpdate'>, [odds: Guess['odds']]> &
  Record<Named<'Coinpdate'>, [coin: number]> &
  Record<Named<'GuessResultUpdate'>, [result: SGuessResult | null]> &
  Record<Named<'MyRaceFail'>, [round: number]> &
  Record<(typeof NetEventName)[`${'Champion' | 'WeekChampion'}MyRaceUpdate`], [race: SMyRace]> &
  Record<StageEvent, [stage: CupCache['stageInfo']]>;
declare module '#core/events/Dispatcher' {
  interface Events extends CupEvents {}
}

/** A date of the server's calendar as text. */
export const dayText = (pattern: string, seconds: number): string =>
  DateUtil.format(pattern, ClockManager.newDateInServer(seconds * 1000));

/** One of the three cups, with its cache, its proxy and the names of its screens. */
export class Cup {
  readonly name: Name;
  readonly facts: CupFacts;
  readonly module: ModuleType;
  readonly pkg: PackNameEnum;

  constructor(
    protected readonly key: Key,
    /** The tab for bets, which the invitation to bet opens. */
    readonly guessTab: PanelType,
    private readonly door: PanelType,
    /** The events that announce a new stage. */
    readonly stageEvents: readonly StageEvent[],
    readonly roomEvents: readonly [rooms: RoomEvent, final: RoomEvent],
  ) {
    this.name = (key[0]!.toUpperCase() + key.slice(1)) as Name;
    this.facts = cupFacts[key];
    this.module = ModuleType[this.name];
    this.pkg = PackNameEnum[this.name];
  }
  get cache(): CupCache {
    return Cache[this.key];
  }
  get proxy(): CupProxy {
    return GameProxy[this.key];
  }
  /** A screen may open before the state of the cup has arrived: its tabs show and are drawn once more then. */
  known({ tabContainer }: { tabContainer: GObject }, draw: () => void): void {
    tabContainer.visible = !!this.cache.championInfo;
    if (tabContainer.visible) return;
    this.proxy.getChampionInfo(() => {
      tabContainer.visible = true;
      draw();
    });
  }
  /** The events after which screens are drawn anew: a new stage has begun, or the cup is over. */
  get turns(): readonly (StageEvent | Named<'Over'>)[] {
    return [...this.stageEvents, this.event('Over')];
  }
  event<W extends What>(what: W): Named<W> {
    return NetEventName[`${this.name}${what}`] as NetEventName as Named<W>;
  }
  enter(): void {
    ViewManager.showView(this.module, this.door);
  }
  openFormation(): void {
    Dispatcher.event(LocalEventName[`${this.name}OpenFormation`]);
  }
  open<W extends Window>(window: W, data?: DataOf<null, (typeof PanelType)[`${Name}${W}`]>): void {
    ViewManager.showView(this.module, PanelType[`${this.name}${window}`] as PanelType, data);
  }
}

/** A cup with one team for each player. The weekly one has screens like those of the server's. */
export class League extends Cup {
  declare protected readonly key: 'champion' | 'weekChampion';
  declare readonly name: 'Champion' | 'WeekChampion';

  override get proxy(): LeagueProxy {
    return GameProxy[this.key];
  }
  get raceUpdate() {
    return NetEventName[`${this.name}MyRaceUpdate`];
  }
  tab(name: 'My' | 'Knockout' | 'Rank'): PanelType {
    return PanelType[`${this.name}${name}Panel`];
  }
}

const { ChampionPrepareUpdate, ChampionGuessUpdate, ChampionFightUpdate, Champion32Update, Champion4Update } =
  NetEventName;
const { WeekChampionPrepareUpdate, WeekChampionGuessUpdate, WeekChampionFightUpdate } = NetEventName;
const { WeekChampion64Update, WeekChampion8Update, PeakChampion64Update, PeakChampion8Update } = NetEventName;

export const champion = new League(
  'champion',
  PanelType.ChampionGuessPanel,
  PanelType.ChampionGuessPanel,
  [ChampionPrepareUpdate, ChampionGuessUpdate, ChampionFightUpdate],
  [Champion32Update, Champion4Update],
);
export const weekChampion = new League(
  'weekChampion',
  PanelType.WeekChampionGuessPanel,
  PanelType.WeekChampionGuessPanel,
  [WeekChampionPrepareUpdate, WeekChampionGuessUpdate, WeekChampionFightUpdate],
  [WeekChampion64Update, WeekChampion8Update],
);
export const peakChampion = new Cup(
  'peakChampion',
  PanelType.PeakChampionGuessView,
  PanelType.PeakChampionEntranceView,
  [NetEventName.PeakChampionStageInfoUpdate],
  [PeakChampion64Update, PeakChampion8Update],
);
