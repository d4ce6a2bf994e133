/*
 * Shows the groups of corps as cards and, after a press on one, the list of its corps. Both states
 * share one screen: open switches between them, and the field group remembers which is shown.
 * Stages and red dots are read from the cache whenever the screen or a row is drawn, so the two
 * net events only have to call refresh. A press on a row leads on to the detail view.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { ArmyCorpsRow } from '#core/tables/t_army_corps';
import { NetEventName } from '#net/NetEventName';
import { corpsOf, GROUPS, getCorpsCfgByType } from '#rules/army/corps';
import type { MachineTypeItem as Fields, MachineStoryModule as ModuleFields } from '#ui/fields/MachineStory';
import type { GButton } from '#ui/parts/GButton';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/** Red dots on the broad cards. */
const LARGE = { x: 1.5, y: 1.5 };

/** A corps with its next stage. */
export class MachineTypeItem extends ListRenderer<ArmyCorpsRow, Fields> {
  /**
   * The list hands over a row that only tells which corps is meant; what is shown depends on the
   * stage in the cache.
   */
  override setData(first: ArmyCorpsRow): void {
    super.setData(first);
    const { group, corps } = first;
    const { next, now } = getCorpsCfgByType(Cache.machineStory.corps, group, corps);
    // Without a next stage the corps is at its last one, so `now` has to exist.
    const row = next ?? now!;
    const { txt_name, txt_desc, loader_loader, c_lock } = this.view;
    txt_name.text = row.name;
    // The description belongs to the coming stage and is left empty at the last one.
    txt_desc.text = next ? row.desc : '';
    loader_loader.url = URLManager.getImgUrl(`machineImgs/${row.picture}.png`, PackNameEnum.MachineStory);
    c_lock.selectedIndex = now ? 0 : 1;
    RedTipUtil.setCompRedTip(this, Cache.machineStory.isCorpsHaveRed(group, corps), undefined, LARGE);
  }
}

/** Five groups of corps; a press on one opens its list. */
export class MachineStoryModule extends BaseModule<ModuleFields> {
  /**
   * 0 stands for the cards; any other value is the group whose list is open.
   */
  private group = 0;

  constructor() {
    super(ModuleType.MachineStory, PackNameEnum.MachineStory, 'MachineStoryModule');
  }
  /**
   * The order matters: the index picks the picture, type1.png for the first card, and the entry of
   * GROUPS for the press and the red dot.
   */
  private get cards(): GButton[] {
    const { view } = this;
    return [view.machineType1, view.machineType2, view.machineType3, view.machineType4, view.machineType5];
  }
  override initOptUI(): void {
    const { list_groupCorps: list } = this.view;
    this.loadBg('bg.jpg', 'loader_bg', PackNameEnum.MachineStory);
    for (const [i, card] of this.cards.entries()) {
      card.icon = URLManager.getImgUrl(`type${i + 1}.png`, PackNameEnum.MachineStory);
      card.onClick(this, () => this.open(GROUPS[i]!));
    }
    // One handler on the list serves all rows; the selected row tells which corps to open.
    list.on('clickItem', this, () => {
      const { group, corps } = list.selectedData as ArmyCorpsRow;
      ViewManager.showView(ModuleType.MachineStory, PanelType.MachineDetailView, {
        groupType: group,
        corpsType: corps,
      });
    });
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.MachineStoryInfo, this, this.refresh);
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.refresh);
  }
  /**
   * Each opening starts with the cards, even if a list was open before.
   */
  override updateAll(): void {
    this.open(0);
  }
  private open(group: number): void {
    const { list_groupCorps: list, c_state } = this.view;
    this.group = group;
    // Group 0 is falsy and so selects the page with the cards.
    c_state.selectedPage = group ? 'corpsList' : 'groupButtons';
    list.data = corpsOf(group);
    // A list scrolled down for one group would otherwise keep its place for the next.
    list.scrollToView(0);
    this.refresh();
  }
  private refresh(): void {
    // The rows in list.data stay the same when a stage rises, so the list has to be told to draw
    // them again.
    this.view.list_groupCorps.redraw();
    for (const [i, card] of this.cards.entries())
      RedTipUtil.setCompRedTip(card, Cache.machineStory.isGroupHaveRed(GROUPS[i]!), undefined, LARGE);
  }
  /** Closes the list of a group first, then the screen. */
  protected override goBack(): void {
    // From an open list, going back takes two steps: first to the cards, then out of the screen.
    if (this.group) this.open(0);
    else super.goBack();
  }
}
