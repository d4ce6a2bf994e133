/*
 * Draws the world map, lets the player pick an area or read about a chapter, and plays the opening
 * of a new one. At set-up the story rows whose buttons exist in the view are kept in rows, and the
 * later steps walk only those. updateAll refreshes the chapter states, selects the party's area
 * and scrolls to it, and goes on to openChapter if it was given a place. Timers then bring the
 * marker and the details, while isOpening tells onHide to raise EnterHandUp.
 */
import { Cache } from '#core/cache/Cache';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { checkpointEntries } from '#core/tables/c_checkpoint';
import { type CheckpointStoryRow, checkpointStoryTable } from '#core/tables/t_checkpoint_story';
import type { Controller } from '#engine/interface/Controller';
import type { GObject } from '#engine/interface/GObject';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import type { Main as Fields, WorldMapChapterItem, WorldMapNameItem } from '#ui/fields/WorldMap';
import type { GButton } from '#ui/parts/GButton';
import type { GComponent } from '#ui/parts/GComponent';
import type { GLoader } from '#ui/parts/GLoader';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';

type Area = GComponent & { bg: GLoader; c: Controller };
type Chapter = GButton & WorldMapChapterItem;
export interface ChapterPlace {
  area: number;
  chapter: number;
}
/**
 * Must outlast the opening: the unlock effect starts at 700 and is given 1200, so it ends at 1900,
 * just before the marker and the details come at 2000.
 */
const TOLD_AFTER = 2000;
const UNLOCK_TIME = 700;
const HERE = 'UI_dtbq_01';
const UNLOCKED = { effect: 'UI_jiesuo', time: 1200 };

/** Whether a chapter is passed, the present one, or still closed. */
export function chapterState({ area, chapter }: ChapterPlace): 'passed' | 'current' | 'notYet' {
  const at = Cache.handup.tcheckpoint;
  if (!at) return 'notYet';
  // The weight of 100 lets the area outrank the chapter as long as chapters stay below 100. With
  // the party at area 2, chapter 5, area 3 chapter 1 gives 100 + 1 - 5 = 96 and is not yet open,
  // while area 1 chapter 8 gives -100 + 8 - 5 = -97 and is passed.
  const ahead = (area - at.area) * 100 + chapter - at.chapter;
  return ahead < 0 ? 'passed' : ahead ? 'notYet' : 'current';
}

/** All seas and their chapters. It also opens the next chapter when the party has finished the last one. */
export class WorldMapView extends BaseModule<Fields> {
  /** The chapters that are drawn on the map. */
  private rows: readonly CheckpointStoryRow[] = [];
  /**
   * The area that shows its chapters, 0 until select has run; mark compares it with the party's
   * area.
   */
  private selected = 0;
  /** A new chapter was opened: when the map closes, the party marches there. */
  private isOpening = false;

  constructor() {
    super(null, PackNameEnum.WorldMap, 'Main');
  }
  private get map(): Fields['fc_map']['fc_map'] {
    return this.view.fc_map.fc_map;
  }
  private areaOf(area: number): Area {
    return this.map.getChild<Area>(`fc_area_${area}`)!;
  }
  private nameOf(area: number): GButton & WorldMapNameItem {
    return this.map.getChild<GButton & WorldMapNameItem>(`fc_area_name_${area}`)!;
  }
  /**
   * Chapters count from 1 and their buttons from 0: chapter 3 of area 2 is fc_chapter_2 inside
   * fc_area_2.
   */
  private chapterOf({ area, chapter }: ChapterPlace): Chapter {
    return this.areaOf(area).getChild<Chapter>(`fc_chapter_${chapter - 1}`)!;
  }
  /**
   * Logs what the view lacks and rejects the row, so a missing button costs one chapter instead of
   * breaking every walk over rows. The area is tested first because chapterOf looks inside it.
   */
  private isDrawn({ area, chapter }: ChapterPlace): boolean {
    const [island, button] = [`fc_area_${area}`, `fc_chapter_${chapter - 1}`];
    if (!this.areaOf(area)) Framework.logError('WorldMap Main 找不到按钮，名字', island, '请到WorldMap.Main中添加');
    else if (!this.chapterOf({ area, chapter }))
      Framework.logError('WorldMap Main 找不到按钮，名字', button, `请到WorldMap.区域${area}中添加`);
    else return true;
    return false;
  }
  /** Where the party is. */
  private get here(): ChapterPlace | undefined {
    // Also undefined when the party's chapter has no button in the view, so callers have to check
    // it even if tcheckpoint is set.
    return this.rows.find((row) => chapterState(row) === 'current');
  }

  override initOptUI(): void {
    const picture = (name: string): string => URLManager.getImgUrl(name, PackNameEnum.WorldMap);
    this.view.fc_map.bg.url = picture('bg.jpg');
    this.map.map_1.url = picture('map_1.png');
    this.rows = checkpointStoryTable.all().filter((row) => this.isDrawn(row));
    for (const { area, chapter, areaName, name } of this.rows) {
      const button = this.chapterOf({ area, chapter });
      button.title = name;
      button.onClick(this, () => this.tell({ area, chapter }, false));
      // What follows belongs to the area as a whole, so it is done once, on the row of its first
      // chapter.
      if (chapter > 1) continue;
      this.areaOf(area).bg.url = picture(`${area}.png`);
      const sign = this.nameOf(area);
      sign.title = areaName;
      sign.bg.url = picture(`areaIcon/${area}.png`);
      sign.onClick(this, () => this.select(area));
    }
  }

  override updateAll(opened?: ChapterPlace | null): void {
    const { tcheckpoint } = Cache.handup;
    if (!tcheckpoint) return;
    for (const { area, chapter } of this.rows) {
      const button = this.chapterOf({ area, chapter });
      button.c.selectedPage = chapterState({ area, chapter });
      this.map.getChild(`${area}_1`)!.visible = area <= tcheckpoint.area;
    }
    if (this.here) {
      const most = checkpointEntries.get(`2_${tcheckpoint.area}_${tcheckpoint.chapter}`) ?? 0;
      this.chapterOf(this.here).proTxt.text = `${tcheckpoint.checkpoint}/${most}`;
      this.select(tcheckpoint.area);
      // The map glides only when a chapter is being opened; otherwise it jumps to the area.
      this.scrollTo(tcheckpoint.area, !!opened?.area);
    }
    if (opened?.area) this.openChapter(opened);
  }
  private scrollTo(area: number, isAnimated: boolean): void {
    const { fc_map } = this.view;
    const { x, width } = this.areaOf(area);
    fc_map.scrollPane?.measure();
    // Brings the middle of the area to the middle of the view: an area at x 1000 that is 400 wide,
    // in a view 600 wide, gives 1000 - 100 = 900.
    fc_map.scrollPane?.setPos(x + (width - fc_map.width) / 2, 0, isAnimated);
  }

  /** Opens a sea: only this one shows its chapters, the others just their names. */
  private select(area: number): void {
    // Has to be set before mark runs, which uses it to choose between the chapter's button and the
    // area's name.
    this.selected = area;
    for (const { area: each } of this.rows) {
      this.areaOf(each).c.selectedPage = each === area ? 'selected' : 'notSelected';
      this.nameOf(each).visible = each !== area;
    }
    this.mark();
  }
  /** Puts the party's marker at its chapter, or on the name of the sea if that is closed. */
  private mark(): void {
    const { here } = this;
    this.ui3dEffect.removeEffect3d(HERE);
    if (!here) return;
    const place: GObject = this.selected === here.area ? this.chapterOf(here) : this.nameOf(here.area);
    this.ui3dEffect.addEffect3d(HERE, place);
  }

  private openChapter(place: ChapterPlace): void {
    this.isOpening = true;
    // Runs before the event is sent, because HandupModule answers OpenNextChapter by reading
    // Cache.handup again.
    Cache.handup.openChapter();
    Dispatcher.event(LocalEventName.OpenNextChapter);
    if (!this.here) return;
    const button = this.chapterOf(place);
    // the marker follows when the chapter has opened
    this.ui3dEffect.removeEffect3d(HERE);
    // With the pivot in the middle the button grows from its centre and not from a corner.
    button.setPivot(0.5, 0.5);
    button.setScale(0, 0);
    Tween.to<GObject>(button, { scaleX: 1, scaleY: 1 }, UNLOCK_TIME, 'backOut', undefined, UNLOCK_TIME);
    // Timed to the tween's delay, so the effect begins as the button starts to grow.
    timer.once(UNLOCK_TIME, this, () => this.ui3dEffect.addEffect3d(UNLOCKED.effect, button, UNLOCKED.time));
    timer.once(TOLD_AFTER, this, () => {
      this.mark();
      this.tell(place, true);
    });
  }
  /**
   * Opens the details of a chapter, or nothing if the table has no row for it. playPlot is false
   * for a press on a button and true after an opening.
   */
  private tell({ area, chapter }: ChapterPlace, playPlot: boolean): void {
    const [cfg] = checkpointStoryTable.where({ area, chapter });
    if (cfg) ViewManager.showView(ModuleType.Handup, PanelType.WorldMapInfoView, { cfg, playPlot });
  }

  override onHide(): void {
    // Drops the effect, marker and details still pending from an opening, which would otherwise
    // turn up after the map has gone.
    timer.clearAll(this);
    super.onHide();
    if (!this.isOpening) return;
    // Reset at once, so that the next time the map is hidden without an opening no EnterHandUp is
    // raised.
    this.isOpening = false;
    // whoever has called another screen, which closes this one when it comes, stays there
    timer.callLater(this, () => {
      if (ViewManager.isShow(ModuleType.Handup)) Dispatcher.raise(LocalEventName.EnterHandUp, true);
    });
  }
}
