/*
 * Joins hero development to the rest of the program when it is imported: contribute receives its
 * caches, proxy, controllers, screens and one component. The declarations before it add the
 * matching types, so that requests and opened panels are checked by the compiler. Most views are
 * imported as types alone and load later through the dynamic import of the screens; HeroStageList
 * is imported as a value and is there from the start.
 */
import type { PanelType } from '#core/screens/PanelType';
import type { HeroRow } from '#core/tables/t_hero';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroCache } from '#rules/heroes/HeroCache';
import { SkillCache } from '#rules/heroes/SkillCache';
import type { SkillInfo } from '#rules/heroes/SkillConfig';
import { contribute } from '#ui/contribute';
import { HeroController } from './HeroController';
import { HeroProxy } from './HeroProxy';
import { SkillController } from './SkillController';
import type { EditedPlan } from './views/godPlanEditor';
import type { PlanChoice, PlanUse } from './views/godPlans';
import type { HeroEquipReplaceWindow } from './views/HeroEquipPanel';
import type { GodSlot } from './views/HeroGodEquipReplaceWindow';
import { HeroStageList } from './views/HeroStageList';
import type { HeroStarSelectWindow, HeroStarSucceedWindow } from './views/HeroStarPanel';
import type { TalentInSlot, TalentSlot } from './views/talentWindows';

declare module '#net/GameProxy' {
  // Merged into the existing interface to give the proxy its type. The object itself is offered by
  // contribute below, where the key has to be hero as well.
  interface Proxies {
    hero: HeroProxy;
  }
}
declare module '#ui/ViewManager' {
  // Says which data each panel is opened with. These are types alone, so nothing is checked while
  // the program runs.
  interface Opens {
    /**
     * Derived from the window's own updateAll, so a changed parameter there shows up as a type
     * error where the panel is opened.
     */
    [PanelType.HeroStarSucceedWindow]: Parameters<HeroStarSucceedWindow['updateAll']>[0];
    [PanelType.HeroUpgradeWindow]: { role: TPlayerRole };
    [PanelType.HeroUpStageSuccessWindow]: { role: TPlayerRole };
    [PanelType.HeroAttrWindow]: { role: TPlayerRole };
    [PanelType.HeroOpenSkillWindow]: { skill: SkillInfo };
    [PanelType.HeroEquipReplaceWindow]: Parameters<HeroEquipReplaceWindow['updateAll']>[0];
    [PanelType.HeroStarSelectWindow]: Parameters<HeroStarSelectWindow['updateAll']>[0];
    [PanelType.HeroRebirthWindow]: TPlayerRole;
    [PanelType.HeroShareView]: TPlayerRole;
    /**
     * Comments belong to a kind of hero, so a table row serves as well as a player's hero.
     */
    [PanelType.HeroCommentWindow]: TPlayerRole | HeroRow;
    [PanelType.HeroStrategyWindow]: number;
    [PanelType.HeroTalentStudyWindow]: TalentSlot;
    [PanelType.HeroTalentUpWindow]: TalentInSlot;
    [PanelType.HeroTalentMaxWindow]: TalentInSlot;
    [PanelType.HeroGodEquipReplaceWindow]: GodSlot;
    [PanelType.HeroGodEquipRefineWindow]: GodSlot;
    [PanelType.HeroGodEquipSlotWindow]: { role: TPlayerRole };
    [PanelType.HeroGodEquipAllAttrWindow]: { role: TPlayerRole };
    [PanelType.HeroGodEquipChooseWindow]: PlanChoice;
    [PanelType.HeroGodEquipSlotTipsWindow]: PlanUse;
    [PanelType.HeroGodEquipSlotEditWindow]: EditedPlan;
    [PanelType.HeroGodEquipRenameWindow]: number;
    /**
     * The role may be left out here, unlike in the attribute window above.
     */
    [PanelType.HeroUpgrade]: { role?: TPlayerRole };
  }
}

// Runs as a side effect of the import, so importing this module by its path alone is enough. The
// screens are given as a function, which puts off loading them until it is called.
contribute({
  caches: { hero: HeroCache, skill: SkillCache },
  proxies: { hero: HeroProxy },
  controllers: { Hero: HeroController, Skill: SkillController },
  screens: { Hero: () => import('./screens') },
  components: { Common: [HeroStageList] },
});
