/*
 * Shows a MoNeng weapon with its next step, the cost of it and its attributes, and starts raising,
 * recasting, dismantling or wearing it. setToolTipData stores the weapon and either the hero or a
 * wear callback, and refresh then redraws everything from these fields. HeroMoNengUtil.isStarDue
 * picks between level and star for the layout, the cost, the check and the request, so these have
 * to stay in step. After a raise is sent, the equipment event swaps in the worn weapon and
 * refreshes again, while a refusal only releases the lock.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { moNengEquipUpgradeTable } from '#core/tables/t_mo_neng_equip_upgrade';
import { Color } from '#core/values/Color';
import type { GGroup } from '#engine/interface/GGroup';
import type { GTextField } from '#engine/interface/GTextField';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import { NetProxy } from '#protocol/NetProxy';
import type { TPlayerRole } from '#protocol/playerrows';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { HeroMoNengUtil } from '#rules/heroes/HeroMoNengUtil';
import { BagKey } from '#rules/items/BagKey';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import { showSources } from '#rules/items/showSources';
import type { ToolTipMoNengEquipAttrCell as CellFields, ToolTipMoNengEquip as Fields } from '#ui/fields/Common';
import type { GLoader } from '#ui/parts/GLoader';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { RedTipUtil } from '../reddots/RedTipUtil';
import { ToolTipBase } from './ToolTipBase';
import { type ToolTipData, ToolTipManager } from './ToolTipManager';

interface Unlock {
  isFinish: boolean;
  desc: string;
}

/** What a level unlocks. */
export class ToolTipMoNengEquipAttrCell extends ListRenderer<Unlock, CellFields> {
  override setData(unlock: Unlock): void {
    // A missing entry leaves the cell with the text and colour it had before.
    if (!unlock) return;
    super.setData(unlock);
    this.view.descTxt.color = unlock.isFinish ? '#2e6523' : Color.White;
    this.view.descTxt.text = unlock.desc;
  }
}

/** About a MoNeng weapon. A worn one is raised here; one in the bag is taken apart or recast. */
export class ToolTipMoNengEquip extends ToolTipBase<Fields> {
  /**
   * Updates swap this for the copy that the hero wears, so the button handlers read the field when
   * they are pressed.
   */
  private weapon!: ItemData;
  /** Set until the server has answered: another raise would still be for the old level. */
  private isRaising = false;
  /** Puts it on the hero for whom weapons are being chosen. */
  private wear?: () => void;

  constructor() {
    super('ToolTipMoNengEquip');
  }
  override initOptUI(): void {
    super.initOptUI();
    const { baseItem, btn_ok, btn_cancel, btn_rise, curstar, nextstar } = this.view;
    baseItem.enableToolTip = false;
    for (const stars of [curstar, nextstar]) stars.isShowBg = true;
    btn_ok.onClick(this, this.recast);
    btn_cancel.onClick(this, this.useEquip);
    btn_rise.onClick(this, this.riseEquip);
  }
  /**
   * riseEquip hands over a handler for refusals only, so this event is what brings a successful
   * raise onto the screen.
   */
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.PackRoleEquipUpdate, this, this.updateByRoleId);
  }

  /**
   * extData comes in two shapes: an object with a wear callback, or the hero's row itself. With a
   * callback the role is cleared, so riseEquip and updateByRoleId return at once.
   */
  override setToolTipData({ data, extData }: ToolTipData): void {
    this.weapon = data as ItemData;
    const { wear } = (extData ?? {}) as { wear?: () => void };
    this.wear = wear;
    this.role = wear ? undefined : (extData as TPlayerRole | undefined);
    this.refresh();
  }
  private updateByRoleId(): void {
    if (!this.role) return;
    // The worn weapon is found by its slot, the subtype. If the hero has nothing there, the weapon
    // on show stays.
    const worn = Cache.pack.getPackRoleCache(this.role.roleId)?.getEquipBySubtype(this.weapon.subtype);
    this.weapon = worn ?? this.weapon;
    this.refresh();
    this.fit();
  }

  /**
   * The order counts: btn_rise is enabled first, showLevel may disable it again at the top level,
   * and only then does the red dot read the result.
   */
  private refresh(): void {
    const { view, weapon } = this;
    const { bagType } = weapon;
    this.isRaising = false;
    view.loader_color.url = weapon.getTipColorRes();
    view.nameTxt.text = weapon.name;
    view.txt_owner.text = HeroMoNengUtil.ownerText(weapon);
    view.baseItem.itemData = weapon;
    view.useGroup.visible = bagType === BagKey.items;
    // The range leaves out its upper end, heroGodEquip. A bagType that is neither in it nor equal
    // to items gets no buttons of either group.
    view.riseGroup.visible = bagType >= BagKey.heroEquip && bagType < BagKey.heroGodEquip;
    // The same test as in recast, so the title and the action agree: level 1 is taken apart, level
    // 2 and above is recast.
    view.btn_ok.title = Lang.get(HeroMoNengUtil.levelOf(weapon) > 1 ? '重铸' : '分解');
    view.btn_rise.enabled = true;
    if (HeroMoNengUtil.isStarDue(weapon)) this.showStar();
    else this.showLevel();
    RedTipUtil.setCompRedTip(view.btn_rise, view.btn_rise.enabled && this.canPay);
    this.showAttributes();
  }

  /**
   * A row for level + 1 decides whether there is a next step. If level 10 had no row 11, both
   * labels would read Lv10 and the button would be disabled with the title for the top level.
   */
  private showLevel(): void {
    const { view } = this;
    const level = HeroMoNengUtil.levelOf(this.weapon);
    const next = moNengEquipUpgradeTable.where({ level: level + 1 })[0];
    const cost = this.levelCost;
    view.c_isRiseStar.selectedPage = 'no';
    view.nowLevel.text = `Lv${level}`;
    view.nextLevel.text = `Lv${next ? level + 1 : level}`;
    view.btn_rise.title = Lang.get(next ? '升级' : '已满级');
    view.btn_rise.enabled = !!next;
    // Without a cost showCost hides the group, so the missing amount is never printed.
    this.showCost(view.costGroup1, view.item1, view.costItem1Txt, cost, cost?.itemAmount);
    // showStar may have left the second cost visible, as the same view serves one weapon after
    // another.
    view.costGroup2.visible = false;
  }
  /**
   * Either material is enough alone, so they are shown as alternatives. The need is left out,
   * which makes the texts read like 2/1 and counts only copies fit for a star.
   */
  private showStar(): void {
    const { view } = this;
    const star = HeroMoNengUtil.starOf(this.weapon);
    const [first, second] = HeroMoNengUtil.getStarMaterials(this.weapon);
    view.c_isRiseStar.selectedPage = 'yes';
    view.curstar.star = star;
    view.nextstar.star = star + 1;
    view.btn_rise.title = Lang.get('升星');
    this.showCost(view.costGroup1, view.item1, view.costItem1Txt, first);
    this.showCost(view.costGroup2, view.item2, view.costItem2Txt, second);
  }
  /** Without a need, the cost is one copy that wasn't improved. */
  private showCost(group: GGroup, icon: GLoader, text: GTextField, item?: ItemData, need?: number): void {
    group.visible = !!item;
    if (!item) return;
    const { itemPack } = Cache.pack;
    const owned = need ? itemPack.getItemCountById(item.id) : itemPack.getMoNengRiseItemCountById(item.id);
    icon.url = item.getIconRes();
    text.text = `${owned}/${need ?? 1}`;
    text.color = owned >= (need ?? 1) ? Color.Green : Color.Red;
  }

  private showAttributes(): void {
    const { view, weapon } = this;
    const level = HeroMoNengUtil.levelOf(weapon);
    const { moNengEquipLock: locks, analysisMoNengLock: describe } = HeroMoNengUtil;
    const inactive = Lang.get('(未激活)');
    view.baseAttrList.data = AttrUtil.parseByAttributes(moNengEquipUpgradeTable.where({ level })[0]?.attributes);
    // A lock at the current level already counts as open. At level 5, a lock at 5 is finished and
    // one at 8 gets the inactive suffix.
    view.talentAttrList.data = [...locks].map(([at, effect]) => {
      const isFinish = level >= at;
      return { isFinish, desc: Lang.get('[+{0}激活]', at) + describe(effect) + (isFinish ? '' : inactive) };
    });
    const next = HeroMoNengUtil.getmoNengEquipLock(level);
    const state =
      next > level
        ? HtmlUtil.addColor(Lang.get('(未解锁)'), Color.Red)
        : HtmlUtil.addColor(Lang.get('(已解锁)'), Color.Green);
    // The check with has makes the assertion behind get sound. If the level returned is no key of
    // the locks, the line stays empty.
    view.typeDescTxt.text = locks.has(next) ? describe(locks.get(next)!) + state : '';
  }

  private get levelCost(): ItemData | undefined {
    return HeroMoNengUtil.getLevelCost(this.weapon);
  }

  /** Each of these alone pays for the next step. */
  private get costs(): ItemData[] {
    const { weapon, levelCost } = this;
    if (HeroMoNengUtil.isStarDue(weapon)) return HeroMoNengUtil.getStarMaterials(weapon);
    return levelCost ? [levelCost] : [];
  }
  /**
   * An empty list of costs gives false, so a weapon without a next cost shows no dot. For a star
   * one fit copy of either material will do, while a level needs the full amount of its cost.
   */
  private get canPay(): boolean {
    const { itemPack } = Cache.pack;
    return HeroMoNengUtil.isStarDue(this.weapon)
      ? this.costs.some(({ id }) => itemPack.getMoNengRiseItemCountById(id) > 0)
      : this.costs.some((item) => RewardUtil.isEnoughItem(item));
  }

  private riseEquip(): void {
    const { role, weapon } = this;
    // Without a hero there is no roleId to send, and a second press before the answer is dropped.
    if (this.isRaising || !role) return;
    const isStar = HeroMoNengUtil.isStarDue(weapon);
    if (!this.canPay) {
      // Only the first cost is named and has its sources shown, even where a second material would
      // do as well. With no cost at all the tip just closes.
      const [missing] = this.costs;
      ToolTipManager.hide();
      if (!missing) return;
      notices.roll(isStar ? Lang.get('物品不足！') : Lang.get('{0}不足', missing.name));
      showSources(missing.id);
      return;
    }
    // Set before the request goes out: if a refusal were to arrive during the call, setting it
    // afterwards would leave the button locked.
    this.isRaising = true;
    const refused = (code: number, text: string): void => {
      this.isRaising = false;
      Network.showErrorMsg(code, text);
    };
    if (isStar) GameProxy.hero.starMoNengEquip(role.roleId, weapon.uid, refused);
    else GameProxy.hero.upgradeMoNengEquip(role.roleId, weapon.uid, refused);
  }

  /** Improved weapons are recast, which returns a part of their cost; fresh ones are taken apart. */
  private recast(): void {
    // The uid is taken out here because the answer to the question comes later, when this.weapon
    // may already be another one.
    const { uid, decomposes } = this.weapon;
    if (HeroMoNengUtil.levelOf(this.weapon) > 1) {
      ViewManager.showView(ModuleType.Common, PanelType.HeroAlert, uid);
      return;
    }
    ToolTipManager.hide();
    // Only the first yield is named in the question. If there is none, nothing is asked and
    // nothing is sent.
    const [gain] = decomposes;
    if (!gain) return;
    const shown = HtmlUtil.addColor(`${Lang.get(gain.name)}*${gain.itemAmount}`, '#2e6523');
    ask(Lang.get('是否确定分解该魔能装备，分解后可以获得{0}？', shown), () =>
      NetProxy.shop.async_recycle(this, null, null, { [uid]: 1 }),
    );
  }
  private useEquip(): void {
    // a weapon in the bag has no hero yet, but the player can choose one
    if (!Cache.player.roles.length) {
      notices.roll(Lang.get('暂无英雄！'));
      return;
    }
    // While a weapon is being chosen for a hero the callback puts it on; otherwise the player is
    // taken to the hero screen to pick one.
    if (this.wear) this.wear();
    else ViewManager.showView(ModuleType.Player, PanelType.PlayerHero);
    ToolTipManager.hide();
  }
}
