/*
 * Builds the robot book and the page that explains robots. The book makes a tab per star from the
 * highest itemLevel in robotRows, and a press on a tab runs showStar, which compares the rows of
 * that star with the collection in Cache.robot. Its result goes to the list of robots, where null
 * stands for an empty frame, and to the progress text.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { ArrayUtil } from '#core/values/ArrayUtil';
import { ItemData } from '#rules/items/ItemData';
import { robotRows } from '#rules/robots/robotRules';
import type {
  RobotTuJianWindow as Fields,
  RobotTuJianItem as ItemFields,
  RobotJianJieWindow as StoryFields,
  RobotTuJianTabItem as TabFields,
} from '#ui/fields/Robot';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { ofNeeded } from './cells';

export class RobotTuJianTabItem extends ListRenderer<number, TabFields> {
  override initOptUI(): void {
    this.view.loader_imgStar.url = URLManager.getImgUrl('img_star.png', PackNameEnum.Robot);
  }
  override setData(star: number): void {
    super.setData(star);
    this.view.txt_star.text = Lang.get('{0}星', star);
  }
}
/** A robot; an empty frame if the player never had it. */
export class RobotTuJianItem extends ListRenderer<ItemData | null, ItemFields> {
  /**
   * Null is a normal value here: it hides the picture and also clears its item, so a reused row
   * keeps nothing of the robot it showed before.
   */
  override setData(robot: ItemData | null): void {
    super.setData(robot);
    this.view.baseItem.visible = !!robot;
    this.view.baseItem.itemData = robot;
  }
}

/** The book of all robots, by their stars. */
export class RobotTuJianWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Robot, 'RobotTuJianWindow');
  }
  override initOptUI(): void {
    const { list_tab } = this.view;
    list_tab.on('clickItem', this, () => this.showStar(list_tab.selectedData as number));
  }
  override updateAll(): void {
    const { list_tab } = this.view;
    const most = Math.max(...robotRows().map(({ itemLevel }) => itemLevel));
    list_tab.data = ArrayUtil.getNumberList(1, most);
    list_tab.selectedIndex = 0;
  }
  private showStar(star: number): void {
    const rows = robotRows().filter(({ itemLevel }) => itemLevel === star);
    // Collected robots move to the front, because own is shorter than rows and both are read by
    // the same index below. With 5 rows of which the 2nd and 4th are collected, the list gets
    // those two robots, then three nulls, and the progress reads 2/5.
    const own = rows.filter(({ effect }) => Cache.robot.isHasCollect(star, effect));
    this.view.list_starRobots.data = rows.map((_, i) => (own[i] ? new ItemData(own[i].id) : null));
    this.view.txt_collectionProgress.text = Lang.get('收集进度：') + ofNeeded(own.length, rows.length);
  }
}

/** Explains how robots work. */
export class RobotJianJieWindow extends BaseWindow<StoryFields> {
  constructor() {
    super(PackNameEnum.Robot, 'RobotJianJieWindow');
  }
  override initOptUI(): void {
    this.loadBg('robotViewBg.png', 'jianjieBg', PackNameEnum.Robot);
  }
}
