/*
 * Draws a recorded fight as a list row and handles its replay, like, collection and sharing. Rows
 * are reused while the list scrolls, so each request remembers the fight it was made for, and its
 * answer redraws the row only if that fight is still there. The place given by the list decides
 * the title, the red dot and the way back. New counts are written into the fight's own record,
 * from which the row is drawn.
 */
import type { VideoRecordInfo } from '#battle/replays/VideoRecordInfo';
import { type WayBack, watch } from '#battle/replays/watch';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import type { SFightVideoBaseInfo } from '#protocol/video';
import { ChatUtils } from '#rules/chat/ChatUtils';
import { CopyType } from '#rules/copies/CopyType';
import { roundNames } from '#rules/cups/roundNames';
import type { VideoRecordItem as Fields } from '#ui/fields/Video';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { showStatistics } from './showStatistics';

/** Lists besides the public ones, which are known by their numbers. */
export enum VideoList {
  Collected = -2,
  Own = -1,
  Cup = 11,
  Popular = 1000,
}
/** The list that holds the row; after the replay it is opened again. */
export interface VideoPlace {
  /**
   * Module, panel and opening arguments in that order; the panel may be null.
   */
  goto: WayBack;
  videoType?: number;
}
/** Height of a row, and of the robots' skills in it. */
const HEIGHT = 370;
/**
 * Taken off the row when neither side has a robot skill: 370 - 66 = 304.
 */
const ROBOTS = 66;
const BADGE = { x: 35, y: -10 };
const QUALIFYING = '选拔赛';

/** Only holds its place in a list. */
export class VideoExtraRecordItem extends ListRenderer {}

/** A recorded fight: both sides, its likes, and buttons to replay, collect and share it. */
export class VideoRecordItem extends ListRenderer<VideoRecordInfo, Fields> {
  /**
   * Stands until a list passes its place; setData then replaces it.
   */
  private from: VideoPlace = { goto: [] };
  private get video(): VideoRecordInfo {
    return this.getData()!;
  }

  override initOptUI(): void {
    const { view } = this;
    view.grid2.c_dir.selectedIndex = 1;
    // A negative channel means none was chosen, so nothing is sent.
    view.chatSharePanel.selectedHandler = (channel) => channel >= 0 && this.share(channel);
    view.btn_share.onClick(this, () => view.chatSharePanel.show());
    view.btn_data.onClick(this, () => showStatistics(this.video.id));
    view.btn_favorite.onClick(this, this.collect);
    view.btn_unFavorite.onClick(this, this.cancelCollect);
    view.btn_like.onClick(this, this.like);
    view.btn_video.onClick(this, this.watch);
  }
  override setData(video: VideoRecordInfo | undefined, _index?: number, _length?: number, place?: unknown): void {
    // the list was scrolled on: nobody has asked to share this fight
    if (video !== this.getData()) this.view.chatSharePanel.hide();
    // Comes after the comparison above, which needs the fight the row held until now.
    super.setData(video);
    // A redraw from update passes no place, so the one known from the list is kept.
    if (place) this.from = place as VideoPlace;
    if (!video) return;
    const { view } = this;
    const { baseInfo, copyType, isMyRecord, id } = video;
    view.txt_play.text = String(baseInfo.playTimes);
    view.txt_share.text = String(baseInfo.transmit);
    view.txt_like.text = String(baseInfo.thumbUp);
    view.txt_date.text = DateUtil.format('yyyy-MM-dd HH:mm', baseInfo.time);
    view.txt_type.text = this.typeName;
    view.c_win.selectedIndex = baseInfo.victor === 1 ? 0 : 1;
    view.c_rank.selectedIndex = copyType === CopyType.Arena ? 1 : 0;
    // The player's own records can't be liked, so they are shown as not liked and the button is
    // disabled.
    view.c_like.selectedIndex = !isMyRecord && Cache.video.isLiked(id) ? 1 : 0;
    view.btn_like.enabled = !isMyRecord;
    view.c_favorite.selectedIndex = Cache.video.isFavorited(id) ? 1 : 0;
    this.showSides();
    // Has to follow the lines above, as it reads the state of the like button they have just set.
    this.showBadge();
  }
  private showSides(): void {
    const { view, video } = this;
    const sides = [
      [view.txt_name1, view.txt_level1, view.txt_fight1, view.txt_rank1, view.txt_skill1, view.list_skill1, view.grid1],
      [view.txt_name2, view.txt_level2, view.txt_fight2, view.txt_rank2, view.txt_skill2, view.list_skill2, view.grid2],
    ] as const;
    // One filled slot on either side is enough, and then both skill lists are shown, so the two
    // halves keep the same layout.
    const hasRobots = Object.values(video.forceRobotSkills).some((slots) => slots.some(Boolean));
    this.height = hasRobots ? HEIGHT : HEIGHT - ROBOTS;
    for (const [i, [name, level, power, rank, robot, skills, grid]] of sides.entries()) {
      const force = i + 1;
      const player = video.forcePlayers[force];
      const { mahcineLevel, mahcineStage, value } = video.baseInfo;
      name.text = player?.name ?? '';
      level.text = `${player?.level ?? 0}${Lang.get('级')}`;
      power.text = String(Math.floor(player?.combat ?? 0));
      rank.text = String(value[force] ?? 0);
      // A missing level or a level of 0 is shown as level 0 without a stage.
      robot.text = mahcineLevel[force]
        ? Lang.get('机器人：{0}级({1}阶)', mahcineLevel[force], mahcineStage[force] ?? 0)
        : Lang.get('机器人：{0}级', 0);
      skills.data = video.forceRobotSkills[force];
      skills.visible = hasRobots;
      grid.roles = video.forceRoles[force];
    }
  }
  private get typeName(): string {
    const { copyName, copyType, round } = this.video;
    // The round is named in the cup's list alone; the same fight under another tab shows just its
    // copy name.
    if (this.from.videoType !== VideoList.Cup) return copyName;
    const name = roundNames[copyType]?.[round] ?? QUALIFYING;
    // Rounds without a name, and those whose name contains the word for qualifying, are all
    // shortened to that one word.
    return `${copyName}-${name.includes(QUALIFYING) ? QUALIFYING : name}`;
  }
  private showBadge(): void {
    const { btn_like, c_like } = this.view;
    const isPopular = this.from.videoType === VideoList.Popular;
    // The dot needs the popular list, an enabled button, a fight not yet liked and a like left for
    // today.
    const invites = isPopular && btn_like.enabled && !c_like.selectedIndex && Cache.video.isCanLike;
    RedTipUtil.setCompRedTip(btn_like, invites, BADGE);
  }
  /** Stores the new counts in the list, and draws them if the row still shows the same fight. */
  private update(video: VideoRecordInfo, news: SFightVideoBaseInfo): void {
    // Written into the existing object, so the counts are still there when the fight is scrolled
    // back into view.
    Object.assign(video.baseInfo, news);
    if (this.video === video) this.setData(video);
  }

  private watch(): void {
    const { id, copyType } = this.video;
    const { goto } = this.from;
    // VideoModule gives null as its panel, so nothing is hidden here for its rows.
    const [module, panel] = goto;
    // a window closes at once, the browser below it when the field is there
    if (module && panel) ViewManager.hideView(module, panel);
    watch(id, copyType, goto);
  }
  private like(): void {
    if (!Cache.video.isCanLike) {
      notices.roll(Lang.get('今日点赞次数已用完'));
      return;
    }
    // Fixed before the request, because the row may hold another fight when the answer comes.
    const { video } = this;
    GameProxy.video.upvoteVideo(video.id, (news) => {
      notices.roll(Lang.get('点赞成功'));
      this.update(video, news);
      // after today's last like no row invites any more
      if (this.from.videoType === VideoList.Popular && !Cache.video.isCanLike)
        Dispatcher.event(LocalEventName.VideoListRefresh);
    });
  }
  private collect(): void {
    if (!Cache.video.isCanFavorite) {
      notices.roll(Lang.get('您的个人收藏已满'));
      return;
    }
    const { video } = this;
    GameProxy.video.collectVideo(video.id, () => {
      // The notice appears in any case; the star changes only on a row that still shows the
      // collected fight.
      if (this.video === video) this.view.c_favorite.selectedIndex = 1;
      notices.roll(Lang.get('收藏成功'));
    });
  }
  private cancelCollect(): void {
    const { video } = this;
    GameProxy.video.cancelCollectVideo(video.id, () => {
      if (this.video === video) this.view.c_favorite.selectedIndex = 0;
      notices.roll(Lang.get('取消收藏成功'));
      // In the list of favourites the fight no longer belongs there, so that window is told to
      // refresh. Other lists keep the row.
      if (this.from.videoType === VideoList.Collected) Dispatcher.event(LocalEventName.VideoMyFavoriteUpdate);
    });
  }
  private share(channel: number): void {
    const { video } = this;
    const { id, copyType, copyName, forcePlayers } = video;
    // A missing name leaves its place empty, so the commas stay: copy, nothing and B give copy,,B.
    const str = [copyName, forcePlayers[1]?.name, forcePlayers[2]?.name].join(',');
    // The value joins id and copyType, the two things needed to find the replay: id 12 of type 3
    // gives 12,3.
    const entry = { str, type: 'VIDEO', value: `${id},${copyType}` };
    // If the message isn't sent, the share is not reported to the server and the count stays.
    if (!ChatUtils.sendMsg(channel, str, JSON.stringify([entry]))) return;
    GameProxy.video.shareVideo(id, (news) => {
      notices.roll(Lang.get('分享成功，可前往聊天界面查看'));
      this.update(video, news);
    });
  }
}
