/*
 * Shows a floor of the map as rows of places and turns presses into windows, rewards or the move
 * to the next floor. Opening the module only sends requests; the drawing happens when the update
 * events arrive, and takes its state from Cache.thunder. A place works out its picture from its
 * kind, its status and its distance, and the same picture decides whether it can be pressed. When
 * a place is chosen, an event makes the module hide the others of that row.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { ViewIndex } from '#core/screens/ViewIndex';
import { copyThunderEventTable } from '#core/tables/t_copy_thunder_event';
import type { GObject } from '#engine/interface/GObject';
import { GameProxy } from '#net/GameProxy';
import type { SThunderPoint } from '#protocol/thunder';
import { ThunderEvent, type ThunderPlace } from '#rules/copies/thunder';
import type { ThunderEventItem as EventFields, Main, ThunderMapRowItem as RowFields } from '#ui/fields/Thunder';
import type { GButton } from '#ui/parts/GButton';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { isGuard, kindOf } from '../ThunderCache';

/** The effect on places that can't be reached any more. */
const SHUT = { effect: 'UI_gzbz_h', time: 1000 };
/** A floor has twelve rows; the player's own keeps its place in the list. */
const [FLOOR_END, ROW_HEIGHT, AHEAD] = [1495, 124, 150];
/** How many rows ahead guards are visible. */
const SIGHT = 2;

/** A place on the map. */
export class ThunderEventItem extends ListRenderer<SThunderPoint, EventFields> {
  /** Empty if the place is hidden or passed. */
  private picture = '';

  override initOptUI(): void {
    this.onClick(this, this.visit);
  }
  override setData(place: SThunderPoint): void {
    super.setData(place);
    // the tutorial finds the place by this name
    this.name = `place_${place.point}_${place.index}`;
    const { thunder } = Cache;
    const { view } = this;
    const kind = kindOf(place);
    // A place with status 1 has been begun and stays open, even if it can't be selected any more.
    const isOpen = thunder.isCanSelect(place) || place.status === 1;
    const isFlag = thunder.isShowCurrentFlag(place);
    // The flag goes before whatever picture the place would have by itself.
    this.picture = isFlag ? 'type_1' : this.pictureOf(place, kind);
    this.visible = thunder.isNeedShowPoint(place);
    this.title = copyThunderEventTable.get(place.eventId)?.name ?? '';
    // The player's own place may have status 2 as well, but the flag is shown there instead of the
    // done mark.
    view.c_done.selectedPage = place.status === 2 && !isFlag ? 'yes' : 'no';
    view.c_select.selectedPage = isOpen ? 'selectable' : 'notSelectable';
    // The order matters: the flag wins, and a portal gets the bright page even while it is out of
    // reach.
    view.c_mask.selectedPage = isFlag
      ? 'flagPoint'
      : isOpen || kind === ThunderEvent.Portal
        ? 'selectablePortal'
        : 'neither';
    // An empty picture has to give an empty url; otherwise the loader would be sent after a file
    // called just ".png".
    view.loader_icon.url = this.picture && URLManager.getImgUrl(`${this.picture}.png`, PackNameEnum.Thunder);
    // The strength is shown on open guards that are still untouched. As the status is 0 here, open
    // means selectable.
    const isFight = isGuard(kind) && !place.status && isOpen;
    view.c_fight.selectedPage = isFight ? 'fightValue' : 'noFight';
    if (!isFight) return;
    // Cleared before the request, so the number of an earlier place is not seen while the answer
    // is on its way.
    view.txt_fight.text = '';
    GameProxy.thunder.getRivalInfo(place, ({ publicPlayer }) => {
      // The item may have been given another place meanwhile; a late answer must not write its
      // number there.
      if (this.getData() === place) view.txt_fight.text = String(publicPlayer.combat);
    });
  }
  get isForHire(): boolean {
    const place = this.getData();
    return !!place && kindOf(place) === ThunderEvent.Hire && Cache.thunder.isCanSelect(place);
  }
  private pictureOf({ point, status }: SThunderPoint, kind: number): string {
    // From row 3 guards are seen up to row 5. Without a current point the count starts at 0, which
    // shows those of rows 1 and 2.
    const isNear = point <= (Cache.thunder.currentThunderPoint?.point ?? 0) + SIGHT;
    // Tested before the status, because a portal keeps a picture in whatever state it is.
    if (kind === ThunderEvent.Portal) return `type_6_${status === 1 ? 1 : 0}`;
    // a place may also have no event at all
    if (status === 2 || kind <= ThunderEvent.Start) return '';
    // A guard out of sight gets no picture and so can't be pressed. A near one shows itself while
    // untouched and a skill picture once its status is 1, when a press opens the choice of skills.
    if (isGuard(kind)) return isNear ? (status ? `skill_${kind - ThunderEvent.Portal}` : `type_${kind}`) : '';
    // Other places lose their picture as soon as they are begun. The shop keeps it at status 1, so
    // the player can open it again while inside.
    return !status || kind === ThunderEvent.Shop ? `type_${kind}` : '';
  }

  private visit(): void {
    const place = this.getData();
    // Hidden and passed places have no picture, which makes them deaf to presses.
    if (!place || !this.picture) return;
    const event = copyThunderEventTable.get(place.eventId);
    const kind = kindOf(place);
    // The portal comes first since it has its own rules. A guard with status 1 leads to the skill
    // choice, not to its window; anything else not yet finished goes through the event window.
    if (kind === ThunderEvent.Portal) this.pass(place);
    else if (place.status === 1 && isGuard(kind))
      ViewManager.showView(ModuleType.Thunder, PanelType.ThunderSkillSelectWindow, place);
    else if (place.status < 2) Dispatcher.raise(LocalEventName.ThunderShowEventWindow, { point: place, event });
  }
  /** Shows the place's reward first, then moves on. */
  private pass(place: SThunderPoint): void {
    if (Cache.thunder.isAllComplete) notices.roll(Lang.get('已通关'));
    else if (place.status === 1) GameProxy.thunder.transfer(place);
    else if (Cache.thunder.isCanSelect(place)) GameProxy.thunder.getTransferReward(place);
  }
}

export class ThunderMapRowItem extends ListRenderer<SThunderPoint[], RowFields> {
  override setData(row: SThunderPoint[]): void {
    super.setData(row);
    // A row is itself a list: each of its places becomes a ThunderEventItem with its own setData.
    this.view.list_points.data = row;
  }
}

/** The map of a floor, from the entrance at the bottom to the portal. */
export class ThunderModule extends BaseModule<Main> {
  /** Chosen skills fly there. */
  static btn_skill?: GButton;

  constructor() {
    super(ModuleType.Thunder, PackNameEnum.Thunder);
  }
  override initOptUI(): void {
    const { btn_prop, btn_skill, btn_hero, btn_shop, btn_info } = this.view;
    ThunderModule.btn_skill = btn_skill;
    this.loadBg('bg.jpg');
    const windows: [button: GButton, panel: PanelType][] = [
      [btn_prop, PanelType.ThunderPropWindow],
      [btn_skill, PanelType.ThunderSkillWindow],
      [btn_hero, PanelType.ThunderHerosWindow],
      [btn_info, PanelType.ThunderInfoView],
    ];
    for (const [button, panel] of windows) button.onClick(this, () => ViewManager.showView(ModuleType.Thunder, panel));
    const shop = { index: 0, viewIndex: ViewIndex.Two };
    btn_shop.onClick(this, () => ViewManager.showView(ModuleType.ShopMarket, PanelType.IntegrationShopPanel, shop));
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.ThunderInfoUpdate, this, this.onThunderInfoUpdate);
    // A changed status redraws the whole floor just as new info does, since one place can alter
    // what is open or in sight elsewhere.
    this.addAutoLocalEvent(LocalEventName.ThunderPointStatusUpdate, this, this.onThunderInfoUpdate);
    this.addAutoLocalEvent(LocalEventName.ThunderZhaItem, this, this.onThunderZhaItem);
  }
  override updateAll(): void {
    // Nothing is drawn here; onThunderInfoUpdate does that when its event comes.
    GameProxy.thunder.getHeroLife();
    GameProxy.thunder.getThunderInfo();
  }
  onThunderInfoUpdate(): void {
    const { thunder } = Cache;
    const info = thunder.thunderInfo;
    if (!info) return;
    const { view } = this;
    view.txt_floor_name.text = Lang.get('第{0}层', thunder.floor);
    view.txt_reward.text = thunder.getRewardText();
    view.group_reward.visible = !!view.txt_reward.text;
    // Set before the start, so the handler is in place however soon the time runs out.
    view.timerText.completeHandler = () => this.onComplete();
    view.timerText.start(info.resetTime, '', '', true);
    view.group_info.visible = !info.hasPlay && !thunder.isAllComplete;
    const rows = thunder.mapListData;
    const { list_map } = view.mapPanel;
    list_map.data = rows;
    // The list gets its rows first and is scrolled afterwards, as the position depends on them.
    this.keepStill(list_map);
    this.scrollToFlag();
  }
  /** Keeps the player's row in the same place. */
  private scrollToFlag(): void {
    const { list_map } = this.view.mapPanel;
    const row = Cache.thunder.getCurrentFlagPoint()?.point ?? 0;
    // new rows have no places yet
    list_map.layoutNow();
    const { scrollPane } = list_map;
    // One row further up means 124 less: row 1 gives 1495 - 372 - 150 = 973 and row 2 gives 849.
    // That equals the height of a row, so the player's row stays where it was on the screen.
    // Without a flag, row 0 gives 1097.
    if (scrollPane) scrollPane.posY = FLOOR_END - (row + 2) * ROW_HEIGHT - AHEAD;
  }
  private get rows(): ThunderMapRowItem[] {
    return this.view.mapPanel.list_map.children as ThunderMapRowItem[];
  }
  override guideTarget(): GObject | null | undefined {
    // Undefined tells that the map has no rows yet, null that it has rows but no hero for hire
    // within reach.
    return this.rows.length ? this.getCanSelectHireEventItem() : undefined;
  }
  /** For the tutorial: the first hero who can be hired. */
  private getCanSelectHireEventItem(): GObject | null {
    const places = this.rows.flatMap((row) => row.view.list_points.children as ThunderEventItem[]);
    return places.find((place) => place.isForHire) ?? null;
  }
  private getOtherItems({ point, index }: ThunderPlace): ThunderEventItem[] {
    // A row is known by the point of its first place, so an empty row never matches. If none
    // matches, the result is an empty list and nothing is hidden.
    const row = this.rows.find((each) => each.getData()?.[0]?.point === point);
    const places = (row?.view.list_points.children ?? []) as ThunderEventItem[];
    // Places already hidden are left out too, so a second event for the same row starts no second
    // effect on them.
    return places.filter((place) => place.visible && place.getData()?.index !== index);
  }
  /** The player has chosen a place: the others of its row go up in smoke. */
  private onThunderZhaItem(chosen: ThunderPlace): void {
    for (const place of this.getOtherItems(chosen)) {
      this.ui3dEffect.addEffect3d(SHUT.effect, place, SHUT.time);
      // Lasts until the next setData, which works out the visibility anew from Cache.thunder.
      place.visible = false;
    }
  }
  /** Leaves the run and starts a new one. */
  private onComplete(): void {
    this.hide();
    ViewManager.showView(ModuleType.CopyHall);
    Dispatcher.event(LocalEventName.EnterHandUp);
  }
  protected override goBack(): void {
    ViewManager.showView(ModuleType.CopyHall);
  }
  override onHide(): void {
    // a run that has ended meanwhile must not call the player away when the map opens again
    this.view.timerText.stop();
    super.onHide();
  }
}
