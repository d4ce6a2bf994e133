/*
 * Lists the suits of one group, generation by generation, and marks those in force. The window
 * hands the list the generations as data and the group as extData, and each row works out its own
 * counts from the cache. It draws on opening and listens to no events of its own.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { StringUtil } from '#core/values/StringUtil';
import {
  corpsOf,
  getArmyCorpsCfgBySubType,
  getArmyGroupCfgByTypeAndLevelAndSuitLevel,
  getCorpsNumByLevel,
  getGroupSuitActiveLevel,
  SUITS,
} from '#rules/army/corps';
import type { MachineSuitWindow as Fields, MachineSuitItem as ItemFields } from '#ui/fields/MachineStory';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

/** A suit of a group: its effects with three and with six corps. */
export class MachineSuitItem extends ListRenderer<number, ItemFields> {
  /**
   * The group arrives as the fourth argument, from the extData of the list; index and length only
   * hold their places.
   */
  override setData(generation: number, _index?: number, _length?: number, group = 0): void {
    super.setData(generation);
    const { view } = this;
    const { corps } = Cache.machineStory;
    const name = StringUtil.getChineseNum(generation) + Lang.get('代套装');
    // One count serves both lines: with four corps they read 4/3 and 4/6.
    const count = getCorpsNumByLevel(corps, group, generation);
    view.txt_generationName.text = name;
    const lines = [view.txt_threeCorpsSuit, view.txt_sixCorpsSuit];
    const marks = [view.c_suit3, view.c_suit6];
    for (const [i, need] of SUITS.entries()) {
      lines[i]!.text =
        `${name}(${count}/${need})：${getArmyGroupCfgByTypeAndLevelAndSuitLevel(group, generation, need)?.effect ?? ''}`;
      // Only the generation in force is marked. If generation 2 is active, the row of generation 1
      // stays unmarked although its count may be full.
      marks[i]!.selectedIndex = getGroupSuitActiveLevel(corps, group, need) === generation ? 1 : 0;
    }
  }
}

export class MachineSuitWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.MachineStory, 'MachineSuitWindow');
  }
  override updateAll(group: number): void {
    const { txt_title, list_generations: list } = this.view;
    // The title takes the name of the suit from generation 1.
    txt_title.text = (getArmyGroupCfgByTypeAndLevelAndSuitLevel(group, 1, SUITS[0])?.name ?? '') + Lang.get('套装总览');
    // Set before data, so that rows drawn on that assignment already find their group.
    list.extData = group;
    // The stages of the group's first corps stand for the generations of the suit. A group without
    // corps is looked up as 0.
    list.data = getArmyCorpsCfgBySubType(corpsOf(group)[0]?.corps ?? 0).map(({ stage }) => stage);
  }
}
