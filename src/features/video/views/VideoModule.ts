/*
 * Shows the public replays by tab, with a choice of ranks or cup rounds and a checkbox for fights
 * near the player's level. A selected tab resets the choices, asks the server for its list and
 * keeps the answer in infos. Every later choice filters that stored list anew without another
 * request. The rows learn from extData which list they stand in and how to come back to it after a
 * replay.
 */
import { VideoRecordInfo } from '#battle/replays/VideoRecordInfo';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CopyType } from '#rules/copies/CopyType';
import type { VideoModule as Fields } from '#ui/fields/Video';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { VideoList, type VideoPlace } from './VideoRecordItem';

type Test = (video: VideoRecordInfo) => boolean;
/**
 * The list number goes to the server and also picks the choices in FILTERS; copyType then narrows
 * the answer if the list is shared.
 */
interface Tab {
  label: string;
  list: number;
  /** The kind of battle, in a list that holds two. */
  copyType?: CopyType;
}
/**
 * The order matters: callers open the module with an index into this list, and the way back from a
 * replay stores that index.
 */
const TABS: readonly Tab[] = [
  { label: '热门录像', list: VideoList.Popular },
  { label: '竞技场', list: CopyType.Arena },
  { label: '决赛', list: VideoList.Cup },
  { label: '切磋', list: 19 },
  { label: '联盟战', list: 15 },
  { label: '跨服天梯', list: 18 },
  { label: '超凡段位', list: 20, copyType: CopyType.GradeMatch },
  { label: '周决赛', list: 20, copyType: CopyType.WeekCup },
];
/**
 * Both players must lie within the bounds, which are inclusive. A fight between ranks 5 and 30
 * fits neither 1-10 nor 11-50.
 */
const ranks =
  (first: number, last: number): Test =>
  ({ rank1, rank2 }) =>
    [rank1, rank2].every((rank) => rank >= first && rank <= last);
/**
 * With one argument it accepts exactly that round: rounds(8) takes 8 but not 9.
 */
const rounds =
  (first: number, last = first): Test =>
  ({ round }) =>
    round >= first && round <= last;
const ALL: readonly [string, Test] = ['全部', () => true];
/**
 * Keyed by list number; a list without an entry gets the single choice ALL. In the arena a rank of
 * 0 passes under the first choice alone.
 */
const FILTERS: Record<number, readonly (readonly [string, Test])[]> = {
  [CopyType.Arena]: [
    ['全部', ranks(0, 999)],
    ['1-10名', ranks(1, 10)],
    ['11-50名', ranks(11, 50)],
    ['51-100名', ranks(51, 100)],
    ['101名以后', ranks(101, 999)],
  ],
  [VideoList.Cup]: [
    ALL,
    ['决赛', rounds(10)],
    ['半决赛', rounds(9)],
    ['8强赛', rounds(8)],
    ['16强赛', rounds(7)],
    ['32强赛', rounds(6)],
    ['选拔赛', rounds(0, 5)],
  ],
};
const NEAR = 5;
/**
 * Value of the first choice in the combo box; the others use their index as text.
 */
const EVERY = '-1';

/** The recorded fights of all players, by kind. */
export class VideoModule extends BaseModule<Fields> {
  /**
   * All fights of the present tab before rank, round or level are applied. Filtering makes new
   * arrays, so a wider choice can bring fights back.
   */
  private infos: VideoRecordInfo[] = [];
  private tab = TABS[0]!;
  private comboValue = EVERY;

  constructor() {
    super(ModuleType.Video, PackNameEnum.Video, 'VideoModule');
  }
  private get filters(): readonly (readonly [string, Test])[] {
    return FILTERS[this.tab.list] ?? [ALL];
  }

  override initOptUI(): void {
    const { view } = this;
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.Common);
    view.list_type.data = TABS.map(({ label }) => ({ text: Lang.get(label) }));
    view.list_type.on('clickItem', this, () => this.clickType(view.list_type.selectedIndex));
    view.combo_type.on('changed', this, () => {
      // Picking the same choice again neither filters nor scrolls the list back to the top.
      if (view.combo_type.value === this.comboValue) return;
      this.comboValue = view.combo_type.value;
      this.showSelection();
    });
    // whatever their ranks, and the choice of these says so
    view.checkbox_near.onClick(this, () => {
      // Set before the box itself, so that a 'changed' event from it would find nothing new to do.
      this.comboValue = EVERY;
      view.combo_type.value = EVERY;
      this.showVideos(this.infos.filter(this.isNear));
    });
    view.btn_record.onClick(this, () => ViewManager.showView(ModuleType.Video, PanelType.VideoMyRecordWindow));
    view.btn_favorite.onClick(this, () => ViewManager.showView(ModuleType.Video, PanelType.VideoMyFavoriteWindow));
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.VideoOptInfoUpdate, this, this.showLikes);
    this.addAutoLocalEvent(LocalEventName.VideoListRefresh, this, () => this.view.list_item.redraw());
  }
  override updateAll(data?: { index?: number } | null): void {
    // The request isn't made here: selecting the tab leads to clickType, which loads the list.
    this.view.list_type.selectedIndex = data?.index ?? 0;
    this.showLikes();
  }
  private showLikes(): void {
    const { maxLikeNum, likeNum } = Cache.video;
    // Likes left out of the day's total: a maximum of 10 with 3 given reads 7/10.
    this.view.txt_like.text = `${maxLikeNum - likeNum}/${maxLikeNum}`;
  }

  private clickType(index: number): void {
    const { combo_type, checkbox_near, list_item } = this.view;
    const tab = TABS[index]!;
    this.tab = tab;
    this.comboValue = EVERY;
    combo_type.items = this.filters.map(([label]) => Lang.get(label));
    // Three choices get the values -1, 1 and 2, in the order of their labels.
    combo_type.values = this.filters.map((_, i) => (i ? String(i) : EVERY));
    combo_type.value = EVERY;
    checkbox_near.visible = tab.list === CopyType.Arena;
    // The null stands for no panel, and the index reopens the same tab. It is set before the
    // request, so the rows have it when the answer is drawn.
    list_item.extData = { goto: [ModuleType.Video, null, { index }], videoType: tab.list } satisfies VideoPlace;
    GameProxy.video.getVideoPlaybackList(tab.list, (videos) => {
      // the player may have opened another tab meanwhile
      if (this.tab !== tab) return;
      const infos = videos.map((each) => new VideoRecordInfo(each));
      // A tab without a copyType compares each fight with itself and so keeps all of them.
      this.infos = infos.filter(({ copyType }) => copyType === (tab.copyType ?? copyType));
      this.showSelection();
    });
  }
  /** Both sides are about as far as the player, if he has asked for that. */
  private readonly isNear: Test = ({ level1, level2 }) => {
    // A hidden checkbox counts as not ticked, so a tick left from the arena has no effect on other
    // tabs.
    const { visible, selected } = this.view.checkbox_near;
    // Both levels must be near, the limit included: at level 50, a fight of 45 against 55 passes
    // and one of 44 against 50 doesn't.
    return !visible || !selected || [level1, level2].every((level) => Math.abs(level - Cache.role.level) <= NEAR);
  };
  private showSelection(): void {
    // The filters stand in the order of the combo's labels; without a valid selection everything
    // passes.
    const [, fits] = this.filters[this.view.combo_type.selectedIndex] ?? ALL;
    this.showVideos(this.infos.filter((video) => fits(video) && this.isNear(video)));
  }
  private showVideos(shown: VideoRecordInfo[]): void {
    const { list_item, txt_tip } = this.view;
    list_item.setVirtualData(shown);
    // Scrolls to the top for a new selection, but not in an empty list, which has no row 0.
    if (shown.length) list_item.scrollToView(0);
    txt_tip.visible = !shown.length;
  }
}
