import { Cache } from '#core/cache/Cache';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { plotTable } from '#core/tables/t_plot';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { BaseController } from '#ui/controllers/BaseController';
import { PackageManager } from '#ui/packages/PackageManager';
import { ViewManager } from '#ui/ViewManager';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.StoryEnd]: [plot: number];
    /** The scene stays open, and tells another plot. */
    [LocalEventName.StoryUpdate]: [plot: number];
  }
}

/**
 * Milliseconds between two checks whether a plot can begin: short, so that the player can't begin something else
 * before.
 */
const LOOK = 100;
/** A press that was meant for the last words reaches nothing below them for so long. */
const CALM = 300;
/** How long the scene stays while nobody knows yet what comes after it. */
const LATEST = 3000;
const FILM = 3;
/** Windows that mustn't lie over a plot. */
const GAINS = [
  [ModuleType.Handup, PanelType.HandupDropChangeView],
  [ModuleType.Handup, PanelType.GetItem],
  [ModuleType.Pack, PanelType.PackGetItemsWindow],
] as const;

/** Reports to the operator which film the player has reached, once for each player on a device. */
function countFilms(plot: number): void {
  for (const { kind, speaker } of plotTable.where({ plotId: plot })) {
    // the picture cg_1_lamp belongs to the first film
    const point = kind === FILM && Point[speaker.slice(0, 4) as 'cg_1'];
    const key = `${Cache.role.playerInfo?.playerId}_${point}`;
    if (!point || LocalStorageUtil.getItem(key)) continue;
    LocalStorageUtil.setItem(key, '1');
    PhpPoint.send(point);
  }
}

/** Whether a plot is still being reported or claimed, or the next one asked for. */
const isMoreComing = (): boolean =>
  [...Cache.mission.missions.values()].some(
    ({ missionId, status }) => status !== MissionStatus.Committed && MissionUtil.isStoryMission(missionId) > 0,
  );

/** Plays the plots that missions ask for, one after another, and reports each to the server. */
export class StoryController extends BaseController {
  /**
   * Plots played since the page was loaded: if the report was lost with the connection, it is sent again without
   * playing the plot.
   */
  private readonly seen = new Set<number>();
  /** A battle that ends behind a draw mustn't end the draw's pause. */
  private isBattleOn = false;

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Zero);
  }
  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.StoryPlay, this, this.onPlayStory);
    Dispatcher.on(LocalEventName.StoryEnd, this, this.storyEnd);
    Dispatcher.on(LocalEventName.StoryGuidePlay, this, this.onStoryPlay);
    Dispatcher.on(LocalEventName.EnterCopy, this, this.onEnterCopy);
    Dispatcher.on(LocalEventName.CopyResultComplete, this, this.onCopyResultComplete);
    // replays and battles that were left have no result
    Dispatcher.on(LocalEventName.CopyViewHided, this, this.onCopyResultComplete);
  }

  private onEnterCopy(): void {
    this.isBattleOn = true;
    Cache.story.isPlayStory = false;
  }
  private onCopyResultComplete(): void {
    if (this.isBattleOn) Cache.story.isPlayStory = true;
    this.isBattleOn = false;
  }
  private onPlayStory(plot: number): void {
    if (this.seen.has(plot)) GameProxy.mission.storyMission(plot);
    else if (!Cache.story.waiting.includes(plot)) Cache.story.waiting.push(plot);
    if (!Cache.story.storyId) return;
    timer.loop(LOOK, this, this.openStory);
    this.openStory();
  }
  private openStory(): void {
    // missions may arrive before what all screens are made of
    if (this.isLoading || !Cache.story.isFree || !PackageManager.isPackageLoaded(PackNameEnum.Common)) return;
    const { storyId: plot } = Cache.story;
    if (plot) ViewManager.showView(ModuleType.Story, null, { plot });
    else timer.clear(this, this.openStory);
  }
  private onStoryPlay(): void {
    for (const [module, panel] of GAINS) if (ViewManager.isShow(panel)) ViewManager.hideView(module, panel);
  }
  private storyEnd(plot: number): void {
    const { waiting } = Cache.story;
    waiting.splice(0, waiting.length, ...waiting.filter((each) => each !== plot));
    if (this.seen.has(plot)) {
      this.hide();
      return;
    }
    this.seen.add(plot);
    countFilms(plot);
    GameProxy.mission.storyMission(plot);
    timer.loop(CALM, this, this.follow);
    timer.once(LATEST, this, this.goOn);
  }
  /** Plots that follow each other play in one view, however slow the line is. */
  private follow(): void {
    if (Cache.story.storyId || !isMoreComing()) this.goOn();
  }
  private goOn(): void {
    timer.clear(this, this.follow);
    timer.clear(this, this.goOn);
    const { storyId: plot } = Cache.story;
    if (plot && this.isShow) Dispatcher.raise(LocalEventName.StoryUpdate, plot);
    else if (this.isShow && !ViewManager.isOpenOneIndexView()) this.bringMarch();
    else this.hide();
  }
  /** Nothing is below the first plot yet: its picture stays until the march is there. */
  private bringMarch(): void {
    Dispatcher.on(LocalEventName.SceneLoaded, this, this.leave);
    timer.once(LATEST, this, this.leave);
    Dispatcher.raise(LocalEventName.EnterHandUp, false, false);
  }
  private leave(): void {
    timer.clear(this, this.leave);
    Dispatcher.off(LocalEventName.SceneLoaded, this, this.leave);
    this.hide();
  }
}
