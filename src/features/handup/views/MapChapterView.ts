/*
 * Draws the current chapter as a scrolling map with its path, its bosses and the party's marker,
 * and lays a frame with the chapter's name and buttons over it. The two are separate modules tied
 * together: updating the map shows the frame, and hiding the frame hides the map, so the back
 * button has to close only the frame. Both take the present checkpoint from Cache.handup and leave
 * the chapter undrawn while there is none.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { checkpointTable } from '#core/tables/t_checkpoint';
import { checkpointStoryTable } from '#core/tables/t_checkpoint_story';
import { GameProxy } from '#net/GameProxy';
import { bossOf, getChapterPath } from '#rules/campaign/CheckpointConfig';
import { ownLook } from '#rules/player/ownLook';
import type { checkpointFlag, ChapterView as HeaderFields, ChapterScroll as MapFields } from '#ui/fields/Map';
import { FuiUtil } from '#ui/packages/FuiUtil';
import type { GButton } from '#ui/parts/GButton';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { lookOf } from '#widgets/cells/lookOf';
import { ChapterWay, isMilestone } from './ChapterWay';

const LINE = 4;

/** The path of a chapter with the face of each boss; a press on one opens its details. */
class BossWay extends ChapterWay {
  /**
   * Makes the button for one stop of the path: a flag with the boss's picture for a milestone,
   * otherwise whatever ChapterWay makes. The result is null if the flag cannot be created. It
   * needs tcheckpoint to be set, which holds because updateAll returns before drawing without it.
   */
  protected override makeStop(checkpoint: number): GButton | null {
    const { area, chapter } = Cache.handup.tcheckpoint!;
    // The milestone test runs first, so the table is searched only for stops that may carry a
    // flag; a failed test and a missing row both lead to the plain stop.
    const row = isMilestone(checkpoint) && checkpointTable.where({ area, chapter, checkpoint })[0];
    if (!row) return super.makeStop(checkpoint);
    const flag = FuiUtil.createObject(PackNameEnum.Map, 'checkpointFlag') as (GButton & checkpointFlag) | null;
    if (!flag) return null;
    flag.title = `${chapter}-${checkpoint}`;
    flag.loader_boss.url = lookOf(bossOf(row.copyMonsterId)).icon;
    flag.onClick(this, () => ViewManager.showView(ModuleType.Handup, PanelType.MapChapterInfoView, { row }));
    return flag;
  }
}

/** The map of the chapter: passed checkpoints and the bosses ahead. */
export class MapChapterScroll extends BaseModule<MapFields> {
  private way!: ChapterWay;

  constructor() {
    super(null, PackNameEnum.Map, 'ChapterScroll');
  }
  override initOptUI(): void {
    const { map } = this.view;
    this.way = new BossWay(map, map.way, LINE);
  }
  override updateAll(): void {
    // Comes before the check of tcheckpoint, so the frame and its back button appear even when
    // there is no chapter to draw.
    ViewManager.showView(ModuleType.Handup, PanelType.MapChapterView);
    const { map, txt_percent } = this.view;
    const { tcheckpoint } = Cache.handup;
    if (!tcheckpoint) return;
    const { area, chapter, checkpoint } = tcheckpoint;
    const story = checkpointStoryTable.where({ area, chapter })[0];
    if (story) map.loader_chapter.url = URLManager.getImgUrl(`${story.picture}.jpg`, PackNameEnum.Map);
    const path = getChapterPath(tcheckpoint);
    // Checkpoints count from 1 and the path from 0: at checkpoint 5 draw gets 4, and the party
    // stands at path[4].
    this.way.draw(path, checkpoint - 1);
    this.showParty(path[checkpoint - 1]);
    GameProxy.handup.getRank((percent) => {
      const share = `<font color='#33FF00'>${percent}%</font>`;
      txt_percent.text = `${Lang.get('已超过')}${share}${Lang.get('的玩家进度')}`;
    });
  }
  /**
   * Puts the marker with the leader's face at the given place and scrolls there. If the path has
   * no point for the checkpoint, the marker is hidden and the map stays where it is.
   */
  private showParty(place?: { x: number; y: number }): void {
    const { map } = this.view;
    const { heroMarker } = map;
    heroMarker.visible = !!place;
    if (!place) return;
    const [leader] = Cache.formation.getRoles(2);
    heroMarker.face.heroId = leader?.heroId ?? 0;
    heroMarker.setXY(place.x, place.y - heroMarker.height);
    // the view's size was only just set
    map.scrollPane?.measure();
    // Brings the place to the middle of the view: with a place at x 900 and a map 640 wide, the
    // scroll position is 580.
    map.scrollPane?.setPos(place.x - map.width / 2, 0);
  }
  override onHide(): void {
    this.way.clear();
    super.onHide();
  }
}

/** The frame over the map: the chapter's name and the buttons. */
export class MapChapterView extends BaseModule<HeaderFields> {
  constructor() {
    super(null, PackNameEnum.Map, 'ChapterView');
  }
  override initOptUI(): void {
    const { btn_back, btn_worldMap, btn_campaignRanking } = this.view;
    btn_back.onClick(this, () => ViewManager.hideView(ModuleType.Handup, PanelType.MapChapterView));
    btn_worldMap.onClick(this, () => ViewManager.showView(ModuleType.Handup, PanelType.WorldMap));
    btn_campaignRanking.onClick(this, () => ViewManager.showView(ModuleType.Rank, PanelType.CheckPointView));
  }
  override updateAll(): void {
    const { view } = this;
    const { tcheckpoint } = Cache.handup;
    view.playerAvatar.look = ownLook();
    view.txt_playerName.text = Cache.role.playerInfo?.name ?? '';
    if (!tcheckpoint) return;
    const { area, chapter, checkpoint } = tcheckpoint;
    view.txt_chapter.text = Lang.get('第{0}章', chapter);
    view.loader_areaName.url = URLManager.getImgUrl(`areaName_${area}.png`, PackNameEnum.Map);
    // A chapter whose path has no points gets no checkpoint label.
    view.txt_chapterCheckpoint.text = getChapterPath(tcheckpoint).length ? `${chapter}-${checkpoint}` : '';
  }
  override onHide(): void {
    super.onHide();
    ViewManager.hideView(ModuleType.Handup, PanelType.MapChapterScroll);
  }
}
