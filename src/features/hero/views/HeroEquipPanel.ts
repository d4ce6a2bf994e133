/*
 * Shows what a hero wears in four ordinary slots, two rune slots and a weapon slot, and lets the
 * player change it. The panel reads the hero's bag from the cache and redraws on pack and
 * equipment events. A press leads to a tool-tip, a notice or the window with other pieces for that
 * slot. Dressing, undressing and replacing all end in the same equip request, which maps slot
 * numbers to piece numbers, with 0 for taking off.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { GuideRow } from '#core/tables/t_guide';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroMoNengUtil } from '#rules/heroes/HeroMoNengUtil';
import { isWeaponOf, MONENG, RUNE_LEFT, RUNE_RIGHT } from '#rules/heroes/mayWear';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemData } from '#rules/items/ItemData';
import { ItemType } from '#rules/items/ItemType';
import { ItemUtil, ToolTipTypeEnum } from '#rules/items/ItemUtil';
import { showSources } from '#rules/items/showSources';
import type {
  HeroEquipItem as CellFields,
  HeroEquipPanel as Fields,
  HeroEquipReplaceItem as RowFields,
  HeroEquipReplaceWindow as WindowFields,
} from '#ui/fields/Hero';
import { redDots } from '#ui/hooks/redDots';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { ToolTipManager, ToolTipSouceEnum } from '#widgets/tooltips/ToolTipManager';
import { HeroPage } from './HeroPage';

/**
 * Picture number of an empty rune slot, the next after 1 to 4 of the ordinary slots.
 */
const RUNE_LOOK = 5;
/**
 * Effect played on a slot that was empty and gets a piece, with the time handed to the effect.
 */
const SHINE = { name: 'UI_tsdj_saoguang_01', time: 900 };

/** A slot with the equipment in it. */
export class HeroEquipItem extends ListRenderer<ItemData, CellFields> {
  /** Number of the picture that the empty slot shows. */
  defType = 0;
  private worn?: ItemData;

  get itemData(): ItemData | undefined {
    return this.worn;
  }
  /**
   * Assigning a piece redraws the whole cell, and assigning undefined brings back the empty look.
   * The star page is set twice on purpose: first by the common rule, then again for weapons that
   * grow, so the second must stay last.
   */
  set itemData(item: ItemData | undefined) {
    this.worn = item;
    const { view } = this;
    view.loader_color.url = item?.getItemColorRes() ?? '';
    view.loader_icon.url = item?.getIconRes() ?? '';
    view.img_bg.visible = !item;
    // Page 0 belongs to a filled slot; defType has to be set before the first empty draw, or the
    // empty slot shows page 0 too.
    view.c_type.selectedIndex = item ? 0 : this.defType;
    // Stars stop at page 10, so an item level of 13 shows 10. Runes and empty slots show none.
    view.c_star.selectedIndex = item && !ItemUtil.isRune(item) ? Math.min(10, item.itemLevel) : 0;
    const isGrowing = ItemUtil.isMoNengEquip(item);
    view.levelTxt.visible = isGrowing;
    // new ones have no level yet
    const level = item?.getItemExtInfo().level;
    view.levelTxt.text = isGrowing && level ? `+${level}` : '';
    if (isGrowing) view.c_star.selectedIndex = HeroMoNengUtil.starOf(item!);
  }
}

/** What the hero wears. */
export class HeroEquipPanel extends HeroPage<Fields> {
  /**
   * The order matters: the cell at index i is slot i + 1, in the presses as well as in updateAll.
   */
  private get cells(): HeroEquipItem[] {
    const { item_1, item_2, item_3, item_4 } = this.view;
    return [item_1, item_2, item_3, item_4];
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('panel_bg.png', 'loader_bg', PackNameEnum.Hero);
    this.cells.forEach((cell, i) => {
      cell.defType = i + 1;
      cell.onClick(this, () => this.clickEquipItem(cell, i + 1));
    });
    for (const [cell, { slot }] of this.runes) {
      cell.defType = RUNE_LOOK;
      cell.onClick(this, () => this.dressRune(slot));
    }
    const weapon = view.item_7;
    weapon.onClick(this, () => {
      // The star is checked at each press, since the panel is reused for other heroes and a hero
      // can gain stars.
      if (this.role.star < MONENG.star) notices.roll(Lang.get('魔能装备6星解锁!'));
      else this.clickEquipItem(weapon, MONENG.slot);
    });
    view.btn_dress.onClick(this, this.clickDress);
    view.btn_undress.onClick(this, this.clickUndress);
    view.btn_view.onClick(this, () => {
      // Without a worn weapon the tool-tip describes the one made for this hero, built from the
      // item table.
      const data = weapon.itemData ?? this.ownWeapon;
      if (data) ToolTipManager.show({ type: ToolTipTypeEnum.MoNengEquip, data, extData: this.role });
    });
    // the picture of the wanted weapon covers the slot, so it lets presses through
    view.tempMoNengItem.touchable = false;
    view.tempMoNengItem.setIconGray(true);
    view.tempMoNengItem.view.loader_color.grayed = true;
    redDots.attach(RedTip.HeroDressBtn, view.btn_dress);
    redDots.attach(RedTip.HeroEquipRise, view.btn_riseMagic, 24, -10);
    redDots.attach(RedTip.HeroRuneLeft, view.runeLeft);
    redDots.attach(RedTip.HeroRuneRight, view.runeRight);
  }
  /** The weapon that was made for this hero, as nobody has it yet. */
  private get ownWeapon(): ItemData | undefined {
    const own = ItemConfig.getItemsByType(ItemType.Equipment, MONENG.slot).find(
      ({ effect }) => effect === this.role.heroId,
    );
    // Undefined when the table has no weapon whose effect is this hero's number.
    return own && new ItemData(own.id);
  }
  /**
   * Pairs each rune cell with its rule, so that presses and drawing use the same slot number.
   */
  private get runes(): [HeroEquipItem, { slot: number }][] {
    const { runeLeft, runeRight } = this.view;
    return [
      [runeLeft, RUNE_LEFT],
      [runeRight, RUNE_RIGHT],
    ];
  }
  /**
   * Worn and free pieces arrive by different events, and both change the red dots, as a new free
   * piece may be better than a worn one.
   */
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroEquipSuccess, this, this.redraw);
    this.addAutoNetEvent(NetEventName.PackRoleEquipUpdate, this, this.redraw);
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.redraw);
  }

  protected override updateByRoleId(): void {
    super.updateByRoleId();
    // windows above that show a worn piece
    Dispatcher.event(NetEventName.PackHeroNotiUpdate);
  }
  override updateAll({ role }: { role: TPlayerRole }): void {
    this.role = role;
    const { view } = this;
    // A hero may have no bag in the cache; then every slot is drawn empty.
    const bag = Cache.pack.getPackRoleCache(role.roleId);
    const worn = bag?.getEquips();
    const better = Cache.hero.getBestEquips(role.roleId);
    const put = (cell: HeroEquipItem, item?: ItemData): void => {
      // Has to run before the assignment below, as it compares with what the cell held so far.
      // Replacing one piece by another plays no effect.
      if (item && !cell.itemData) this.ui3dEffect.addEffect3d(SHINE.name, cell, SHINE.time);
      cell.itemData = item;
    };
    this.cells.forEach((cell, i) => {
      put(cell, worn?.get(i + 1));
      // The map of better pieces is keyed by slot, so a dot means that something better for this
      // very slot can be put on.
      RedTipUtil.setCompRedTip(cell, better.has(i + 1));
    });
    const runes = bag?.getRunes();
    // Runes are kept apart from the other equipment, so their slot numbers are looked up in a map
    // of their own.
    for (const [cell, { slot }] of this.runes) put(cell, runes?.get(slot));
    put(view.item_7, worn?.get(MONENG.slot));
    // Page 0 is the locked state. The left rune opens by the hero's level, the right one by its
    // stars.
    view.runeLeftIsLock.selectedIndex = role.level < RUNE_LEFT.level ? 0 : 1;
    view.runeRightIsLock.selectedIndex = role.star < RUNE_RIGHT.star ? 0 : 1;
    this.showMoNeng(worn?.get(MONENG.slot));
    // Either of the two cells may be the one in view, so both get the dot.
    for (const cell of [view.item_7, view.tempMoNengItem]) RedTipUtil.setCompRedTip(cell, better.has(MONENG.slot));
  }
  /**
   * Draws the weapon area. Heroes without a weapon rule get a text in place of the slot. For the
   * others, a missing weapon is replaced by the grey picture of the hero's own one.
   */
  private showMoNeng(weapon?: ItemData): void {
    const { view, role } = this;
    const isArmed = !!HeroConfig.getById(role.heroId)?.moNengRule;
    view.moNengGroup.visible = isArmed;
    view.txt_noWeapon.visible = !isArmed;
    const wished = weapon ? undefined : this.ownWeapon;
    view.tempMoNengItem.visible = !!wished;
    view.tempMoNengItem.itemData = wished;
    // The setter above shows the level text for weapons that grow, so hiding it has to come after.
    view.tempMoNengItem.view.levelTxt.visible = false;
    view.nameTxt.text = weapon?.getName(false, true) ?? Lang.get('魔能武器');
    view.lockDesc.visible = isArmed && role.star < MONENG.star;
  }

  private clickEquipItem(cell: HeroEquipItem, equipType: number): void {
    const { role } = this;
    const data = cell.itemData;
    // The weapon slot goes to the replacement window even when it is filled; only ordinary pieces
    // open a tool-tip here.
    if (data && equipType !== MONENG.slot) {
      const showRed = Cache.hero.getBestEquips(role.roleId).has(equipType);
      ToolTipManager.show({ type: ToolTipTypeEnum.Equip, data, source: ToolTipSouceEnum.Role, extData: role, showRed });
    } else ViewManager.showView(ModuleType.Hero, PanelType.HeroEquipReplaceWindow, { role, equipType, itemData: data });
  }
  private dressRune(pos: number): void {
    const { role } = this;
    const data = Cache.pack.getPackRoleCache(role.roleId)?.getRunes().get(pos);
    // The locks are checked before the slot's content, so a locked slot gives a notice and opens
    // nothing. After that a worn rune opens its tool-tip and an empty slot the choice of runes.
    if (pos === RUNE_LEFT.slot && role.level < RUNE_LEFT.level) notices.roll(`${RUNE_LEFT.level}${Lang.get('级开放')}`);
    else if (pos === RUNE_RIGHT.slot && role.star < RUNE_RIGHT.star)
      notices.roll(Lang.get('英雄{0}星解锁', RUNE_RIGHT.star));
    else if (data)
      ToolTipManager.show({
        type: ToolTipTypeEnum.Rune,
        data,
        source: ToolTipSouceEnum.Role,
        extData: { role, pos },
      });
    else ViewManager.showView(ModuleType.Rune, PanelType.RuneDress, [role, pos]);
  }
  private clickDress(): void {
    const better = [...Cache.hero.getBestEquips(this.role.roleId)];
    // Sends only the slots that improve. Better pieces 501 for slot 1 and 777 for slot 3 become
    // {1: 501, 3: 777}, and the other slots are left out of the request.
    if (!better.length) notices.roll(Lang.get('没有合适的装备'));
    else GameProxy.player.equip(this.role.roleId, Object.fromEntries(better.map(([slot, item]) => [slot, item.uid])));
  }
  override guideTarget({ target }: GuideRow): null | undefined {
    // Null is the answer only when the guide wants the dress button and there is nothing better to
    // put on. Undefined covers all other cases, so the two must not be merged.
    return target === 'btn_dress' && !Cache.hero.getBestEquips(this.role.roleId).size ? null : undefined;
  }
  private clickUndress(): void {
    // The weapon lies in the same map as the four ordinary pieces, so it comes off with them.
    // Runes are in another map and aren't part of the request.
    const worn = [...(Cache.pack.getPackRoleCache(this.role.roleId)?.getEquips().keys() ?? [])];
    if (worn.length) GameProxy.player.equip(this.role.roleId, Object.fromEntries(worn.map((slot) => [slot, 0])));
    else notices.roll(Lang.get('没有可脱下的装备'));
  }
}

/**
 * What the replacement window is opened with. The window also passes it to its rows through the
 * list's extData.
 */
interface Slot {
  role: TPlayerRole;
  equipType: number;
  itemData?: ItemData;
}

/**
 * One piece in the replacement window, with buttons to put it on or take it off. It shows the
 * first attribute and the worth of the piece, and compares the worth with that of the worn one.
 */
export class HeroEquipReplaceItem extends ListRenderer<ItemData, RowFields> {
  private slot?: Slot;

  override initOptUI(): void {
    this.view.btn_dress.onClick(this, () => this.wear(this.getData()!.uid));
    this.view.btn_undress.onClick(this, () => this.wear(0));
  }
  /**
   * Takes 0 to empty the slot. The window is hidden at once, without waiting for the answer.
   */
  private wear(uid: number): void {
    if (this.slot) GameProxy.player.equip(this.slot.role.roleId, { [this.slot.equipType]: uid });
    ViewManager.hideView(ModuleType.Hero, PanelType.HeroEquipReplaceWindow);
  }
  override setData(item: ItemData, _index?: number, _length?: number, slot?: unknown): void {
    super.setData(item);
    this.slot = slot as Slot;
    const { view } = this;
    view.baseItem.itemData = item;
    view.txt_name.text = item.name;
    const worn = this.slot?.itemData;
    // Compares the numbers of the single pieces, since two pieces of the same kind share their id.
    const isWorn = item.uid === worn?.uid;
    // a worn weapon is raised in its tool-tip, any other can be put on there
    const offer = ItemUtil.isMoNengEquip(item) ? { wear: () => this.wear(item.uid) } : undefined;
    view.baseItem.extData = isWorn ? this.slot?.role : offer;
    const worth = HeroMoNengUtil.worthOf(item);
    view.txt_level.text = String(ItemUtil.isMoNengEquip(item) ? HeroMoNengUtil.levelOf(item) : item.level);
    // Only the first attribute has room in the row; a piece without attributes shows an empty
    // text.
    const [first] = AttrUtil.parseByAttributes(HeroMoNengUtil.attributesOf(item));
    if (first) view.c_attrType.selectedIndex = first.type;
    view.txt_attr.text = first ? `${first.name}：${first.value}` : '';
    view.txt_fight.text = String(worth);
    view.c_dressed.selectedIndex = isWorn ? 1 : 0;
    // The dot needs a strictly higher worth: with 120 worn, a piece of 120 gets none and one of
    // 121 does. An empty slot marks every piece.
    RedTipUtil.setCompRedTip(view.btn_dress, !isWorn && (!worn || HeroMoNengUtil.worthOf(worn) < worth));
  }
}

/** The pieces that fit a slot, best first. */
export class HeroEquipReplaceWindow extends BaseWindow<WindowFields> {
  constructor() {
    super(PackNameEnum.Hero, 'HeroEquipReplaceWindow');
  }
  override initOptUI(): void {
    this.view.txt_goGet.on('click', this, () => {
      // The slot is read before closing and at the press, so it is the one that was drawn last.
      const { role, equipType } = this.view.list_equip.extData as Slot;
      this.close();
      // the shop of common equipment has none
      const weapons = equipType === MONENG.slot ? ItemConfig.getItemsByType(ItemType.Equipment, equipType) : [];
      const weapon = weapons.find((row) => isWeaponOf(role.heroId, row));
      // Only a weapon that suits this hero has sources to show; everything else leads to the shop.
      if (weapon) showSources(weapon.id);
      else ViewManager.showView(ModuleType.ShopMarket, PanelType.SpriteShopPanel);
    });
  }
  override addListenerOnShow(): void {
    // tool-tips of weapons raise them, recast them and take them apart
    for (const event of [NetEventName.PackItemsUpdate, NetEventName.PackRoleEquipUpdate])
      this.addAutoNetEvent(event, this, this.renew);
  }
  private renew(): void {
    const { role, equipType } = this.view.list_equip.extData as Slot;
    // The hero and slot stay, but the worn piece is looked up anew, because the event may mean
    // that it was changed or taken off.
    const itemData = Cache.pack.getPackRoleCache(role.roleId)?.getEquips().get(equipType);
    this.updateAll({ role, equipType, itemData });
  }
  override updateAll(slot: Slot): void {
    const { view } = this;
    const { itemData: worn } = slot;
    this.role = slot.role;
    // pieces equal to the worn one aren't offered; weapons also differ by level
    const isLikeWorn = (item: ItemData): boolean =>
      item.id === worn?.id &&
      (!ItemUtil.isMoNengEquip(item) || HeroMoNengUtil.levelOf(item) === HeroMoNengUtil.levelOf(worn));
    // With a level 3 weapon worn, another of the same id and level 3 is hidden, while one of level
    // 5 stays in the list.
    const free = Cache.hero.equipsFor(slot.equipType, slot.role.heroId).filter((item) => !isLikeWorn(item));
    view.list_equip.extData = slot;
    // The worn piece comes first, whatever its worth, followed by the free ones in the order they
    // were given.
    view.list_equip.data = worn ? [worn, ...free] : free;
    const isEmpty = !free.length && !worn;
    view.png_NoEquip.visible = isEmpty;
    view.txt_tip.visible = isEmpty;
    view.group_goGet.visible = isEmpty;
  }
}
