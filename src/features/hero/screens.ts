/*
 * Hands the hero module, its windows and its list rows to the UI in one call. That call runs as
 * soon as this module is imported, so the import alone does the work and nothing is exported. A
 * new hero window or row has to be imported here and added to the matching group below.
 */
import { contribute } from '#ui/contribute';
import { HeroCommentWindow, HeroShareView, HeroStrategyItem, HeroStrategyWindow } from './views/commentWindows';
import { HeroGodEquipPicItem, HeroGodEquipPicWindow, HeroGodEquipSlotEditWindow } from './views/godPlanEditor';
import {
  HeroGodEquipChooseItem,
  HeroGodEquipChooseWindow,
  HeroGodEquipRenameWindow,
  HeroGodEquipSlotItem,
  HeroGodEquipSlotTipsWindow,
  HeroGodEquipSlotWindow,
} from './views/godPlans';
import { HeroAdditionItem, HeroAttrItem, HeroAttrWindow } from './views/HeroAttrWindow';
import { HeroEquipItem, HeroEquipReplaceItem, HeroEquipReplaceWindow } from './views/HeroEquipPanel';
import { HeroGodEquipAllAttrWindow, HeroGodEquipMaskCell, HeroGodEquipSuitItem } from './views/HeroGodEquipPanel';
import { HeroGodEquipRefineItem, HeroGodEquipRefineWindow } from './views/HeroGodEquipRefineWindow';
import { HeroGodEquipReplaceItem, HeroGodEquipReplaceWindow } from './views/HeroGodEquipReplaceWindow';
import { HeroModule } from './views/HeroModule';
import { HeroRebirthWindow } from './views/HeroRebirthWindow';
import { HeroStarItem, HeroStarSelectWindow, HeroStarSucceedItem, HeroStarSucceedWindow } from './views/HeroStarPanel';
import { HeroTalentOpenItem } from './views/HeroTalentPanel';
import { HeroCommentItem } from './views/heroComments';
import { HeroGodEquipShowItem } from './views/PieceFilter';
import {
  HeroOpenSkillWindow,
  HeroUpgradeWindow,
  HeroUpStageAttrItem,
  HeroUpStageSuccessWindow,
} from './views/stageWindows';
import {
  HeroTalentItem,
  HeroTalentMaxWindow,
  HeroTalentPreviewWindow,
  HeroTalentStudyWindow,
  HeroTalentUpCostItem,
  HeroTalentUpSkillItem,
  HeroTalentUpWindow,
} from './views/talentWindows';

// The views use shorthand keys, so each key is the imported name of its class. Windows such as
// HeroAttrWindow pass that same name as a string to their base constructor, so a rename has to
// change the import, the key and that string together. Components are plain arrays of classes,
// grouped by package name. HeroGodEquipChooseItem stands under Common while the window that shares
// its name prefix is a hero view, so don't move it to the Hero list just for tidiness.
contribute({
  modules: { Hero: HeroModule },
  views: {
    HeroUpgradeWindow,
    HeroUpStageSuccessWindow,
    HeroOpenSkillWindow,
    HeroAttrWindow,
    HeroEquipReplaceWindow,
    HeroStarSelectWindow,
    HeroStarSucceedWindow,
    HeroRebirthWindow,
    HeroTalentPreviewWindow,
    HeroTalentStudyWindow,
    HeroTalentUpWindow,
    HeroTalentMaxWindow,
    HeroGodEquipReplaceWindow,
    HeroGodEquipRefineWindow,
    HeroGodEquipAllAttrWindow,
    HeroGodEquipSlotWindow,
    HeroGodEquipChooseWindow,
    HeroGodEquipSlotTipsWindow,
    HeroGodEquipRenameWindow,
    HeroGodEquipSlotEditWindow,
    HeroGodEquipPicWindow,
    HeroCommentWindow,
    HeroStrategyWindow,
    HeroShareView,
  },
  components: {
    Common: [HeroGodEquipChooseItem],
    Hero: [
      HeroUpStageAttrItem,
      HeroAdditionItem,
      HeroAttrItem,
      HeroEquipItem,
      HeroEquipReplaceItem,
      HeroStarItem,
      HeroStarSucceedItem,
      HeroTalentOpenItem,
      HeroTalentItem,
      HeroTalentUpSkillItem,
      HeroTalentUpCostItem,
      HeroGodEquipMaskCell,
      HeroGodEquipSuitItem,
      HeroGodEquipShowItem,
      HeroGodEquipReplaceItem,
      HeroGodEquipRefineItem,
      HeroGodEquipSlotItem,
      HeroGodEquipPicItem,
      HeroCommentItem,
      HeroStrategyItem,
    ],
  },
});
