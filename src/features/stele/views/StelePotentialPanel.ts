/*
 * Lets the player pick a hero and up to two talents and sends the request to create a copy at the
 * stele's level. The hero picked is kept in the first place's hero item and each talent in its own
 * place, so the request is read off the places. Everything that depends on the hero goes through
 * take, which also clears the choice when called without one. Talents go through give, which keeps
 * a series from being used twice.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { constTable } from '#core/tables/t_const';
import { Color } from '#core/values/Color';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { SQUAD_STARS } from '#rules/heroes/stele';
import { TALENT_STARS } from '#rules/heroes/talents';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { StelePotentialPanel as Fields, StelePotentialItem as ItemFields } from '#ui/fields/Stele';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { ToolTipSouceEnum } from '#widgets/tooltips/ToolTipManager';

const RULE = 'ResonanceCreate';
const SHINE = 'UI_qxdl_01';

/** A place for the hero to be created, for a talent, or for the price. */
export class StelePotentialItem extends BaseComponent<ItemFields> {
  /** The stars that open a place for a talent. */
  openStar = 0;
  /** The hero who would have the talent. */
  selectedRole?: TPlayerRole;
  /**
   * The squad's average stars, fraction included, or 0 while no hero is picked.
   */
  private ownStar = 0;
  private talent?: SkillInfo;
  private cost?: ItemData;

  /**
   * Picks the page for the kind of place and empties the hero item, which stays hidden until a
   * role is set.
   */
  set type(type: 'targetHero' | 'talent' | 'costItem') {
    this.view.c_type.selectedPage = type;
    this.role = undefined;
  }
  get role(): TPlayerRole | undefined {
    return this.view.heroItem.role;
  }
  /**
   * The role lives in the hero item alone; the getter reads it back from there.
   */
  set role(role: TPlayerRole | undefined) {
    this.view.heroItem.visible = !!role;
    this.view.heroItem.setData(role ?? null);
  }
  /**
   * An average of 10.8 doesn't open a place that needs 11. Before any stars are set this can be
   * true, so showTalent asks for a hero as well.
   */
  get isOpen(): boolean {
    return this.ownStar >= this.openStar;
  }
  /**
   * Redraws the place, which setting selectedRole doesn't do. The role must therefore be set
   * first.
   */
  set star(star: number) {
    this.ownStar = star;
    this.showTalent();
  }
  get skillInfo(): SkillInfo | undefined {
    return this.talent;
  }
  set skillInfo(talent: SkillInfo | undefined) {
    this.talent = talent;
    this.showTalent();
  }
  /**
   * Three looks are possible. Without a hero or enough stars, the skill item is shown with the
   * stars needed. When ready but empty, the item is hidden and the name blank. When ready with a
   * talent, both are shown.
   */
  private showTalent(): void {
    const { talent, openStar } = this;
    const { skillItem, txt_name } = this.view;
    const isReady = this.isOpen && !!this.selectedRole;
    skillItem.skillInfo = talent;
    // other empty places have no padlock
    skillItem.view.img_lock.visible = true;
    skillItem.cStatus = isReady ? 1 : 0;
    skillItem.visible = !!talent || !isReady;
    txt_name.text = isReady ? (talent?.tSkill?.name ?? '') : Lang.get('{0}星开启', openStar);
  }
  /**
   * Keeps the item for updateNumText, which must be called afterwards to show how much of it is
   * owned.
   */
  set itemData(item: ItemData) {
    this.cost = item;
    this.view.costBaseItem.itemData = item;
    this.view.txt_name.text = item.name;
  }
  /**
   * Does nothing until a cost is set. Owning exactly the amount counts as enough for the colour.
   */
  updateNumText(): void {
    if (!this.cost) return;
    const { id, itemAmount } = this.cost;
    const owned = ItemUtil.getItemCount(id);
    const { costBaseItem } = this.view;
    costBaseItem.updateNum(`${StringUtil.formatNumber3(owned)}/${StringUtil.formatNumber3(itemAmount)}`);
    costBaseItem.view.txt_num.color = owned >= itemAmount ? Color.Color_12 : Color.Color_16;
  }
}

/** Creates a hero for a limited time, with the level of the stele's five heroes. */
export class StelePotentialPanel extends BaseTabView<Fields> {
  private get selectedRole(): TPlayerRole | undefined {
    return this.view.potentialItem_1.role;
  }
  private get talents(): StelePotentialItem[] {
    return [this.view.potentialItem_2, this.view.potentialItem_3];
  }

  override initOptUI(): void {
    const { view, talents } = this;
    this.loadBg('potential_bg.jpg', 'loader_bg', PackNameEnum.Stele);
    view.potentialItem_1.type = 'targetHero';
    view.potentialItem_1.view.txt_name.text = Lang.get('选择英雄');
    view.potentialItem_1.on('click', this, this.chooseHero);
    talents.forEach((place, i) => {
      place.type = 'talent';
      // The position ties a place to its star limit here and to its number in the request in
      // create.
      place.openStar = TALENT_STARS[i]!;
      // Lets a click on the skill item go to the place, whose handler opens the talent window.
      place.view.skillItem.touchable = false;
      place.on('click', this, () => this.chooseTalent(place));
    });
    view.potentialItem_4.type = 'costItem';
    view.potentialItem_4.view.costBaseItem.toolTipSource = ToolTipSouceEnum.Cost;
    view.btn_ok.onClick(this, this.create);
    this.ui3dEffect.addEffect3d(SHINE, this);
  }
  override addListenerOnShow(): void {
    // News about created heroes runs updateAll, which drops the hero and talents picked so far.
    this.addAutoNetEvent(NetEventName.SteleCreateInfoUpdate, this, this.updateAll);
    for (const event of [NetEventName.PackItemsUpdate, NetEventName.MoneyUpdate])
      this.addAutoNetEvent(event, this, this.showCost);
  }
  override updateAll(): void {
    this.view.txt_num.text = String(this.left);
    this.showCost();
    // Called without a role, so the panel starts with an empty choice.
    this.take();
  }
  private get cost(): ItemData[] {
    return RewardUtil.parseConsumeToItemDatas(constTable.get(RULE)?.map);
  }
  /**
   * The limit less the heroes already created, and not below 0: a limit of 3 with 1 created leaves
   * 2. Without createInfo nothing counts as created.
   */
  private get left(): number {
    return Math.max(0, (constTable.get(RULE)?.value2 ?? 0) - (Cache.stele.createInfo?.createCount ?? 0));
  }
  private showCost(): void {
    const [first, second] = this.cost;
    const { potentialItem_4, costItem2 } = this.view;
    if (first) potentialItem_4.itemData = first;
    potentialItem_4.updateNumText();
    if (second) costItem2.setData(second);
  }

  /** Before anybody pays he reads that the hero won't stay. */
  private showTip(role?: TPlayerRole): void {
    const { isHeroFull } = Cache.stele;
    const { txt_tip } = this.view;
    txt_tip.text = role
      ? Lang.get('创造的英雄停留{0}天后离开', constTable.get(RULE)?.value3 ?? 0)
      : Lang.get(isHeroFull ? '请放入赋能对象英雄' : '需要在矩阵中配置5个英雄');
    txt_tip.color = role || isHeroFull ? Color.White : Color.Color_16;
  }
  /**
   * Puts the hero in place, or clears the choice if there is none, and passes him on to the talent
   * places.
   */
  private take(role?: TPlayerRole): void {
    const { potentialItem_1, group_target, heroItem_target } = this.view;
    this.showTip(role);
    potentialItem_1.role = role;
    group_target.visible = !!role;
    if (role) {
      heroItem_target.setData(role);
      // The preview shows whole stars, so an average of 10.8 becomes 10. Stars and level are set
      // after setData to replace the hero's own.
      heroItem_target.star = Math.floor(Cache.stele.heroAvgStar);
      heroItem_target.level = Cache.stele.level;
    }
    for (const place of this.talents) {
      // Comes before the star below, whose setter redraws the place and needs to know whether
      // there is a hero.
      place.selectedRole = role;
      // talents stay when another hero takes the place
      if (!role) place.skillInfo = undefined;
      // The average goes in unrounded. Without a hero it is 0, which closes the places that need
      // stars.
      place.star = role ? Cache.stele.heroAvgStar : 0;
    }
  }

  private chooseHero(): void {
    const { stele } = Cache;
    // All five places must be filled and the total must reach the limit; a full squad with too few
    // stars is refused too.
    if (!stele.isHeroFull || stele.heroTotalStar < SQUAD_STARS) {
      notices.roll(Lang.get('意识网络中需上阵5个英雄且总星数达到{0}', SQUAD_STARS));
      return;
    }
    ViewManager.showView(ModuleType.Player, PanelType.PlayerHeroSelectWindow, {
      starLimit: Math.floor(stele.heroAvgStar),
      selectedRoles: this.selectedRole ? [this.selectedRole] : [],
      excludeRoleIds: [...stele.getCreateRoleIds().keys()],
      // If the window returns no hero, role is undefined and take clears the choice.
      handler: ([role]) => this.take(role),
    });
  }
  private chooseTalent(place: StelePotentialItem): void {
    if (!this.selectedRole) notices.roll(Lang.get('请先选择英雄'));
    else if (place.isOpen)
      ViewManager.showView(ModuleType.Stele, PanelType.SteleTalentWindow, {
        chosen: place.skillInfo?.skillId,
        // A skillId of 0 takes the talent out of the place.
        done: (skillId) => this.give(place, skillId ? new SkillInfo(skillId) : undefined),
      });
  }
  /** Nobody has a talent twice: it leaves the other place, whatever its level. */
  private give(place: StelePotentialItem, talent?: SkillInfo): void {
    // This must run before the talent is set, as the loop covers the target place too and would
    // clear the new talent. Taking a talent out compares undefined with each series, so a talent
    // in the other place stays.
    for (const other of this.talents)
      if (other.skillInfo?.tSkill?.series === talent?.tSkill?.series) other.skillInfo = undefined;
    place.skillInfo = talent;
  }
  /**
   * Checks the hero first, then the price and then the creations left; the first failure ends it,
   * and nothing is sent.
   */
  private create(): void {
    const { selectedRole: role } = this;
    if (!role) notices.roll(Lang.get('请先选择英雄'));
    else if (!RewardUtil.isEnoughConsume(constTable.get(RULE)?.map, true)) return;
    else if (!this.left) notices.roll(Lang.get('没有剩余赋能次数'));
    else {
      // Empty places are dropped, but the others keep their number: a talent in the second place
      // alone gives { 2: skillId }.
      const talents = this.talents.flatMap(({ skillInfo }, i) => (skillInfo ? [[i + 1, skillInfo.skillId]] : []));
      GameProxy.stele.create(role.roleId, Object.fromEntries(talents) as Record<number, number>);
    }
  }
}
