import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import { CMD_GET_ROLE_MECH_DATA } from '#protocol/mech';
import { CMD_HERO_REBRITH } from '#protocol/player';
import { CMD_PLAYER_SKILL_INFO, CMD_PLAYER_SKILL_UPDATE } from '#protocol/role';
import { BaseController } from '#ui/controllers/BaseController';
import { RedTip } from '#widgets/reddots/RedTip';

/** Development of single heroes, and the skills that the server pushes. */
export class HeroController extends BaseController {
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.HeroUpLevelBtn]: [
      { caller: Cache.hero, judge: Cache.hero.checkUpLevelRedTip },
      [NetEventName.MoneyUpdate, NetEventName.FormationUpdate, LocalEventName.PlayerHerosUpdated],
    ],
    [RedTip.HeroUpStageBtn]: [
      { caller: Cache.hero, judge: Cache.hero.checkUpStageRedTip },
      [
        NetEventName.MoneyUpdate,
        NetEventName.PackItemsUpdate,
        NetEventName.FormationUpdate,
        LocalEventName.PlayerHerosUpdated,
      ],
    ],
    [RedTip.HeroDressBtn]: [
      { caller: Cache.hero, judge: Cache.hero.checkEquipRedTip },
      [NetEventName.PackItemsUpdate, NetEventName.PackRoleEquipUpdate, NetEventName.FormationUpdate],
    ],
    [RedTip.HeroStarBtn]: [
      { caller: Cache.hero, judge: Cache.hero.checkStarRedTip },
      [
        NetEventName.MoneyUpdate,
        NetEventName.PackItemsUpdate,
        NetEventName.FormationUpdate,
        LocalEventName.PlayerHerosUpdated,
      ],
    ],
    [RedTip.HeroGodEquipRise]: [
      { caller: Cache.hero, judge: Cache.hero.checkGodEquipRedTip },
      [NetEventName.PackItemsUpdate, NetEventName.PackHeroGodEquipUpdate, NetEventName.FormationUpdate],
    ],
    [RedTip.HeroEquipRise]: [
      { caller: Cache.hero, judge: Cache.hero.checkEquipRiseRedTip },
      [NetEventName.PackItemsUpdate, NetEventName.PackRoleEquipUpdate, NetEventName.FormationUpdate],
    ],
    [RedTip.HeroRuneLeft]: [
      { caller: Cache.hero, judge: Cache.hero.checkRuneRedTip },
      [NetEventName.PackItemsUpdate, NetEventName.PackRoleEquipUpdate, NetEventName.FormationUpdate],
    ],
    [RedTip.HeroRuneRight]: [
      { caller: Cache.hero, judge: Cache.hero.checkRuneRedTip, params: [undefined, false] },
      [NetEventName.PackItemsUpdate, NetEventName.PackRoleEquipUpdate, NetEventName.FormationUpdate],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_HERO_REBRITH, ({ value }) => {
      Cache.hero.todayRebirthNum = value;
    });
    this.addQueryMsg(CMD_GET_ROLE_MECH_DATA, (plans) =>
      Cache.hero.hear('roleMech', plans, LocalEventName.HeroGodEquipSuccess),
    );
    this.addQueryMsg(CMD_PLAYER_SKILL_INFO, (info) => Cache.skill.hear('skillInfo', info, NetEventName.SkillUpdate));
    this.addMsg(CMD_PLAYER_SKILL_UPDATE, (update) => Cache.skill.hear('updateSkill', update, NetEventName.SkillUpdate));
  }
}
