/*
 * Shows recorded fights, either as lists of the player's own and favorite ones or as a single row
 * opened by id and copy type. An update asks through GameProxy and fills the view in the callback,
 * so nothing new stands there until the answer comes. List rows learn where they belong from the
 * list's extra data, while the single row gets its place as an argument.
 */
import { VideoRecordInfo } from '#battle/replays/VideoRecordInfo';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SFightVideoBaseInfo } from '#protocol/video';
import type {
  VideoDetailWindow as DetailFields,
  VideoMyFavoriteWindow as FavoriteFields,
  VideoMyRecordWindow as ListFields,
} from '#ui/fields/Video';
import { BaseWindow } from '#ui/views/BaseWindow';
import { VideoList, type VideoPlace } from './VideoRecordItem';

/** The player's own lists of recorded fights. */
abstract class VideoListWindow<Fields extends ListFields> extends BaseWindow<Fields> {
  constructor(panel: PanelType, videoType: VideoList) {
    super(PackNameEnum.Video, PanelType[panel]!, ModuleType.Video);
    this.from = { goto: [ModuleType.Video, panel], videoType };
  }
  private readonly from: VideoPlace;

  /**
   * The answer replaces the whole list; an empty one shows the hint text in its stead.
   */
  protected showList(videos: readonly SFightVideoBaseInfo[]): void {
    const { list_item, txt_tip }: ListFields = this.view;
    // The place is set before the data, so that it is already there when rows are drawn.
    list_item.extData = this.from;
    list_item.setVirtualData(videos.map((each) => new VideoRecordInfo(each)));
    // An empty list has no row 0 to scroll to.
    if (videos.length) list_item.scrollToView(0);
    txt_tip.visible = !videos.length;
  }
  override onHide(): void {
    super.onHide();
    Dispatcher.event(LocalEventName.VideoListRefresh);
  }
}

export class VideoMyRecordWindow extends VideoListWindow<ListFields> {
  constructor() {
    super(PanelType.VideoMyRecordWindow, VideoList.Own);
  }
  override updateAll(): void {
    GameProxy.video.getPersonalVideoPlaybackList((videos) => this.showList(videos));
  }
}

export class VideoMyFavoriteWindow extends VideoListWindow<FavoriteFields> {
  constructor() {
    super(PanelType.VideoMyFavoriteWindow, VideoList.Collected);
  }
  /**
   * The first event loads the list again; the second rewrites only the count, without another
   * request for the list.
   */
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.VideoMyFavoriteUpdate, this, this.updateAll);
    this.addAutoNetEvent(NetEventName.VideoOptInfoUpdate, this, this.showCount);
  }
  override updateAll(): void {
    this.showCount();
    GameProxy.video.getPersonalFavoriteVideoPlaybackList((videos) => this.showList(videos));
  }
  private showCount(): void {
    this.view.txt_num.text = `${Cache.video.favoriteNum}/${Cache.video.maxFavotiteNum}`;
  }
}

/** Room for the words below the fight. */
const BELOW = 68;

/** The recorded fight of a link in the chat. */
export class VideoDetailWindow extends BaseWindow<DetailFields> {
  /**
   * The id asked for last. If fight 7 is opened and then fight 9, the answer for 7 finds 9 here
   * and is dropped.
   */
  private videoId = 0;

  constructor() {
    super(PackNameEnum.Video, 'VideoDetailWindow', ModuleType.Video);
  }
  override updateAll(data: { videoId: number; copyType: number }): void {
    this.videoId = data.videoId;
    const row = this.view.recordItem;
    // The window's data belongs to the place, because the window can't be filled without it.
    const place: VideoPlace = { goto: [ModuleType.Video, PanelType.VideoDetailWindow, data] };
    // Hidden until the answer comes, so that the previous fight doesn't stand under the new link.
    row.visible = false;
    GameProxy.video.getVideoData(data.videoId, data.copyType, (base) => {
      // by now the player may have pressed another link
      if (this.videoId !== data.videoId) return;
      row.visible = true;
      row.setData(new VideoRecordInfo(base), 0, 1, place);
      // robots make it higher
      this.view.height = row.y + row.height + BELOW;
    });
  }
}
