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
import type { StelePotentialPanel as Fields, StelePotentialItem } from '#ui/fields/Stele';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { ToolTipSouceEnum } from '#widgets/tooltips/ToolTipManager';

const RULE = 'ResonanceCreate';
const SHINE = 'UI_qxdl_01';

/** Creates a hero for a limited time, with the level of the stele's five heroes. */
export class StelePotentialPanel extends BaseTabView<Fields> {
  private selectedRole?: TPlayerRole;
  /** The chosen talents by their slot. */
  private talents: Record<number, number> = {};

  override initOptUI(): void {
    const { view } = this;
    this.loadBg('potential_bg.jpg', 'loader_bg', PackNameEnum.Stele);
    for (const item of [view.potentialItem_2, view.potentialItem_3]) item.skillItem.touchable = false;
    view.potentialItem_4.costBaseItem.toolTipSource = ToolTipSouceEnum.Cost;
    view.potentialItem_1.on('click', this, this.chooseHero);
    view.potentialItem_2.on('click', this, () => this.chooseTalent(1));
    view.potentialItem_3.on('click', this, () => this.chooseTalent(2));
    view.btn_ok.onClick(this, this.create);
    this.ui3dEffect.addEffect3d(SHINE, this);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.SteleCreateInfoUpdate, this, this.updateAll);
    for (const event of [NetEventName.PackItemsUpdate, NetEventName.MoneyUpdate])
      this.addAutoNetEvent(event, this, this.showCost);
  }
  override updateAll(): void {
    const { isHeroFull } = Cache.stele;
    const { txt_tip, txt_num } = this.view;
    txt_tip.text = Lang.get(isHeroFull ? '请放入赋能对象英雄' : '需要在矩阵中配置5个英雄');
    txt_tip.color = isHeroFull ? Color.White : Color.Color_16;
    txt_num.text = String(this.left);
    this.showCost();
    this.take();
  }
  private get cost(): ItemData[] {
    return RewardUtil.parseConsumeToItemDatas(constTable.get(RULE)?.map);
  }
  private get left(): number {
    return Math.max(0, (constTable.get(RULE)?.value2 ?? 0) - (Cache.stele.createInfo?.createCount ?? 0));
  }
  private showCost(): void {
    const [first, second] = this.cost;
    const { costBaseItem, txt_name, c_type } = this.view.potentialItem_4;
    c_type.selectedPage = 'costItem';
    if (first) {
      const owned = ItemUtil.getItemCount(first.id);
      costBaseItem.itemData = first;
      costBaseItem.updateNum(`${StringUtil.formatNumber3(owned)}/${StringUtil.formatNumber3(first.itemAmount)}`);
      costBaseItem.view.txt_num.color = owned >= first.itemAmount ? Color.Color_12 : Color.Color_16;
      txt_name.text = first.name;
    }
    if (second) this.view.costItem2.setData(second);
  }

  private take(role?: TPlayerRole): void {
    this.selectedRole = role;
    // talents stay when another hero takes the place
    if (!role) this.talents = {};
    const { potentialItem_1: slot, group_target, heroItem_target } = this.view;
    slot.c_type.selectedPage = 'targetHero';
    slot.heroItem.visible = !!role;
    slot.txt_name.text = Lang.get('选择英雄');
    group_target.visible = !!role;
    if (role) {
      slot.heroItem.setData(role);
      heroItem_target.setData(role);
      heroItem_target.star = Math.floor(Cache.stele.heroAvgStar);
      heroItem_target.level = Cache.stele.level;
    }
    this.showTalents();
  }
  private hasOpened(slot: number): boolean {
    return !!this.selectedRole && Cache.stele.heroAvgStar >= TALENT_STARS[slot - 1]!;
  }
  private showTalents(): void {
    const items: [number, StelePotentialItem][] = [
      [1, this.view.potentialItem_2],
      [2, this.view.potentialItem_3],
    ];
    for (const [slot, { skillItem, txt_name, c_type }] of items) {
      const skill = this.talents[slot] ? new SkillInfo(this.talents[slot]) : undefined;
      c_type.selectedPage = 'talent';
      if (skill) skill.isOpen = true;
      skillItem.skillInfo = skill;
      skillItem.visible = !!skill || !this.hasOpened(slot);
      txt_name.text = this.hasOpened(slot)
        ? (skill?.tSkill?.name ?? '')
        : Lang.get('{0}星开启', TALENT_STARS[slot - 1]);
    }
  }

  private chooseHero(): void {
    const { stele } = Cache;
    if (!stele.isHeroFull || stele.heroTotalStar < SQUAD_STARS) {
      notices.roll(Lang.get('意识网络中需上阵5个英雄且总星数达到{0}', SQUAD_STARS));
      return;
    }
    ViewManager.showView(ModuleType.Player, PanelType.PlayerHeroSelectWindow, {
      starLimit: Math.floor(stele.heroAvgStar),
      selectedRoles: this.selectedRole ? [this.selectedRole] : [],
      excludeRoleIds: [...stele.getCreateRoleIds().keys()],
      handler: ([role]) => this.take(role),
    });
  }
  private chooseTalent(slot: number): void {
    if (!this.selectedRole) notices.roll(Lang.get('请先选择英雄'));
    else if (this.hasOpened(slot))
      ViewManager.showView(ModuleType.Stele, PanelType.SteleTalentWindow, {
        chosen: this.talents[slot],
        other: this.talents[3 - slot],
        done: (skillId) => {
          if (skillId) this.talents[slot] = skillId;
          else delete this.talents[slot];
          this.showTalents();
        },
      });
  }
  private create(): void {
    const { selectedRole: role, talents } = this;
    if (!role) notices.roll(Lang.get('请先选择英雄'));
    else if (!RewardUtil.isEnoughConsume(constTable.get(RULE)?.map, true)) return;
    else if (!this.left) notices.roll(Lang.get('没有剩余赋能次数'));
    else GameProxy.stele.create(role.roleId, talents);
  }
}
