/*
 * Lets checkpoints be placed on a chapter's open map view and stored through the developers' web
 * server. Opening a chapter turns its stored places into buttons kept in one array; the order of
 * that array is the order of the checkpoints, and both the connecting line and the saved list are
 * read from it. The flag button decides what a click on the map means: adding a point, or moving
 * the selected one. The constructor hides parts of the host view and widens the stage, so dispose
 * has to follow when editing ends.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { checkpointEntries } from '#core/tables/c_checkpoint';
import { checkpointStoryTable } from '#core/tables/t_checkpoint_story';
import type { GComponent } from '#engine/interface/GComponent';
import { GGraph } from '#engine/interface/GGraph';
import type { GObject } from '#engine/interface/GObject';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import type { ChapterEditor, ChapterScroll } from '#ui/fields/Map';
import { FuiUtil } from '#ui/packages/FuiUtil';
import type { GButton } from '#ui/parts/GButton';
import { ViewManager } from '#ui/ViewManager';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { HttpUtil } from './HttpUtil';

interface Place {
  x: number;
  y: number;
}
const USUAL_WIDTH = 720;
const WIDTH = 2048;
const EDGE = 20;
const LINE = { width: 4, color: 0xffffff };
const MILESTONE = 5;
/** Half the size of a checkpoint's button: places are those of its top left corner. */
const HALF = 26;

/** Makes the map wide enough to show a whole chapter, or resets its width. */
function widen(width: number): void {
  stage.width = width;
  dispatchEvent(new Event('resize'));
}

/** Adds, moves and saves the checkpoints of a chapter on its map. */
export class MapChapterEditor {
  private objs: GButton[] = [];
  /**
   * Undefined when no point is chosen; a move then only redraws the line.
   */
  private selectObj?: GButton;
  private area = 0;
  /**
   * Stays 0 while no chapter is loaded, which blocks both saving and adding by click.
   */
  private chapter = 0;
  /**
   * How many checkpoints the chapter may have according to the table; add refuses more.
   */
  private checkpoint = 0;
  /**
   * Counts the calls of open, so that an answer to an earlier call can be recognised as outdated.
   */
  private asked = 0;
  private readonly map: GComponent & ChapterScroll['map'];
  private readonly panel: GComponent & ChapterEditor;
  /**
   * Besides drawing the line, it is the reference for turning stage coordinates into places on the
   * map, so it has to stay at the map's origin like the points' parent.
   */
  private readonly lines = new GGraph();
  /** Parts of the map that are hidden during editing. */
  private readonly hidden: GObject[];

  constructor(private readonly view: BaseGUIView<ChapterScroll>) {
    this.map = view.view.map;
    // Only children that are visible now are remembered, so dispose does not reveal those that
    // were hidden before editing.
    this.hidden = this.map.children.filter((child) => child !== this.map.loader_chapter && child.visible);
    for (const child of this.hidden) child.visible = false;
    this.header.visible = false;
    widen(WIDTH);
    // The drawing lies on top of the map and must not catch the presses meant for it.
    this.lines.touchable = false;
    this.map.addChild(this.lines);
    this.map.on('click', this, this.onMap);
    this.map.on('down', this, this.onDown);
    this.panel = view.view.addChild(FuiUtil.createComponent<ChapterEditor>(PackNameEnum.Map, 'ChapterEditor')!);
    // Reads the stage width, so it has to come after widen to land in the corner of the widened
    // stage.
    this.panel.setXY(stage.width - this.panel.width - EDGE, stage.height - this.panel.height - EDGE);
    const { saveBtn, sureBtn, flagBtn, clearBtn, input, inputArea } = this.panel;
    sureBtn.onClick(this, () => this.open(Number(inputArea.text), Number(input.text)));
    saveBtn.onClick(this, this.save);
    clearBtn.onClick(this, this.clear);
    flagBtn.on('click', this, this.showMode);
    const { area, chapter } = Cache.handup.tcheckpoint ?? { area: 1, chapter: 1 };
    inputArea.text = String(area);
    input.text = String(chapter);
    this.panel.letfCheckpoint.text = '';
  }
  dispose(): void {
    this.clear();
    this.map.off('click', this, this.onMap);
    this.map.off('down', this, this.onDown);
    // A drag may still be going on; its listeners sit on the stage and would outlive the map.
    this.letGo();
    this.lines.dispose();
    this.panel.dispose();
    this.header.visible = true;
    widen(USUAL_WIDTH);
    // a map that closes has already removed its own checkpoints
    for (const child of this.hidden) if (!child.isDisposed) child.visible = true;
    if (this.view.isShow) this.view.updateAll();
  }

  /** The map's header, which is hidden because it would cover checkpoints. */
  private get header(): GObject {
    return ViewManager.getView(PanelType.MapChapterView) as BaseGUIView;
  }

  // ---- a chapter

  private async open(area: number, chapter: number): Promise<void> {
    this.clear();
    // nothing can be saved until the chapter's checkpoints are there: an empty list would overwrite them
    this.chapter = 0;
    // If a second chapter is asked for while the first is loading, the first call holds 1 while
    // the counter is at 2, so its answer is dropped below. The number also rises for a chapter
    // that does not exist, which cancels a load still under way.
    const asked = ++this.asked;
    console.log('区域', area, '章节', chapter);
    // Area 1 and chapter 3 give the key 2_1_3.
    const checkpoint = checkpointEntries.get(`2_${area}_${chapter}`);
    if (!checkpoint) {
      notices.roll(Lang.get('不存在这个区域和章节'));
      return;
    }
    const answer = await HttpUtil.send<Place[]>('getChapter', { area, chapter });
    if (!answer || this.panel.isDisposed || this.asked !== asked) return;
    const { errno, data } = answer;
    if (errno) {
      notices.roll(Lang.get('读取失败'));
      return;
    }
    // Has to precede the loop: add compares with the new limit. From here on the chapter is no
    // longer 0 and can be saved.
    Object.assign(this, { area, chapter, checkpoint });
    // Stored places are top left corners while buttons are placed by their middle: a stored 100,
    // 40 becomes 126, 66, and save subtracts the same 26 again.
    for (const { x, y } of data ?? []) this.add({ x: x + HALF, y: y + HALF });
    this.showLeft();
    const story = checkpointStoryTable.where({ area, chapter })[0];
    if (story) this.map.loader_chapter.url = URLManager.getImgUrl(`${story.picture}.jpg`, PackNameEnum.Map);
  }
  private async save(): Promise<void> {
    const { area, chapter } = this;
    if (!chapter) {
      notices.roll(Lang.get('请先输入章节'));
      return;
    }
    // Fractions left by dragging are rounded up: a middle at 126.5 gives 100.5 and is stored as
    // 101. Whole numbers survive loading and saving unchanged.
    const data = this.objs.map(({ x, y }) => ({ x: Math.ceil(x - HALF), y: Math.ceil(y - HALF) }));
    console.log('保存', data);
    const answer = await HttpUtil.send('saveChapter', { area, chapter, data });
    if (answer) notices.roll(Lang.get(answer.errno ? '保存失败' : '保存成功'));
  }
  private showLeft(): void {
    this.panel.letfCheckpoint.text = Lang.get('剩余关卡：') + (this.checkpoint - this.objs.length);
  }

  // ---- its points

  private get isAdding(): boolean {
    return this.panel.flagBtn.selected;
  }
  private showMode(): void {
    // Switching the mode drops the selection, so no point stays marked for moving while points are
    // being added.
    this.select();
    for (const point of this.objs) point.mode = this.isAdding ? 'common' : 'check';
  }
  private select(point?: GButton): void {
    this.selectObj = point;
    for (const each of this.objs) each.selected = each === point;
  }
  private clear(): void {
    this.selectObj = undefined;
    // splice empties the array and returns the old points, so the draw that follows finds none and
    // just wipes the line.
    for (const point of this.objs.splice(0)) point.dispose();
    this.draw();
  }
  /** Adds a checkpoint with its middle at this place. */
  private add({ x, y }: Place): void {
    // The limit holds for loaded places as well as for clicks.
    if (this.objs.length >= this.checkpoint) {
      notices.roll(Lang.get('关卡已经添加完'));
      return;
    }
    // With 4 points present the next is the fifth, and 5 % 5 is 0, so it becomes a flag that shows
    // its number.
    const isFlag = (this.objs.length + 1) % MILESTONE === 0;
    const point = FuiUtil.createObject(
      isFlag ? PackNameEnum.Map : PackNameEnum.Common,
      isFlag ? 'checkpointFlag' : 'MapBtn',
    ) as GButton | null;
    if (!point) return;
    point.name = `point_${this.objs.length + 1}`;
    // Used as the anchor, the pivot makes x and y mean the middle of the button; draw, move and
    // save all count on that.
    point.setPivot(0.5, 0.5, true);
    point.setXY(x, y);
    point.mode = this.isAdding ? 'common' : 'check';
    if (isFlag) point.title = String(this.objs.length + 1);
    point.on('click', this, (event: PointerEvent2D) => {
      // Keeps the click from reaching onMap, which would add another point on top of this one or
      // move the selected point here.
      event.stopped = true;
      if (!this.isAdding) this.select(point.selected ? point : undefined);
    });
    this.map.addChild(point);
    this.objs.push(point);
    this.draw();
  }
  private onMap(event: PointerEvent2D): void {
    if (!this.isAdding) this.move(event);
    else if (!this.chapter) notices.roll(Lang.get('请先输入章节'));
    else {
      this.add(this.lines.globalToLocal(event.stageX, event.stageY));
      this.showLeft();
    }
  }
  /** The chosen checkpoint follows the pointer until it is let go. */
  private onDown(): void {
    if (this.isAdding || !this.selectObj) return;
    // Listening on the stage instead of the map lets the drag go on, and end, when the pointer
    // leaves the map.
    stage.on('move', this, this.move);
    stage.once('up', this, this.letGo);
  }
  private letGo(): void {
    stage.off('move', this, this.move);
    // Needed when dispose calls this before the pointer is released, as the single-use listener is
    // then still waiting.
    stage.off('up', this, this.letGo);
  }
  private move({ stageX, stageY }: PointerEvent2D): void {
    const { x, y } = this.lines.globalToLocal(stageX, stageY);
    this.selectObj?.setXY(x, y);
    this.draw();
  }
  private draw(): void {
    const { graphics } = this.lines;
    graphics.clear();
    // Index 0 starts the path and later points extend it, so the line follows the checkpoint
    // order.
    this.objs.forEach(({ x, y }, i) => (i ? graphics.lineTo(x, y) : graphics.moveTo(x, y)));
    if (this.objs.length > 1) graphics.stroke(LINE);
  }
}
