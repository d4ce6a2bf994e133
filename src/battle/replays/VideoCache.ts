import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { EntityUtils } from '#core/values/EntityUtils';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { type SFightAction, SFightActionEnd, type SFightInfo } from '#protocol/fight';
import type { SPlayerVideoInfo } from '#protocol/video';
import { LIKES_A_DAY, MOST_COLLECTED } from '#rules/copies/videos';
import { type ViewKey, ViewManager } from '#ui/ViewManager';
import type { ShowData } from '#ui/views/BaseGUIView';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { onceMoved } from '#ui/way';
import { approach, approached } from '../approach';
import { FightLogic } from '../FightLogic';
import { VideoData } from './VideoData';
import type { VideoRecordInfo } from './VideoRecordInfo';

declare module '#core/cache/Cache' {
  interface Caches {
    video: VideoCache;
  }
}

/** Screens that are nothing without those who march or fight behind them. */
const ON_GROUND: readonly ViewKey[] = [ModuleType.Handup, ModuleType.Copy];

/** The replay that is watched, and what the player has liked and collected. */
export class VideoCache extends CacheBase {
  readonly maxLikeNum = LIKES_A_DAY;
  readonly maxFavotiteNum = MOST_COLLECTED;
  /** The video browser was opened since the page was loaded. */
  isClicked = false;
  videoData?: VideoData;
  private info?: SPlayerVideoInfo;
  /** The full screen from which the player opened the replay. */
  private ground?: ModuleType;

  get optInfo(): SPlayerVideoInfo | undefined {
    return this.info;
  }
  set optInfo(info: SPlayerVideoInfo | undefined) {
    this.info = info;
    Dispatcher.event(NetEventName.VideoOptInfoUpdate);
  }
  get likeNum(): number {
    return this.info?.thumbUp ?? 0;
  }
  get favoriteNum(): number {
    return this.info?.collectNum ?? 0;
  }
  get isCanLike(): boolean {
    return this.likeNum < this.maxLikeNum;
  }
  get isCanFavorite(): boolean {
    return this.favoriteNum < this.maxFavotiteNum;
  }
  isLiked(id: number): boolean {
    return !!this.info?.thumbUpLst.includes(id);
  }
  isFavorited(id: number): boolean {
    return !!this.info?.collectLst.includes(id);
  }
  isMyRecord(video?: VideoRecordInfo): boolean {
    return Object.values(video?.forcePlayers ?? {}).some(({ entityId }) => EntityUtils.isMySelf(entityId));
  }
  checkRedTip(): number {
    return Number(ModuleUtil.isModuleOpen(ModuleType.Video, null, false) && !this.isClicked && this.isCanLike);
  }

  // ---- watching

  get isPlayingVideo(): boolean {
    return !!FightLogic.ins.fight?.video;
  }
  /** Whose side counts as the player's own in the replay. */
  get videoSelfEntity(): Identity | undefined {
    return this.isPlayingVideo ? FightLogic.ins.field.ownId : undefined;
  }
  /** Plays a replay. Afterwards the named screen opens, or the one from which the player came. */
  startVideo(
    fightInfo: SFightInfo,
    actions: SFightAction[],
    exitGotoModuleType?: ModuleType | null,
    exitGotoPanelType?: PanelType | null,
    exitGotoParam?: ShowData | null,
    exitHandler?: () => void,
  ): void {
    const exit = { exitGotoModuleType, exitGotoPanelType, exitGotoParam, exitHandler };
    const video = Object.assign(new VideoData(fightInfo, actions), exit);
    if (!this.isPlayingVideo) this.ground = ViewManager.ground as ModuleType | undefined;
    const arrive = (): void => {
      // a running battle continues in the background
      Cache.copy.cancelCopy();
      this.videoData = video;
      const end = actions.findLast((action) => action instanceof SFightActionEnd) as SFightActionEnd | undefined;
      const over = (): void => {
        // whoever is on his way to another field comes there; only without its map he is led back
        if (approached()) onceMoved(over);
        else if (this.videoData === video) this.stopVideo();
      };
      FightLogic.ins.show({ info: fightInfo, copyId: video.copyId, actions, end, begun: 0, video: over });
    };
    // who stood on the ground has left it for the map that didn't come
    const fail = (): void => {
      const { ground } = ViewManager;
      if (!ground || ON_GROUND.includes(ground)) this.leadBack(video);
    };
    approach(video.copyType, video.mapId, { arrive, fail });
  }
  /** Ends the replay and leads back. */
  stopVideo(): void {
    const { videoData } = this;
    if (!videoData || !this.isPlayingVideo) return;
    this.leaveVideo();
    ViewManager.hideView(ModuleType.Copy);
    this.leadBack(videoData);
  }
  private leadBack(video: VideoData): void {
    if (!video.isScreen) this.showGround();
    video.doExit();
  }
  /** Opens the full screen below a window. */
  private showGround(): void {
    const { ground } = this;
    if (ground === ModuleType.Handup) Dispatcher.raise(LocalEventName.EnterHandUp, true);
    else ViewManager.showView(ground && ground !== ModuleType.Copy ? ground : ModuleType.Home);
  }
  /** The player has gone elsewhere: no screen opens after the replay. */
  leaveVideo(): void {
    this.videoData = undefined;
    if (this.isPlayingVideo) FightLogic.ins.stopCurFight();
  }
}
