import { Cache } from '#core/cache/Cache';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PhpPoint } from '#core/run/PhpPoint';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { plotTable } from '#core/tables/t_plot';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.StoryEnd]: [plot: number];
  }
}

/** Milliseconds between looks whether the player has time for a plot: too few to begin something else. */
const LOOK = 100;
const FILM = 3;
/** Points of the first films; each has its number in its name: cg_1_lamp. */
const FILM_POINT = 200;
const FILMS = 7;

/** The operator counts who has come to a film, once for each player on a device. */
function countFilms(plot: number): void {
  for (const { kind, speaker } of plotTable.where({ plotId: plot })) {
    const film = kind === FILM ? Number(speaker.split('_')[1]?.[0]) : 0;
    const key = `${Cache.role.playerInfo?.playerId}_${FILM_POINT + film}`;
    if (!(film >= 1 && film <= FILMS) || LocalStorageUtil.getItem(key)) continue;
    LocalStorageUtil.setItem(key, '1');
    PhpPoint.send(FILM_POINT + film);
  }
}

/** Plays the plots that missions ask for, one after another, and tells the server of each. */
export class StoryController extends BaseController {
  /** Seen on this page: a report that was lost with the line goes out again without the plot. */
  private readonly seen = new Set<number>();

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Zero);
  }
  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.StoryPlay, this, this.onPlayStory);
    Dispatcher.on(LocalEventName.StoryEnd, this, this.storyEnd);
  }

  private onPlayStory(plot: number): void {
    if (this.seen.has(plot)) GameProxy.mission.storyMission(plot);
    else if (!Cache.story.waiting.includes(plot)) Cache.story.waiting.push(plot);
    if (!Cache.story.waiting.length) return;
    timer.loop(LOOK, this, this.openStory);
    this.openStory();
  }
  private openStory(): void {
    if (this.isLoading || !Cache.story.isFree) return;
    const [plot] = Cache.story.waiting;
    if (plot) ViewManager.showView(ModuleType.Story, null, { plot });
    else timer.clear(this, this.openStory);
  }
  private storyEnd(plot: number): void {
    const { waiting } = Cache.story;
    waiting.splice(0, waiting.length, ...waiting.filter((each) => each !== plot));
    this.hide();
    if (this.seen.has(plot)) return;
    this.seen.add(plot);
    countFilms(plot);
    GameProxy.mission.storyMission(plot);
  }
}
