/*
 * Leads a hero through a stage upgrade: the price and gains, then the new stage, then an opened
 * skill. The upgrade window leaves its results in Cache.hero.upStageAttrInfos and
 * upStageSkillInfo, and the success window reads them from there. It must therefore be filled for
 * the same hero first, or the success window shows no gains or those of an earlier hero.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { SFightAttribute } from '#protocol/cards';
import type { TPlayerRole } from '#protocol/playerrows';
import { AttrInfo } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { SkillConfig, type SkillInfo } from '#rules/heroes/SkillConfig';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  HeroUpgradeWindow as Fields,
  HeroOpenSkillWindow as SkillFields,
  HeroUpStageSuccessWindow as SuccessFields,
} from '#ui/fields/Hero';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { AttrItem } from '#widgets/cells/attrRows';

interface Shown {
  role: TPlayerRole;
}
/** Codes of life, attack, defence and attack speed. */
const CODES = [0, 1, 2, 3];

/**
 * Behaves exactly like AttrItem; it gives the rows of these windows a class of their own.
 */
export class HeroUpStageAttrItem extends AttrItem {}

/** The price of the next stage and its gains. */
export class HeroUpgradeWindow extends BaseWindow<Fields> {
  declare protected role: TPlayerRole;

  constructor() {
    super(PackNameEnum.Hero, 'HeroUpgradeWindow');
  }
  override initOptUI(): void {
    this.view.btn_confirmStageUp.onClick(this, this.clickOk);
  }
  /**
   * Computed from the role's current stage on each access, so the list shown and the check in
   * clickOk use the same rule.
   */
  private get cost(): ItemData[] {
    return HeroConfig.getStageConsume(this.role.stage);
  }
  override updateAll({ role }: Shown): void {
    this.role = role;
    const { view } = this;
    // Drops the gains of the hero shown before, since the new ones arrive later.
    Cache.hero.upStageAttrInfos = undefined;
    // Needs this.role, which is why the role is stored above.
    Cache.hero.upStageSkillInfo = this.nextSkill();
    view.list_cost.data = this.cost;
    const skill = Cache.hero.upStageSkillInfo;
    const cell = view.nextSkillItem;
    cell.skillInfo = skill;
    cell.visible = !!skill;
    view.img_noSkill.visible = view.txt_allOpen.visible = !skill;
    view.txt_opens.visible = !!skill;
    view.txt_skillName.text = skill?.tSkill?.name ?? '';
    view.list_attr.data = null;
    GameProxy.player.getNextStageAttr(role.roleId, (gains) => {
      // the window may be about another hero by now
      if (role.roleId !== this.role.roleId) return;
      const fight = Cache.role.roleCombatDataDict.get(role.roleId)?.fightAttr as SFightAttribute | undefined;
      const infos = CODES.map((code) => {
        // The third argument is the present value, 0 when no combat data is known. An attack of
        // 500 with a gain of 30 becomes value 500 and addValue 30.
        const info = new AttrInfo(0, code, Number(fight?.[AttrUtil.attrMap[code]!] ?? 0));
        info.addValue = gains[code] ?? 0;
        return info;
      });
      // Stored even when the window is closed already, because clickOk closes it and the success
      // window still needs the gains.
      Cache.hero.upStageAttrInfos = infos;
      if (this.isShow) view.list_attr.data = infos;
    });
  }
  /** The skill that the next stage opens, if any. */
  private nextSkill(): SkillInfo | undefined {
    // Beyond the last stage no row is found, so the list is empty and no skill results.
    const opened = HeroConfig.getStageInfo(this.role.stage + 1)?.skillSlotsList ?? [];
    const skills = SkillConfig.getSkillInfos(HeroConfig.getById(this.role.heroId)?.skills);
    // Skills and slots are matched by index and the last open one wins: isOpen values 1, 1, 0 give
    // the second skill.
    return skills.findLast((_, i) => opened[i]?.isOpen === 1);
  }
  /**
   * Sends the request and closes at once; with too few materials the window stays open.
   */
  private clickOk(): void {
    if (!RewardUtil.areEnough(this.cost, true, true)) return;
    GameProxy.player.stageRole(this.role.roleId);
    this.close();
  }
}

/** Shows the new stage, then the skill that it opened. */
export class HeroUpStageSuccessWindow extends BaseWindow<SuccessFields> {
  constructor() {
    super(PackNameEnum.Hero, 'HeroUpStageSuccessWindow');
  }
  override initOptUI(): void {
    this.loadBg('succeedBg.png', 'loader_bg', PackNameEnum.Common);
  }
  override updateAll({ role }: Shown): void {
    const { view } = this;
    this.role = role;
    const stages = view.stageList;
    stages.max = HeroConfig.getMaxStage(role.heroId);
    stages.value = role.stage;
    view.heroItem.setData(role);
    // Empty if the answer with the gains has not arrived yet.
    view.list_attr.data = Cache.hero.upStageAttrInfos ?? [];
  }
  /**
   * The skill follows when this window goes away, so the two do not cover each other.
   */
  override onHide(): void {
    super.onHide();
    const skill = Cache.hero.upStageSkillInfo;
    if (skill) ViewManager.showView(ModuleType.Hero, PanelType.HeroOpenSkillWindow, { skill });
  }
}

export class HeroOpenSkillWindow extends BaseWindow<SkillFields> {
  constructor() {
    super(PackNameEnum.Hero, 'HeroOpenSkillWindow');
  }
  override initOptUI(): void {
    this.loadBg('skill_bg.png', 'loader_bg', PackNameEnum.Common);
  }
  /**
   * Gets the skill as an argument and does not read the cache.
   */
  override updateAll({ skill }: { skill: SkillInfo }): void {
    this.view.skillItem.skillInfo = skill;
    this.view.txt_skillName.text = skill.tSkill?.name ?? '';
    this.view.txt_skillDesc.text = skill.tSkill?.desc ?? '';
  }
}
