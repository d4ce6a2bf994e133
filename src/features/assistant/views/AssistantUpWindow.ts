/*
 * Shows one companion in detail and lets the player raise its level. look chooses the companion,
 * and refresh draws it from the cache and the tables. An upgrade only sends a request; the push
 * that follows runs refresh, which compares the new level with seen and opens the pop window if
 * they differ. The rows of a companion start at level 0, and that row also holds what doesn't
 * depend on the level, such as the skeleton and the profile.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { MathUitl } from '#core/values/MathUitl';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  AssistantCostItem as CostFields,
  AssistantUp as Fields,
  AssistantHeadItem as HeadFields,
  AssistantPop as PopFields,
} from '#ui/fields/Assistant';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { LayerManager } from '#ui/views/LayerManager';
import { pictureOf, rowOf } from './pictures';

export class AssistantHeadItem extends ListRenderer<number, HeadFields> {
  override setData(type: number): void {
    super.setData(type);
    this.view.c_active.selectedPage = Cache.assistant.getLvBy(type) ? 'activated' : 'notActivated';
    this.icon = pictureOf(type, 'icon');
  }
}
export class AssistantCostItem extends ListRenderer<ItemData, CostFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    if (!item) return;
    const { loader_itemIcon, txt_count } = this.view;
    loader_itemIcon.url = item.getIconRes();
    txt_count.text = MathUitl.formatNum(item.itemAmount);
    // White if the player owns enough, red if not: with a cost of 50, owning 30 gives red and
    // owning 50 gives white.
    txt_count.color = ItemUtil.getItemCount(item.id) >= item.itemAmount ? '#FFFFFF' : '#FF0000';
  }
}

/** One companion: its level, the bonuses of that level, and the cost of the next one. */
export class AssistantUpWindow extends BaseWindow<Fields> {
  private type = 0;
  /** The level shown last; when it has risen, a window celebrates it. */
  private seen = -1;

  constructor() {
    super(PackNameEnum.Assistant, 'AssistantUp', null, LayerManager.UI_Main);
    // With these off, the window behaves as a page in the main layer rather than as a dialog over
    // it.
    this.isPopup = false;
    this.modal = false;
    this.isAnimateShow = false;
  }
  override initOptUI(): void {
    const { view } = this;
    this.fillPage();
    this.loadBg('bg1.jpg');
    for (const button of [view.btn, view.btn2]) button.onClick(this, this.upgrade);
    view.headList.on('clickItem', this, () => this.look(view.headList.selectedData as number));
    // The order counts: showTab takes index 1 for the profile.
    view.tabList.data = ['属性', '资料'].map((text) => ({ text: Lang.get(text) }));
    view.tabList.setSelectedIndex(0);
    view.tabList.on('clickItem', this, this.showTab);
    view.btn_exit.onClick(this, () => this.close());
  }
  override addListenerOnShow(): void {
    // Bound to refresh, not updateAll: that one goes through look, which sets seen to the new
    // level first, and a rise would then go unnoticed.
    this.addAutoNetEvent(NetEventName.AssistantSysInfo, this, this.refresh);
  }
  override updateAll(): void {
    const { assistant } = Cache;
    // A curType of 0 means that no companion was chosen yet, and the lowest type is taken.
    this.look(assistant.curType || assistant.getAssistantTypes()[0]!);
  }
  private look(type: number): void {
    this.type = type;
    // Set before refresh, so that switching from a companion at level 2 to one at level 5 doesn't
    // count as a rise.
    this.seen = Cache.assistant.getLvBy(type);
    this.refresh();
  }
  private refresh(): void {
    const { view, type } = this;
    const { assistant } = Cache;
    const level = assistant.getLvBy(type);
    const isFull = assistant.isFullLv(type);
    // Level 1 is the moment of joining, so only higher levels are announced as a rise.
    if (level !== this.seen)
      ViewManager.showView(ModuleType.Assistant, PanelType.AssistantPopWindow, { type, isUp: level > 1 });
    // Has to follow the comparison above and come before showTab, which takes the row of this
    // level.
    this.seen = level;
    // The row of the next level holds the experience and the cost to reach it. At level 4 of 10
    // this is row 5; at level 10 the limit keeps it at row 10, as there is no row 11.
    const next = rowOf(type, Math.min(level + 1, assistant.getFullLvBy(type)))!;
    const types = assistant.getAssistantTypes();
    view.headList.data = types;
    view.headList.setSelectedIndex(types.indexOf(type));
    view.heroModel.boneName = rowOf(type, 0)!.skeleton;
    view.c1.selectedPage = level ? 'activated' : 'notActivated';
    view.imgTarget.url = '';
    view.pg.max = next.experience;
    // At full level there is nothing left to gain, so the bar is simply shown full.
    view.pg.value = isFull ? next.experience : assistant.getExpBy(type);
    view.tLv.setVar('curLv', level).setVar('allLv', assistant.getFullLvBy(type));
    view.itemList.data = RewardUtil.parseConsumeToItemDatas(next.cost);
    view.itemList.visible = !isFull;
    view.btn.grayed = isFull;
    this.showTab();
  }
  /**
   * Fills both pages each time and only switches which one is seen, so it serves a click on a tab
   * as well as a refresh.
   */
  private showTab(): void {
    const { view, type, seen } = this;
    const isProfile = view.tabList.selectedIndex === 1;
    view.c2.selectedPage = isProfile ? 'profile' : 'attributes';
    const row = rowOf(type, seen)!;
    // Joins the four lists into one; their order here is the order in which they are handed to the
    // parser.
    const triples = [row.attributes3, row.attributes4, row.attributes2, row.attributes1].flat();
    const lines = AttrUtil.parseByAttributes(triples).map((info) => `${info.name}:\t+${info.attrValue}`);
    view.tAttr.text = lines.join('\n');
    // Matched by position with the entries of profileList, so neither order may change alone. A
    // missing entry leaves its field empty.
    const texts = [view.tBirthday, view.tXingzuo, view.tHeight, view.tWeight, view.tLike, view.tDesc];
    const profile = rowOf(type, 0)!.profileList;
    texts.forEach((text, i) => text.setVar('text', profile[i] ?? ''));
  }
  private upgrade(): void {
    // Both buttons lead here and refresh greys only one of them, so the full level is checked
    // again before a request goes out.
    if (Cache.assistant.isFullLv(this.type)) notices.roll(Lang.get('助手已满级'));
    else GameProxy.assistant.upAssistant(this.type);
  }
}

/** Shows a new companion, or a companion's new level. */
export class AssistantPopWindow extends BaseWindow<PopFields> {
  constructor() {
    super(PackNameEnum.Assistant, 'AssistantPop');
  }
  override initOptUI(): void {
    this.view.btn.onClick(this, () => this.close());
  }
  /**
   * The arguments come from refresh in the window above. isUp chooses the background, the title
   * and the page together, while the name filled in is the player's own.
   */
  override updateAll({ type, isUp }: { type: number; isUp: boolean }): void {
    const { c1, loader_icon, tName } = this.view;
    this.loadBg(isUp ? 'bgUp2.jpg' : 'bgUp.png');
    this.title = Lang.get(isUp ? '更进一步' : '新的助手');
    c1.selectedPage = isUp ? 'levelUp' : 'activation';
    loader_icon.url = pictureOf(type, 'pic2');
    tName.setVar('name', Cache.role.playerInfo?.name ?? '');
  }
}
