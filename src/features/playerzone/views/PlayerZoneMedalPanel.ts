/*
 * Shows the medals by group, with the level and progress of the collection. The panel's updateAll
 * builds the groups, each group item passes its rows to an inner list, and each medal there draws
 * itself and opens its tooltip on a click. The small exported functions read the medal numbers
 * from the cache, so that other screens can show the same values. PlayerZoneDressUpWindow calls
 * updateAll when the medal tab opens and when dress data changes.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { type DressShowRow, dressShowTable } from '#core/tables/t_dress_show';
import { type MedalRow, medalTable } from '#core/tables/t_medal';
import { ToolTipTypeEnum } from '#rules/items/ItemUtil';
import { DressType } from '#rules/player/DressType';
import { MoneyId } from '#rules/player/MoneyId';
import type {
  PlayerZoneMedalPanel as Fields,
  PlayerZoneMedalItem as ItemFields,
  PlayerZoneMedalTypeItem as TypeFields,
} from '#ui/fields/PlayerZone';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ToolTipManager } from '#widgets/tooltips/ToolTipManager';
import { PlayerZoneDressItem } from './dressItems';

export const medalExp = (): number => Cache.role.money.getMoney(MoneyId.medalExp);
/** Whoever has no medal yet is shown at level 1. */
export const shownLevel = (): number => Cache.playerZone.medalLevel || 1;
/**
 * Counts the medals that the player has activated, not the ones being worn.
 */
export const medalCount = (): number => Cache.playerZone.getActivedDressShows(DressType.Medal).length;
/**
 * The icon of the row is the file name: icon 3 gives 3.png in the medal_level folder.
 */
export const levelPicture = ({ icon }: MedalRow): string => URLManager.getDressIconUrl('medal_level', `${icon}.png`);

/** A medal with its name, or an empty place. */
export class PlayerZoneMedalItem extends PlayerZoneDressItem<ItemFields> {
  private hasToolTip = true;

  override initOptUI(): void {
    this.on('click', this, () => {
      const data = this.getData();
      // An empty place has no row, so a click on it does nothing.
      if (!data) return;
      // Comes before refresh, so that the item is drawn with the medal already seen.
      Cache.playerZone.see(data);
      this.refresh();
      if (this.hasToolTip) ToolTipManager.show({ type: ToolTipTypeEnum.Medal, data });
    });
  }
  override setData(row: DressShowRow, _index?: number, _length?: number, look?: { isEnableToolTip: boolean }): void {
    super.setData(row);
    this.title = row?.name ?? '';
    // Set again for each row, so an item used anew doesn't keep an earlier setting. Without `look`
    // the tooltip is on.
    this.hasToolTip = look?.isEnableToolTip ?? true;
    // An empty place counts as open, like a medal that is owned. Only a medal that is missing gets
    // page 0, and only its picture is grayed.
    this.view.c_open.selectedIndex = !row || this.isActived ? 1 : 0;
    this.view.loader_dress.grayed = !!row && !this.isActived;
  }
}
interface Group {
  name: string;
  rows: DressShowRow[];
}
export class PlayerZoneMedalTypeItem extends ListRenderer<Group, TypeFields> {
  override setData(group: Group): void {
    super.setData(group);
    this.view.txt_groupName.text = group.name;
    this.view.list_groupMedals.data = group.rows;
  }
}

/** The player's medals, and the level of the collection. */
export class PlayerZoneMedalPanel extends BaseComponent<Fields> {
  override initOptUI(): void {
    // Returns a handler for the panel, so nothing opens while the buttons are being wired.
    const open = (panel: PanelType) => (): void => ViewManager.showView(ModuleType.PlayerZone, panel);
    this.view.list_medalGroups.animateType = ListAnimation.ScaleIn;
    this.view.btn_medalLevel.onClick(this, open(PanelType.PlayerZoneMedalDetailWindow));
    this.view.btn_share.onClick(this, open(PanelType.PlayerZoneMedalShareView));
    this.view.btn_wear.onClick(this, open(PanelType.PlayerZoneMedalDressWindow));
  }
  updateAll(): void {
    const { view } = this;
    const rows = dressShowTable.where({ type: DressType.Medal }).filter(({ hidden }) => hidden !== 1);
    // A Set keeps the order of first appearance: rows of groups A, B, A give the names A, B, and
    // the later A row joins the first group.
    const names = [...new Set(rows.map(({ group }) => group))];
    view.list_medalGroups.data = names.map(
      (name): Group => ({ name, rows: rows.filter(({ group }) => group === name) }),
    );
    view.txt_activeMedals.text = String(medalCount());
    const level = shownLevel();
    const row = medalTable.get(level);
    if (!row) return;
    const exp = medalExp();
    // The goal is the exp of the next level. The last level has no next row, so its own exp is
    // used instead.
    const goal = (medalTable.get(level + 1) ?? row).exp;
    view.btn_medalLevel.icon = levelPicture(row);
    view.btn_medalLevel.title = row.name;
    view.btn_medalLevel.txt_exp.text = String(exp);
    view.bar_exp.max = goal;
    // Capped for the bar only, while the text on the button shows the full exp.
    view.bar_exp.value = Math.min(exp, goal);
    // Rounded down, so 100% appears only once the goal is reached: 250 of 400 gives 62%, and 500
    // of 400 is held at 100%.
    view.txt_percentage.text = `${Math.min(100, Math.floor((exp * 100) / goal))}%`;
  }
}
