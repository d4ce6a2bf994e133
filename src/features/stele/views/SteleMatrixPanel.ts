/*
 * Draws the squad and the slots, and turns clicks into requests to unlock, fill, empty or level
 * up. A slot works out its hero and status from the cache whenever it is asked, so the panel keeps
 * no copy and simply redraws everything on an update. Actions that cost something or take a hero
 * out go through a question first. Putting a hero in leaves his id and old level in the cache for
 * SteleHeroUpLevelWindow.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { steleLevelTable } from '#core/tables/t_stele_level';
import { type SteleSlotRow, steleSlotTable } from '#core/tables/t_stele_slot';
import { ClockManager } from '#core/time/ClockManager';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { Oper, restHours } from '#rules/heroes/stele';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { showSources } from '#rules/items/showSources';
import type { SteleMatrixPanel as Fields, SteleSlotItem as SlotFields } from '#ui/fields/Stele';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { showSquad } from './squad';

/**
 * The item that unlocks slots; its icon, count and sources are shown on the panel.
 */
const KEY = 336001;
const SHINE = 'UI_yswl_02';
const RAISED = 'UI_yswl_01';
const RAISING = 2000;
type State = 'locked' | 'open' | 'cooling';

/** A slot that raises its hero to the stele's level. */
export class SteleSlotItem extends ListRenderer<SteleSlotRow, SlotFields> {
  /**
   * Draws the slot from the row and the cache. It also runs again by itself when a cooldown ends.
   */
  override setData(row: SteleSlotRow): void {
    super.setData(row);
    const { heroItem, img_addMark, timerText, c_status } = this.view;
    const { role, status } = this;
    c_status.selectedPage = status;
    heroItem.visible = !!role;
    if (role) heroItem.setData(role);
    img_addMark.visible = !role;
    // Ends a countdown from an earlier drawing, which could belong to another row or to a cooldown
    // that is over.
    timerText.stop();
    if (status === 'cooling') {
      // By then the clock has passed coolDownDt, so the status read anew is no longer cooling and
      // the slot is drawn as open.
      timerText.completeHandler = () => this.setData(row);
      timerText.start(Cache.stele.getSlotInfoById(row.id)!.coolDownDt, '', '', true);
    }
    // Of the locked slots only the first one to be unlocked can carry the red dot.
    const isNext = status === 'locked' && row.id === Cache.stele.firstUnlockId;
    RedTipUtil.setCompRedTip(this, isNext && Cache.stele.checkUnlockRedTip());
  }
  get slotId(): number {
    return this.getData()!.id;
  }
  /**
   * The slot's heroId is looked up among the player's roles; a slot without information asks for
   * 0.
   */
  get role(): TPlayerRole | undefined {
    return Cache.player.getRole(Cache.stele.getSlotInfoById(this.slotId)?.heroId ?? 0);
  }
  /**
   * An isLock of 1 means the slot has been unlocked. Any other value, or no information at all,
   * counts as locked. The cooldown is over at the very millisecond of coolDownDt.
   */
  get status(): State {
    const slot = Cache.stele.getSlotInfoById(this.slotId);
    if (slot?.isLock !== 1) return 'locked';
    return ClockManager.inst.nowMillisecond < slot.coolDownDt ? 'cooling' : 'open';
  }
}

/** The five heroes that set the stele's level, and the slots whose heroes are raised to it. */
export class SteleMatrixPanel extends BaseTabView<Fields> {
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('matrix_bg.jpg', 'loader_bg', PackNameEnum.Stele);
    view.loader_item_icon.url = new ItemData(KEY).getIconRes();
    view.list_item.on('clickItem', this, this.press);
    view.btn_levelUp.onClick(this, this.levelUp);
    view.btn_add.onClick(this, () => {
      const next = steleSlotTable.get(Cache.stele.openedSlotNum);
      if (next) this.unlock(next);
      else notices.roll(Lang.get('槽位已满'));
    });
    view.btn_addItem.onClick(this, () => showSources(KEY));
  }
  override addListenerOnShow(): void {
    for (const event of [NetEventName.SteleSlotUpdate, NetEventName.SteleHerosUpdate, NetEventName.PackItemsUpdate])
      this.addAutoNetEvent(event, this, this.refresh);
    // the hero's new level is told after the slots
    this.addAutoLocalEvent(LocalEventName.SteleOperSuccess, this, this.refresh);
  }
  /**
   * The slots are animated when the panel is shown, but not on later updates, which go straight to
   * refresh.
   */
  override updateAll(): void {
    this.ui3dEffect.addEffect3d(SHINE, this.view.cnt);
    this.refresh();
    this.view.list_item.animateType = ListAnimation.ScaleIn;
    this.view.list_item.doAnimateShow();
  }
  private refresh(): void {
    const { view } = this;
    const { stele } = Cache;
    showSquad(view);
    // toSorted makes a new array, so the table's own rows keep their order.
    const rows = steleSlotTable.all().toSorted((a, b) => a.order - b.order);
    view.list_item.data = rows;
    view.txt_num.text = `${stele.openedSlotNum}/${rows.length}`;
    view.btn_levelUp.visible = stele.isShowLevelUp;
    RedTipUtil.setCompRedTip(view.btn_levelUp, stele.isCanLevelUp);
    view.txt_num_item.text = StringUtil.formatNumber3(ItemUtil.getItemCount(KEY));
  }

  private levelUp(): void {
    const cost = steleLevelTable.get(Cache.stele.level + 1)?.cost;
    // Without a row for the next level there is no price, and the click does nothing.
    if (!cost) return;
    const note = `<br/>(${Lang.get('只提升共鸣槽位中的英雄')})`;
    ask(Lang.get('确定花费{0}升级水晶吗？', RewardUtil.getConsumeStr(cost)) + note, () => {
      // Checked after consent, so a player who lacks the means still gets to read the price.
      if (!RewardUtil.isEnoughConsume(cost, true)) return;
      // Notice, effect and redrawing wait for the callback, so they don't appear on the mere
      // click.
      GameProxy.stele.upgradeSteleSquad(() => {
        notices.roll(Lang.get('升级成功'));
        this.ui3dEffect.addEffect3d(RAISED, this.view.cnt, RAISING);
        this.refresh();
      });
    });
  }
  /** Unlocks a slot: with keys, or with the other price if there aren't enough of them. */
  private unlock({ id, cost }: SteleSlotRow): void {
    // The cost must hold two parts, first the keys and then the alternative; with fewer nothing is
    // asked. If 5 keys are needed and 3 are owned, the question names the alternative and adds a
    // note with 3/5.
    const [key, instead] = RewardUtil.parseConsumeToItemDatas(cost);
    if (!key || !instead) return;
    const hasKeys = RewardUtil.isEnoughItem(key);
    const price = hasKeys ? key : instead;
    const owned = StringUtil.formatNumber3(ItemUtil.getItemCount(KEY));
    const note = hasKeys ? '' : `<br/>(${key.name}：${owned}/${key.itemAmount})`;
    ask(Lang.get('确定花费{0}解锁一个槽位吗？', RewardUtil.getHtmlImgTag(price)) + note, () => {
      // The price is fixed when the question is asked, but whether it can be paid is tested on
      // consent, as the amounts may have changed meanwhile. For the alternative this is the first
      // test.
      if (RewardUtil.isEnoughItem(price, true)) GameProxy.stele.unlockSlot(id);
    });
  }
  /**
   * The order of the cases matters. Cooling comes first, so such a slot can be neither filled nor
   * emptied. Slots are unlocked in the order of their ids: slot 4 is refused until slot 3 has an
   * isLock of 1, while slot 1 has none before it. Only an open slot gets as far as the question of
   * its hero.
   */
  private press(slot: SteleSlotItem): void {
    const { role, slotId, status } = slot;
    if (status === 'cooling') notices.roll(Lang.get('槽位处于冷却中'));
    else if (status === 'locked' && slotId > 1 && Cache.stele.getSlotInfoById(slotId - 1)?.isLock !== 1)
      notices.roll(Lang.get('请先解锁前一个槽位'));
    else if (status === 'locked') this.unlock(slot.getData()!);
    else if (role)
      ask(Lang.get('卸下英雄后，英雄等级将被还原，{0}小时后槽位可重新添加英雄', restHours()), () =>
        GameProxy.stele.operSteleSquad(role.roleId, slotId, Oper.TakeOut),
      );
    else this.choose(slotId);
  }
  private choose(slot: number): void {
    const { stele } = Cache;
    const squad = Object.values(stele.squadInfo?.squad ?? {});
    // Leaves out heroes of the squad, of the slots and those tied to created heroes, so that
    // nobody is offered for two places at once.
    ViewManager.showView(ModuleType.Player, PanelType.PlayerHeroSelectWindow, {
      excludeRoleIds: [...squad, ...stele.getSlotRoleIds(), ...stele.getCreateRoleIds().keys()],
      handler: ([role]) => {
        if (!role) return;
        // its next change of combat power shows how far it was raised
        stele.upLevelRoleId = role.roleId;
        // The level is kept before the request goes out, because afterwards the role may already
        // carry the raised one.
        stele.upLevelRoleLevel = role.level;
        GameProxy.stele.operSteleSquad(role.roleId, slot, Oper.PutIn);
      },
    });
  }
}
