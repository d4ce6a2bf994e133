/*
 * Turns each request about recorded fights into one call of RPC_Video_Proxy, handing over the
 * proxy itself, the caller's callback, null and then the request's own arguments. Nothing is kept
 * here and the methods return nothing, so a caller goes on in `done`, whose tuple names what it
 * receives. The lists bring base infos, while getVideoData also brings the SVideoData from which
 * watch starts a replay.
 */
import type { SForceStatistics } from '#protocol/copyresult';
import { RPC_Video_Proxy, type SFightVideoBaseInfo, type SSpecialVideoData, type SVideoData } from '#protocol/video';

/**
 * Merges `video` into the proxies GameProxy knows, which lets watch call GameProxy.video with
 * types. This declares a type only and creates no instance.
 */
declare module '#net/GameProxy' {
  interface Proxies {
    video: VideoProxy;
  }
}
/**
 * The tuple becomes the callback's parameter list, so Done<[]> is called without arguments.
 */
type Done<T extends unknown[]> = (...answer: T) => void;
type Videos = Done<[videos: SFightVideoBaseInfo[]]>;
const ignore = (): void => {};

/** Requests about recorded fights. Callers handle the answers themselves. */
export class VideoProxy {
  /** The public list of a kind; 1000: what many watch. */
  getVideoPlaybackList(type: number, done: Videos): void {
    RPC_Video_Proxy.async_getVideoPlaybackList(this, done, null, type);
  }
  getPersonalVideoPlaybackList(done: Videos): void {
    RPC_Video_Proxy.async_getPersonalVideoPlaybackList(this, done, null);
  }
  getPersonalFavoriteVideoPlaybackList(done: Videos): void {
    RPC_Video_Proxy.async_getPersonalCollectList(this, done, null);
  }
  /** The player's own fights of a copy type. */
  getPersonalCopyVideoList(copyType: number, done: Videos): void {
    RPC_Video_Proxy.async_getPersonalCopyVideoList(this, done, null, copyType);
  }
  /** The player's own matches of several rounds. */
  getPersonalCopySpecialVideoList(copyType: number, done: Done<[matches: SSpecialVideoData[]]>): void {
    RPC_Video_Proxy.async_getPersonalCopySpecialVideoList(this, done, null, copyType);
  }
  getVideoData(id: number, copyType: number, done: Done<[video: SFightVideoBaseInfo, data: SVideoData]>): void {
    RPC_Video_Proxy.async_displayVideo(this, done, null, id, copyType);
  }
  getStatistic(id: number, done: Done<[statistics: Record<number, SForceStatistics>]>): void {
    RPC_Video_Proxy.async_getStatistic(this, done, null, id);
  }
  /**
   * A caller with no use for the answer leaves `done` out, and `ignore` takes it.
   */
  upvoteVideo(id: number, done: Done<[video: SFightVideoBaseInfo]> = ignore): void {
    RPC_Video_Proxy.async_upvoteVideo(this, done, null, id);
  }
  shareVideo(id: number, done: Done<[video: SFightVideoBaseInfo]> = ignore): void {
    RPC_Video_Proxy.async_shareVideo(this, done, null, id);
  }
  collectVideo(id: number, done: Done<[]> = ignore): void {
    RPC_Video_Proxy.async_collectVideo(this, done, null, id);
  }
  cancelCollectVideo(id: number, done: Done<[]> = ignore): void {
    RPC_Video_Proxy.async_cancelCollectVideo(this, done, null, id);
  }
}
