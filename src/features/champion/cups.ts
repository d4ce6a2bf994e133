import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { type CupFacts, cupFacts } from '#rules/cups/cups';
import { type DataOf, ViewManager } from '#ui/ViewManager';
import type { CupCache } from './CupCache';
import type { CupProxy } from './CupProxy';

type Key = keyof typeof cupFacts;
type Name = Capitalize<Key>;
/** Windows and events that every cup has, under names that begin with its own. */
type Window = `Guess${'' | 'Record'}Window` | `${'Rank' | 'Reward' | 'Tip' | 'SendDanMu'}Window`;
type What = 'PrepareStart' | 'GuessInfoUpdate' | 'GuessResultUpdate' | 'MyRaceFail' | 'Coinpdate' | 'Oddpdate' | 'Over';

/** A day as the server's calendar has it. */
export const dayText = (pattern: string, seconds: number): string =>
  DateUtil.format(pattern, ClockManager.newDateInServer(seconds * 1000));

/** One of the three cups: where its state, requests and screens are. */
export class Cup {
  readonly name: Name;
  readonly facts: CupFacts;
  readonly module: ModuleType;
  readonly pkg: PackNameEnum;

  constructor(
    private readonly key: Key,
    /** Where bets are made, and where an invitation to bet leads. */
    readonly guessTab: PanelType,
    private readonly door: PanelType,
    /** What tells that a stage has begun. */
    readonly stageEvents: readonly NetEventName[],
    readonly roomEvents: readonly [rooms: NetEventName, final: NetEventName],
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
  /** Whoever comes straight to a screen may be there before the cup has been told: then it is drawn once more. */
  known(draw: () => void): void {
    if (!this.cache.championInfo) this.proxy.getChampionInfo(draw);
  }
  event(what: What): NetEventName {
    return NetEventName[`${this.name}${what}`];
  }
  enter(): void {
    ViewManager.showView(this.module, this.door);
  }
  openFormation(): void {
    Dispatcher.event(LocalEventName[`${this.name}OpenFormation`]);
  }
  open<W extends Window>(window: W, data?: DataOf<null, (typeof PanelType)[`${Name}${W}`]>): void {
    const panel: PanelType = PanelType[`${this.name}${window}`];
    ViewManager.showView(this.module, panel, data as never);
  }
}

const { ChampionPrepareUpdate, ChampionGuessUpdate, ChampionFightUpdate, Champion32Update, Champion4Update } =
  NetEventName;
const { WeekChampionPrepareUpdate, WeekChampionGuessUpdate, WeekChampionFightUpdate } = NetEventName;
const { WeekChampion64Update, WeekChampion8Update, PeakChampion64Update, PeakChampion8Update } = NetEventName;

export const champion = new Cup(
  'champion',
  PanelType.ChampionGuessPanel,
  PanelType.ChampionGuessPanel,
  [ChampionPrepareUpdate, ChampionGuessUpdate, ChampionFightUpdate],
  [Champion32Update, Champion4Update],
);
export const weekChampion = new Cup(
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
