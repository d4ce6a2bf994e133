/*
 * Shows the four pieces of god equipment that a hero wears next to the player's numbered plans,
 * and lets the player save, rename, buy and apply plans. What is drawn comes from
 * Cache.hero.roleMech, which these classes read but do not change: a button sends a request
 * through GameProxy.player, and the main window draws itself again when the update events arrive.
 * Saving passes the worn uids to a chooser, applying passes a plan's uids to a confirming window.
 * Plans and slots are both counted from 1, so cell index i stands for slot i + 1.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ArrayUtil } from '#core/values/ArrayUtil';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroGodEquipUtil } from '#rules/heroes/HeroGodEquipUtil';
import { FREE_PLANS, MOST_PLANS, planPrice } from '#rules/heroes/mechPieces';
import { BagKey } from '#rules/items/BagKey';
import { ItemData } from '#rules/items/ItemData';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type {
  HeroGodEquipChooseWindow as ChooseFields,
  HeroGodEquipChooseItem as ChooseItemFields,
} from '#ui/fields/Common';
import type {
  HeroGodEquipSlotWindow as Fields,
  HeroGodEquipSlotItem as ItemFields,
  HeroGodEquipRenameWindow as RenameFields,
  HeroGodEquipSlotTipsWindow as TipsFields,
} from '#ui/fields/Hero';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';

/**
 * One row of a plan list: the plan's number together with the hero for whom the list is open,
 * since the row's buttons need both.
 */
interface PlanFor {
  role: TPlayerRole;
  plan: number;
}
/** What a hero wears, and the plans that could take it. */
export interface PlanChoice {
  role: TPlayerRole;
  /**
   * May still contain the plan that is not bought yet; the choosing window drops it.
   */
  data: readonly PlanFor[];
  uids: readonly number[];
}
/** A plan that a hero is to wear. */
export type PlanUse = [uids: readonly number[], role: TPlayerRole, plan: number];
/**
 * Gives the role id of the hero using the plan, or 0 when nobody does or the record has not been
 * loaded.
 */
const userOf = (plan: number): number => Cache.hero.roleMech?.usingPlan[plan] ?? 0;
const uidsOf = (plan: number): number[] => Cache.hero.roleMech?.plan[plan] ?? [];
/**
 * Goes from role id to the player's role, then to its heroId, then to the configured name;
 * undefined when the role is not found, which setData turns into the text for no user.
 */
const heroName = (roleId: number): string | undefined =>
  HeroConfig.getById(Cache.player.getRole(roleId)?.heroId ?? 0)?.name;

/** Heights of a row. */
const [WITH_SUITS, WITHOUT_SUITS] = [246, 188];

/** A plan, or the button that buys room for another one. */
export class HeroGodEquipSlotItem extends ListRenderer<PlanFor, ItemFields> {
  override initOptUI(): void {
    const { view } = this;
    view.btn_editName.onClick(this, this.rename);
    view.btn_applyPlan.onClick(this, this.apply);
    view.btn_open.onClick(this, this.open);
    view.btn_open.icon = new ItemData(MoneyId.diamond).getIconRes();
    // The event carries what setData wrote into the link, the role id as a string, hence
    // Number(user). Without an entityId the click does nothing.
    view.txt_user.on('link', this, (user: string) => {
      const { entityId } = Cache.role;
      if (entityId) Dispatcher.raise(LocalEventName.CommonViewHero, entityId, Number(user));
    });
    [view.equipItem1, view.equipItem2, view.equipItem3, view.equipItem4].forEach((cell, i) => {
      cell.type = i + 1;
      cell.onClick(this, () => {
        const { role, plan } = this.getData()!;
        // The row of the plan still to be bought has cells too. With slotNum 3, a click on a piece
        // of plan 4 ends here instead of opening the editor.
        if (plan > (Cache.hero.roleMech?.slotNum ?? 0)) return;
        ViewManager.hideView(ModuleType.Hero, PanelType.HeroGodEquipSlotWindow);
        ViewManager.showView(ModuleType.Hero, PanelType.HeroGodEquipSlotEditWindow, { role, slot: plan, type: i + 1 });
      });
    });
  }
  /**
   * Fills the row for an open plan as well as for a locked one. Both cases assign the same fields,
   * so nothing remains of a plan that the row showed before.
   */
  override setData(data: PlanFor): void {
    super.setData(data);
    const { view } = this;
    const { plan } = data;
    // Plans are numbered from 1, so slotNum 3 makes plans 1 to 3 open and 4 locked. Without a
    // record no plan counts as open.
    const isOpen = plan <= (Cache.hero.roleMech?.slotNum ?? 0);
    const pieces = HeroGodEquipUtil.getSlotList(isOpen ? uidsOf(plan) : []);
    const user = isOpen ? userOf(plan) : 0;
    const userName = heroName(user);
    view.c_open.selectedIndex = isOpen ? 0 : 1;
    view.input_planName.text = HeroGodEquipUtil.planName(plan);
    view.input_planName.touchable = isOpen;
    view.txt_user.text = userName ? HtmlUtil.addLink(userName, String(user), Color.Color_12) : Lang.get('无');
    // A price of 0 is left out, so the button then carries just the word for opening.
    view.btn_open.title = (planPrice(plan) || '') + Lang.get('开启');
    [view.equipItem1, view.equipItem2, view.equipItem3, view.equipItem4].forEach((cell, i) => {
      cell.itemData = pieces.get(i + 1)?.[0];
    });
    // Suits belong to the user of the plan, not to the plan itself; with no user the list is
    // hidden and the row shrinks from 246 to 188.
    const suits = user ? HeroGodEquipUtil.getSuitDatas(user) : [];
    view.list_userSuits.data = suits;
    view.list_userSuits.visible = suits.length > 0;
    this.height = suits.length ? WITH_SUITS : WITHOUT_SUITS;
  }
  /**
   * Takes the name from the input and sends it after a confirmation. An unchanged name sends
   * nothing and puts the cursor into the input, so the same button also starts the editing.
   */
  private rename(): void {
    const { plan } = this.getData()!;
    const { input_planName: input } = this.view;
    const name = input.text.trim();
    const old = HeroGodEquipUtil.planName(plan);
    if (name === old) {
      input.focus();
      return;
    }
    // the new one stands there once the server has taken it
    input.text = old;
    ask(Lang.get("确定要将方案名字改为<font color='#58e03d'>{0}</font>吗?", HtmlUtil.toHtml(name)), () =>
      GameProxy.player.godEquipRename(plan, name),
    );
  }
  /**
   * Refuses an empty plan and one that this hero already uses; otherwise the confirming window
   * gets the tuple described by PlanUse and sends the request itself.
   */
  private apply(): void {
    const { role, plan } = this.getData()!;
    // Counts the pieces found, not the stored uids, because a uid can outlast its piece.
    if (!HeroGodEquipUtil.getSlotList(uidsOf(plan)).size) notices.roll(Lang.get('方案槽装备不能为空'));
    else if (userOf(plan) === role.roleId) notices.roll(Lang.get('已装配当前方案'));
    else ViewManager.showView(ModuleType.Hero, PanelType.HeroGodEquipSlotTipsWindow, [uidsOf(plan), role, plan]);
  }
  /**
   * Asks first, and checks the diamonds after the player agrees; the && keeps the request from
   * being sent when they do not suffice. The request names no plan, as it is the next one that
   * gets opened.
   */
  private open(): void {
    const price = planPrice(this.getData()!.plan);
    ask(
      Lang.get('是否花费{0}拓展方案槽?', price + HtmlUtil.addItemImg(MoneyId.diamond)),
      () => MoneyUtil.checkDiamondEnough(price) && GameProxy.player.godEquipSlotExtend(),
    );
  }
}

/** The pieces that a hero wears, and the player's plans. */
export class HeroGodEquipSlotWindow extends BaseWindow<Fields> {
  /**
   * Narrows the type of the inherited field. With declare no new field is created, so construction
   * does not reset the one of the base class.
   */
  declare protected role: TPlayerRole;

  constructor() {
    super(PackNameEnum.Hero, 'HeroGodEquipSlotWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    this.cells.forEach((cell, i) => {
      cell.type = i + 1;
      cell.onClick(this, () => {
        this.close();
        ViewManager.showView(ModuleType.Hero, PanelType.HeroGodEquipReplaceWindow, { role: this.role, type: i + 1 });
      });
    });
    // Sends uid 0 for the slots in use: with pieces in slots 1 and 3 the request holds {1: 0, 3:
    // 0}. With nothing worn there is a notice instead.
    view.btn_takeOff.onClick(this, () => {
      const slots = [...HeroGodEquipUtil.wornBy(this.role.roleId).keys()];
      if (!slots.length) notices.roll(Lang.get('没有装备可卸下'));
      else GameProxy.player.godEquipDress(this.role.roleId, Object.fromEntries(slots.map((slot) => [slot, 0])));
    });
    // Hands the worn uids and the plan rows to the choosing window, which does the saving. Nothing
    // worn means nothing to store, so it stops with a notice.
    view.btn_save.onClick(this, () => {
      const { role, plans: data } = this;
      const uids = [...HeroGodEquipUtil.wornBy(role.roleId).values()].map(({ uid }) => uid);
      if (!uids.length) notices.roll(Lang.get('抱歉，穿戴神装为空不允许保存为方案'));
      else ViewManager.showView(ModuleType.Common, PanelType.HeroGodEquipChooseWindow, { role, data, uids });
    });
  }
  /**
   * The order matters: index i is shown as slot i + 1 in the click handlers and in showAll.
   */
  private get cells() {
    const { equipItem1, equipItem2, equipItem3, equipItem4 } = this.view;
    return [equipItem1, equipItem2, equipItem3, equipItem4];
  }
  /**
   * Requests sent from here have no callbacks of their own; these events bring the result to the
   * screen. Money changes redraw just the diamonds, which leaves the scroll position of the plans
   * alone.
   */
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroGodEquipSuccess, this, this.showAll);
    this.addAutoNetEvent(NetEventName.PackHeroGodEquipUpdate, this, this.showAll);
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showDiamonds);
  }
  /**
   * The role has to be stored first, because showAll and the plans getter read it from the field.
   */
  override updateAll({ role }: { role: TPlayerRole }): void {
    this.role = role;
    this.showDiamonds();
    this.showAll();
  }
  private showDiamonds(): void {
    this.view.txt_diamondsOwned.text = String(Cache.role.money.diamond);
  }
  /** With the one that could be bought next. */
  private get plans(): PlanFor[] {
    const open = Cache.hero.roleMech?.slotNum ?? FREE_PLANS;
    // With 3 open plans the upper end is min(MOST_PLANS, 4), so plan 4 appears as the one to buy
    // if the maximum allows it. Once MOST_PLANS are open, no further row is added.
    return ArrayUtil.getNumberList(1, Math.min(MOST_PLANS, open + 1)).map((plan) => ({ role: this.role, plan }));
  }
  private showAll(): void {
    const { view, role, plans } = this;
    const worn = HeroGodEquipUtil.wornBy(role.roleId);
    // Should the hero be entered as user of several plans, the one with the highest number gives
    // the name.
    const own = plans.findLast(({ plan }) => userOf(plan) === role.roleId);
    // A slot without a piece yields undefined, which is assigned as well so that a piece taken off
    // disappears from its cell.
    this.cells.forEach((cell, i) => (cell.itemData = worn.get(i + 1)));
    view.heroItem.setData(role);
    view.txt_planName.text = own ? HeroGodEquipUtil.planName(own.plan) : Lang.get('无方案');
    view.list_suits.data = HeroGodEquipUtil.getSuitDatas(role.roleId);
    view.list_plans.data = plans;
    view.list_plans.scrollToView(0);
  }
}

/** A plan into which the worn pieces can be stored. */
export class HeroGodEquipChooseItem extends ListRenderer<PlanFor, ChooseItemFields> {
  /**
   * The pieces to be stored, the same for the whole list; the window passes them in through
   * extData.
   */
  private uids: readonly number[] = [];

  override initOptUI(): void {
    this.view.btn_savePlan.onClick(this, () => {
      const { role, plan } = this.getData()!;
      if (userOf(plan) === role.roleId) {
        notices.roll(Lang.get('已装配该英雄'));
        return;
      }
      // A worn piece lies in a bag whose key is heroGodEquip plus the role id. For role 7 and uids
      // 101 and 102 the request maps both uids to heroGodEquip + 7.
      const bag = BagKey.heroGodEquip + role.roleId;
      GameProxy.player.godEquipSaveSlot(role.roleId, plan, Object.fromEntries(this.uids.map((uid) => [uid, bag])));
      ViewManager.hideView(ModuleType.Common, PanelType.HeroGodEquipChooseWindow);
    });
  }
  /**
   * The last argument is the list's extData, typed as unknown, so the cast relies on updateAll of
   * the window below having put the uids there.
   */
  override setData(data: PlanFor, _index?: number, _length?: number, uids?: unknown): void {
    super.setData(data);
    this.uids = uids as readonly number[];
    // its pieces may have been taken apart
    const isEmpty = !HeroGodEquipUtil.getSlotList(uidsOf(data.plan)).size;
    this.view.txt_planName.text = HeroGodEquipUtil.planName(data.plan) + (isEmpty ? Lang.get('(无)') : '');
  }
}
/**
 * Offers the open plans as targets for the worn pieces; the rows do the saving and close the
 * window.
 */
export class HeroGodEquipChooseWindow extends BaseWindow<ChooseFields> {
  constructor() {
    super(PackNameEnum.Common, 'HeroGodEquipChooseWindow');
  }
  override updateAll({ role, data, uids }: PlanChoice): void {
    this.role = role;
    const open = Cache.hero.roleMech?.slotNum ?? 0;
    // Set before data, so that rows find the uids when they are drawn.
    this.view.list_targetPlans.extData = uids;
    // Removes the plan that can only be bought: with slotNum 3, rows 1 to 4 become 1 to 3.
    this.view.list_targetPlans.data = data.filter(({ plan }) => plan <= open);
  }
}

/** Lists the heroes from whom a plan would take pieces, and asks. */
export class HeroGodEquipSlotTipsWindow extends BaseWindow<TipsFields> {
  private plan = 0;

  constructor() {
    super(PackNameEnum.Hero, 'HeroGodEquipSlotTipsWindow');
    this.isPopup = false;
  }
  override initOptUI(): void {
    this.view.btn_cancel.onClick(this, this.close);
    // Works with the role and plan that updateAll stored. The window closes without waiting for
    // the answer.
    this.view.btn_confirm.onClick(this, () => {
      GameProxy.player.godEquipAssemble(this.role!.roleId, this.plan);
      this.close();
    });
  }
  override updateAll([uids, role, plan]: PlanUse): void {
    this.role = role;
    this.plan = plan;
    const { view } = this;
    const pieces = HeroGodEquipUtil.getSlotList(uids);
    const heroes = [view.heroItem1, view.heroItem2, view.heroItem3, view.heroItem4];
    const owners = heroes.map((_, i) => {
      const [, bag = BagKey.items] = pieces.get(i + 1) ?? [];
      // Undoes the sum used when saving: bag heroGodEquip + 7 leads back to role 7. An empty slot
      // is treated as lying in BagKey.items, so that it should lead to no hero.
      const owner = Cache.player.getRole(bag - BagKey.heroGodEquip);
      // he keeps what he already wears of the plan
      return owner?.roleId === role.roleId ? undefined : owner;
    });
    // One owner among the four slots is enough for the wording that warns of pieces being taken
    // from other heroes.
    const question = owners.some((owner) => owner)
      ? "为<font color='#25703c'>[{0}]</font>装配方案，会将以下神装从这些英雄中卸下，是否继续?"
      : "为<font color='#25703c'>[{0}]</font>装配以下神装，是否继续?";
    view.txt_question.text = Lang.get(question, heroName(role.roleId));
    // The three lists run in parallel by index: piece, cell and owner of slot i + 1. Cells without
    // a piece and heroes without a claim are hidden.
    [view.equipItem1, view.equipItem2, view.equipItem3, view.equipItem4].forEach((cell, i) => {
      const [piece] = pieces.get(i + 1) ?? [];
      const owner = owners[i];
      cell.itemData = piece;
      cell.visible = !!piece;
      heroes[i]!.visible = !!owner;
      if (owner) heroes[i]!.setData(owner);
    });
  }
}

/**
 * Renames a plan in a window of its own; unlike the edit button of a row, it sends the trimmed
 * name without a further question.
 */
export class HeroGodEquipRenameWindow extends BaseWindow<RenameFields> {
  private plan = 0;

  constructor() {
    super(PackNameEnum.Hero, 'HeroGodEquipRenameWindow');
  }
  override initOptUI(): void {
    this.view.btn_cancel.onClick(this, this.close);
    this.view.btn_confirm.onClick(this, () => {
      GameProxy.player.godEquipRename(this.plan, this.view.input_newName.text.trim());
      this.close();
    });
  }
  override updateAll(plan: number): void {
    this.plan = plan;
    this.view.input_newName.text = HeroGodEquipUtil.planName(plan);
  }
}
